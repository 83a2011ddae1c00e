// The ad and consent events that the game can listen to.
#pragma once
#include <any>
#include <array>
#include <string>

#include "engine/base/delegate.h"

enum class AdListenerType {
    InterstitialDidCache,
    InterstitialDidShow,
    InterstitialDidDismiss,
    VideoDidCache,
    VideoCacheFailed,
    VideoDidShow,
    VideoDidDismiss,
    VideoShowFailed,
    UMPConsentDidCache,
    UMPConsentDidObtain,
    UMPConsentUpdateAlertDidCache,
    ATTConsentDidObtain,  // never raised on this platform
};

// Receipt for one completed rewarded video. The listener that grants the reward marks it, so it is granted only once.
struct AdRewardItem {
    std::string VideoID;  // empty for the second network, and for the consent form shown instead of a video
    std::any UserObject;  // what was passed to ShowVideo
    bool IsRewarded = false;

    void MarkRewarded() { IsRewarded = true; }
};

class AdCallback {
public:
    using VideoCompletedAction = Delegate<void(AdRewardItem&)>;

    // An action that is registered already is not added again.
    void AddListener(AdListenerType type, const Action& action) { _events[size_t(type)].AddOnce(action); }
    void RemoveListener(AdListenerType type, const Action& action) { _events[size_t(type)].Remove(action); }
    // A video may complete before VideoDidDismiss or after it.
    void AddListenerVideoCompleted(const VideoCompletedAction& action) { _videoCompleted.AddOnce(action); }
    void RemoveListener(const VideoCompletedAction& action) { _videoCompleted.Remove(action); }

    void CallEvent(AdListenerType type) const { _events[size_t(type)](); }
    void VideoCompleted(AdRewardItem& ticket) const { _videoCompleted(ticket); }

private:
    std::array<Listeners<>, size_t(AdListenerType::ATTConsentDidObtain) + 1> _events;
    Listeners<AdRewardItem&> _videoCompleted;
};
