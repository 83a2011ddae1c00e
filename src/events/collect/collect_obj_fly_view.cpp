/*
 * Shows the last level's items, doubles their number on screen if the double-reward item was used,
 * and flies them into the collect bar. The bar is borrowed from its parent for this and returned
 * once the background has faded, or at recycling if that comes first. One sequence times the
 * flight; at its end the callback runs and the popup begins to close.
 */
#include "events/collect/collect_obj_fly_view.h"

#include "engine/assets/assets.h"
#include "engine/scene/registered.h"
#include "events/collect/collect_act_module.h"
#include "rewards/effect_mgr.h"
#include "rewards/reward_jump.h"

namespace {

const Registered<CollectObjFlyView> CollectObjFlyViewClass("CollectObjFlyView");

}  // namespace

void CollectObjFlyView::MoveCollectProToPopUI(Ref<Node> bar) {
    _bar = bar;
    // Parent and index must be saved before SetParent changes them.
    _barParent = bar->Parent();
    _barIndex = bar->SiblingIndex();
    bar->SetParent(_topNode, Keep::World);
}

void CollectObjFlyView::ShowObjFly(Ref<Node> bar, Point target, int num, Action callBack) {
    MoveCollectProToPopUI(bar);
    const bool isDouble = CollectEvent().CacheDouble == 2;
    const bool isTomato = CollectEvent().IsTomato();
    _tomato->SetOn(isTomato);
    _bottle->SetOn(!isTomato);
    // `num` already contains the doubling: 12 appears as 6 first, and ShowDoubling then replaces
    // it with 12.
    _num->SetText(std::to_string(isDouble ? num / 2 : num));
    if (isDouble) Run(ShowDoubling(num));

    const Ref<Node> group = _collectObj;
    // The extra half second gives the doubling time to play. The flight itself takes 0.5, so the
    // items arrive after 2.2 or 1.7 seconds.
    const double flight = isDouble ? 1.7 : 1.2;
    // The curve is laid out from the world origin. For a target of (6, 3) the control points are
    // (2, 2) and (4, 3), so the path climbs early and levels off.
    const Point control1 = {target.x / 3, target.y * 2 / 3}, control2 = {target.x * 2 / 3, target.y};
    group->SetScale(0);
    Sequence(this)
        .Insert(0, Scale(group, 1.2f, 0.3))
        .InsertCall(0.3, this, [this] { _popSparks->SetOn(true); })
        .Insert(0.3, Scale(group, 0.9f, 0.2))
        .Insert(0.5, Scale(group, 1, 0.1))
        .Insert(flight - 0.1, Fade(_num->node, 0, 0.5))
        .InsertCall(flight, this, [this, isDouble] { Dim(isDouble); })
        .Insert(flight, MoveWorldCurve(group, target, control1, control2, 0.5).Ease(Ease::OutFlash))
        .Insert(flight + 0.2, Fade(_doubleNum->node, 0, 0.3))
        .Insert(flight + 0.2, Scale(group, 0.35f, 0.3))
        .InsertCall(flight + 0.5, this, [this, callBack] {
            EffectMgr::Instance->CreateSparks("Other/GetSparks_Large.prefab", _collectObj->WorldPosition());
            for (const Ref<Node> part : {_tomato.Get(), _bottle.Get()}) part->SetOn(false);
            callBack();
            Run(Close());
        });
}

Routine CollectObjFlyView::ShowDoubling(int num) {
    const Ref<RewardJump> seal = Assets::Make("Other/BigDoubleReward", node)->Get<RewardJump>();
    const Point start = _num->node->WorldPosition() + Point{2, 0};
    co_await seal->PlayJumpAni(start, _doubleNum->node);
    _num->node->SetOn(false);
    _doubleNum->SetText(std::to_string(num));
    _doubleNum->node->SetOn(true);
}

void CollectObjFlyView::Dim(bool isDouble) {
    if (!isDouble) _popSparks->SetOn(false);
    _moveStar->SetOn(true);
    _lightBg->SetOn(false);
    // The fade ends 0.25 seconds after takeoff, before the items arrive, so they land on a bar
    // that is back in its place.
    FadeMask(0, 0.25).Then(this, &CollectObjFlyView::ResetCollectProgress);
}

void CollectObjFlyView::ResetCollectProgress() {
    // Emptying the field makes a second call do nothing; recycling calls this again after the fade
    // did.
    const Ref<Node> bar = std::exchange(_bar, nullptr);
    if (!bar || !_barParent) return;
    bar->SetParent(_barParent, Keep::World);
    bar->SetSiblingIndex(_barIndex);
}

Routine CollectObjFlyView::Close() {
    co_await Seconds(0.5);
    // The popup has been frozen since it opened, so its state is set back before it closes.
    ChangeViewState(ViewState::Normal);
    Style = PopupStyle::None;
    OnCloseClicked();
}
