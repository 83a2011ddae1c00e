// Ad waterfall: the ads of one kind in a fixed order. Loads them one at a time and shows the first that is ready. After
// a failed load the next video is delayed; the next interstitial is tried at once.
#pragma once
#include <deque>
#include <vector>

#include "services/ads/ad_callback.h"
#include "services/ads/ad_network.h"

class AdGroup final : public Object {
public:
    AdGroup(AdKind kind, const AdCallback& callback) : _isVideo(kind == AdKind::Video), _callback(callback) {}
    void Add(AdListener& ad);  // `ad` must outlive the group

    bool IsMainAdReady() const;  // ignores extra-fill ads
    bool IsExtraAdReady() const;
    bool IsReady() const { return IsMainAdReady() || IsExtraAdReady(); }
    bool IsLoading() const;  // includes scheduled loads
    void Prepare();
    bool Show(const std::any& userObject = {});

    bool IsMute = false;

private:
    void DropStale();
    void CreateLoadingQueue();
    bool CheckNextPreparing(bool isLastLoadFailed = false);
    void DoPrepareAdVideo();
    void Reload(IAd& ad);
    void Raise(AdListenerType interstitial, AdListenerType video) const;

    void OnDidLoad(IAd& ad);
    void OnLoadFailed(IAd& ad);
    void OnDidOpen(IAd& ad);
    void OnOpenFailed(IAd& ad);
    void OnDidClose(IAd& ad);
    void OnCompleted(IAd& ad, const std::any& userObject);

    const bool _isVideo;
    const AdCallback& _callback;
    std::vector<IAd*> _ads;  // extra fill last
    std::deque<IAd*> _loadingQueue;
    IAd* _loading = nullptr;         // being loaded, or waiting for its retry
    IAd* _waitingLoad = nullptr;     // waiting for its retry
    double _waitingLoadEndDate = 0;  // Unix seconds
    bool _isLoadingQueueHasSuccess = false;
};
