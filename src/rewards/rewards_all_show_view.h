// Everything that was won, thing by thing. It goes to its places when the player closes this.
#pragma once
#include "rewards/prop_view.h"
#include "ui/base_view.h"

class RewardsAllShowView final : public BaseView {
public:
    bool isShowRibbon = false;  // with fireworks, after which it closes by itself
    double lastWait = 1.5;      // so many seconds after them
    bool isAutoGet = false;     // closes by itself without them
    // item, count, item, count. They are granted in the call; without one they have been already.
    void ShowRewards(const std::vector<int>& rewards, Action whenClosed = {});
    // Before that: one great thing comes first and stands above the others, in a template with "TopRewards". Answers
    // its picture.
    Ref<Node> ShowTopReward(PropID id);

    bool IsNeedConClude() const override { return false; }
    bool IsAllowBlankClick() const override { return _isComplete; }
    bool IsNeedStopEventSystem() const override { return false; }
    void OnShowCompleted() override;
    void OnCloseClicked() override;

private:
    Routine ShowItems();
    Routine ShowFireworks();
    Routine Collect();

    std::vector<Ref<PropView>> _views;
    Ref<Node> _top;
    PropID _topId{};
    Action _whenClosed;
    bool _isComplete = false, _isClosing = false;
};
