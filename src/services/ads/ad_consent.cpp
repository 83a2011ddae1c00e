#include "services/ads/ad_consent.h"

#include "foundation/sdk.h"

void AdConsent::SetCallback(Action onConsentCompleted, Action onUMPDidCache, Action onUMPUpdateAlertDidCache) {
    _onConsentCompleted = std::move(onConsentCompleted);
    _onUMPDidCache = std::move(onUMPDidCache);
    _onUMPUpdateAlertDidCache = std::move(onUMPUpdateAlertDidCache);
}

void AdConsent::Init(bool isUMPDisabled) {
    _isDisabled = isUMPDisabled;
    if (_isDisabled || _isStarted) return;
    _isStarted = _platform->Start(
        {OnMainThread(_onConsentCompleted), OnMainThread(_onUMPDidCache), OnMainThread(_onUMPUpdateAlertDidCache)});
}

void AdConsent::Prepare() {
    if (_isDisabled) {
        _onConsentCompleted();
    } else if (_isStarted) {
        _platform->Prepare();
    }
}

AdUMPConsentStatus AdConsent::GetUMPConsentStatus(AdUMPConsentPlatformID network) const {
    return _isStarted ? _platform->ConsentStatus(network) : AdUMPConsentStatus::Unknow;
}

bool AdConsent::ShowUMPConsentAlert(const Action& onShowFailed, const Action& onDidDismiss) {
    return _isStarted && _platform->ShowConsentAlert({OnMainThread(onShowFailed), OnMainThread(onDidDismiss)});
}

void AdConsent::ShowUMPOptionsUpdateConsentAlert(const Action& onShowFailed, const Action& onDidDismiss) {
    if (!_isStarted) return onShowFailed();
    _platform->ShowOptionsAlert({OnMainThread(onShowFailed), OnMainThread(onDidDismiss)});
}

void AdConsent::EnableTestAndAddTestDevice(const std::string& deviceID) {
    if (_isStarted) _platform->EnableTestAndAddTestDevice(deviceID);
}

void AdMintegral::AdUMPConsent(ConsentAdapters& adapters, AdUMPConsentStatus status) {
    if (status != AdUMPConsentStatus::Unknow) adapters.SetMintegralConsent(status == AdUMPConsentStatus::Consent);
}

void AdEngineAds::AdUMPConsent(ConsentAdapters& adapters, AdUMPConsentStatus status) {
    if (status == AdUMPConsentStatus::Unknow) return;
    adapters.SetEngineAdsMetaData("gdpr.consent", status == AdUMPConsentStatus::Consent);
}

void AdDTExchange::AdUMPConsent(ConsentAdapters& adapters, const std::string& consentString) {
    if (!consentString.empty()) adapters.SetDTExchangeConsentString(consentString);
}
