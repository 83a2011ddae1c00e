#include "services/ads/ad_iron_source.h"

#include "engine/platform/settings.h"
#include "foundation/sdk.h"
#include "services/ads/ad_paid_event.h"

IronSourcePlugin::AdEvents AdIronSource::Slot::Events() {
    return {.loaded = OnMainThread(this, &Slot::OnCallbackDidLoad),
            .failedToLoad = OnMainThread(this, &Slot::OnCallbackLoadFailed),
            .opened = OnMainThread(this, &Slot::OnCallbackDidOpen),
            .closed = OnMainThread(this, &Slot::OnCallbackDidClose),
            .failedToOpen = OnMainThread(this, &Slot::OnCallbackOpenFailed),
            .completed = OnMainThread(this, &Slot::OnCallbackCompleted)};
}

void AdIronSource::AdMediationInit(const RateHandler& onComplete, const Action& onFail,
                                   const RateHandler& onANRRateChanged, bool isAutoCacheDisabled) {
    if (!BeginInit(onComplete, onANRRateChanged)) return;
    _onInitFailed = onFail;
    _plugin->Init(ServiceSettings().Text("ads.app_key"), AdPaidEvent::Enabled, isAutoCacheDisabled,
                  {.onInitFailed = OnMainThread(this, &AdIronSource::OnInitFailed),
                   .onInitCompleted = OnMainThread(this, &AdIronSource::OnInitCompleted, InitCompletedDelay),
                   .onBlockTimeDetected = OnMainThread(this, &AdIronSource::OnBlockTimeDetected),
                   .interstitial = _interstitial.Events(),
                   .video = _video.Events(),
                   .onPaidEvent = OnMainThread(this, &AdIronSource::OnPaidEvent)});
}

void AdIronSource::AdUMPConsent(AdUMPConsentStatus status) {
    if (status != AdUMPConsentStatus::Unknow) _plugin->SetConsent(status == AdUMPConsentStatus::Consent);
}

void AdIronSource::OnInitFailed() {
    CancelInit();
    _onInitFailed();
}

void AdIronSource::OnPaidEvent(AdPaidValue paid) {
    AdPaidEvent::OnPaidEventIronSource(std::move(paid));
}
