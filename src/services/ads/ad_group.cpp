#include "services/ads/ad_group.h"

#include <algorithm>

#include "core/time_util.h"
#include "core/vl_thread.h"

using enum AdListenerType;

namespace {

constexpr float RetryDelay = 1, LateTimer = 1;  // seconds

}  // namespace

void AdGroup::Add(AdListener& ad) {
    if (std::ranges::find(_ads, &ad) != _ads.end()) return;
    _ads.insert(ad.IsExtraFill() ? _ads.end() : std::ranges::find_if(_ads, &IAd::IsExtraFill), &ad);
    ad.DidLoad.Add({this, &AdGroup::OnDidLoad});
    ad.LoadFailed.Add({this, &AdGroup::OnLoadFailed});
    ad.DidOpen.Add({this, &AdGroup::OnDidOpen});
    ad.OpenFailed.Add({this, &AdGroup::OnOpenFailed});
    ad.DidClose.Add({this, &AdGroup::OnDidClose});
    ad.Completed.Add({this, &AdGroup::OnCompleted});
}

bool AdGroup::IsMainAdReady() const {
    return std::ranges::any_of(_ads, [](const IAd* ad) { return !ad->IsExtraFill() && ad->IsReady(); });
}

bool AdGroup::IsExtraAdReady() const {
    return std::ranges::any_of(_ads, [](const IAd* ad) { return ad->IsExtraFill() && ad->IsReady(); });
}

bool AdGroup::IsLoading() const {
    // A timed-out load must not count: only Prepare advances the queue, and callers skip Prepare while this is true.
    return _loading ? !_loading->IsPreparingTimeout() : !_loadingQueue.empty();
}

// --- Loading

void AdGroup::Prepare() {
    DropStale();
    if (_loading && _loading == _waitingLoad && VLDate::Timestamp() - _waitingLoadEndDate > LateTimer) {
        _waitingLoad = nullptr;
        if (!_loading->Prepare(IsMute)) _loading = nullptr;
    }
    if (_loading) return;
    if (_loadingQueue.empty()) CreateLoadingQueue();
    if (!CheckNextPreparing() && _isVideo) _callback.CallEvent(VideoCacheFailed);
}

void AdGroup::DropStale() {
    if (_loading && (_loading->IsPreparingTimeout() || _loading->IsReady())) _loading = nullptr;
}

void AdGroup::CreateLoadingQueue() {
    _isLoadingQueueHasSuccess = false;
    for (IAd* ad : _ads) {
        if (!ad->IsReady()) _loadingQueue.push_back(ad);
    }
}

// Starts or schedules the next load in the queue. Returns whether a load is in progress or scheduled.
bool AdGroup::CheckNextPreparing(bool isLastLoadFailed) {
    DropStale();
    while (!_loading) {
        if (_loadingQueue.empty()) return false;
        IAd* next = _loadingQueue.front();
        _loadingQueue.pop_front();
        if (next->IsReady() || (next->IsExtraFill() && IsMainAdReady())) continue;
        if (isLastLoadFailed && _isVideo) {
            const float delay = next->IsExtraFill() ? AdConstant::AdVideoExtraPrepareDelay : RetryDelay;
            _loading = _waitingLoad = next;
            _waitingLoadEndDate = VLDate::Timestamp() + delay;
            VLThread::RunOnMainThread({this, &AdGroup::DoPrepareAdVideo}, delay);
        } else if (next->Prepare(IsMute)) {
            _loading = next;
        }
    }
    return true;
}

void AdGroup::DoPrepareAdVideo() {
    _waitingLoad = nullptr;
    if (!_loading || _loading->Prepare(IsMute)) return;
    _loading = nullptr;
    CheckNextPreparing(true);
}

// Queues an ad for loading again after it was used.
void AdGroup::Reload(IAd& ad) {
    if (!_loading && _loadingQueue.empty()) return Prepare();
    if (&ad == _loading || std::ranges::find(_loadingQueue, &ad) != _loadingQueue.end()) return;
    _loadingQueue.insert(_isVideo && !ad.IsExtraFill() ? _loadingQueue.begin() : _loadingQueue.end(), &ad);
    if (!_loading) CheckNextPreparing();
}

void AdGroup::OnDidLoad(IAd& ad) {
    _isLoadingQueueHasSuccess = true;
    if (&ad == _loading) {
        _loading = nullptr;
        CheckNextPreparing();
    }
    Raise(InterstitialDidCache, VideoDidCache);
}

void AdGroup::OnLoadFailed(IAd& ad) {
    if (&ad != _loading) return;
    _loading = nullptr;
    if (!CheckNextPreparing(true) && !_isLoadingQueueHasSuccess && _isVideo) _callback.CallEvent(VideoCacheFailed);
}

// --- Showing

bool AdGroup::Show(const std::any& userObject) {
    if (std::ranges::any_of(_ads, [&](IAd* ad) { return ad->IsReady() && ad->Show(IsMute, userObject); })) return true;
    if (!_isVideo) Prepare();
    return false;
}

void AdGroup::OnDidOpen(IAd&) {
    Raise(InterstitialDidShow, VideoDidShow);
}

void AdGroup::OnOpenFailed(IAd& ad) {
    if (_isVideo) {
        _callback.CallEvent(VideoShowFailed);
    } else {
        Reload(ad);
    }
}

void AdGroup::OnDidClose(IAd& ad) {
    Reload(ad);
    Raise(InterstitialDidDismiss, VideoDidDismiss);
}

void AdGroup::OnCompleted(IAd& ad, const std::any& userObject) {
    AdRewardItem ticket = {ad.UnitID(), userObject};
    _callback.VideoCompleted(ticket);
}

void AdGroup::Raise(AdListenerType interstitial, AdListenerType video) const {
    _callback.CallEvent(_isVideo ? video : interstitial);
}
