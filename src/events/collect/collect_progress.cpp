/*
 * Draws the home page's collect bar and pays out the last level's items. The bar keeps its own
 * total, stage start, stage size and level, which SetCollectNum derives together and which run
 * ahead of the save during an animation. PlayOut lets the items fly in, then follows one of three
 * paths, depending on whether they complete no stage, one or several. The save changes in Claim,
 * which may run twice because ClaimCache is idempotent. InitPropImg reads the level, so
 * SetCollectNum has to come before it.
 */
#include "events/collect/collect_progress.h"

#include "assets/dynamic_image.h"
#include "assets/sound_base.h"
#include "core/event_bus.h"
#include "core/log_help.h"
#include "core/sec_clock.h"
#include "core/time_util.h"
#include "engine/scene/registered.h"
#include "engine/scene/signal.h"
#include "events/collect/collect_act_module.h"
#include "events/collect/collect_home.h"
#include "events/collect/collect_obj_fly_view.h"
#include "events/collect/collect_reward_view.h"
#include "foundation/saves/user_module.h"
#include "home/pages/home_view.h"
#include "rewards/effect_mgr.h"
#include "rewards/got_rewards_effect.h"
#include "rewards/open_gift_view.h"
#include "rewards/rewards_all_show_view.h"
#include "rewards/rewards_tip.h"
#include "ui/popups/ui_mgr.h"

namespace {

const Registered<CollectProgress> CollectProgressClass("CollectProgress");

constexpr float FullWidth = 780, RewardScale = 0.8f;

template <class... A>
void Log(fmt::format_string<A...> text, A&&... values) {
    LogHelp::LogDebug(LogLabel::Collect, text, std::forward<A>(values)...);
}

// The unlock level itself still counts as locked until the first period has begun.
bool IsLocked() {
    return CollectEvent().PeriodsBeginTime == 0 && User().Level <= CollectActModule::OpenLevel();
}

// The locked bar previews the period that would start now.
CollectPeriod ShownPeriod() {
    const CollectActModule& event = CollectEvent();
    return IsLocked() ? CollectActModule::CurPeriodsEndTime() : CollectPeriod{event.Type, event.PeriodsEndTime};
}

// Follows the shown period, not the saved type, so that the locked bar's stages match its
// previewed icon.
const CollectAwardConf& Stages() {
    return CollectActModule::GetCollectConf(ShownPeriod().type);
}

void Claim() {
    CollectEvent().ClaimCache();
}

}  // namespace

void ShowStageReward(Ref<Node> slot, const RewardList& rewards) {
    slot->SetOn(false);
    if (rewards.empty()) return;
    PropView::Show(slot, rewards[0].id, rewards[0].count);
    for (const char* duration : {"Limit/Time", "TimeLimit/Time"}) {
        // The count is read as seconds here: 1800 becomes 30m. It is written for other rewards
        // too.
        slot->Find(duration)->Get<Text>()->SetText(std::to_string(rewards[0].count / 60) + "m");
    }
}

void CollectProgress::OnCreate() {
    node->Get<Button>()->onClick.Add({this, &CollectProgress::ShowPopView});
    _giftBtn->onClick.Add({this, &CollectProgress::OnGiftBtnClick});
    EnumEvent::Register(EventDefine::CollectStartNewAct, {this, &CollectProgress::ChangeCollectType});
    InitProgress();
    InitCollectImg();
    InitPropImg();
    // Comes last, since it hides the number that the bar shows otherwise.
    if (IsLocked()) ShowLockState();
}

void CollectProgress::OnEnable() {
    // The period includes its last second.
    _time->StartOffer([] { return ShownPeriod().endTime - TimeUtil::Now(); });
    // Paired with OnDisable, so the check for the period's end pauses while the bar is inactive.
    SecClock::AddListener({this, &CollectProgress::OnClolkUpdate});
}

void CollectProgress::OnDisable() {
    SecClock::RemoveListener({this, &CollectProgress::OnClolkUpdate});
}

// --- Display

void CollectProgress::ChangeCollectType() {
    Log("ChangeCollectType!!!!");
    SetLocked(false);
    InitCollectImg();
    InitProgress();
    InitPropImg();
    if (node->IsActive()) OnClolkUpdate();
}

// With stages ending at 10 and 30, a total of 12 gives start 10, size 20 and level 2. A total of
// 30 keeps the start and size of the final stage but gives level 3, one past the table. An empty
// table leaves the previous stage values as they are.
void CollectProgress::SetCollectNum(int total) {
    Log("SetCollectNum: {}", total);
    _curCollectNum = total;
    const CollectBaseConf* stage = Stages().GetCollectConfByTotalNum(total);
    if (!stage) return;
    _stageStart = stage->TotalCollect - stage->CollectNum;
    // At least 1, so that the bar doesn't read as a number out of 0.
    _stageSize = std::max(stage->CollectNum, 1);
    _curLevel = Stages().CollectCompleteLevel(total) + 1;
    Log("collectNum: {}", total);
    Log("SetCurLevel: {}", _curLevel);
}

void CollectProgress::InitProgress() {
    SetCollectNum(CollectEvent().CollectNum);
    // Counts within the stage: a total of 12 in a stage from 10 to 30 shows 2/20, and a total
    // beyond the final stage shows it full.
    const int number = std::clamp(_curCollectNum - _stageStart, 0, _stageSize);
    ShowFill(float(Percent(number)));
    ShowNumber(float(number));
}

void CollectProgress::InitCollectImg() {
    DynamicStringImage::Show(
        *_collectObj->node, DynamicAtlasType::Props,
        ShownPeriod().type == CollectType::Tomato ? "Props/common_icon_103" : "Props/common_icon_107");
}

void CollectProgress::InitPropImg() {
    Log("InitPropImg!!!");
    // ReturnRewards caps the level, so after the final stage its reward stays in the slot.
    const RewardList& rewards = Stages().ReturnRewards(_curLevel);
    // Undoes the scale that a reward animation may have left behind.
    _propShow->SetScale(RewardScale);
    ShowStageReward(_propShow, rewards);
    const bool isGift = !GiftContents(rewards).empty();
    _giftBtn->SetEnabled(isGift);  // a tap on any other reward goes to the bar
    Log("JudgeIsGift, isGift: {}", isGift ? "True" : "False");
}

void CollectProgress::ShowFill(float percent) {
    // The fill is cut from the right: 25 percent leaves an inset of 585 and a visible width of
    // 195.
    _handle->SetInset({0, 0, FullWidth * (1 - percent / 100), 0});
    _handle->SetOn(percent > 2);  // otherwise narrower than its rounded ends
}

// The tween passes fractions, which are cut off to show whole items.
void CollectProgress::ShowNumber(float number) {
    _number->SetText(fmt::format("{}/{}", int(number), _stageSize));
}

void CollectProgress::ShowLockState() {
    // Besides the text, this restores the intact lock and hides the broken chain, so Unlock can
    // use it as its first frame.
    _lockTxt->SetKey("^unlock_tip", {std::to_string(CollectActModule::OpenLevel())});
    _lockImg->SetOn(true);
    _chainHit->SetOn(false);
    SetLocked(true);
}

void CollectProgress::SetLocked(bool isLocked) {
    _lock->SetOn(isLocked);
    _number->node->SetOn(!isLocked);  // parts of it would show through the chain
}

void CollectProgress::OnClolkUpdate() {
    const int64_t end = ShownPeriod().endTime;
    // An end of 0 means that there is no period to finish.
    if (TimeUtil::Now() <= end || end == 0) return;
    Log("ShowFInish!!!!!!!!!");
    // If the home is busy, nothing is stored; the check one second later tries again.
    if (HomeView::Instance->IsIdle()) CollectHome::Instance->PlayCollectStartView();
}

// The chain breaks after 1 second, the bar lights up at 1.25, the lock disappears at 1.75 and the
// copies are removed at 2.25. The steps share no input block of their own; CollectHome holds one
// throughout.
Routine CollectProgress::Unlock() {
    ShowLockState();
    co_await Seconds(1);
    _lockPlayRoot->SetOn(true);
    for (Node* part : {_collectObj->node, _giftBtn->node}) part->Copy(_lockPlayRoot);  // in front of the chain
    _lockImg->SetOn(false);
    _chainHit->SetOn(true);
    co_await Seconds(0.25);
    _barEffect->SetOn(true);
    co_await Seconds(0.5);
    SetLocked(false);
    co_await Seconds(0.5);
    _barEffect->SetOn(false);
    _lockPlayRoot->SetOn(false);
    for (const Ref<Node>& copy : _lockPlayRoot->Children()) copy->Destroy();
}

// --- Taps

void CollectProgress::ShowPopView() {
    const CollectActModule& event = CollectEvent();
    if (HomeView::Instance->IsBusy() || !event.IsInCollectAct()) return;  // also while a popup has reparented the bar
    // Before the first item is collected, a tap explains the event instead of listing stages.
    HomeView::Instance->Open({event.CollectNum < 1 ? "CollectStartView" : "CollectAwardPreview", PopType::Normal});
}

void CollectProgress::OnGiftBtnClick() {
    RewardsTip::Open(_tipRoot, _giftBtn, GiftContents(Stages().ReturnRewards(_curLevel)), "RewardTip/RewardsTipUp");
    // Without this, the timer of an earlier tap would close the new tip early: after taps at 0 and
    // 2 seconds it would vanish at 3 instead of 5.
    _tipWait.Kill();
    _tipWait = Wait(this, 3).Then(this, [this] { EffectMgr::CloseTip(_tipRoot); });
}

// --- Items from the last level. They stay pending in the save until claimed, so an interrupted animation replays.

Routine CollectProgress::PlayOut() {
    const CollectActModule& event = CollectEvent();
    if (event.CacheNum < 1) co_return;
    // CacheTotal is added after the clamp, so the target may exceed the final stage; UpdateCollect
    // caps what is drawn.
    const int target = std::clamp(event.CollectNum, 0, Stages().GetMaxTotalCollect()) + event.CacheTotal();
    const int targetLevel = Stages().CollectCompleteLevel(target) + 1;
    Log("SetTargetLevel: {}", targetLevel);
    co_await CollectObjFlyToPro(event.CacheTotal());
    // With stages ending at 10, 30 and 60 and a total of 8, one more item stays in stage 1, 12
    // more reach 20 and complete one stage, and 25 more reach 33 and complete two. The latter two
    // cases open popups that need taps, so they manage input blocks themselves.
    if (targetLevel == _curLevel + 1) {
        co_await PayOne(target);
    } else if (targetLevel > _curLevel) {
        co_await PayAll(target);
    } else {
        const InputBlock block = Block(Input::Touches);
        co_await UpdateCollect(target);
        Claim();
        Log("FinishUpdateCollect");
        Log("StartIECallBac!!!");
        co_await Seconds(0.5);
    }
}

Routine CollectProgress::CollectObjFlyToPro(int count) {
    const InputBlock block = Block(Input::Touches);
    const auto popup = UIMgr::Instance->Open<CollectObjFlyView>("FlyToProgress", PopType::Normal, PopupStyle::BgFade);
    // If the popup can't open, the flight is skipped and the payout goes on.
    if (!popup) co_return;
    Signal arrived;
    popup->ShowObjFly(node, _collectObj->node->WorldPosition(), count, arrived.Raiser());
    co_await arrived.Wait();
    SoundBase::Play("build_stars_fall");
}

// Fills at most the rest of the current stage and leaves stage start, size and level alone. In a
// stage from 10 to 30, going from 12 to a target of 35 animates 2 to 20 and ends at a total of 30.
// The caller must then move on with SetCollectNum and call this again for the other 5.
Routine CollectProgress::UpdateCollect(int target) {
    Log("UpdateCollect");
    Log("_targetLevel: {} _curLevel: {}", Stages().CollectCompleteLevel(target) + 1, _curLevel);
    const InputBlock block = Block(Input::Touches);
    constexpr double FillTime = 0.75;
    const int from = _curCollectNum - _stageStart, to = std::min(target - _stageStart, _stageSize);
    TweenValue(this, Percent(from), Percent(to), FillTime, {this, &CollectProgress::ShowFill});
    // Both tweens last equally long, so waiting for one is enough.
    const Tween filling = TweenValue(this, from, to, FillTime, {this, &CollectProgress::ShowNumber});
    co_await filling;
    _curCollectNum = _stageStart + to;
    Log("OnComplete!!!!");
}

// Pays a single completed stage: fill it, show its reward, claim, then bring in the next reward
// and fill the remainder. For stages ending at 10, 30 and 60, a total of 12 and a target of 35,
// the first fill stops at 30 and the second runs from 0 to 5 of 30.
Routine CollectProgress::PayOne(int target) {
    co_await UpdateCollect(target);
    LargeSparks();
    _propShow->SetOn(false);
    co_await ShowRewardPopup();
    Claim();  // in case the popup was closed from elsewhere
    Log("FinishUpdateCollect");
    // Starts after the popup, which needs the player's taps.
    const InputBlock block = Block(Input::Touches);
    // Valid after Claim, when the pending items have been added to the saved total.
    const bool isEnd = CollectEvent().IsEndCollectAct();
    if (isEnd) {
        Log("_targetLevel > _collectAwardConf.CollectConf.Count!!!!");
        Log("MaxLevel!!!!! CurLevel: {}", _curLevel + 1);
        HomeView::Instance->HideCollectProgress(true);
    }
    co_await Until([] { return !AreRewardsFlying(); });  // the next reward or popup would come in over them
    if (isEnd) co_return;
    Log("ShowRewardJumpIn!!!!");
    // Moves the bar to the next stage before the jump, which draws the reward of the new level.
    SetCollectNum(_curCollectNum);
    co_await ShowRewardJumpIn();
    Log("StartIECallBac!!!");
    // Started before the fill, so both together take 1 second: 0.75 of filling and a short rest.
    const Tween finish = Wait(this, 1);
    co_await UpdateCollect(target);
    co_await finish;
}

Routine CollectProgress::ShowRewardPopup() {
    // Must be read before Claim, which uses up the pending items.
    const RewardList rewards = CollectEvent().CacheRewards();
    if (rewards.empty()) co_return;
    Signal landed;
    // The level is still that of the completed stage here, since PayOne advances it after the
    // popup.
    if (GiftContents(Stages().ReturnRewards(_curLevel)).empty()) {
        SoundBase::Play("alert_show");
        const auto view =
            UIMgr::Instance->Open<CollectRewardView>("CollectRewardView", PopType::Normal, PopupStyle::BgFade);
        // The caller claims in any case, so a popup that fails to open costs no rewards.
        if (!view) co_return;
        Log("collectRewardView: {}", view->node->Name());
        view->SetPropImg(rewards, Claim, landed.Raiser());
        view->ShowReward(_propShow->WorldPosition());
    } else {
        const auto gift = UIMgr::Instance->Open<OpenGiftView>("OpenGift", PopType::CloseAll, PopupStyle::BgFade);
        if (!gift) co_return;
        gift->style = GiftStyle::Blue;
        gift->SetRewards(rewards);
        gift->OnReceivedRewards.Add(Claim);
        gift->OnReceivedRewards.Add(landed.Raiser());
    }
    co_await landed.Wait();
}

// Plays through several stages without stopping for their rewards, then shows them in one popup.
// From 8 to 33 with stages ending at 10, 30 and 60, it fills to 10, to 30 and to 33, where the
// third stage stays unfinished and ends the loop.
Routine CollectProgress::PayAll(int target) {
    const int last = Stages().GetMaxTotalCollect();
    while (_curCollectNum < last) {
        const InputBlock block = Block(Input::Touches);  // one per stage: all stages together exceed a block's timeout
        co_await UpdateCollect(target);
        // The target lies inside this stage, so its reward stays in the slot.
        if (_curCollectNum < _stageStart + _stageSize) break;
        co_await ShowRewardHide();
        Log("CallBack!!!");
        const int level = _curLevel;
        SetCollectNum(_curCollectNum);
        // After the final stage there is no next reward to bring in.
        if (_curCollectNum >= last || _curLevel == level) break;  // the latter only with a broken table
        ShowNextReward();
    }
    if (target >= last) {
        Log("MaxLevel!!!!! CurLevel: {}", _curLevel);
        HomeView::Instance->HideCollectProgress(true);
    }
    if (const auto popup = UIMgr::Instance->Open<RewardsAllShowView>("CollectRewards")) {
        Signal closed;
        // The list is built while the items are still pending; Claim runs later, as the popup's
        // callback.
        popup->ShowRewards(CollectEvent().CacheRewards(), Claim);
        popup->OnDidDismiss.Add(closed.Raiser());
        co_await closed.Wait();
    }
    const InputBlock block = Block(Input::Touches);
    Claim();  // in case the popup was closed from elsewhere
    Log("FinishUpdateCollect");
    Log("StartIECallBac!!!");
    co_await Seconds(1.5);
}

void CollectProgress::LargeSparks() {
    EffectMgr::Instance->CreateSparks("Other/GetSparks_Large.prefab", _propShow->WorldPosition());
}

// Leaves the reward at scale 0.2, where ShowNextReward takes over with the new image.
Tween CollectProgress::ShowRewardHide() {
    LargeSparks();
    SoundBase::Play("get_props");
    return Sequence(this).Append(Scale(_propShow, 1.3f, 0.35)).Append(Scale(_propShow, 0.2f, 0.2));
}

void CollectProgress::ShowNextReward() {
    InitPropImg();
    // Has to follow InitPropImg, which sets the full scale.
    _propShow->SetScale(0.2f);
    Scale(_propShow, RewardScale, 0.2);
}

Tween CollectProgress::ShowRewardJumpIn() {
    InitPropImg();
    const Ref<Node> reward = _propShow;
    // Both positions are read before the reward is moved to the center: the world position is the
    // target of the curve, the local one its place within the bar.
    const Point end = reward->WorldPosition(), rest = reward->At();
    reward->SetScale(1.2f);
    reward->SetWorldPosition({0, 0});
    LargeSparks();
    const Point control1 = {end.x / 3, end.y * 2 / 3}, control2 = {end.x * 2 / 3, end.y};
    // The reward pulses until 0.3, flies from 0.55 to 1 and is squashed briefly on landing, ending
    // at 1.16 seconds. Its shrinking starts at 0.75 so that it arrives at normal size.
    return Sequence(this)
        .Insert(0, Scale(reward, 1.8f, 0.1))
        .Insert(0.1, Scale(reward, 1.2f, 0.1).Ease(Ease::InOutQuad))
        .Insert(0.2, Scale(reward, 1.6f, 0.1).Ease(Ease::InOutSine))
        .Insert(0.55, MoveWorldCurve(reward, end, control1, control2, 0.45).Ease(Ease::OutFlash))
        .Insert(0.75, Scale(reward, RewardScale, 0.25))
        .InsertCall(1, this, &CollectProgress::LargeSparks)
        .Insert(1, Scale(reward, {0.94f, 0.65f}, 0.08))
        .Insert(1.08, Scale(reward, RewardScale, 0.08).Ease(Ease::InOutSine))
        .Then([reward, rest] { reward->SetAt(rest); });  // the bar may have moved meanwhile
}
