/*
 * Loads the units of one kind in turn and turns their events into messages for the game. Prepare
 * fills the queue with units that aren't ready, LoadNext takes them one at a time into _loading,
 * and OnEvent moves on when a unit has loaded or failed. After a unit has been shown, or could not
 * be, TakeBack queues it again. At most one unit occupies _loading, which also holds the place
 * during a retry delay.
 */
#include "services/ad_group.h"

#include <algorithm>

#include "core/vl_thread.h"
#include "foundation/data_manager.h"
#include "foundation/setting_data.h"

namespace {

constexpr float RetryAfter = 1, RetryExtraAfter = 15;  // seconds

}  // namespace

AdGroup::AdGroup(AdKind kind, AdNetwork& network, AdCallback& callback)
    : _kind(kind), _network(&network), _callback(callback) {}

void AdGroup::Add(std::string unit, bool isExtraFill) {
    _units.push_back(
        std::make_unique<AdUnit>(*_network, _kind, std::move(unit), AdUnit::Report(this, &AdGroup::OnEvent)));
    _units.back()->isExtraFill = isExtraFill;
}

bool AdGroup::IsReady() const {
    return std::ranges::any_of(_units, [](const auto& unit) { return unit->IsReady(); });
}

bool AdGroup::IsMainReady() const {
    return std::ranges::any_of(_units, [](const auto& unit) { return !unit->isExtraFill && unit->IsReady(); });
}

bool AdGroup::IsLoading() const {
    return (_loading && !_loading->IsLate()) || !_queue.empty();
}

void AdGroup::DropStale() {
    if (_loading && (_loading->IsLate() || _loading->IsReady())) _loading = nullptr;
}

void AdGroup::Prepare() {
    DropStale();
    if (_loading) return;
    // A queue that still has units belongs to the current round, which simply continues.
    if (_queue.empty()) {
        _hasSuccess = false;
        for (const auto& unit : _units) {
            if (!unit->IsReady()) _queue.push_back(unit.get());
        }
    }
    if (!LoadNext(false)) Tell(AdListenerType::None, AdListenerType::VideoCacheFailed);
}

// Answers whether one is being loaded, or will be.
bool AdGroup::LoadNext(bool afterFailure) {
    DropStale();
    while (!_loading) {
        if (_queue.empty()) return false;
        AdUnit* next = _queue.front();
        _queue.pop_front();
        // Extra units serve only as a reserve, so they are skipped once a main one is ready.
        if (next->IsReady() || (next->isExtraFill && IsMainReady())) continue;
        // After a failure the next video waits 1 second, or 15 if it is extra, while _loading
        // keeps others from starting. Interstitials go on at once.
        if (afterFailure && _kind == AdKind::Video) {
            _loading = next;
            VLThread::RunOnMainThread({this, &AdGroup::Retry}, next->isExtraFill ? RetryExtraAfter : RetryAfter);
        } else if (next->Load()) {
            _loading = next;
        }
    }
    return true;
}

void AdGroup::Retry() {
    // The place may have been emptied during the delay; then there is nothing to retry.
    if (!_loading || _loading->Load()) return;
    _loading = nullptr;
    LoadNext(true);
}

bool AdGroup::Show() {
    const bool isMute = !DataManager::Get<SettingData>().MusicFlag;
    // Stops at the first unit that shows, so the order of Add is the order of preference.
    if (std::ranges::any_of(_units, [&](const auto& unit) { return unit->Show(isMute); })) return true;
    if (_kind == AdKind::Interstitial) Prepare();
    return false;
}

void AdGroup::TakeBack(AdUnit* unit) {
    if (!IsLoading()) return Prepare();
    if (unit == _loading || std::ranges::find(_queue, unit) != _queue.end()) return;
    // Main videos go to the front, ahead of any extra ones waiting.
    const bool isFirst = _kind == AdKind::Video && !unit->isExtraFill;
    _queue.insert(isFirst ? _queue.begin() : _queue.end(), unit);
    LoadNext(false);
}

void AdGroup::OnEvent(AdUnit* unit, AdUnitEvent event) {
    using enum AdListenerType;
    switch (event) {
        case AdUnitEvent::Loaded:
            _hasSuccess = true;
            // A unit given up as late may still load. It counts as a success but leaves the
            // current load alone.
            if (unit == _loading) {
                _loading = nullptr;
                LoadNext(false);
            }
            return Tell(InterstitialDidCache, VideoDidCache);
        case AdUnitEvent::LoadFailed:
            if (unit != _loading) return;
            _loading = nullptr;
            // If one unit of the round loaded and the last one fails, no failure is told.
            if (!LoadNext(true) && !_hasSuccess) Tell(None, VideoCacheFailed);
            return;
        case AdUnitEvent::Opened:
            return Tell(InterstitialDidShow, VideoDidShow);
        case AdUnitEvent::OpenFailed:
            TakeBack(unit);
            return Tell(None, VideoShowFailed);
        case AdUnitEvent::Completed:
            return Tell(None, VideoCompleted);
        case AdUnitEvent::Closed:
            TakeBack(unit);
            return Tell(InterstitialDidDismiss, VideoDidDismiss);
    }
}

void AdGroup::Tell(AdListenerType interstitial, AdListenerType video) const {
    _callback[size_t(_kind == AdKind::Video ? video : interstitial)]();
}
