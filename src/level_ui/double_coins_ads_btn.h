// On the settlement of a won level: its coins count several times for a video.
#pragma once
#include "services/ads/watch_ads_btn.h"

class DoubleCoinsAdsBtn final : public WatchAdsBtn {
public:
    DoubleCoinsAdsBtn() : WatchAdsBtn(FreeVideo::DoubleCoins) {}
    struct Settlement {  // it grants and shows what comes of the video
        Action ShowCoinDouble, CancelAdsSplashView;
    };
    void SetSettleMentView(Settlement view) { _settlementView = std::move(view); }

    void RandgeMultiple();  // the multiples have run past: it shows what can be won again
    void OnEnable() override;
    void OnDisable() override;
    void OnWatchClicked() override;
    void OnWatchCompleted() override;
    void OnWatchCancel() override;
    void OnWatchFail() override;

private:
    Routine WatchAfterPause();

    Settlement _settlementView;
    RoutineHandle _pendingTap;
};
