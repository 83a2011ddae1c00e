// Everything that was won, thing by thing. It goes to its places when the player closes this.
#pragma once
#include "rewards/prop_view.h"
#include "ui/base_view.h"

class RewardsAllShowView final : public BaseView {
public:
    bool isShowRibbon = false;  // with fireworks, after which it closes by itself
    // item, count, item, count. Who grants them does so in the call.
    void ShowRewards(const std::vector<int>& rewards, Action whenClosed);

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
    Action _whenClosed;
    bool _isComplete = false, _isClosing = false;
};
