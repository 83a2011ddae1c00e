// How long something still runs, on the clocks of the interface ("ui/TimerPill", "ui/OfferClock"): the first text below
// tells it, the hands go round until the time is over, and "Finished", where there is one, takes its place.
#pragma once
#include <cstdint>
#include <functional>

#include "engine/base/delegate.h"
#include "engine/scene/component.h"

// For callers that ask the time themselves. With `showsZero`, 0 still reads "00:00".
void ShowCountdown(Ref<Node> clock, int64_t seconds, bool showsZero = false);

// Updates itself each second. `end` gives Unix seconds.
class Countdown final : public Component {
public:
    using End = std::function<int64_t()>;
    void Start(End end);
    // An offer still runs in its last second. Calls back once after it, inside this call if it is over already.
    void StartOffer(End end, Action over);
    void OnEnable() override;
    void OnDisable() override;

private:
    void OnSecond();

    End _end;
    Action _over;
    bool _isOffer = false;
};
