// How long something still runs, on the clocks of the interface ("ui/TimerPill", "ui/OfferClock"): the first text below
// tells it, the hands go round until the time is over, and "Finished", where there is one, takes its place.
#pragma once
#include <cstdint>

#include "engine/base/delegate.h"
#include "engine/scene/component.h"

void ShowCountdown(Ref<Node> clock, int64_t seconds);  // for who asks the time itself

// Goes on by itself: node->Find("ClockBg")->Get<Countdown>()->Start(end, {this, &View::OnOver});
class Countdown final : public Component {
public:
    void Start(int64_t end, Action over = {});  // Unix seconds. Calls back once, in this call if it is over already
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnSecond();

    int64_t _end = -1;  // before it has started
    Action _over;
};
