// Consent to personalised ads. While consent is disabled the platform is never started: the flow counts as completed,
// consent as not obtained, and no form is shown.
#pragma once
#include <memory>

#include "engine/base/delegate.h"
#include "services/sdk/consent_platform.h"

class AdConsent {
public:
    explicit AdConsent(std::unique_ptr<ConsentPlatform> platform) : _platform(std::move(platform)) {}
    bool IsSupportAdmobMediation() const { return _platform->IsSupportAdmobMediation(); }
    bool IsSupportUMPConsent() const { return _platform->IsSupportUMPConsent(); }

    void SetCallback(Action onConsentCompleted, Action onUMPDidCache, Action onUMPUpdateAlertDidCache);  // before Init
    void Init(bool isUMPDisabled);
    void Prepare();  // if disabled, calls onConsentCompleted synchronously

    bool IsUMPConsentCompleted() const { return _isDisabled || (_isStarted && _platform->IsCompleted()); }
    bool IsReadyForAds() const { return _isDisabled || (_isStarted && _platform->IsReadyForAds()); }
    bool IsUMPConsentObtained() const { return _isStarted && _platform->IsObtained(); }
    bool IsUMPConsentObtainedAndRejected() const { return _isStarted && _platform->IsObtainedAndRejected(); }
    bool IsUMPConsentObtainedAndAccepted() const { return _isStarted && _platform->IsObtainedAndAccepted(); }
    bool IsUMPConsentRequiredAndReady() const { return _isStarted && _platform->IsRequiredAndReady(); }
    bool IsUMPConsentRejectedAndReadyAgain() const { return _isStarted && _platform->IsRejectedAndReadyAgain(); }
    bool IsUMPConsentUpdateAlertCached() const { return _isStarted && _platform->IsUpdateFormCached(); }
    bool IsUMPOptionsRequired() const { return _isStarted && _platform->IsOptionsRequired(); }
    std::string GetUMPConsentString() const { return _isStarted ? _platform->ConsentString() : ""; }
    AdUMPConsentStatus GetUMPConsentStatus(AdUMPConsentPlatformID network) const;

    bool ShowUMPConsentAlert(const Action& onShowFailed, const Action& onDidDismiss);
    void ShowUMPOptionsUpdateConsentAlert(const Action& onShowFailed, const Action& onDidDismiss);

    // Not called by the game
    void EnableTestAndAddTestDevice(const std::string& deviceID);

private:
    std::unique_ptr<ConsentPlatform> _platform;
    Action _onConsentCompleted, _onUMPDidCache, _onUMPUpdateAlertDidCache;
    bool _isDisabled = false, _isStarted = false;
};

// Forward the consent status to the mediated ad networks. An unknown status leaves a network's setting unchanged.
namespace AdMintegral {
void AdUMPConsent(ConsentAdapters& adapters, AdUMPConsentStatus status);
}
namespace AdEngineAds {
void AdUMPConsent(ConsentAdapters& adapters, AdUMPConsentStatus status);
}
namespace AdDTExchange {
void AdUMPConsent(ConsentAdapters& adapters, const std::string& consentString);
}
