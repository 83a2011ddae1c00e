// A list of rewards that pop in one by one, perhaps below one great reward. Closing it sends them all flying. The
// opener grants them: before opening it, or in the close callback.
#pragma once
#include "foundation/reward.h"
#include "rewards/prop_view.h"
#include "ui/popups/base_view.h"

class RewardsAllShowView : public BaseView {
public:
    struct Fields {
        bool isShowRibbon = false;  // fireworks, after which it closes by itself
        double lastWait = 1.5;      // seconds from the last firework until then
        double itemsWait = 0;       // seconds before the first item
    } fields;

    // item, count, item, count. `callBack` runs when it is closed, `goldCallBack` when everything has landed.
    void ShowRewards(const RewardList& rewards, Action callBack = {}, Action goldCallBack = {});
    // Before ShowRewards:
    void ShowTopRewards(PropID id, int num);  // its picture and count are the template's
    void SetIsShowRibbon(bool isShow) { fields.isShowRibbon = isShow; }
    void SetIsShowPropEff(bool isShow) { _isShowPropEff = isShow; }  // the glow behind each item

    bool IsNeedConClude() const override { return false; }
    bool IsAllowBlankClick() const override { return _isBlankClick; }
    bool IsNeedStopEventSystem() const override { return false; }
    void OnShowCompleted() override;
    void OnCloseClicked() override;
    void OnBeforeRecycle() override;

protected:
    void ShowTop(Ref<Node> top);           // above the list, 0.2 s from now
    static void SettleTop(Ref<Node> top);  // ready to fly: at its full size, without its lights
    virtual Tween GetRewards();            // sends everything flying
    virtual void OnItemsShown() {}

private:
    Routine ShowItems();
    Routine ShowFireworks();

    Part<Node> _list{this, "Rewards"};
    std::vector<Ref<PropView>> _views;
    Ref<Node> _topReward;
    PropID _topProp{};
    int _topNum = 0;
    Action _callBack, _goldCallBack;
    bool _isShowPropEff = true, _isBlankClick = false;
};
