// One thing that was won jumps out, a great one from a gift. It goes to its place when the player collects it. Whoever
// opens the popup has granted it.
#pragma once
#include "rewards/prop_view.h"
#include "ui/base_view.h"

class RewardsView final : public BaseView {
public:
    void UpdateRewards(PropID id, int num, Action collected);
    void UpdateSuperGift(PropID id, int num, Action collected);  // from the gift

    bool IsNeedConClude() const override { return false; }
    void OnCloseClicked() override;

private:
    Routine OpenGift(PropID id, int num);
    Routine ShowReward(PropID id, int num, float height);
    Routine Collect();

    Part<Node> _giftItem{this, "GiftItem"}, _gift{this, "GiftItem/Gift"}, _close{this, "Close"};
    Ref<PropView> _propShow;
    Action _collected;
    bool _allowGet = false;
};
