#include "services/ads/watch_ads_btn.h"

#include "core/sec_clock.h"
#include "core/time_util.h"
#include "foundation/analytics/ta_manager.h"
#include "services/ads/ads_module.h"
#include "ui/input_block.h"
#include "ui/popups/base_view.h"
#include "ui/widgets/countdown.h"

namespace {

constexpr int RetryTime = 30;  // seconds

}  // namespace

void WatchAdsBtn::OnEnable() {
    _inWatchAds = false;
    AdsMgr::Instance().AddWatcher(this);
    SecClock::AddListener({this, &WatchAdsBtn::OnClolkUpdate});
    if (_isStart) OnResetStatus();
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
    return AdsMgr::Instance().CanShowAd() ? WatchBtnStatus::Normal : WatchBtnStatus::Loading;
}

void WatchAdsBtn::OnResetStatus() {
    const WatchBtnStatus status = GetStatus();
    if (status == WatchBtnStatus::None || status == _curStatus) return;
    _curStatus = status;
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
    const bool isInterval = _interval && HasWatchNum();
    const Ref<Node> label = isInterval ? _interval.Get() : _coolDown.Get();
    if (!ShowGrayButton(label)) return;
    // The reset at midnight moves NextTime, possibly before the last tick.
    const auto left = [this, isInterval, midnight = int64_t(Ads().NextTime)] {
        return (isInterval ? Ads().WaitsUntil(_kind) : midnight) - TimeUtil::Now();
    };
    label->Get<Countdown>()->Start(left, {this, &WatchAdsBtn::OnCoolDownEnd});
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
    if (TimeUtil::Now() < Ads().NextTime) return;
    Ads().ResetData();
    OnResetStatus();
}

// One cooldown can follow another: at midnight the next video may still have to wait for its interval.
void WatchAdsBtn::OnCoolDownEnd() {
    Ads().CheckReset();
    _curStatus = WatchBtnStatus::None;
    OnResetStatus();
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
