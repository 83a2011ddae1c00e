/*
 * Presents one prize and lets the player collect it once. Both Update methods store the prize
 * through Begin and end in ShowReward, the gift after its box animation. _allowGet stays false
 * until the prize has finished its jump, and OnGetRewards, which closing also leads to, uses it
 * up.
 */
#include "rewards/rewards_view.h"

#include "assets/sound_base.h"
#include "core/log_help.h"
#include "engine/scene/registered.h"
#include "rewards/effect_mgr.h"
#include "rewards/prop_view.h"

namespace {

const Registered<RewardsView> RewardsViewClass("RewardsView");

}  // namespace

void RewardsView::Begin(PropID id, int num, Action collected) {
    _propId = id;
    _propNum = num;
    _collected = std::move(collected);
    _close->SetOn(false);
    PropView::ReadyWebpIcon(id);
    SoundBase::Play("boxopen");
}

void RewardsView::UpdateRewards(PropID id, int num, Action collected) {
    Begin(id, num, std::move(collected));
    ShowReward({0, 4});
}

void RewardsView::UpdateSuperGift(PropID id, int num, Action collected) {
    Begin(id, num, std::move(collected));
    _giftItem->SetOn(true);
    _giftItem->SetPosition({0, 365});
    _giftItem->SetScale(0.2f);
    // The first number is the start in seconds. The item rises to 500, drops to 100 by 0.7 s, and
    // the gift is squashed at 0.8, swells at 1.2 and shrinks from 1.5. The prize jumps out at 1.7
    // s, once the whole group is hidden.
    Sequence(this)
        .Insert(0, Scale(_giftItem, 1, 0.7))
        .Insert(0, MoveY(_giftItem, 500, 0.3).Ease(Ease::InOutQuart))
        .Insert(0.3, MoveY(_giftItem, 100, 0.4).Ease(Ease::InOutQuart))
        .Insert(0, Scale(_gift, 150, 0.7))
        .Insert(0.8, Scale(_gift, Point{180, 120}, 0.2))
        .Insert(1, Scale(_gift, 150, 0.2))
        .Insert(1.2, Scale(_gift, 200, 0.2))
        .Insert(1.5, Scale(_gift, 100, 0.2).Ease(Ease::InExpo))
        .Then(this, [this] {
            _giftItem->SetOn(false);
            ShowReward({0, 1});
        });
}

void RewardsView::ShowReward(Point start) {
    LogHelp::LogDebug(LogLabel::System, "ShowReward!!!");
    // Kept in a field because OnGetRewards later sends this same node to its bar.
    _propShow = EffectMgr::MakeBigProp(node, _propId, _propNum);
    _propShow->GetBelow<PropView>()->DisableNumAnimation();
    EffectMgr::PropJumpOut(_propShow, start, {0, 0}, 0.4f).Then(this, [this] {
        _close->SetOn(true);
        _allowGet = true;
    });
}

void RewardsView::OnGetRewards() {
    // A click during the jump or a second one ends here. The freeze is tested first, so a click on
    // a frozen popup doesn't use up the permission.
    if (IsFreeze() || !std::exchange(_allowGet, false)) return;
    _collected();
    if (_propId != PropID::Gold) {
        // The wheel below keeps the home's bars off the screen. The prize leaves towards them, instead of landing on
        // the wheel.
        const FlyTarget bar = EffectMgr::FindFlyTarget(_propId).node;
        EffectMgr::Instance->BigPropFlyTo(bar, _propShow, _propId);
    }
    BaseView::OnCloseClicked();
}
