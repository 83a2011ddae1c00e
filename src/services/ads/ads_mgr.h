// Rewarded videos: shows one for a button and hands the outcome back to it. Buttons derive from WatchAdsBtn.
#pragma once
#include <vector>

#include "core/singleton.h"
#include "engine/scene/component.h"

struct AdRewardItem;

// What AdsMgr tells a button. Outcomes come with `Cache.Freeze` lifted.
class IWacthAds : public Component {
public:
    virtual void OnResetStatus() = 0;     // what can be watched may have changed
    virtual void OnWatchCompleted() = 0;  // grant the reward. May follow OnWatchCancel
    virtual void OnWatchCancel() = 0;     // the video was closed, or failed to open
    virtual void OnWatchFail() = 0;       // no video started. Every registered watcher hears this
};

class AdsMgr : public Singleton<AdsMgr> {
public:
    AdsMgr();
    bool IsVideoReady() const;
    void TryPrepareVideo();
    static bool IsOpenAds();  // the player is beyond GetOpenAdLevel
    static int GetOpenAdLevel() { return 20; }

    void AddWatcher(Ref<IWacthAds> watcher);  // also asks for a video
    void RemoveWatcher(Ref<IWacthAds> watcher);
    void ShowAd(Ref<IWacthAds> watcher);

private:
    void TellWatchers(void (IWacthAds::*what)());
    void ResetStatus() { TellWatchers(&IWacthAds::OnResetStatus); }
    void OnVideoDidCache();
    void OnVideoCompleted(AdRewardItem& ticket);
    void OnVideoDidDismiss();
    void OnVideoShowFailed();
    void OnConsentDidObtain();

    std::vector<Ref<IWacthAds>> _watchers;
    Ref<IWacthAds> _curWatcher;  // for which the last video was started
};
