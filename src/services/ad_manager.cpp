/*
 * Brings up one advertisement network and routes requests to a group for each kind. Init reads the
 * saved rates and either starts the network or prepares the consent form, whose OnReadyForAds
 * leads to StartNetwork. Requests made before that are remembered in _isWanted and passed on by
 * OnStarted. Until the network exists, a waiting form is offered in place of an advertisement, and
 * its closing is told with the same messages.
 */
#include "services/ad_manager.h"

#include <utility>

#include "core/vl_thread.h"
#include "engine/base/log.h"
#include "engine/platform/settings.h"
#include "foundation/fire_base_helper.h"
#include "services/ad_revenue.h"

namespace {

constexpr AdKind Kinds[] = {AdKind::Interstitial, AdKind::Video};

int64_t Remote(const char* key) {
    return FireBaseHelper::Instance().GetIntValue(key);
}

}  // namespace

AdManager::AdManager() : _consent(MakeAdConsent()) {
    _consent->OnReadyForAds = {this, &AdManager::StartNetwork};
    _consent->OnFormReady = {this, &AdManager::OnFormReady};
}

// --- The start

bool AdManager::IsConsentUsed() const {
    return _consent->IsSupported() && !FireBaseHelper::Instance().GetBooleanValue("ad_consent_disable");
}

void AdManager::Init() {
    if (_isInited || _network) return;
    // The file is read once for each attempt. Calling again while consent is pending skips it, but
    // prepares the consent once more.
    if (!std::exchange(_isIniting, true)) _data = ReadAdData();
    !IsConsentUsed() || _consent->IsReadyForAds() ? StartNetwork() : _consent->Prepare();
}

void AdManager::StartNetwork() {
    if (!_isIniting || _isInited || _network) return;
    // A remote value of 2, or a platform without consent support, prefers IronSource; Choose may
    // still swap it if that one rests.
    const bool isSecond = Remote("ad_mediation") == 2 || !_consent->IsSupported();
    _mediation = _data.Choose(isSecond ? AdMediation::IronSource : AdMediation::Admob);
    if (_mediation == AdMediation::None) {
        LogDebug("no advertisements: both networks made this device stand still");
        // Counts as started although there are no groups, so later calls don't try again.
        // IsCached, IsLoading and Show therefore check the group for null.
        _isInited = _isDisabled = true;
        return;
    }
    _network = MakeAdNetwork(_mediation);
    _network->OnBlocked = {this, &AdManager::OnBlocked};
    _network->OnPaid = [mediation = _mediation](const AdPaidValue& paid) { ReportAdRevenue(mediation, paid); };
    // Consent and groups must be in place before Start, because OnStarted may prepare the groups
    // at once.
    PassConsent();
    MakeGroups();
    _network->Start({this, &AdManager::OnStarted});
}

void AdManager::MakeGroups() {
    for (const AdKind kind : Kinds) _groups[size_t(kind)] = std::make_unique<AdGroup>(kind, *_network, _callback);
    const Settings& units = ServiceSettings();
    if (_mediation == AdMediation::IronSource) {  // it looks after its units itself
        for (const AdKind kind : Kinds) Group(kind)->Add("");
        return;
    }
    const std::string plain = units.Text("ads.video"), high = units.Text("ads.video.high"),
                      extra = units.Text("ads.video.extra");
    const bool isPlainOnly = Remote("ad_mediation_fill") == 1;
    Group(AdKind::Interstitial)->Add(units.Text("ads.interstitial"));
    Group(AdKind::Video)->Add(plain);
    // There are always two main video units: plain and high, or plain twice if the remote value is
    // 1 or no high unit is set. The extra one comes last, as AdGroup expects.
    Group(AdKind::Video)->Add(isPlainOnly || high.empty() ? plain : high);
    if (!isPlainOnly && !extra.empty()) Group(AdKind::Video)->Add(extra, true);
}

void AdManager::OnStarted(bool isGood, float blocked) {
    if (!isGood) {  // the next one who wants an advertisement tries again
        LogWarning("the advertisement network did not start");
        // The groups refer to the network, so they go first. With _network empty and _isIniting
        // false, Init can then start afresh.
        _groups = {};
        _isIniting = false;
        const std::shared_ptr<AdNetwork> old = std::move(_network);  // it may still be in this call
        VLThread::RunOnMainThread([old] {});
        return;
    }
    _isInited = true;
    const AdUserANRRate rate = ConvertToANRRate(blocked);
    _data.SetRate(_mediation, rate);
    // Comes before the loop, so that after a critical start the wishes are cleared but load
    // nothing.
    if (rate == AdUserANRRate::Critical) Disable();
    for (const AdKind kind : Kinds) {
        if (std::exchange(_isWanted[size_t(kind)], false)) Prepare(kind);
    }
    if (IsConsentUsed() && _consent->HasChoices()) On(AdListenerType::UMPConsentUpdateAlertDidCache)();
}

void AdManager::OnBlocked(float seconds) {
    const AdUserANRRate rate = ConvertToANRRate(seconds);
    // Relies on the enum running from Unknow up to Critical. Only a worse rate is saved: Slow
    // after Suspected changes nothing.
    if (rate > _data.Of(_mediation).rate) _data.SetRate(_mediation, rate);
    if (rate == AdUserANRRate::Critical) Disable();
}

void AdManager::Disable() {  // what is loaded may still be shown
    _isDisabled = _network->loadsNothing = true;
}

// --- Advertisements

bool AdManager::IsCached(AdKind kind) const {
    return _isInited ? Group(kind) && Group(kind)->IsReady() : IsFormWaiting();
}

bool AdManager::IsLoading(AdKind kind) const {
    return _isInited ? Group(kind) && Group(kind)->IsLoading() : _isWanted[size_t(kind)];
}

void AdManager::Prepare(AdKind kind) {
    if (_isDisabled) return;
    if (_isInited) return Group(kind)->Prepare();
    // Must be set before Init, since the start takes its wishes from here.
    _isWanted[size_t(kind)] = true;
    Init();
}

bool AdManager::Show(AdKind kind) {
    if (_isInited) return Group(kind) && Group(kind)->Show();
    if (IsFormWaiting() && _consent->ShowForm({this, [this, kind] { OnFormClosed(kind); }})) return true;
    // A failed request for an interstitial prepares the next one; for a video, the caller has to
    // ask.
    if (kind == AdKind::Interstitial) Prepare(kind);
    return false;
}

// --- Consent

void AdManager::PassConsent() {
    const AdUMPConsentStatus answer = IsConsentUsed() ? _consent->Answer() : AdUMPConsentStatus::Consent;
    // Without a consent form, consent counts as given. While the answer is unknown, the network is
    // told nothing.
    if (answer != AdUMPConsentStatus::Unknow) _network->SetConsent(answer == AdUMPConsentStatus::Consent);
}

void AdManager::OnFormReady() {
    if (_isInited) {
        On(AdListenerType::UMPConsentUpdateAlertDidCache)();
    } else if (IsFormWaiting()) {
        // The form can stand in for either kind, so those waiting for either are told that one is
        // ready.
        On(AdListenerType::InterstitialDidCache)();
        On(AdListenerType::VideoDidCache)();
    }
}

// Who answers instead of watching a video has earned its reward.
void AdManager::OnFormClosed(AdKind kind) {
    // Sends what a watched advertisement would have sent, so callers need no special case for the
    // form.
    if (kind == AdKind::Video) {
        On(AdListenerType::VideoCompleted)();
        On(AdListenerType::VideoDidDismiss)();
    } else {
        On(AdListenerType::InterstitialDidDismiss)();
    }
    On(AdListenerType::UMPConsentDidObtain)();
}

bool AdManager::IsConsentRejectedAndReadyAgain() const {
    return _isInited && IsConsentUsed() && _consent->HasChoices() &&
           _consent->Answer() == AdUMPConsentStatus::NotConsent;
}

void AdManager::ShowConsentOptions() {
    _consent->ShowForm({this, [this] {
                            // There may be no network, for instance while both rest; a later start
                            // passes the answer itself.
                            if (_network) PassConsent();
                            On(AdListenerType::UMPConsentDidObtain)();
                        }});
}
