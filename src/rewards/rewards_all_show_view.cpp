/*
 * Pops the rewards in and, on closing, flies them off and runs the opener's callbacks. ShowRewards
 * starts ShowItems, which allows blank clicks once the items are out, while OnShowCompleted starts
 * ShowFireworks, which can end in an automatic close. That close and a click both go through
 * OnCloseClicked. The two callbacks are moved out when they are used, so neither can run twice.
 */
#include "rewards/rewards_all_show_view.h"

#include "assets/sound_base.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/registered.h"
#include "rewards/effect_mgr.h"

namespace {

const Registered<RewardsAllShowView> RewardsAllShowViewClass("RewardsAllShowView");

constexpr float BelowTopReward = -222;
// Seconds before each of FireWork1 to FireWork5. They add up to 1.35, so with the default lastWait
// of 1.5 the popup closes by itself 2.85 s after it has been shown.
constexpr double FireworkWaits[] = {0.2, 0.3, 0.2, 0.35, 0.3};

}  // namespace

void RewardsAllShowView::ShowTop(Ref<Node> top) {
    _list->SetY(BelowTopReward);
    Wait(top, 0.2).Then(this, [top] {
        top->SetOn(true);
        SoundBase::Play("game_stars_fall");
        top->Get<Clips>()->Play("Ani_UI_AtlasItemroot");
    });
}

void RewardsAllShowView::SettleTop(Ref<Node> top) {
    FinishTweens(top);
    top->Get<Clips>()->Stop();
    top->Get<Clips>()->Sample("Ani_UI_AtlasItemroot", 1);
    // GetRewards flies the child "AtlasItem" alone, so the other parts are hidden instead of being
    // left behind.
    for (const Ref<Node>& part : top->Children()) part->SetOn(part->Name() == "AtlasItem");
}

void RewardsAllShowView::ShowTopRewards(PropID id, int num) {
    _topReward = _topRewards;
    _topProp = id;
    _topNum = num;
    ShowTop(_topReward);
    // Has to happen before ShowRewards, because ShowItems reads the wait as it starts. With the
    // default of 0, the first item follows the featured reward by 0.5 s (0.7 - 0.2).
    fields.itemsWait += 0.7;
}

void RewardsAllShowView::ShowRewards(const RewardList& rewards, Action callBack, Action goldCallBack) {
    _callBack = std::move(callBack);
    _goldCallBack = std::move(goldCallBack);
    _views = PropView::ShowList(_list, rewards);
    for (const Ref<PropView>& view : _views) {
        view->node->Find("Image_bg_Eff")->SetOn(_isShowPropEff);
        // Keeps the items invisible until ShowItems reaches them one by one.
        view->node->SetScale(0);
    }
    Run(ShowItems());
}

Routine RewardsAllShowView::ShowItems() {
    if (fields.itemsWait > 0) co_await Seconds(fields.itemsWait);
    for (const Ref<PropView>& view : _views) {
        view->node->SetScale(1);
        view->node->Get<Clips>()->Play("Ani_CollectRewards_Props");
        SoundBase::Play("build_stars_fall");
        co_await Seconds(0.1);
    }
    // Until here a blank click can't close the popup: with five items and no initial wait, that is
    // 0.5 s.
    _isBlankClick = true;
    OnItemsShown();
}

void RewardsAllShowView::OnShowCompleted() {
    BaseView::OnShowCompleted();
    Run(ShowFireworks());
}

Routine RewardsAllShowView::ShowFireworks() {
    int number = 1;
    for (const double wait : FireworkWaits) {
        co_await Seconds(wait);
        // Checked this late because with PopupStyle::None, OnShowCompleted runs before the opener can set the flag.
        if (!fields.isShowRibbon) co_return;
        node->Find("FireWork" + std::to_string(number++))->SetOn(true);
    }
    co_await Seconds(fields.lastWait);
    OnCloseClicked();
}

void RewardsAllShowView::OnCloseClicked() {
    if (IsFreeze()) return;
    // Stops ShowItems and ShowFireworks, so that neither replays an item that is about to fly nor
    // closes the popup again.
    EndRoutines();
    GetRewards().Then(std::exchange(_goldCallBack, {})).Then(TakeMainTask());
    // Both callbacks are taken out before the base class closes the popup, so OnBeforeRecycle
    // finds them empty after a normal close.
    std::exchange(_callBack, {})();
    BaseView::OnCloseClicked();
}

// If another popup force-closes this one, the opener's callbacks must still run.
void RewardsAllShowView::OnBeforeRecycle() {
    OnDidDismiss.Add(std::exchange(_callBack, {}));
    OnDidDismiss.Add(std::exchange(_goldCallBack, {}));
}

Tween RewardsAllShowView::GetRewards() {
    for (const Ref<PropView>& view : _views) {
        view->node->Find("Image_bg_Eff")->SetOn(false);
        view->node->Get<Clips>()->Stop();
        // The clip may have been stopped halfway, or not started yet at scale 0.
        view->node->SetScale(1);
    }
    const Ref<EffectMgr> effects = EffectMgr::Instance;
    // Owned by the effect manager and not by this popup, which closes while the flight is still
    // under way. Both flights start at 0, so the featured reward leaves together with the list.
    const Tween all = Sequence(effects).Insert(0, effects->RunRewardsFly(_views));
    if (!_topReward) return all;
    SettleTop(_topReward);
    return all.Insert(0, effects->BigPropFlyToTarget(_topReward->Find("AtlasItem"), _topProp, _topNum));
}
