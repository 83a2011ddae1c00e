#include "ui/widgets/countdown.h"

#include "core/sec_clock.h"
#include "core/time_util.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"

namespace {

const Registered<Countdown> CountdownClass("Countdown");

}  // namespace

void ResetClock(Ref<Node> clock) {
    if (const Ref<Animator> hands = clock->GetBelow<Animator>()) hands->Sample("Clock");
}

void ShowCountdown(Ref<Node> clock, int64_t seconds, bool showsZero) {
    const bool isOver = seconds < (showsZero ? 0 : 1);
    const Ref<Text> time = clock->GetBelow<Text>();
    time->node->SetOn(!isOver);
    for (const char* name : {"Finished", "FinishedTxt"}) {
        if (const Ref<Node> finished = clock->Find(name)) finished->SetOn(isOver);
    }
    if (!isOver) time->SetText(TimeUtil::SecStringFormat(seconds));
    if (isOver) return ResetClock(clock);
    const Ref<Animator> hands = clock->GetBelow<Animator>();
    if (hands && !hands->IsPlaying()) hands->Play("Clock");
}

void Countdown::Start(End end) {
    _end = std::move(end);
    Restart();
}

void Countdown::StartOffer(End end, Action over) {
    _isOffer = true;
    _over = std::move(over);
    Start(std::move(end));
}

void Countdown::OnEnable() {
    SecClock::AddListener({this, &Countdown::OnSecond});
    Restart();
}

void Countdown::OnDisable() {
    SecClock::RemoveListener({this, &Countdown::OnSecond});
}

// The hands rest until the next tick, so that they turn in step with the seconds.
void Countdown::Restart() {
    OnSecond();
    ResetClock(node);
}

void Countdown::OnSecond() {
    if (!_end) return;
    const int64_t left = _end() - TimeUtil::Now();
    ShowCountdown(node, left, _isOffer);
    if (left < 0) std::exchange(_over, {})();
}
