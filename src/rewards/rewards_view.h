// Prize popup of the lucky wheel: the prize jumps out, a big one from a gift box. Collecting it closes the popup and
// flies it to its bar. The opener has already granted it, and flies gold itself.
#pragma once
#include "foundation/prop_id.h"
#include "ui/popups/base_view.h"

class RewardsView final : public BaseView {
public:
    void UpdateRewards(PropID id, int num, Action collected);
    void UpdateSuperGift(PropID id, int num, Action collected);  // from the gift box
    void OnGetRewards();

    bool IsNeedConClude() const override { return false; }
    bool IsAllowBlankClick() const override { return _allowGet; }
    void OnCloseClicked() override { OnGetRewards(); }

private:
    void Begin(PropID id, int num, Action collected);
    void ShowReward(Point start);

    Part<Node> _giftItem{this, "GiftItem"}, _gift{this, "GiftItem/Gift"}, _close{this, "Close"};
    Ref<Node> _propShow;
    PropID _propId{};
    int _propNum = 0;
    Action _collected;
    bool _allowGet = false;
};
