// The advertisements of one kind: loads them one after the other, and shows the first that is ready.
#pragma once
#include <array>
#include <deque>

#include "services/ad_unit.h"

enum class AdListenerType {  // what the game hears of advertisements, through AdManager::On
    None,
    InterstitialDidCache,
    InterstitialDidShow,
    InterstitialDidDismiss,
    VideoDidCache,
    VideoCacheFailed,
    VideoDidShow,
    VideoShowFailed,
    VideoDidDismiss,
    VideoCompleted,  // before VideoDidDismiss or after it
    UMPConsentDidObtain,
    UMPConsentUpdateAlertDidCache,
    Count
};
using AdCallback = std::array<Listeners<>, size_t(AdListenerType::Count)>;

class AdGroup final : public Object {
public:
    AdGroup(AdKind kind, AdNetwork& network, AdCallback& callback);
    void Add(std::string unit, bool isExtraFill = false);

    bool IsReady() const;
    bool IsLoading() const;  // or about to try again
    void Prepare();
    bool Show();

private:
    bool IsMainReady() const;
    void DropStale();
    bool LoadNext(bool afterFailure);
    void Retry();
    void TakeBack(AdUnit* unit);
    void OnEvent(AdUnit* unit, AdUnitEvent event);
    void Tell(AdListenerType interstitial, AdListenerType video) const;

    AdKind _kind;
    Ref<AdNetwork> _network;
    AdCallback& _callback;
    std::vector<std::unique_ptr<AdUnit>> _units;  // extra ones last
    std::deque<AdUnit*> _queue;                   // still to be loaded
    AdUnit* _loading = nullptr;                   // or waiting to be loaded again
    bool _hasSuccess = false;                     // since the queue was filled
};
