#include "services/local/ad_page.h"

#include <cmath>

#include "core/vl_string.h"
#include "core/vl_thread.h"
#include "engine/platform/application.h"
#include "engine/scene/registered.h"
#include "engine/time/clocks.h"

namespace {

const Registered<AdPage> AdPageClass("AdPage");

constexpr double InterstitialTime = 3, DismissedAfter = 1;  // seconds

double VideoTime() {
    return VLString::DoubleValue(ServiceOption("ads.length", "5"));
}

float LateRewardDelay() {
    return VLString::FloatValue(ServiceOption("ads.late", "0.2"));
}

}  // namespace

std::string AdOutcome() {
    return ServiceOption("ads.video", IsDriven() ? "watched" : "");
}

void CallLater(const std::function<void()>& call, float delay) {
    if (call) VLThread::RunOnMainThread(call, delay);
}

void AdPage::Show(AdKind kind, const Events& events) {
    const Ref<Node> page = AdOutcome() == "failed" ? nullptr : Open("View/AdPage");
    if (!page) return CallLater(events.failed);
    page->Get<AdPage>()->Begin(kind, events);
    CallLater(events.opened);
    CallLater(events.paid);
}

void AdPage::OnFrame() {
    if (_left <= 0) return;  // it stays until the player closes it
    _left -= GameTime().unscaledDelta;
    ShowTime();
    const std::string outcome = AdOutcome();
    if (outcome == "dismissed" && (_left < VideoTime() - DismissedAfter || _left <= 0)) return End();
    if (_left > 0) return;
    _time->node->SetOn(false);
    _done->SetOn(true);
    if (_isVideo) CallLater(_events.rewarded, outcome == "late" ? LateRewardDelay() : 0);
    if (!outcome.empty()) End();
}

bool AdPage::OnEscapeClick() {
    End();
    return true;
}

void AdPage::Begin(AdKind kind, const Events& events) {
    _events = events;
    _isVideo = kind == AdKind::Video;
    _left = _isVideo ? VideoTime() : InterstitialTime;
    _reward->SetOn(_isVideo);
    _close->onClick.Add({this, &AdPage::End});
    ShowTime();
}

void AdPage::End() {
    CallLater(_events.closed);
    Close();
}

void AdPage::ShowTime() {
    _time->SetText(std::to_string(int(std::ceil(_left))));
}
