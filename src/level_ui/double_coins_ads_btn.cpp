#include "level_ui/double_coins_ads_btn.h"

#include "engine/scene/operation.h"
#include "engine/scene/registered.h"
#include "services/ads/ad_manager.h"
#include "ui/popups/ui_mgr.h"

namespace {

const Registered<DoubleCoinsAdsBtn> DoubleCoinsAdsBtnClass("DoubleCoinsAdsBtn");
const Operation<DoubleCoinsAdsBtn> RandgeMultiple("RandgeMultiple", &DoubleCoinsAdsBtn::RandgeMultiple);

// A press beside the settlement must not close it while a video is on its way.
void KeepsOpen(bool keeps) {
    const Ref<BaseView> view = UIMgr::Instance->GetTopView();
    if (!view) return;
    if (keeps) {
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
    for (const Ref<Node>& each : node->Find("WatchBtn/AdPreview")->Children()) each->SetOn(each->Name() == "x1");
}

void DoubleCoinsAdsBtn::OnWatchClicked() {
    if (!_pendingTap) _pendingTap = Run(WatchAfterPause());
}

Routine DoubleCoinsAdsBtn::WatchAfterPause() {
    KeepsOpen(true);
    co_await Seconds(0.5);
    WatchAdsBtn::OnWatchClicked();
}

void DoubleCoinsAdsBtn::OnWatchCompleted() {
    KeepsOpen(false);
    _settlementView.ShowCoinDouble();
    CountVideo(TAVideoAdScene::DoubleCoins);
    WatchAdsBtn::OnWatchCompleted();
}

void DoubleCoinsAdsBtn::OnWatchCancel() {
    KeepsOpen(false);
    _settlementView.CancelAdsSplashView();
    WatchAdsBtn::OnWatchCancel();
}

void DoubleCoinsAdsBtn::OnWatchFail() {
    KeepsOpen(false);
    WatchAdsBtn::OnWatchFail();
}
