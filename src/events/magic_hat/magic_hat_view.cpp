#include "events/magic_hat/magic_hat_view.h"

#include "assets/sound_base.h"
#include "engine/base/random.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"
#include "events/magic_hat/leave_magic_hats.h"
#include "events/magic_hat/magic_hat_helper.h"
#include "events/magic_hat/magic_hat_item.h"
#include "foundation/data_manager.h"
#include "rewards/effect_mgr.h"
#include "services/ads_module.h"
#include "ui/countdown.h"
#include "ui/ui_mgr.h"

namespace {

const Registered<MagicHatView> MagicHatViewClass("MagicHatView");

constexpr std::array<Point, 4> InitPos = {{{-340, -25}, {-170, -250}, {170, -250}, {340, -25}}};
constexpr std::array<Point, 4> MoveOutPos = {{{-920, -25}, {-750, -250}, {750, -250}, {920, -25}}};
constexpr float PayAside = 269;  // beside the button for a video
constexpr float TreatScale = 0.6f;
constexpr double FlyTime = 0.5;

MagicHatModule& Event() {
    return DataManager::Get<MagicHatModule>();
}

bool IsTool(int item) {  // of those that are used within levels
    return item >= int(PropID::RocketGun) && item <= int(PropID::Whirlwind);
}

void Restore(Ref<Node> node, bool isShown) {  // however it went
    KillTweens(node);
    node->SetScale(1);
    node->SetAlpha(1);
    node->SetOn(isShown);
}

void CloseEffect(Ref<Node> node) {
    EffectMgr::CloseViewEffect(node, {node.Get(), [node] { node->SetOn(false); }});
}

}  // namespace

// --- Opening

void MagicHatView::StartInit() {
    BaseView::StartInit();
    for (size_t i = 0; i < _magicHatItems.size(); i++) {
        const Ref<MagicHatItem> hat = node->Find("MagicHat" + std::to_string(i + 1))->Get<MagicHatItem>();
        _magicHatItems[i] = hat;
        hat->OnPress().Add({this, [this, hat] { OnPick(hat); }});
    }
    InitButton("PlayBtn", [this] { StartMagicHat(TAMagicHatOpenType::Free); });
    InitButton("PayPlayBtn", [this] { StartMagicHat(TAMagicHatOpenType::Coins); });
    InitButton("ContinueBtn", [this] { OnCloseOrCollect(); });
    InitButton("CloseBtn", [this] { OnCloseOrCollect(); });
    InitButton("Help", [this] { OnHelp(); });
}

void MagicHatView::ReinvokeInOnEnable() {
    BaseView::ReinvokeInOnEnable();
    _wasCovered = std::exchange(_isOpen, true);
    ShowFigures(true);
    if (_wasCovered) return;
    _lamp->Play("Ani_MHat_Lamp_loop");
    if (std::exchange(_isJokerOut, false) && Event().MagicState == MagicHatState::Replay) {
        Run(ReturnFromJoker());
        return;
    }
    _mustBeJoker = false;
    _prize->Sample("Ani_MHat_Imageroot");
    _prize->node->Find("Image/txtbtn01")->SetOn(true);
    for (const char* effect : {"Eff_Ribbon", "Eff_Ribbon01", "NewStage"}) node->Find(effect)->SetOn(false);
    _pot->ShowAll();
    ShowButtons();
    Event().IsInMagicHat ? Resume() : ShowStartView();
}

void MagicHatView::ShowPopupStyle(bool isHide) {
    if (!_wasCovered) BaseView::ShowPopupStyle(isHide);
}

void MagicHatView::ShowStartView() {
    _ladder->ShowTop();
    _title->SetOn(false);
    for (const Ref<Node> part : {_time.Get(), _showTxt.Get(), _introHat1.Get(), _introHat2.Get()}) Restore(part, true);
    _time->Get<Countdown>()->Start(Event().PeriodsEndTime, [] { Event().TimeLeft(); });
    if (!Event().IsFinishGuide) PointAt(_guideArrowStart);
}

void MagicHatView::Resume() {
    MagicHatModule& event = Event();
    _ladder->ShowLevel(event.MagicHatLevel);
    Restore(_title, true);
    for (const Ref<Node> part : {_time.Get(), _showTxt.Get(), _introHat1.Get(), _introHat2.Get()}) part->SetOn(false);
    for (size_t i = 0; i < _magicHatItems.size(); i++) {
        Restore(_magicHatItems[i]->node, true);
        _magicHatItems[i]->node->SetPosition(InitPos[i]);
        _magicHatItems[i]->Close();
    }
    const Ref<MagicHatItem> any = _magicHatItems[size_t(LookRandom().Below(4))];
    if (event.MagicState == MagicHatState::InJoker) {
        RevealJoker(any);
    } else if (event.MagicState == MagicHatState::Replay) {
        any->HideMagicHat();
        FillHats();
    } else if (event.MagicHatLevel > MagicHatModule::LastLevel) {
        Run(FinishRewardAni());
    } else if (!event.IsFinishGuide) {
        ShowGuide(event.MagicHatLevel == 1 ? "^hattreasures_guide01" : "^hattreasures_guide02");
    }
}

void MagicHatView::ShowButtons() {
    const MagicHatModule& event = Event();
    const bool isStart = !event.IsInMagicHat && MagicHatHelper::HasRewards();
    const bool isFree = !event.IsFinishGuide || event.OldPlayerFreeOpen;
    const bool hasVideo = DataManager::Get<AdsModule>().Limit(FreeVideo::MagicHat) != 0;
    const bool isGuide = !event.IsFinishGuide && (isStart || event.IsInMagicHat);
    const int level = event.MagicHatLevel;
    node->Find("Help")->SetOn(!isGuide);
    node->Find("CloseBtn")->SetOn(!isGuide);
    node->Find("ContinueBtn")->SetOn(event.IsInMagicHat && !isGuide && level > 1 && level <= MagicHatModule::LastLevel);
    node->Find("PlayBtn")->SetOn(isStart && isFree);
    node->Find("StartByAdsBtn")->SetOn(isStart && !isFree && hasVideo);
    const Ref<Node> pay = node->Find("PayPlayBtn");
    pay->SetOn(isStart && !isFree);
    pay->SetX(hasVideo ? PayAside : 0);
}

// --- What lies over it

// Hats and girl make room for popups that leave the stage open below them.
void MagicHatView::ShowFigures(bool isShown) {
    const bool isRun = Event().IsInMagicHat;
    _girl->node->SetOn(isShown);
    for (const Ref<MagicHatItem>& hat : _magicHatItems) {
        hat->node->SetOn(isShown && isRun);
        if (isShown && isRun) hat->MagicHatItemAniIdle();
    }
    for (const Ref<Node> hat : {_introHat1.Get(), _introHat2.Get()}) hat->SetOn(isShown && !isRun);
}

void MagicHatView::OnCloseOrCollect() {
    if (!Event().IsInMagicHat) return OnCloseClicked();
    ShowFigures(false);
    UIMgr::Instance->PopView("Magicretain", PopType::Overlay, PopupStyle::Bounce);
}

void MagicHatView::OnHelp() {
    ShowFigures(false);
    UIMgr::Instance->PopView("HelpJoker", PopType::Overlay, PopupStyle::None);
}

// --- A run

void MagicHatView::StartMagicHat(TAMagicHatOpenType type) {
    if (!Event().StarNewMagicHat(type)) {
        Style = PopupStyle::None;
        UIMgr::Instance->PopShopView();
        return;
    }
    _getPropNum = 0;
    _mustBeJoker = Event().InitMagicHatProp();
    _guideArrowStart->SetOn(false);
    _showTxt->SetOn(false);
    for (const Ref<Node> part : {_time.Get(), _introHat1.Get(), _introHat2.Get()}) CloseEffect(part);
    Run(ChangeTitle());
    _ladder->ShowLevel(1);
    node->Get<Clips>()->Play("MagicListSplash");
    _pot->ShowAll();
    ShowButtons();
    Run(MoveHatsIn());
}

Routine MagicHatView::ChangeTitle() {
    co_await Seconds(0.8);
    _title->SetOn(true);
    EffectMgr::PopViewEffect(_title);
}

void MagicHatView::OnPick(Ref<MagicHatItem> hat) {
    MagicHatModule& event = Event();
    if (event.MagicState == MagicHatState::InJoker || event.MagicHatLevel > MagicHatModule::LastLevel) return;
    if (hat->IsOpen() || !IsButtonEnable()) return;
    HideGuide();
    if (!event.IsFinishGuide && event.MagicHatLevel > 1) event.FinishGuide();
    if (_mustBeJoker) {
        _mustBeJoker = false;
        _getPropNum = 0;
        event.HitJoker();
        RevealJoker(hat);
        _girl->PlayWaveFailAni();
        return;
    }
    const bool isReplay = event.MagicState == MagicHatState::Replay;
    if (isReplay) {
        event.SetCurRewards(hat->Reward().Id, hat->Reward().Num);
    } else {
        hat->SetMagicHatProp(PropID(event.CurRewards[0]), event.CurRewards[1]);
    }
    hat->ShowPopReward(true);
    if (!isReplay) FillHats(LookRandom().Below(3));
    ShowOtherReward();
    Cheer();
    Run(WinReward(hat));
}

// What else was drawn goes into the closed hats, from left to right; the joker takes the place of one of it.
void MagicHatView::FillHats(int joker) {
    const auto& others = Event().OtherThreeRewards;
    int place = 0;
    for (const Ref<MagicHatItem>& hat : _magicHatItems) {
        if (hat->IsOpen()) continue;
        if (place == joker) {
            hat->SetJoker();
        } else {
            hat->SetMagicHatProp(PropID(others[size_t(2 * place)]), others[size_t(2 * place + 1)]);
        }
        place++;
    }
}

void MagicHatView::ShowOtherReward() {
    for (const Ref<MagicHatItem>& hat : _magicHatItems) hat->ShowPopReward(false);
}

void MagicHatView::Cheer() {
    const int level = Event().MagicHatLevel;
    if (level > 3) _getPropNum++;
    if (level > 3 && !IsTool(Event().CurRewards[0])) {
        if (_getPropNum <= 2) return;
        _getPropNum = 0;
    }
    _girl->PlayWave2Ani();
}

Routine MagicHatView::WinReward(Ref<MagicHatItem> hat) {
    const TouchBlock block = BlockTouches();
    co_await Seconds(1.33);
    const Prop won = hat->Reward();
    const Ref<Node> treat = hat->TakeReward();
    const Point from = treat->WorldPosition(), to = _pot->ReturnPosInList(won.Id);
    Scale(treat, TreatScale, FlyTime);
    const Point middle = {0, from.y}, end = {0, (from.y + to.y) / 2};
    co_await MoveWorldCurve(treat, to, middle, end, FlyTime).Ease(Ease::OutFlash);
    treat->Destroy();

    MagicHatModule& event = Event();
    event.WinLevel();
    SoundBase::Play("game_stars_fall");
    _sparks->SetOn(false);
    _sparks->SetWorldPosition(to);
    _sparks->SetOn(true);
    _pot->Add(won.Id);
    for (const Ref<MagicHatItem>& each : _magicHatItems) each->JumpOut();
    _ladder->LevelUp(event.MagicHatLevel);
    ShowButtons();
    if (event.MagicHatLevel > MagicHatModule::LastLevel) {
        co_await FinishRewardAni();
        co_return;
    }
    _lamp->Play("Ani_MHat_Lamp_lift");
    _mustBeJoker = event.InitMagicHatProp();
    co_await Seconds(0.9);
    if (MagicHatHelper::IsInNewStage(event.MagicHatLevel)) {
        co_await ShowNewStage();
    } else {
        for (const Ref<MagicHatItem>& each : _magicHatItems) each->JumpIn();
        co_await Seconds(0.4);
    }
    if (!event.IsFinishGuide) ShowGuide("^hattreasures_guide02");
}

// --- The joker

void MagicHatView::RevealJoker(Ref<MagicHatItem> hat) {
    hat->SetJoker();
    hat->ShowPopReward(true);
    FillHats();
    ShowOtherReward();
    Run(LoseToJoker());
}

Routine MagicHatView::LoseToJoker() {
    const TouchBlock block = BlockTouches();
    co_await Seconds(1.83);
    for (const Ref<MagicHatItem>& hat : _magicHatItems) {
        if (!hat->IsJoker()) hat->JumpOut();
    }
    co_await Seconds(1);
    Style = PopupStyle::None;
    _isJokerOut = true;
    UIMgr::Instance->PopView("Magicclown", PopType::CloseAll, PopupStyle::Bounce);
}

// The player plays on: the joker goes, the other hats come back with what they showed.
Routine MagicHatView::ReturnFromJoker() {
    const TouchBlock block = BlockTouches();
    co_await Seconds(0.5);
    for (const Ref<MagicHatItem>& hat : _magicHatItems) {
        if (hat->IsJoker()) hat->JumpOut();
    }
    co_await Seconds(0.6);
    for (const Ref<MagicHatItem>& hat : _magicHatItems) {
        if (!hat->IsJoker()) hat->JumpIn();
    }
    FillHats();
    co_await Seconds(0.4);
}

// --- How hats come and go

Routine MagicHatView::MoveHatsIn() {
    for (size_t i = 0; i < _magicHatItems.size(); i++) {
        Restore(_magicHatItems[i]->node, true);
        _magicHatItems[i]->node->SetPosition(MoveOutPos[i]);
        _magicHatItems[i]->Close();
    }
    const TouchBlock block = BlockTouches();
    co_await Seconds(0.3);
    for (const size_t outer : {0, 3}) _magicHatItems[outer]->MoveIn(InitPos[outer]);
    co_await Seconds(0.2);
    for (const size_t inner : {1, 2}) _magicHatItems[inner]->MoveIn(InitPos[inner]);
    co_await Seconds(0.4);
    if (!Event().IsFinishGuide && Event().MagicHatLevel == 1) ShowGuide("^hattreasures_guide01");
}

Routine MagicHatView::ShowNewStage() {
    for (const Ref<MagicHatItem>& hat : _magicHatItems) Scale(hat->node, 0, 0.25).Ease(Ease::InBack);
    co_await Seconds(0.2);
    _newStage->SetOn(true);
    SoundBase::Play("get_props");
    _girl->PlayWave2Ani();
    co_await Seconds(0.8);
    const RoutineHandle hats = Run(MoveHatsIn());
    co_await Seconds(0.5);
    _newStage->SetOn(false);
    co_await hats;
}

// The grand prize, then the pot
Routine MagicHatView::FinishRewardAni() {
    const TouchBlock block = BlockTouches();
    co_await Seconds(1);
    _prize->Play("Ani_MHat_Imageroot");
    SoundBase::Play("build_open_gift");
    for (size_t i = 0; i < _magicHatItems.size(); i++) {
        Move(_magicHatItems[i]->node, MoveOutPos[i], 0.6).Delay(i % 3 == 0 ? 0 : 0.1);
    }
    co_await Seconds(1);
    _girl->PlayWave2Ani();
    for (const char* effect : {"Eff_Ribbon", "Eff_Ribbon01"}) node->Find(effect)->SetOn(true);
    _prize->node->Find("Image_bg_Eff_Big")->Get<Clips>()->Play("FX_Func_UIBtnEffectLegecy");
    co_await Seconds(2.5);
    LeaveMagicHats(true);
}

// --- The guide of the first two picks

void MagicHatView::ShowGuide(const char* key) {
    _guideTxt->Find("Text")->Get<Text>()->SetKey(key);
    _guideTxt->SetOn(true);
    EffectMgr::PopViewEffect(_guideTxt);
    for (const Ref<MagicHatItem>& hat : _magicHatItems) hat->ShowGuideArrow(true);
    if (Event().MagicHatLevel > 1) PointAt(_guideArrow);
}

void MagicHatView::HideGuide() {
    if (!_guideTxt->IsOn()) return;
    CloseEffect(_guideTxt);
    for (const Ref<MagicHatItem>& hat : _magicHatItems) hat->ShowGuideArrow(false);
    _guideArrow->SetOn(false);
}
