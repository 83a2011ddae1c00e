// Base class of the popups in which an event's prize box opens by itself. Collecting flies its items away and closes
// the popup.
#pragma once
#include <string>

#include "rewards/fly_target.h"
#include "rewards/open_gift.h"
#include "ui/popups/base_view.h"

class PrizeBoxView : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }
    bool IsNeedStopEventSystem() const override { return false; }
    void StartInit() override;
    void OnCloseClicked() override { OnGetGift(); }

protected:
    explicit PrizeBoxView(const char* box) : _box(this, box) {}
    void OpenBox(RewardList rewards, const std::string& clip);
    void OnGetGift();  // once the box is open
    virtual void GetReward() = 0;
    virtual FlyTarget TargetOf(PropID item) const;
    Tween FlyRewards();  // ends when all have landed; they fly equally long

    Part<OpenGift> _box;
};
