// Rewarded-video button on the settlement popup: multiplies the coins of a won level.
#pragma once
#include "services/ads/watch_ads_btn.h"

class DoubleCoinsAdsBtn final : public WatchAdsBtn {
public:
    DoubleCoinsAdsBtn() : WatchAdsBtn(FreeVideo::DoubleCoins) {}
    struct Settlement {                           // callbacks of the popup
        Delegate<void(int, int)> ShowCoinDouble;  // the coins won, and what they have become
        Action CancelAdsSplashView;
    };
    void SetSettleMentView(Settlement view) { _settlementView = std::move(view); }

    void RandgeMultiple();  // clip event: the multiplier animation has ended; resets the preview
    void OnEnable() override;
    void OnDisable() override;
    void OnWatchClicked() override;
    void OnWatchCompleted() override;
    void OnWatchCancel() override;
    void OnWatchFail() override;
    Action RewardWithoutWatcher() override;

private:
    Routine WatchAfterPause();

    Part<Node> _preview{this, "WatchBtn/AdPreview"};
    Settlement _settlementView;
    RoutineHandle _pendingTap;
};
