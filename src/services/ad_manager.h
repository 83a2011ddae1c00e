// Advertisements: starts their network, keeps one of each kind loaded and shows it. Buttons that pay for a video go
// through AdsMgr.
//     AdManager::Instance().On(AdListenerType::VideoDidCache).AddOnce({this, &View::OnVideo});
#pragma once
#include "core/singleton.h"
#include "services/ad_consent.h"
#include "services/ad_data.h"
#include "services/ad_group.h"

class AdManager : public Singleton<AdManager> {
public:
    AdManager();
    // Asks for the player's consent first, where he has to be asked. Again: goes on waiting for it.
    void Init();
    bool IsInited() const { return _isInited; }
    bool IsAdDisabled() const { return _isDisabled; }  // they make this device stand still

    // Until the network runs, the form that asks for consent stands in for an advertisement.
    bool IsCached(AdKind kind) const;
    bool IsLoading(AdKind kind) const;
    void Prepare(AdKind kind);  // starts everything if it must
    bool Show(AdKind kind);     // whether one is shown; what becomes of it is told later
    Listeners<>& On(AdListenerType type) { return _callback[size_t(type)]; }

    const AdConsent& Consent() const { return *_consent; }
    bool IsConsentRejectedAndReadyAgain() const;
    void ShowConsentOptions();  // then tells UMPConsentDidObtain

private:
    bool IsConsentUsed() const;
    bool IsFormWaiting() const { return _isIniting && !_network && IsConsentUsed() && _consent->IsFormReady(); }
    void StartNetwork();
    void MakeGroups();
    void OnStarted(bool isGood, float blocked);
    void OnBlocked(float seconds);
    void Disable();
    void PassConsent();
    void OnFormReady();
    void OnFormClosed(AdKind kind);
    AdGroup* Group(AdKind kind) const { return _groups[size_t(kind)].get(); }

    AdData _data;
    AdCallback _callback;
    std::unique_ptr<AdConsent> _consent;
    AdMediation _mediation{};
    std::unique_ptr<AdNetwork> _network;  // from its start on
    std::array<std::unique_ptr<AdGroup>, 2> _groups;
    std::array<bool, 2> _isWanted{};  // before the start
    bool _isIniting = false, _isInited = false, _isDisabled = false;
};
