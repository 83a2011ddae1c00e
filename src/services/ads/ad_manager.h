// The entry point for ads: gathers consent, chooses and starts a network, keeps ads loaded and shows them. Results
// arrive later as events (ad_callback.h). Rewarded-video buttons go through AdsMgr.
//     AdManager::Instance().AddListener(AdListenerType::VideoDidCache, {this, &View::OnVideo});
#pragma once
#include "core/singleton.h"
#include "services/ads/ad_callback.h"
#include "services/ads/ad_types.h"

class AdAdmob;
class AdConsent;
class AdData;
class AdGroup;
class AdIronSource;
class ConsentAdapters;

class AdManager : public Singleton<AdManager>, public AdCallback {
public:
    AdManager();  // starts nothing
    ~AdManager() override;

    void Init();  // calling it again resumes a start that is waiting for consent
    bool IsInited() const { return _state == State::Started; }
    bool IsIniting() const { return _state == State::WaitingForConsent || _state == State::NetworkStarting; }
    ::AdUserANRRate AdUserANRRate() const { return _adUserANRRate; }
    bool IsAdDisabled() const { return _adUserANRRate == ::AdUserANRRate::Critical; }
    bool IsAdMobANR() const { return IsSavedCritical(AdMediation::Admob); }
    bool IsIronSourceANR() const { return IsSavedCritical(AdMediation::IronSource); }
    bool IsMute() const { return _isMute; }
    void SetMute(bool isMute);

    // --- Ads. With `includeConsent`, the consent form is shown instead of an ad while start-up waits for consent.
    bool IsInterstitialCached(bool includeConsent) const;
    bool IsVideoCached(bool includeConsent) const;
    bool IsInterstitialLoading() const { return IsLoading(_interstitials); }
    bool IsVideoLoading() const { return IsLoading(_videos); }
    void PrepareInterstitial() { Prepare(_interstitials); }  // both call Init if needed
    void PrepareVideo() { Prepare(_videos); }
    bool ShowInterstitial(bool includeConsent);                     // returns whether anything was shown
    bool ShowVideo(bool includeConsent, std::any userObject = {});  // `userObject` is returned in AdRewardItem

    // --- Consent
    bool IsSupportUMPConsent() const;
    bool IsUMPConsentCompleted() const;
    bool IsUMPConsentObtainedAndAccepted() const;
    bool IsUMPConsentObtainedAndRejected() const;
    bool IsUMPConsentOptionsRequired() const;
    bool IsUMPConsentRequiredAndReady() const;
    bool IsUMPConsentRejectedAndReadyAgain() const;
    void ShowUMPConsentOptionsAlert();  // raises UMPConsentDidObtain when the form is dismissed
    void UpdateAllUMPConsent();         // forwards the consent status to every network again
    // This platform has no tracking-permission prompt.
    bool IsATTConsentRequiredAndMainSceneReady() const { return false; }
    bool ShowATTConsentAlert() { return false; }

    // Not called by the game
    void ShowUMPConsentAlert();  // asks for the first time; raises UMPConsentDidObtain, too
    AdMediation CurrentAdMediation() const { return _adMediation; }
    void ForceAllAdsIncludeConsent(bool includeConsent) { _forceAdsIncludeConsent = includeConsent; }

private:
    // `Started` is also reached when ads are off for this session.
    enum class State { Idle, WaitingForConsent, NetworkStarting, Started };
    struct Waterfall {
        std::unique_ptr<AdGroup> group;  // null until a network is started
        bool isRequestWaiting = false;   // a Prepare is deferred until start-up ends
    };

    void InitAdConsent();
    void DoMediationInit();
    void ChooseNetwork();
    bool IsSavedCritical(AdMediation network) const;
    void StartAdmob();
    void StartIronSource();
    void InitCompleted(AdMediation mediation, ::AdUserANRRate rate);
    void InitFailed();
    void ANRRateChanged(AdMediation mediation, ::AdUserANRRate rate);

    bool IsLoading(const Waterfall& waterfall) const;
    void Prepare(Waterfall& waterfall);

    bool CanShowConsentAsAd(bool includeConsent) const;
    bool ShowConsentAsInterstitial();
    bool ShowConsentAsVideo(std::any userObject);
    void OnCallbackShowConsentAsInterstitialCompleted();
    void OnCallbackShowConsentAsVideoCompleted(std::any userObject);
    void UpdateUMPConsentBeforeInit();
    void UpdateUMPConsentAfterInit();
    void OnUMPConsentDidCache();
    void OnUMPConsentUpdateAlertDidCache();

    const std::unique_ptr<AdConsent> _adConsent;
    const std::unique_ptr<ConsentAdapters> _adapters;
    const std::unique_ptr<AdAdmob> _admob;
    const std::unique_ptr<AdIronSource> _ironSource;
    std::unique_ptr<AdData> _adData;  // null until Init
    Waterfall _interstitials, _videos;
    State _state{};
    AdMediation _adMediation = AdMediation::Admob;
    ::AdUserANRRate _adUserANRRate{};
    bool _isConsentPrepared = false, _isUMPConsentDisabled = false, _forceAdsIncludeConsent = true;
    bool _isUMPConsentUpdateDidCacheWaitingForInit = false;
    bool _isMute = false;
};
