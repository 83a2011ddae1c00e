// Rewarded video ads: shows one for a button and passes the result back to it. Buttons derive from WatchAdsBtn.
#pragma once
#include <memory>
#include <vector>

#include "core/singleton.h"
#include "engine/base/delegate.h"
#include "engine/scene/component.h"
#include "ui/input_block.h"

struct AdRewardItem;

// Listener interface of AdsMgr. Buttons work again before a result is delivered.
class IWacthAds : public Component {
public:
    virtual void OnResetStatus() = 0;     // video availability may have changed
    virtual void OnWatchCompleted() = 0;  // grant the reward. May follow OnWatchCancel
    virtual void OnWatchCancel() = 0;     // the video was closed, or failed to open
    virtual void OnWatchFail() = 0;       // no video started. Sent to every registered watcher
    // Asked when the video starts: grants the reward if the watcher has been destroyed by the time it arrives. Needed
    // by buttons in a scene or in a popup that isn't cached.
    virtual Action RewardWithoutWatcher() { return {}; }
};

class AdsMgr : public Singleton<AdsMgr> {
public:
    AdsMgr();
    bool IsVideoReady() const;  // one is loaded, so it may be offered
    // Whether a button may start it now: not while the last one is shown or may still be rewarded.
    bool CanShowAd() const { return !_curWatch && IsVideoReady(); }
    void TryPrepareVideo();
    static bool IsOpenAds();  // the player is beyond GetOpenAdLevel
    static int GetOpenAdLevel() { return 20; }

    void AddWatcher(Ref<IWacthAds> watcher);  // also starts loading a video
    void RemoveWatcher(Ref<IWacthAds> watcher);
    void ShowAd(Ref<IWacthAds> watcher);

private:
    struct Watch {  // travels with its video, since the reward may come after `_curWatch` was given up
        Ref<IWacthAds> watcher;
        Action rewardWithoutWatcher;
    };

    void NotifyWatchers(void (IWacthAds::*callback)());
    void EndWatch(std::shared_ptr<const Watch> watch);  // does nothing if it is an earlier one
    void ResetStatus() { NotifyWatchers(&IWacthAds::OnResetStatus); }
    void OnVideoDidCache();
    void OnVideoCompleted(AdRewardItem& ticket);
    void OnVideoDidDismiss();
    void OnVideoShowFailed();
    void OnConsentDidObtain();

    std::vector<Ref<IWacthAds>> _watchers;
    std::shared_ptr<const Watch> _curWatch;  // of the last video, while it is shown or its reward is expected
    InputBlock _buttons;                     // while it is shown
};
