// Reward list popup: items pop in one by one, optionally below one featured reward. Closing it flies them to their
// bars. The opener grants them, either beforehand or in the close callback.
#pragma once
#include "foundation/reward.h"
#include "rewards/prop_view.h"
#include "ui/popups/base_view.h"

class RewardsAllShowView : public BaseView {
public:
    struct Fields {
        bool isShowRibbon = false;  // fireworks, after which it closes by itself
        double lastWait = 1.5;      // seconds from the last firework until it closes
        double itemsWait = 0;       // seconds before the first item
    } fields;

    // `callBack` runs when the popup is closed, `goldCallBack` when everything has landed.
    void ShowRewards(const RewardList& rewards, Action callBack = {}, Action goldCallBack = {});
    // Call these before ShowRewards.
    void ShowTopRewards(PropID id, int num);  // the displayed icon and count come from the template
    void SetIsShowRibbon(bool isShow) { fields.isShowRibbon = isShow; }

    bool IsNeedConClude() const override { return false; }
    bool IsAllowBlankClick() const override { return _isBlankClick; }
    bool IsNeedStopEventSystem() const override { return false; }
    void OnShowCompleted() override;
    void OnCloseClicked() override;
    void OnBeforeRecycle() override;

    // Not called by the game
    void SetIsShowPropEff(bool isShow) { _isShowPropEff = isShow; }  // the glow behind each item

protected:
    void ShowTop(Ref<Node> top);           // shows it above the list after 0.2 s
    static void SettleTop(Ref<Node> top);  // prepares it to fly: full size, glow off
    virtual Tween GetRewards();            // sends everything flying
    virtual void OnItemsShown() {}

private:
    Routine ShowItems();
    Routine ShowFireworks();

    Part<Node> _list{this, "Rewards"}, _topRewards{this, "TopRewards", Need::Optional};
    std::vector<Ref<PropView>> _views;
    Ref<Node> _topReward;  // null unless ShowTopRewards was called
    PropID _topProp{};
    int _topNum = 0;
    Action _callBack, _goldCallBack;
    bool _isShowPropEff = true, _isBlankClick = false;
};
