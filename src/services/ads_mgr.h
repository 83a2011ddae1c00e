// Videos that the player watches for a reward. Buttons for them derive from WatchAdsBtn, which does all the rest.
#pragma once
#include <vector>

#include "core/singleton.h"

class WatchAdsBtn;

class AdsMgr : public Singleton<AdsMgr> {
public:
    AdsMgr();
    bool IsVideoReady() const;
    void TryPrepare();        // so that advertisements are there when they are wanted
    static bool IsOpenAds();  // the player has come far enough for them

    // --- For the buttons
    void AddWatcher(Ref<WatchAdsBtn> button);
    void RemoveWatcher(Ref<WatchAdsBtn> button);
    void ShowAd(Ref<WatchAdsBtn> button);  // which hears what becomes of it

private:
    void ResetStatus();
    void OnCached();
    void OnCompleted();
    void OnDismissed();
    void OnShowFailed();

    std::vector<Ref<WatchAdsBtn>> _watchers;  // on active nodes
    Ref<WatchAdsBtn> _current;
};
