// Gift box popup: a tap opens the box, the next tap flies its items to their bars and closes the popup. The opener
// grants the items, either beforehand or in OnReceivedRewards.
#pragma once
#include <vector>

#include "foundation/reward.h"
#include "rewards/open_gift.h"
#include "ui/popups/base_view.h"

enum class GiftStyle { Red, Blue, Newcome };  // Blue: the sign-in's box

class OpenGiftView : public BaseView {
public:
    struct Fields {                // seconds
        double autoOpenWait = 0;   // from landing until an automatic box opens
        double collectWait = 0;    // from the items appearing until auto-collect; 0: counted from the opening
        bool waitsForTap = false;  // never auto-collects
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
    void WaitForSeconds(double seconds);  // then acts like a tap

    Part<OpenGift> _box{this, "GiftBox"};
    Part<Node> _tap{this, "Tap"};
    Tween _wait;
};
