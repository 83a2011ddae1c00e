/*
 * Shows a remaining time that it doesn't count itself: on a tick of SecClock it asks the `left`
 * function again. Start and OnEnable both refresh the display at once, so they can come in either
 * order; without a `left` nothing is updated. At the end the finished nodes replace the text and
 * `over` is called.
 */
#include "ui/widgets/countdown.h"

#include "core/sec_clock.h"
#include "core/time_util.h"
#include "engine/clips/clip_player.h"
#include "engine/scene/registered.h"
#include "engine/text/text.h"

namespace {

const Registered<Countdown> CountdownClass("Countdown");

}  // namespace

void Countdown::Start(Left left, Action over, Delegate<void(int64_t)> shown) {
    _left = std::move(left);
    _over = std::move(over);
    _shown = std::move(shown);
    Restart();
}

void Countdown::StartOffer(Left left, Action over) {
    // Set before Start, which already judges the time.
    _isOffer = true;
    Start(std::move(left), std::move(over));
}

void Countdown::OnEnable() {
    SecClock::AddListener({this, &Countdown::OnTick});
    Restart();
}

void Countdown::OnDisable() {
    SecClock::RemoveListener({this, &Countdown::OnTick});
}

// The hands rest until the next tick, so that they turn in step with the seconds.
void Countdown::Restart() {
    ShowTime();
    ResetClock();
}

void Countdown::ResetClock() {
    if (const Ref<Animator> hands = node->GetBelow<Animator>()) hands->Sample("Clock");
}

void Countdown::OnTick() {
    if (node->IsActive()) ShowTime();  // another listener of this tick may have hidden it
}

void Countdown::ShowTime() {
    if (!_left) return;
    const int64_t left = _left();
    // At 0 seconds left a plain countdown is over, while an offer goes on until the value is
    // negative.
    const bool isOver = left < (_isOffer ? 0 : 1);
    const Ref<Text> time = node->GetBelow<Text>();
    time->node->SetOn(!isOver);
    for (const char* name : {"Finished", "FinishedTxt"}) {
        if (const Ref<Node> finished = node->Find(name)) finished->SetOn(isOver);
    }
    if (isOver) {
        ResetClock();
        // `_over` is emptied before the call, so later ticks don't repeat it, and a callback that
        // starts a new countdown keeps its new `_over`.
        return std::exchange(_over, {})();
    }
    time->SetText(TimeUtil::SecStringFormat(left));
    _shown(left);
    const Ref<Animator> hands = node->GetBelow<Animator>();
    // This is reached again at each tick, so a spin under way is left alone.
    if (hands && !hands->IsPlaying()) hands->Play("Clock");
}
