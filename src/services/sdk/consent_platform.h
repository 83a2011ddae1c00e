// SDK interfaces of the ad consent platform and of the mediated ad networks that receive the consent status (see
// foundation/sdk.h).
#pragma once
#include <functional>
#include <string>

enum class AdUMPConsentStatus { Unknow, Consent, NotConsent };
enum class AdUMPConsentPlatformID { None, Google, IronSource, EngineAds, Meta, Mintegral, Liftoff, FyberDT };

class ConsentPlatform {
public:
    struct Listener {
        std::function<void()> onConsentCompleted, onFormDidCache, onUpdateFormDidCache;
    };
    struct AlertListener {
        std::function<void()> onShowFailed, onDidDismiss;
    };

    virtual ~ConsentPlatform() = default;
    virtual bool IsSupportAdmobMediation() const = 0;  // true if unknown
    virtual bool IsSupportUMPConsent() const = 0;      // false if unknown
    virtual bool Start(Listener listener) = 0;         // nothing below is called until this has succeeded

    virtual void Prepare() = 0;  // checks whether consent is required and loads the form
    virtual bool IsCompleted() const = 0;
    virtual bool IsReadyForAds() const = 0;
    virtual bool IsObtained() const = 0;
    virtual bool IsObtainedAndRejected() const = 0;
    virtual bool IsObtainedAndAccepted() const = 0;
    virtual bool IsRequiredAndReady() const = 0;
    virtual bool IsRejectedAndReadyAgain() const = 0;
    virtual bool IsUpdateFormCached() const = 0;
    virtual bool IsOptionsRequired() const = 0;
    virtual bool ShowConsentAlert(AlertListener listener) = 0;
    virtual void ShowOptionsAlert(AlertListener listener) = 0;
    virtual std::string ConsentString() const = 0;
    virtual AdUMPConsentStatus ConsentStatus(AdUMPConsentPlatformID network) const = 0;
    virtual void EnableTestAndAddTestDevice(const std::string& deviceID) = 0;
};

// Consent setters of the mediated ad networks.
class ConsentAdapters {
public:
    virtual ~ConsentAdapters() = default;
    virtual void SetMintegralConsent(bool consent) = 0;
    virtual void SetEngineAdsMetaData(const std::string& key, bool value) = 0;
    virtual void SetDTExchangeConsentString(const std::string& consent) = 0;
};
