// A gift drops in; a tap opens it, the next one sends its items flying and closes the popup. The opener grants them:
// before opening it, or in OnReceivedRewards.
#pragma once
#include <vector>

#include "foundation/reward.h"
#include "rewards/open_gift.h"
#include "ui/popups/base_view.h"

enum class GiftStyle { Red, Blue, Newcome };  // Blue: the sign-in's box

class OpenGiftView : public BaseView {
public:
    struct Fields {                // seconds
        double autoOpenWait = 0;   // from its arrival until an automatic box opens
        double collectWait = 0;    // from the items' appearance until it collects itself; 0: counted from the opening
        bool waitsForTap = false;  // once open it never collects itself
    } fields;
    GiftStyle style = GiftStyle::Red;
    bool IsAutoOpen = false;  // opens and collects by itself
    void SetRewards(RewardList rewards);
    Listeners<> OnReceivedRewards;    // the player has collected them
    Listeners<> OnFlyCompletedEvent;  // the last one has landed; the popup is gone by then

    bool IsNeedConClude() const override { return false; }
    void StartInit() override;
    void OnStart() override;
    void OnBeforeRecycle() override;

protected:
    virtual Tween FlyRewards(const std::vector<Ref<PropView>>& views);

private:
    bool OnBlankClicked();
    void OnArrived();
    void ShowTapOpen();
    void Open();
    void Collect();
    void WaitForSeconds(double seconds);  // then it acts as a tap does

    Part<OpenGift> _box{this, "GiftBox"};
    Part<Node> _tap{this, "Tap"};
    Tween _wait;
};
