#include "rewards/rewards_view.h"

#include "assets/sound_base.h"
#include "engine/assets/assets.h"
#include "engine/scene/registered.h"
#include "rewards/fly_rewards.h"

namespace {

const Registered<RewardsView> RewardsViewClass("RewardsView");

}  // namespace

void RewardsView::UpdateRewards(PropID id, int num, Action collected) {
    _collected = std::move(collected);
    SoundBase::Play("boxopen");
    Run(ShowReward(id, num, 4));
}

void RewardsView::UpdateSuperGift(PropID id, int num, Action collected) {
    _collected = std::move(collected);
    SoundBase::Play("boxopen");
    Run(OpenGift(id, num));
}

Routine RewardsView::OpenGift(PropID id, int num) {
    _close->SetOn(false);
    _giftItem->SetOn(true);
    _giftItem->SetPosition({0, 365});
    _giftItem->SetScale(0.2f);
    Scale(_giftItem, 1, 0.7);
    Sequence(_giftItem.Get())
        .Append(MoveY(_giftItem, 500, 0.3).Ease(Ease::InOutQuart))
        .Append(MoveY(_giftItem, 100, 0.4).Ease(Ease::InOutQuart));
    const Point flat = {180, 120};
    const Tween shaking = Sequence(_gift.Get())
                              .Append(Scale(_gift, 150, 0.7))
                              .Insert(0.8, Scale(_gift, flat, 0.2))
                              .Insert(1, Scale(_gift, 150, 0.2))
                              .Insert(1.2, Scale(_gift, 200, 0.2))
                              .Insert(1.5, Scale(_gift, 100, 0.2).Ease(Ease::InExpo));
    co_await shaking;
    _giftItem->SetOn(false);
    co_await ShowReward(id, num, 1);
}

Routine RewardsView::ShowReward(PropID id, int num, float height) {
    constexpr float Rise = 2;
    _close->SetOn(false);
    const Ref<Node> item = Assets::Make("Other/BigRendererPropSparks.prefab", node);
    _propShow = PropView::Show(item->Find("BigRendererProp"), id, num, true);
    const std::vector<Ref<PropView>> views = {_propShow};
    ShowCounters(this, views, true);
    item->SetWorldPosition({0, height});
    item->SetScale(0.4f);
    MoveWorldY(item, height + Rise, 0.3).Ease(Ease::OutQuart).Then(item.Get(), [item] {
        MoveWorldY(item, 0, 0.6).Ease(Ease::OutBounce);
    });
    co_await Scale(item, 1, 0.9);
    _close->SetOn(true);
    _allowGet = true;
}

void RewardsView::OnCloseClicked() {
    if (std::exchange(_allowGet, false)) Run(Collect());
}

Routine RewardsView::Collect() {
    _close->SetOn(false);
    _propShow->node->Parent()->Find("LightBg")->SetOn(false);
    const std::vector<Ref<PropView>> views = {_propShow};
    co_await FlyRewards(views, PopMask);
    std::exchange(_collected, {})();
    BaseView::OnCloseClicked();
}
