#include "events/collect/collect_progress.h"

#include <cmath>

#include "assets/sound_base.h"
#include "core/event_bus.h"
#include "core/sec_clock.h"
#include "core/time_util.h"
#include "engine/graphics/image.h"
#include "engine/scene/registered.h"
#include "engine/scene/signal.h"
#include "events/collect/collect_act_module.h"
#include "events/collect/collect_views.h"
#include "events/install.h"
#include "foundation/config_mgr.h"
#include "foundation/data_manager.h"
#include "foundation/neighbours.h"
#include "foundation/ta_manager.h"
#include "foundation/user_module.h"
#include "home/home_view.h"
#include "home/main_view.h"
#include "level_ui/leave_level.h"
#include "rewards/effect_mgr.h"
#include "rewards/open_gift_view.h"
#include "rewards/prop_classify.h"
#include "rewards/prop_conf.h"
#include "rewards/prop_module.h"
#include "rewards/rewards_all_show_view.h"
#include "rewards/rewards_tip.h"
#include "ui/main_task_controller.h"
#include "ui/ui_mgr.h"

namespace {

const Registered<CollectProgress> CollectProgressClass("CollectProgress");

constexpr float FullWidth = 780;
constexpr double FillTime = 0.75;

CollectActModule& Event() {
    return DataManager::Get<CollectActModule>();
}

bool IsHomeIdle() {
    return !HomeView::Instance->IsBusy() && !HomeView::Instance->IsUIOut() && !AskNeighbours().areRewardsFlying();
}

bool IsFirstLevel() {
    return DataManager::Get<UserModule>().Level == CollectActModule::OpenLevel() && Event().GrandTotalNum == 0;
}

std::vector<int> ContentsOf(const std::vector<int>& rewards) {  // of a gift, if it is one
    const PropBase* item = rewards.size() < 2 ? nullptr : ConfigMgr::Get<PropConf>().Find(PropID(rewards[0]));
    return item && item->PropType == PropType::Gift ? item->Params : std::vector<int>();
}

void Grant(const std::vector<int>& rewards) {
    const int coins = DataManager::Get<PropModule>().AddRewards(rewards);
    TAManager::CoinsChanged({TACoinBonus::Collect, coins});
    TAManager::AttireCoinsChanged({TAAttireCoinBonus::Collect, PropModule::ReturnAttireCoinsNum(rewards)});
    Event().GetRewardCallback();
}

// The stage that so many more things would complete.
std::optional<CollectGoal> GoalWithin(int more) {
    const CollectAwardConf& stages = Event().GetCurCollectConf();
    const CollectBaseConf* stage = stages.GetCollectConfByTotalNum(Event().CollectNum);
    if (!stage || Event().IsEndCollectAct() || Event().CollectNum + more < stage->TotalCollect) return {};
    return CollectGoal{stage->CollectNum, stage->Reward};
}

// --- What the home does by itself

bool HasGathered() {
    return !Event().IsEndCollectAct() && Event().CacheNum > 0 && CollectProgress::Instance;
}

void ShowGathered(const Action& done) {
    CollectProgress::Instance->ShowCollect(done);
}

void BeginPeriod(const Action& done) {
    HomeView::Instance->node->GetBelow<CollectProgress>()->PlayCollectStartView(done);  // also if it was never shown
}

const RegisterMainTask Gathered({EMainTaskType::Collect, HasGathered, ShowGathered});
const RegisterMainTask Begin({EMainTaskType::CollectPopStart, [] { return Event().IsBetweenPeriods(); }, BeginPeriod});

}  // namespace

bool CollectProgress::IsOpen() {
    constexpr int FirstLevel = 27;  // a little before it opens
    const bool isNear = Event().PeriodsBeginTime > 0 || DataManager::Get<UserModule>().Level >= FirstLevel;
    return isNear && !Event().IsEndCollectAct();
}

void CollectProgress::OnCreate() {
    Instance = this;
    node->Get<Button>()->onClick.Add({this, [this] {
                                          if (!HomeView::Instance->IsBusy())
                                              OnPress();  // also while a popup borrows the bar
                                      }});
    _reward->onClick.Add({this, &CollectProgress::OnGiftBtnClick});
    EnumEvent::Register(EventDefine::CollectStartNewAct, {this, [this] { ShowStage(Event().CollectNum); }});
    EnumEvent::Register(EventDefine::ANewDay, {this, [this] {
                                                   if (IsHomeIdle()) PlayCollectStartView();
                                               }});
}

void CollectProgress::OnEnable() {
    const bool isLocked = Event().PeriodsBeginTime == 0;
    _lock->SetOn(isLocked);
    if (isLocked) {
        const int openLevel = CollectActModule::OpenLevel();
        _lock->Find("LockTxt")->Get<Text>()->SetKey("^unlock_tip", {std::to_string(openLevel)});
    }
    ShowStage(Event().CollectNum);
    SecClock::AddListener({this, &CollectProgress::TimeClick});
}

void CollectProgress::OnDisable() {
    SecClock::RemoveListener({this, &CollectProgress::TimeClick});
}

void CollectProgress::TimeClick() {
    if (IsHomeIdle() && !_lock->IsOn() && Event().IsCanStarNewCollectAct()) PlayCollectStartView();
}

void CollectProgress::ShowStage(int total) {
    int64_t end = Event().PeriodsEndTime;
    CollectType type = Event().Type;
    if (end == 0) type = CollectActModule::CurPeriodsEndTime(end);
    _time->Start(end);
    _time->node->SetOn(!_lock->IsOn());
    _collectObj->Get<Image>()->SetPicture(type == CollectType::Tomato ? "Props/common_icon_103"
                                                                      : "Props/common_icon_107");
    const CollectAwardConf& table = CollectActModule::GetCollectConf(type);
    const CollectBaseConf* stage = table.GetCollectConfByTotalNum(total);
    if (!stage) return;
    _from = stage->TotalCollect - stage->CollectNum;
    _size = std::max(stage->CollectNum, 1);
    _level = stage->Level;
    ShowNumber(float(std::min(total - _from, _size)));
    const Ref<Node> slot = _reward->node->Find("Reward");
    slot->SetScale(0.76f);
    slot->SetOn(stage->Reward.size() > 1);
    if (stage->Reward.size() > 1) PropView::Show(slot, PropID(stage->Reward[0]), stage->Reward[1]);
    _reward->interactable = !ContentsOf(stage->Reward).empty();
}

void CollectProgress::ShowNumber(float number) {
    const float share = number / float(_size);
    _handle->SetInset({0, 0, FullWidth * (1 - share), 0});
    _handle->SetOn(share > 0.02f);
    _number->SetText(std::to_string(int(std::floor(number))) + "/" + std::to_string(_size));
}

// --- Presses

void CollectProgress::OnPress() {
    if (!Event().IsInCollectAct()) return;
    HomeView::Instance->Open({Event().CollectNum < 1 ? "CollectStartView" : "CollectAwardPreview", PopType::Normal});
}

void CollectProgress::OnGiftBtnClick() {
    const std::vector<int> contents = ContentsOf(Event().GetCurCollectConf().ReturnRewards(_level));
    RewardsTip::Open(node->Find("TipRoot"), _reward, contents, "RewardTip/RewardsTipUp");
}

// --- A new period

void CollectProgress::PlayCollectStartView(Action done) {
    const bool isFirst = IsFirstLevel();
    if (!Event().StartNewCollectAct()) return done();
    HomeView::Instance->HideCollectProgress(false);
    if (isFirst) {
        _done = std::move(done);
        HomeView::Instance->Run(Unlock());  // the bar is inactive while the home is moved out
    } else {
        _lock->SetOn(false);
        ShowStage(Event().CollectNum);
        HomeView::Instance->Open({"CollectStartView"}, std::move(done));
    }
}

Routine CollectProgress::Unlock() {
    const TouchBlock block = BlockTouches();
    const Action done = std::exchange(_done, {});
    HomeView::Instance->UIMoveIn();
    co_await Seconds(1);
    SoundBase::Play("build_unlock");
    _lock->Find("lockImg")->SetOn(false);
    _lock->Find("FX_UI_ChainHit")->SetOn(true);
    co_await Seconds(0.25);
    const Ref<Node> shine = node->Find("FX_UI_ProgressBar");
    shine->SetOn(true);
    co_await Seconds(0.5);
    _lock->SetOn(false);
    _time->node->SetOn(true);
    co_await Seconds(0.5);
    shine->SetOn(false);
    HomeView::Instance->Open({"CollectStartView"}, done);
}

// --- What a level gathered

void CollectProgress::ShowCollect(Action done) {
    _done = std::move(done);
    HomeView::Instance->Run(PlayOut());
}

Routine CollectProgress::PlayOut() {
    const Action done = std::exchange(_done, {});
    TouchBlock block = BlockTouches();
    HomeView::Instance->UIMoveIn();  // an earlier task may have left it out
    if (HomeView::Instance->IsUIOut()) co_await Until([] { return !HomeView::Instance->IsMoving(); });
    CollectActModule& event = Event();
    const CollectAwardConf& table = event.GetCurCollectConf();
    int shown = event.CollectNum;
    const int total = shown + event.CacheTotal(), last = table.GetMaxTotalCollect();
    const int stages = table.CollectCompleteLevel(total) - table.CollectCompleteLevel(shown);
    co_await Fly(event.CacheTotal());

    std::vector<int> won;
    while (_from + _size <= total && shown < last) {
        block = BlockTouches();  // anew for each stage: all of them may take longer than the watchdog waits
        co_await Fill(shown, _from + _size);
        shown = _from + _size;
        const std::vector<int>& rewards = table.ReturnRewards(_level);
        won.insert(won.end(), rewards.begin(), rewards.end());
        co_await HideReward();
        if (stages == 1) {
            block.Release();
            co_await PayOne(won);
            block = BlockTouches();
        }
        if (shown < last) ShowStage(shown);
    }
    if (shown < std::min(total, last)) co_await Fill(shown, total);
    block.Release();
    if (stages > 1) co_await PayAll(won);
    if (stages == 0) event.GetRewardCallback();
    if (event.IsEndCollectAct()) HomeView::Instance->HideCollectProgress(true);
    done();
}

// The bar stands in front of the darkness meanwhile.
Routine CollectProgress::Fly(int count) {
    const Ref<Node> popup = UIMgr::Instance->PopView("FlyToProgress", PopType::Normal, PopupStyle::BgFade);
    if (!popup) co_return;
    const Ref<Node> home = node->Parent();
    const int place = node->Place();
    node->SetParent(popup->Find("CollectProgressTF/TopNode"), Keep::World);
    const Ref<CollectObjFlyView> view = popup->Get<CollectObjFlyView>();
    co_await view->Run(view->ShowObjFly(_collectObj, count));
    node->SetParent(home, Keep::World);
    node->SetPlace(place);
    EffectMgr::Instance->CreateSparks("Other/GetSparks_Large.prefab", _collectObj->WorldPosition());
    SoundBase::Play("build_stars_fall");
}

Routine CollectProgress::Fill(int from, int to) {
    const Tween filling = Vary(this, from - _from, to - _from, FillTime, {this, &CollectProgress::ShowNumber});
    co_await filling;
}

Routine CollectProgress::HideReward() {
    const Ref<Node> reward = _reward->node->Find("Reward");
    EffectMgr::Instance->CreateSparks("Other/GetSparks_Large.prefab", reward->WorldPosition());
    SoundBase::Play("get_props");
    co_await Scale(reward, 1.3f, 0.35);
    co_await Scale(reward, 0.2f, 0.2);
}

Routine CollectProgress::PayOne(std::vector<int> rewards) {
    const std::vector<int> contents = ContentsOf(rewards);
    Signal over;
    if (contents.empty()) {
        const Ref<Node> popup = UIMgr::Instance->PopView("CollectRewardView", PopType::Normal, PopupStyle::BgFade);
        if (!popup) co_return Grant(rewards);
        popup->Get<CollectRewardView>()->ShowReward(_reward->node->WorldPosition(), rewards,
                                                    {this, [rewards] { Grant(rewards); }}, over.Raiser());
    } else {
        const Ref<Node> popup = UIMgr::Instance->PopView("OpenGift", PopType::Normal, PopupStyle::BgFade);
        if (!popup) co_return Grant(contents);
        const Ref<OpenGiftView> gift = popup->Get<OpenGiftView>();
        gift->style = GiftStyle::Blue;
        gift->SetRewards(contents);
        gift->OnReceivedRewards.Add({this, [contents] { Grant(contents); }});
        gift->OnFlyCompletedEvent.Add(over.Raiser());
    }
    co_await over.Wait();
}

Routine CollectProgress::PayAll(std::vector<int> rewards) {
    const std::vector<int> sum = MergeRewards(rewards);
    const Ref<Node> popup = UIMgr::Instance->PopView("CollectRewards", PopType::Normal, PopupStyle::Bounce);
    if (!popup) co_return Grant(sum);
    Signal over;
    popup->Get<RewardsAllShowView>()->ShowRewards(sum, {this, [sum] { Grant(sum); }});
    popup->Get<BaseView>()->OnDidDismiss.Add(over.Raiser());
    co_await over.Wait();
}

void InstallCollect() {
    AskNeighbours().collectGoal = GoalWithin;
}
