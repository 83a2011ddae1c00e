/*
 * Writes the remaining time when started or enabled, and on each tick of SecClock while enabled.
 */
#include "ui/count_down.h"

#include "core/sec_clock.h"
#include "core/time_util.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"

namespace {

const Registered<CountDown> CountDownClass("CountDown");

}  // namespace

void CountDown::Start(int64_t end, Action over) {
    _end = end;
    _over = std::move(over);
    OnSecond();
}

void CountDown::OnEnable() {
    SecClock::AddListener({this, &CountDown::OnSecond});
    if (const Ref<Node> clock = node->Find("Clock")) clock->Get<Animator>()->Play("Clock");
    OnSecond();
}

void CountDown::OnDisable() {
    SecClock::RemoveListener({this, &CountDown::OnSecond});
}

void CountDown::OnSecond() {
    // Ticks can come before Start has given an end.
    if (_end < 0) return;
    const int64_t left = _end - TimeUtil::Now();
    node->GetBelow<Text>()->SetText(TimeUtil::SecStringFormat(left));
    if (_finished) _finished->SetOn(left < 0);
    // Emptied before the call, so it runs once and may call Start itself. With 0 seconds left the
    // time still shows; -1 is over.
    if (left < 0) std::exchange(_over, {})();
}
