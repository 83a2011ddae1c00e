/*
 * Keeps a video button in step with the daily counters, the waiting time and the availability of a
 * video. While enabled it listens to the ad manager and to a clock tick, and each tick works out
 * the status afresh. OnResetStatus redraws only when the status changes, so the running countdown
 * is refreshed separately. A click sets _inWatchAds, which blocks further clicks until one of the
 * three outcome methods clears it.
 */
#include "services/watch_ads_btn.h"

#include "core/sec_clock.h"
#include "core/time_util.h"
#include "engine/clips/clip_player.h"
#include "engine/text/text.h"
#include "foundation/cache.h"
#include "foundation/data_manager.h"
#include "foundation/ta_manager.h"
#include "services/ads_mgr.h"

namespace {

AdsModule& Counters() {
    return DataManager::Get<AdsModule>();
}

}  // namespace

void WatchAdsBtn::OnEnable() {
    // A button disabled during a video may have missed its outcome, and a flag left set would
    // block every click.
    _inWatchAds = false;
    AdsMgr::Instance().AddWatcher(this);
    SecClock::AddListener({this, &WatchAdsBtn::OnSecond});
    // The first enabling comes before OnStart, which then does the first refresh itself.
    if (_isStarted) OnResetStatus();
}

void WatchAdsBtn::OnStart() {
    _isStarted = true;
    _normal->Get<Button>()->onClick.Add({this, &WatchAdsBtn::OnWatchClicked});
    OnResetStatus();
}

void WatchAdsBtn::OnDisable() {
    AdsMgr::Instance().RemoveWatcher(this);
    SecClock::RemoveListener({this, &WatchAdsBtn::OnSecond});
}

void WatchAdsBtn::OnSecond() {
    if (!_isStarted) return;
    // Must precede the refresh, which reads these counters.
    Counters().CheckReset();
    OnResetStatus();
    if (_status == WatchBtnStatus::Cooldown) ShowTimeLeft();
}

bool WatchAdsBtn::HasWatchNum() const {
    return Counters().HasLeft(_kind);
}

int64_t WatchAdsBtn::NextTime() const {
    // With videos left, the wait is that of this kind. With none left, it is the time shared by
    // all kinds.
    return HasWatchNum() ? Counters().WaitsUntil(_kind) : Counters().NextTime;
}

WatchBtnStatus WatchAdsBtn::GetStatus() const {
    if (!HasWatchNum() || TimeUtil::Now() < NextTime()) return WatchBtnStatus::Cooldown;
    return AdsMgr::Instance().IsVideoReady() ? WatchBtnStatus::Normal : WatchBtnStatus::Loading;
}

void WatchAdsBtn::OnResetStatus() {
    const WatchBtnStatus status = GetStatus();
    if (status == _status) return;
    // Stored before ShowStatus, which may return without drawing anything.
    _status = status;
    if (status == WatchBtnStatus::Loading) AdsMgr::Instance().TryPrepare();  // the last one may be too old
    ShowStatus(status);
}

void WatchAdsBtn::ShowStatus(WatchBtnStatus status) {
    const bool isNormal = status == WatchBtnStatus::Normal;
    if (!isNormal && !_normal->IsOn() && !_gray->IsOn()) return;  // the view hides all of it
    _normal->SetOn(isNormal);
    _gray->SetOn(!isNormal);
    _waiting->SetOn(status == WatchBtnStatus::Loading);
    _coolDown->SetOn(false);
    if (_interval) _interval->SetOn(false);
    if (status != WatchBtnStatus::Cooldown) return;
    const Ref<Node> shown = ShowTimeLeft(), clock = shown->Find("Clock");
    shown->SetOn(true);
    if (clock) clock->Get<Animator>()->Play("Clock");
}

Ref<Node> WatchAdsBtn::ShowTimeLeft() {
    // Uses "Interval" only if the view has one and videos are left. Otherwise the time goes on
    // "CoolDown".
    const Ref<Node> shown = _interval && HasWatchNum() ? _interval.Get() : _coolDown.Get();
    shown->Get<Text>()->SetText(TimeUtil::SecStringFormat(NextTime() - TimeUtil::Now()));
    return shown;
}

void WatchAdsBtn::OnWatchClicked() {
    if (_inWatchAds || Cache.Freeze) return;
    _inWatchAds = true;
    AdsMgr::Instance().ShowAd(this);
}

void WatchAdsBtn::OnWatchCompleted() {
    _inWatchAds = false;
    OnResetStatus();
}

void WatchAdsBtn::OnWatchCancel() {
    _inWatchAds = false;
}

void WatchAdsBtn::OnWatchFail() {
    _inWatchAds = false;
}

void WatchAdsBtn::CountVideo(TAVideoAdScene scene) {
    // Counts first, so that the reported number includes this video.
    Counters().Count(_kind);
    TAManager::VideoAdCompleted({scene, Counters().Watched(_kind)});
}
