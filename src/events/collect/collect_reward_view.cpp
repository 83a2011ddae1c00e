/*
 * Shows one large reward that flies in from a given point, then waits for a tap to send it on to
 * its counter. SetPropImg must come before ShowReward, which uses the stored item and count, and
 * its list must not be empty.
 */
#include "events/collect/collect_reward_view.h"

#include "core/log_help.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/registered.h"
#include "rewards/effect_mgr.h"
#include "rewards/prop_view.h"

namespace {

const Registered<CollectRewardView> CollectRewardViewClass("CollectRewardView");

}  // namespace

void CollectRewardView::SetPropImg(const RewardList& rewards, Action taken, Action landed) {
    _propId = rewards[0].id;
    _propNum = rewards[0].count;
    _taken = std::move(taken);
    _landed = std::move(landed);
}

void CollectRewardView::ShowReward(Point start) {
    LogHelp::LogDebug(LogLabel::Collect, "ShowReward!!!");
    _propShow = EffectMgr::MakeBigProp(node, _propId, _propNum);
    _propShow->GetBelow<PropView>()->DisableNumAnimation();
    _propShow->SetWorldPosition(start);
    _propShow->SetScale(0.4f);
    EffectMgr::FlyOutTo(_propShow, start, {0, 0}).Then(this, [this] { _isBlankClick = true; });
    Wait(this, 0.5).Then(this, [this] {
        for (const Ref<Node> text : {_title.Get(), _tap.Get()}) {
            text->SetOn(true);
            text->Get<Clips>()->Play("Ani_CollectRewards_Title");
        }
    });
}

void CollectRewardView::OnCloseClicked() {
    // A frozen popup returns before the flag is touched, so that tap costs nothing. Otherwise the
    // exchange clears the flag, and a second tap cannot run _taken again.
    if (IsFreeze() || !std::exchange(_isBlankClick, false)) return;
    _taken();
    EffectMgr::Instance->BigPropFlyToTarget(_propShow, _propId, _propNum).Then(std::exchange(_landed, {}));
    BaseView::OnCloseClicked();
}
