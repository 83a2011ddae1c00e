#include "services/ads/ad_manager.h"

#include <utility>

#include "core/time_util.h"
#include "engine/base/log.h"
#include "engine/platform/settings.h"
#include "foundation/sdk.h"
#include "services/ads/ad_admob.h"
#include "services/ads/ad_consent.h"
#include "services/ads/ad_data.h"
#include "services/ads/ad_group.h"
#include "services/ads/ad_iron_source.h"
#include "services/firebase_config.h"

using enum AdListenerType;
using Rate = AdUserANRRate;

AdManager::AdManager()
    : _adConsent(std::make_unique<AdConsent>(MakeSdk<ConsentPlatform>())),
      _adapters(MakeSdk<ConsentAdapters>()),
      _admob(std::make_unique<AdAdmob>(MakeSdk<AdmobSdk>())),
      _ironSource(std::make_unique<AdIronSource>(MakeSdk<IronSourcePlugin>())) {
    _adConsent->SetCallback({this, &AdManager::DoMediationInit}, {this, &AdManager::OnUMPConsentDidCache},
                            {this, &AdManager::OnUMPConsentUpdateAlertDidCache});
}

AdManager::~AdManager() = default;

// --- Start-up

void AdManager::Init() {
    if (IsInited()) return;
    if (IsIniting()) {
        if (!_adConsent->IsReadyForAds()) return _adConsent->Prepare();
    } else {
        _state = State::WaitingForConsent;
        if (!_adData) _adData = std::make_unique<AdData>(AdData::Load());
        InitAdConsent();
    }
    if (_adConsent->IsReadyForAds()) DoMediationInit();
}

void AdManager::InitAdConsent() {
    _isUMPConsentDisabled = !IsSupportUMPConsent() || FirebaseConfig::IsAdConsentDisabled();
    _adConsent->Init(_isUMPConsentDisabled);
    // On the first call, prepare even if consent is already known: that loads the form for changing it.
    if (!std::exchange(_isConsentPrepared, true) || !_adConsent->IsReadyForAds()) _adConsent->Prepare();
}

void AdManager::DoMediationInit() {
    if (_state != State::WaitingForConsent) return;
    ChooseNetwork();
    if (IsAdDisabled()) {
        LogDebug("ads are off for this run: the networks froze the app");
        _state = State::Started;
        return;
    }
    _state = State::NetworkStarting;
    UpdateUMPConsentBeforeInit();
    // After a failed start this destroys the old groups, which would still listen to the same wrapper.
    _interstitials.group = std::make_unique<AdGroup>(AdKind::Interstitial, *this);
    _videos.group = std::make_unique<AdGroup>(AdKind::Video, *this);
    SetMute(_isMute);
    if (_adMediation == AdMediation::Admob) {
        StartAdmob();
    } else {
        StartIronSource();
    }
}

// Leaves the rate at Critical when every usable network is cooling down.
void AdManager::ChooseNetwork() {
    const double coolTime = double(FirebaseConfig::GetAdANRUserCoolTimeHours()) * UtcTimeUtil::HourSecond;
    const auto rateOf = [&](AdMediation network) {
        const bool hasCooled =
            IsSavedCritical(network) && VLDate::Timestamp() - _adData->DetectTime(network) > coolTime;
        return hasCooled ? Rate::Unknow : _adData->Rate(network);
    };
    _adMediation = IsSupportUMPConsent() ? FirebaseConfig::GetAdMediation() : AdMediation::IronSource;
    const AdMediation other = _adMediation == AdMediation::Admob ? AdMediation::IronSource : AdMediation::Admob;
    if (rateOf(_adMediation) == Rate::Critical && rateOf(other) != Rate::Critical) _adMediation = other;
    if (rateOf(_adMediation) != Rate::Critical && !_adConsent->IsSupportAdmobMediation()) {
        _adMediation = AdMediation::IronSource;
    }
    _adUserANRRate = rateOf(_adMediation);
}

bool AdManager::IsSavedCritical(AdMediation network) const {
    return _adData && _adData->Rate(network) == Rate::Critical;
}

void AdManager::StartAdmob() {
    const Settings& units = ServiceSettings();
    const bool usesAll = FirebaseConfig::GetAdMediationFill() == AdMediationFill::All;
    const std::string plain = units.Text("ads.video"), high = usesAll ? units.Text("ads.video.high") : "",
                      extra = usesAll ? units.Text("ads.video.extra") : "";
    _interstitials.group->Add(_admob->AddUnit(AdKind::Interstitial, units.Text("ads.interstitial")));
    _videos.group->Add(_admob->AddUnit(AdKind::Video, plain));
    _videos.group->Add(_admob->AddUnit(AdKind::Video, high.empty() ? plain : high));
    if (!extra.empty()) _videos.group->Add(_admob->AddUnit(AdKind::Video, extra, true));
    _admob->AdMediationInit(_adUserANRRate, {this, &AdManager::InitCompleted}, {this, &AdManager::ANRRateChanged});
}

void AdManager::StartIronSource() {
    _interstitials.group->Add(_ironSource->Interstitial());
    _videos.group->Add(_ironSource->Video());
    _ironSource->AdMediationInit({this, &AdManager::InitCompleted}, {this, &AdManager::InitFailed},
                                 {this, &AdManager::ANRRateChanged}, FirebaseConfig::IsAdAutoCacheDisabled());
}

void AdManager::InitCompleted(AdMediation mediation, Rate rate) {
    _state = State::Started;
    _adUserANRRate = rate;
    _adData->SetRate(mediation, rate);
    _adData->Save();
    UpdateUMPConsentAfterInit();
    for (Waterfall* waterfall : {&_interstitials, &_videos}) {
        if (std::exchange(waterfall->isRequestWaiting, false)) waterfall->group->Prepare();
    }
    if (std::exchange(_isUMPConsentUpdateDidCacheWaitingForInit, false) &&
        _adConsent->IsUMPConsentUpdateAlertCached()) {
        CallEvent(UMPConsentUpdateAlertDidCache);
    }
}

// The next ad request retries the start.
void AdManager::InitFailed() {
    LogWarning("the ad network did not start");
    _state = State::Idle;
}

void AdManager::ANRRateChanged(AdMediation mediation, Rate rate) {
    if (_adData->Rate(mediation) < rate) {
        _adData->SetRate(mediation, rate);
        _adData->Save();
    }
    _adUserANRRate = std::max(_adUserANRRate, rate);
}

// --- Ads

void AdManager::SetMute(bool isMute) {
    _isMute = isMute;
    for (const Waterfall* waterfall : {&_interstitials, &_videos}) {
        if (waterfall->group) waterfall->group->IsMute = isMute;
    }
}

bool AdManager::IsInterstitialCached(bool includeConsent) const {
    if (IsInited()) return _interstitials.group && _interstitials.group->IsReady();
    return CanShowConsentAsAd(includeConsent);
}

bool AdManager::IsVideoCached(bool includeConsent) const {
    if (IsInited()) return _videos.group && _videos.group->IsReady();
    return CanShowConsentAsAd(includeConsent) && !IsUMPConsentCompleted();
}

bool AdManager::IsLoading(const Waterfall& waterfall) const {
    // After a failed start the next request retries it.
    return IsInited() ? waterfall.group && waterfall.group->IsLoading() : waterfall.isRequestWaiting && IsIniting();
}

void AdManager::Prepare(Waterfall& waterfall) {
    if (IsAdDisabled()) return;
    if (IsInited()) return waterfall.group->Prepare();
    waterfall.isRequestWaiting = true;
    Init();
}

bool AdManager::ShowInterstitial(bool includeConsent) {
    if (IsInited()) return _interstitials.group && _interstitials.group->Show();
    if (CanShowConsentAsAd(includeConsent)) return ShowConsentAsInterstitial();
    PrepareInterstitial();
    return false;
}

bool AdManager::ShowVideo(bool includeConsent, std::any userObject) {
    if (IsInited()) return _videos.group && _videos.group->Show(userObject);
    return CanShowConsentAsAd(includeConsent) && ShowConsentAsVideo(std::move(userObject));
}

// --- The consent form shown instead of an ad

bool AdManager::CanShowConsentAsAd(bool includeConsent) const {
    return (includeConsent || _forceAdsIncludeConsent) && IsIniting() && IsUMPConsentRequiredAndReady();
}

bool AdManager::ShowConsentAsInterstitial() {
    const Action onDismiss(this, &AdManager::OnCallbackShowConsentAsInterstitialCompleted);
    if (!_adConsent->ShowUMPConsentAlert({}, onDismiss)) return false;
    CallEvent(InterstitialDidShow);
    return true;
}

void AdManager::OnCallbackShowConsentAsInterstitialCompleted() {
    CallEvent(InterstitialDidDismiss);
    CallEvent(UMPConsentDidObtain);
}

bool AdManager::ShowConsentAsVideo(std::any userObject) {
    const Action onShowFailed(this, [this] { CallEvent(VideoShowFailed); });
    const Action onDismiss(this, [this, userObject] {
        OnCallbackShowConsentAsVideoCompleted(userObject);
        CallEvent(UMPConsentDidObtain);
    });
    if (!_adConsent->ShowUMPConsentAlert(onShowFailed, onDismiss)) return false;
    CallEvent(VideoDidShow);
    return true;
}

// Closing the form earns the video's reward, whether the player accepts or declines.
void AdManager::OnCallbackShowConsentAsVideoCompleted(std::any userObject) {
    AdRewardItem ticket = {"", std::move(userObject)};
    VideoCompleted(ticket);
    CallEvent(VideoDidDismiss);
}

void AdManager::OnUMPConsentDidCache() {
    if (_forceAdsIncludeConsent && IsIniting()) {
        CallEvent(InterstitialDidCache);
        CallEvent(VideoDidCache);
    }
    CallEvent(UMPConsentDidCache);
}

// --- Consent

bool AdManager::IsSupportUMPConsent() const {
    return _adConsent->IsSupportUMPConsent();
}

bool AdManager::IsUMPConsentCompleted() const {
    return _adConsent->IsUMPConsentCompleted();
}

bool AdManager::IsUMPConsentObtainedAndAccepted() const {
    return _adConsent->IsUMPConsentObtainedAndAccepted();
}

bool AdManager::IsUMPConsentObtainedAndRejected() const {
    return _adConsent->IsUMPConsentObtainedAndRejected();
}

bool AdManager::IsUMPConsentOptionsRequired() const {
    return _adConsent->IsUMPOptionsRequired();
}

bool AdManager::IsUMPConsentRequiredAndReady() const {
    return !IsInited() && _state != State::NetworkStarting && _adConsent->IsUMPConsentRequiredAndReady();
}

bool AdManager::IsUMPConsentRejectedAndReadyAgain() const {
    return IsInited() && _adConsent->IsUMPConsentRejectedAndReadyAgain();
}

void AdManager::ShowUMPConsentAlert() {
    if (!IsUMPConsentRequiredAndReady()) return;
    _adConsent->ShowUMPConsentAlert({}, {this, [this] { CallEvent(UMPConsentDidObtain); }});
}

void AdManager::ShowUMPConsentOptionsAlert() {
    const Action onDismiss(this, [this] {
        UpdateAllUMPConsent();
        CallEvent(UMPConsentDidObtain);
    });
    _adConsent->ShowUMPOptionsUpdateConsentAlert({}, onDismiss);
}

void AdManager::OnUMPConsentUpdateAlertDidCache() {
    _isUMPConsentUpdateDidCacheWaitingForInit = !IsInited();
    if (IsInited()) CallEvent(UMPConsentUpdateAlertDidCache);
}

void AdManager::UpdateAllUMPConsent() {
    if (!IsInited() || _isUMPConsentDisabled) return;
    UpdateUMPConsentBeforeInit();
    UpdateUMPConsentAfterInit();
}

void AdManager::UpdateUMPConsentBeforeInit() {
    if (!_isUMPConsentDisabled && !_adConsent->IsUMPConsentObtained()) return;
    const auto statusOf = [this](AdUMPConsentPlatformID network) {
        return _isUMPConsentDisabled ? AdUMPConsentStatus::Consent : _adConsent->GetUMPConsentStatus(network);
    };
    AdEngineAds::AdUMPConsent(*_adapters, statusOf(AdUMPConsentPlatformID::EngineAds));
    AdMintegral::AdUMPConsent(*_adapters, statusOf(AdUMPConsentPlatformID::Mintegral));
    _ironSource->AdUMPConsent(statusOf(AdUMPConsentPlatformID::IronSource));
}

void AdManager::UpdateUMPConsentAfterInit() {
    if (_isUMPConsentDisabled || !_adConsent->IsUMPConsentObtained()) return;
    AdDTExchange::AdUMPConsent(*_adapters, _adConsent->GetUMPConsentString());
}
