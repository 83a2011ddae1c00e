// Popup with a large icon of a stage's reward. A tap sends the reward to its counter.
#pragma once
#include "foundation/prop_id.h"
#include "foundation/reward.h"
#include "ui/popups/base_view.h"

class CollectRewardView final : public BaseView {
public:
    // Shows the first of `rewards`. `taken` runs at the tap, `landed` after the flight.
    void SetPropImg(const RewardList& rewards, Action taken, Action landed);
    void ShowReward(Point start);

    bool IsNeedConClude() const override { return false; }
    bool IsAllowBlankClick() const override { return _isBlankClick; }
    bool IsNeedStopEventSystem() const override { return false; }
    bool IsInShow() const override { return !_isBlankClick; }
    void OnCloseClicked() override;

private:
    Part<Node> _title{this, "Title"}, _tap{this, "Tap"};
    Ref<Node> _propShow;
    PropID _propId{};
    int _propNum = 0;
    Action _taken, _landed;
    bool _isBlankClick = false;
};
