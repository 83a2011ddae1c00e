#include "services/ads/ad_iron_source.h"

#include <utility>

#include "engine/platform/settings.h"
#include "foundation/sdk.h"
#include "services/ads/ad_paid_event.h"

IronSourcePlugin::AdEvents AdIronSource::Slot::Events() {
    return {.loaded = OnMainThread(this, &Slot::OnCallbackDidLoad),
            .failedToLoad = OnMainThread(this, &Slot::OnCallbackLoadFailed),
            .opened = OnMainThread(this, &Slot::OnCallbackDidOpen),
            .closed = OnMainThread(this, &Slot::OnCallbackDidClose),
            .failedToOpen = OnMainThread(this, &Slot::OnCallbackOpenFailed),
            .completed = OnMainThread(this, &Slot::OnCompleted)};
}

bool AdIronSource::Slot::Show(bool, const std::any& userObject) {
    if (!_network.IsOpen() || !_network._plugin->Show(_kind)) return false;
    _previousUserObject = std::exchange(_userObject, userObject);
    return true;
}

// The plugin doesn't say which video was rewarded. One that was closed early never is, so the last is the best guess.
void AdIronSource::Slot::OnCompleted() {
    OnCallbackCompleted(std::exchange(_userObject, std::exchange(_previousUserObject, {})));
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
