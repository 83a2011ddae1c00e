#include "events/video_machines/video_machine.h"

#include "core/event_bus.h"
#include "core/time_util.h"
#include "engine/scene/world.h"
#include "services/ads/ads_mgr.h"

// --- The popup

void VideoMachineView::WatchAdFreeze() {
    ChangeViewState(ViewState::Freeze);
    _resume = Wait(this, 3).Then(this, [this] {
        if (!_turning) ChangeViewState(ViewState::Normal);
    });
}

void VideoMachineView::OnDisable() {
    _isAway = true;
    _resume.Kill();
}

void VideoMachineView::OnVideo(const Action& countVideo) {
    const PropID prize = Pay(countVideo);
    if (_isAway) return UpdateCounters(prize);
    if (!_turning) _turning = Run(TurnOnce());
}

void VideoMachineView::UpdateCounters(PropID prize) {
    EnumEventIntParam::Dispatch(EventDefine::PropAdd, int(prize));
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
    _clips->Play(_enter.clip);
    SlideCounter(false).Finish();
    OnEnter();
    _resume = Wait(this, _enter.seconds).Then(this, [this] { OnShowCompleted(); });
}

void VideoMachineView::OnShowCompleted() {
    BaseView::OnShowCompleted();
    _consentTip->CheckConsentTip();
}

void VideoMachineView::HideStyle(std::function<void()> callBack) {
    _consentTip->HideConsentTip();
    _isAway = true;
    _resume.Kill();
    _clips->speed = 1;
    _clips->Play(_leave.clip);
    SlideCounter(false);
    OnLeave();
    Sequence(this).Append(FadeMask(0.55f, 0.35)).Append(FadeMask(0, 0.15));
    Wait(this, _leave.seconds).Then(this, std::move(callBack));
}

Tween VideoMachineView::SlideCounter(bool isIn) {
    KillTweens(_topNode.Get());
    const float x = isIn ? 0 : -World::ScreenSize().width;
    return MoveAt(_topNode, {x, _topNode->At().y}, 0.5).Ease(Ease::InOutBack);
}

// --- The video button

void VideoMachineBtn::OnWatchClicked() {
    const Ref<VideoMachineView> view = node->GetAbove<VideoMachineView>();
    if (view->IsFreeze()) return;
    view->WatchAdFreeze();
    WatchAdsBtn::OnWatchClicked();
}

void VideoMachineBtn::OnWatchCompleted() {
    node->GetAbove<VideoMachineView>()->OnVideo({this, [this] { CountVideo(_scene); }});
    WatchAdsBtn::OnWatchCompleted();
}

Action VideoMachineBtn::RewardWithoutWatcher() {
    return [kind = _kind, scene = _scene, pay = _pay] {
        VideoMachineView::UpdateCounters(pay([kind, scene] { CountVideo(kind, scene); }));
    };
}

void VideoMachineBtn::EnterStatus(WatchBtnStatus status) {
    WatchAdsBtn::EnterStatus(status);
    EnumEvent::Dispatch(EventDefine::UpdateGachaBtnState);  // the wheel's home icon listens too
    if (status == WatchBtnStatus::Normal) node->GetAbove<VideoMachineView>()->UpdateConsentTip();
}

// --- The home icon

bool VideoMachineIcon::IsOpen() {
    return Ads().IsShownAds;
}

void VideoMachineIcon::OnEnable() {
    for (const EventDefine change : {EventDefine::UpdateGachaBtnState, EventDefine::ANewDay}) {
        EnumEvent::Register(change, {this, &VideoMachineIcon::UpdateButton});
    }
    UpdateButton();
}

void VideoMachineIcon::OnDisable() {
    for (const EventDefine change : {EventDefine::UpdateGachaBtnState, EventDefine::ANewDay}) {
        EnumEvent::UnRegister(change, {this, &VideoMachineIcon::UpdateButton});
    }
}

void VideoMachineIcon::UpdateButton() {
    AdsModule& ads = Ads();
    ads.CheckReset();
    const bool hasVideo = AdsMgr::Instance().IsVideoReady(), hasLeft = ads.HasLeft(_kind);
    if (!hasVideo && IsOpen()) AdsMgr::Instance().TryPrepareVideo();  // the last one may have expired
    const int64_t next = hasLeft ? ads.WaitsUntil(_kind) : int64_t(ads.NextTime);
    const bool isReady = hasVideo && hasLeft && TimeUtil::Now() >= next;
    _time->node->SetOn(hasVideo && !isReady);
    if (isReady) {
        _redPoint->SetNum(ads.Limit(_kind) - ads.Watched(_kind));
    } else {
        _redPoint->Hide();
    }
    OnReady(isReady);
    if (!_time->node->IsOn()) return;
    _time->Start([next] { return next - TimeUtil::Now(); }, {this, &VideoMachineIcon::UpdateButton});
}
