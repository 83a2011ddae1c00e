#include "level_ui/double_coins_ads_btn.h"

#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "services/ads/ad_manager.h"
#include "ui/popups/ui_mgr.h"

namespace {

const Registered<DoubleCoinsAdsBtn> DoubleCoinsAdsBtnClass("DoubleCoinsAdsBtn");
const Operation<DoubleCoinsAdsBtn> RandgeMultiple("RandgeMultiple", &DoubleCoinsAdsBtn::RandgeMultiple);

// A tap outside the settlement popup must not close it while a video is starting.
void KeepPopupOpen(bool keep) {
    const Ref<BaseView> view = UIMgr::Instance->GetTopView();
    if (!view) return;
    if (keep) {
        view->StopRaycast();
    } else {
        view->AllowRaycast();
    }
}

}  // namespace

void DoubleCoinsAdsBtn::OnEnable() {
    WatchAdsBtn::OnEnable();
    AdManager::Instance().AddListener(AdListenerType::UMPConsentDidObtain, {this, &DoubleCoinsAdsBtn::OnResetStatus});
}

void DoubleCoinsAdsBtn::OnDisable() {
    WatchAdsBtn::OnDisable();
    AdManager::Instance().RemoveListener(AdListenerType::UMPConsentDidObtain,
                                         {this, &DoubleCoinsAdsBtn::OnResetStatus});
}

void DoubleCoinsAdsBtn::RandgeMultiple() {
    for (const Ref<Node>& each : _preview->Children()) each->SetOn(each->Name() == "x1");
}

void DoubleCoinsAdsBtn::OnWatchClicked() {
    if (!_pendingTap) _pendingTap = Run(WatchAfterPause());
}

Routine DoubleCoinsAdsBtn::WatchAfterPause() {
    KeepPopupOpen(true);
    co_await Seconds(0.5);
    WatchAdsBtn::OnWatchClicked();
}

void DoubleCoinsAdsBtn::OnWatchCompleted() {
    KeepPopupOpen(false);
    _settlementView.ShowCoinDouble();
    CountVideo(TAVideoAdScene::DoubleCoins);
    WatchAdsBtn::OnWatchCompleted();
}

void DoubleCoinsAdsBtn::OnWatchCancel() {
    KeepPopupOpen(false);
    _settlementView.CancelAdsSplashView();
    WatchAdsBtn::OnWatchCancel();
}

void DoubleCoinsAdsBtn::OnWatchFail() {
    KeepPopupOpen(false);
    WatchAdsBtn::OnWatchFail();
}
