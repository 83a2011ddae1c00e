// Popup that animates the draw of a free booster after a rewarded video, then starts the level.
#pragma once
#include "engine/graphics/image.h"
#include "ui/popups/base_view.h"

enum class PropID;

class FreeRewardsView final : public BaseView {
public:
    bool IsNeedConClude() const override { return false; }
    bool IsAllowBlankClick() const override { return false; }
    void OnShowCompleted() override { ChangeViewState(ViewState::Freeze); }
    void OnBeforeRecycle() override { _callBack(); }

    void SetFreePropID(PropID id) { _freeRewardPropID = id; }
    // For when it has gone.
    void SetCallBack(Action callBack) { _callBack = std::move(callBack); }
    void FreeRewardsShowAniEvent();  // clip event: reveals the booster
    void EnterGameAniEvent();        // clip event: loads the level

private:
    Part<Image> _item{this, "FreeAward/BG/Items/Item01"};
    PropID _freeRewardPropID{};
    Action _callBack;
};
