#include "services/ads/watch_ads_btn.h"

#include <utility>

#include "core/sec_clock.h"
#include "core/time_util.h"
#include "engine/clips/clip_player.h"
#include "engine/text/text.h"
#include "foundation/analytics/ta_manager.h"
#include "services/ads/ads_module.h"
#include "ui/input_block.h"
#include "ui/popups/base_view.h"

namespace {

constexpr int RetryTime = 30;  // seconds

}  // namespace

void WatchAdsBtn::OnEnable() {
    _inWatchAds = false;
    AdsMgr::Instance().AddWatcher(this);
    SecClock::AddListener({this, &WatchAdsBtn::OnClolkUpdate});
    if (_isStart) OnResetStatus();
    if (!_isStartClock) return;
    UpdateCDTime();
    RestartClock();
}

void WatchAdsBtn::OnStart() {
    _normal->Get<Button>()->onClick.Add({this, &WatchAdsBtn::OnTapped});
    OnResetStatus();
    _isStart = true;
}

void WatchAdsBtn::OnDisable() {
    AdsMgr::Instance().RemoveWatcher(this);
    SecClock::RemoveListener({this, &WatchAdsBtn::OnClolkUpdate});
}

// --- Status and appearance

bool WatchAdsBtn::HasWatchNum() const {
    return Ads().HasLeft(_kind);
}

WatchBtnStatus WatchAdsBtn::GetStatus() const {
    if (!HasWatchNum() || TimeUtil::Now() < Ads().WaitsUntil(_kind)) return WatchBtnStatus::Cooldown;
    return AdsMgr::Instance().IsVideoReady() ? WatchBtnStatus::Normal : WatchBtnStatus::Loading;
}

void WatchAdsBtn::OnResetStatus() {
    const WatchBtnStatus status = GetStatus();
    if (status == WatchBtnStatus::None || status == _curStatus) return;
    _curStatus = status;
    _isStartClock = false;
    // Nothing else reloads a video that expired or failed to open, so the spinner would turn forever.
    if (status == WatchBtnStatus::Loading) AdsMgr::Instance().TryPrepareVideo();
    EnterStatus(status);
}

void WatchAdsBtn::EnterStatus(WatchBtnStatus status) {
    if (status == WatchBtnStatus::Normal) OnEnterNormal();
    if (status == WatchBtnStatus::Loading) OnEnterLoading();
    if (status == WatchBtnStatus::Cooldown) OnEnterCoolDown();
}

void WatchAdsBtn::OnEnterNormal() {
    _normal->SetOn(true);
    _gray->SetOn(false);
}

void WatchAdsBtn::OnEnterLoading() {
    ShowGrayButton(_waiting);
}

void WatchAdsBtn::OnEnterCoolDown() {
    if (ShowGrayButton(CountdownLabel())) UpdateCDTime();
}

// Shows the disabled button with `label`. Returns false if the owner has hidden both button variants.
bool WatchAdsBtn::ShowGrayButton(Ref<Node> label) {
    if (!_normal->IsOn() && !_gray->IsOn()) return false;
    _normal->SetOn(false);
    _gray->SetOn(true);
    for (const Ref<Node>& each : {_waiting.Get(), _coolDown.Get(), _interval.Get()}) {
        if (each) each->SetOn(each == label);
    }
    return true;
}

// --- The countdown

void WatchAdsBtn::OnClolkUpdate() {
    // A load may have failed, or was never answered.
    if (TimeUtil::Now() % RetryTime == 0) AdsMgr::Instance().TryPrepareVideo();
    if (TimeUtil::Now() >= Ads().NextTime) {
        Ads().ResetData();
        OnResetStatus();
    }
    UpdateClock();
}

void WatchAdsBtn::UpdateClock() {
    if (_curStatus != WatchBtnStatus::Cooldown) return;
    if (!std::exchange(_isStartClock, true)) RestartClock();
    UpdateCDTime();
}

Ref<Node> WatchAdsBtn::CountdownLabel() const {
    return _interval && HasWatchNum() ? _interval.Get() : _coolDown.Get();
}

void WatchAdsBtn::RestartClock() {
    const Ref<Node> label = CountdownLabel(), clock = label->Find("Clock");
    if (label->IsOn() && clock) clock->Get<Animator>()->Play("Clock");
}

void WatchAdsBtn::UpdateCDTime() {
    const Ref<Node> label = CountdownLabel();
    // At midnight the daily cooldown can turn into the interval between two videos without a status change.
    if (_interval && !label->IsOn() && ShowGrayButton(label)) RestartClock();
    const bool isInterval = label == _interval.Get();
    const int64_t left = (isInterval ? Ads().WaitsUntil(_kind) : int64_t(Ads().NextTime)) - TimeUtil::Now();
    label->Get<Text>()->SetText(TimeUtil::SecStringFormat(left));
    if (isInterval && left <= 0) OnResetStatus();
}

// --- The video

void WatchAdsBtn::OnTapped() {
    const Ref<BaseView> popup = node->GetAbove<BaseView>();
    if (!popup || !popup->IsFreeze()) OnWatchClicked();
}

void WatchAdsBtn::OnWatchClicked() {
    if (_inWatchAds || IsBlocked(Input::Buttons)) return;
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

void WatchAdsBtn::CountVideo(FreeVideo kind, TAVideoAdScene scene) {
    Ads().Count(kind);
    TAManager::VideoAdCompleted({scene, Ads().Watched(kind)});
}
