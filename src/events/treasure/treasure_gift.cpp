#include "events/treasure/treasure_gift.h"

#include <algorithm>
#include <cmath>

#include "engine/clips/tween.h"
#include "engine/scene/registered.h"
#include "events/treasure/gift_bag_module.h"
#include "events/treasure/medal_btn.h"
#include "events/treasure/treasure_mgr.h"
#include "foundation/data_manager.h"
#include "home/home_view.h"
#include "level/game_data_mgr.h"
#include "rewards/effect_mgr.h"
#include "rewards/prop_module.h"
#include "rewards/reward_jump.h"
#include "rewards/rewards_tip.h"
#include "ui/blank_click.h"
#include "ui/main_task_controller.h"
#include "ui/ui_mgr.h"

namespace {

const Registered<TreasureGift> TreasureGiftClass("TreasureGift");

constexpr float BarWidth = 400;
constexpr double FillTime = 0.5, OpenTime = 3;

GiftBagModule& Event() {
    return DataManager::Get<GiftBagModule>();
}
int Keys() {
    return DataManager::Get<PropModule>().GetPropNum(PropID::GiftKey);
}
bool IsBoxFull() {
    return Event().GetKeyProgress() >= 100;
}

const RegisterMainTask Round({EMainTaskType::TreasureGameBack,
                              [] { return GameDataMgr::Instance().IsGameBack && Event().IsInTreasureRoom; },
                              [](const Action& done) { TreasureGift::Instance->ShowRound(done); }});
const RegisterMainTask Gift({EMainTaskType::TreasureGift, [] { return Event().IsInTreasureRoom && IsBoxFull(); },
                             [](const Action& done) { TreasureGift::Instance->OpenGifts(done); }});

}  // namespace

void TreasureGift::OnCreate() {
    Instance = this;
    _giftBtn->onClick.Add({this, &TreasureGift::OnGiftBtnClick});
}

// --- What it tells

void TreasureGift::OnPointerDown(const PointerEvent&) {
    if (_giftBtn->interactable) TreasureMgr::Instance->GiftDownScale();
}
void TreasureGift::OnPointerUp(const PointerEvent&) {
    TreasureMgr::Instance->GiftUpScale();
}

void TreasureGift::OnGiftBtnClick() {
    if (UIMgr::Instance->HasPopView()) return;
    ShowKeys(float(Keys()));
    RewardsTip::Open(_tipRoot, _giftBtn, Event().ReturnTreasureAward(), "RewardTip/RewardsTipDownTxt");
    OpenProgress();
}

void TreasureGift::OpenProgress() {
    EffectMgr::OpenTip(_progress, _giftBtn);
    KillTweens(this);
    Wait(this, OpenTime).Then(this, [this] {
        for (const Ref<BlankClick>& open : node->GetAllBelow<BlankClick>()) {
            if (open->node->IsActive() && open->IsEnabled()) open->OnBlackClicked();
        }
    });
}

void TreasureGift::ShowKeys(float keys) {
    const int need = std::max(Event().ReturnTreasureKeyNeed(), 1);
    const float share = std::min(keys / float(need), 1.f);
    Insets inset = _handle->GetPlacement().inset;
    inset.right = BarWidth * (1 - share);
    _handle->SetInset(inset);
    _handle->SetOn(share > 0.05f);
    _progressText->SetText(std::to_string(int(std::floor(keys))) + "/" + std::to_string(need));
}

// --- After a round

void TreasureGift::ShowRound(Action done) {
    Run(FlyRound(std::make_shared<Action>(std::move(done))));
}

Routine TreasureGift::FlyRound(std::shared_ptr<Action> done) {
    const TouchBlock block = BlockTouches();
    const bool isDouble = std::exchange(DataManager::Runtime().IsDoubleTreasure, false);
    GameDataMgr::Instance().ResetGameBack();
    Run(FlyMedals(isDouble));
    const Ref<Node> box = TreasureMgr::Instance->BoxPlace();
    const Point start = box->WorldPosition() + Point{2.5f, 0};
    if (isDouble) {
        co_await PlayDoubleReward("Other/OneKey", true, start, box, 1);
    } else {
        co_await PlayGetRewardJump("Other/OneKey", start, box, 1);
    }
    const int before = Event().GiftOldKeyNum, now = std::min(Keys(), Event().ReturnTreasureKeyNeed());
    ShowKeys(float(before));
    OpenProgress();
    co_await Seconds(FillTime);
    co_await Vary(this, before, now, FillTime, {this, &TreasureGift::ShowKeys});
    Event().SetOldProgress();
    (*done)();
}

Routine TreasureGift::FlyMedals(bool isDouble) {
    const Ref<Node> button = MedalBtn::Instance->node;
    const Point start = button->WorldPosition() - Point{2, 0};
    if (isDouble) {
        co_await PlayDoubleReward("Other/OneMedal", false, start, button, 1);
    } else {
        co_await PlayGetRewardJump("Other/OneMedal", start, button, 1);
    }
    MedalBtn::Instance->UpdateProgress();
}

// --- A full box

void TreasureGift::OpenGifts(Action done) {
    HomeView::Instance->Run(Open(std::make_shared<Action>(std::move(done))));
}

Routine TreasureGift::Open(std::shared_ptr<Action> done) {
    while (IsBoxFull()) {
        const int box = Event().GiftAwardLevel;
        co_await HomeView::Instance->OpenAndWait("TreasureGift");
        if (Event().GiftAwardLevel == box) break;  // it couldn't be shown
        co_await TreasureMgr::Instance->SwicthGiftShow();
        MedalBtn::Instance->UpdateProgress();
    }
    (*done)();
}
