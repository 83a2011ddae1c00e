#include "events/treasure/video_machine.h"

#include <algorithm>

#include "core/sec_clock.h"
#include "core/time_util.h"
#include "foundation/data_manager.h"
#include "services/ads_mgr.h"

// --- The popup

void VideoMachineView::HoldForVideo() {
    constexpr double Patience = 3;
    ChangeViewState(ViewState::Freeze);
    Wait(this, Patience).Then(this, &VideoMachineView::Release);
}

void VideoMachineView::Release() {
    if (!_turning && !_isAway) ChangeViewState(ViewState::Normal);
}

void VideoMachineView::OnVideo() {
    Pay();
    if (node->IsActive() && !_turning) _turning = Run(TurnOnce());  // it may come when the player has left
}

Routine VideoMachineView::TurnOnce() {
    ChangeViewState(ViewState::Freeze);
    co_await Turn();
    ChangeViewState(ViewState::Normal);
}

void VideoMachineView::ShowPopupStyle(bool) {
    if (!std::exchange(_isAway, false)) return;  // it was only covered
    ChangeViewState(ViewState::Freeze);
    SetMaskAlpha(0);
    Sequence(this).Append(FadeMask(0.5f, 0.3)).Append(FadeMask(0.75f, 0.35));
    _clips->speed = 1;
    _clips->Play(_enter);
    Wait(this, _clips->Find(_enter)->length).Then(this, [this] { OnShowCompleted(); });
}

void VideoMachineView::HideStyle(std::function<void()> callBack) {
    constexpr double FadeTime = 0.5;
    _isAway = true;
    _clips->speed = 1;
    _clips->Play(_leave);
    FadeMask(0, FadeTime);
    Wait(this, std::max(FadeTime, _clips->Find(_leave)->length)).Then(this, std::move(callBack));
}

// --- Its button

void VideoMachineBtn::OnWatchClicked() {
    const Ref<VideoMachineView> view = node->GetAbove<VideoMachineView>();
    if (view->IsFreeze()) return;
    view->HoldForVideo();
    WatchAdsBtn::OnWatchClicked();
}

void VideoMachineBtn::OnWatchCompleted() {
    node->GetAbove<VideoMachineView>()->OnVideo();
    CountVideo(_scene);
    WatchAdsBtn::OnWatchCompleted();
}

void VideoMachineBtn::OnWatchCancel() {
    WatchAdsBtn::OnWatchCancel();
    node->GetAbove<VideoMachineView>()->Release();
}

void VideoMachineBtn::OnWatchFail() {
    WatchAdsBtn::OnWatchFail();
    node->GetAbove<VideoMachineView>()->Release();
}

// --- At home

bool VideoMachineIcon::IsOpen() {
    return DataManager::Get<AdsModule>().IsShownAds;
}

void VideoMachineIcon::OnEnable() {
    SecClock::AddListener({this, &VideoMachineIcon::OnSecond});
    OnSecond();
}

void VideoMachineIcon::OnDisable() {
    SecClock::RemoveListener({this, &VideoMachineIcon::OnSecond});
}

void VideoMachineIcon::OnSecond() {
    auto& ads = DataManager::Get<AdsModule>();
    const bool hasVideo = AdsMgr::Instance().IsVideoReady();
    const int64_t wait = (ads.HasLeft(_kind) ? ads.WaitsUntil(_kind) : ads.NextTime) - TimeUtil::Now();
    _showTime->SetOn(hasVideo && wait > 0);
    if (wait > 0) _cdTime->SetText(TimeUtil::SecStringFormat(wait));
    const bool isReady = hasVideo && wait <= 0;
    if (isReady) {
        _redPoint->SetNum(ads.Limit(_kind) - ads.Watched(_kind));
    } else {
        _redPoint->Hide();
    }
    OnReady(isReady);
}
