// Countdown widget ("ui/TimerPill", "ui/OfferClock"): the first Text below the node shows the time left and the clock
// hands spin. When time is up, an optional "Finished" or "FinishedTxt" child replaces the text.
#pragma once
#include <cstdint>
#include <functional>

#include "engine/base/delegate.h"
#include "engine/scene/component.h"

// For callers that track the time themselves. With `showsZero`, 0 still reads "00:00".
void ShowCountdown(Ref<Node> clock, int64_t seconds, bool showsZero = false);
void ResetClock(Ref<Node> clock);  // the hands rest until the next ShowCountdown

// Updates itself each second. `end` returns Unix seconds.
class Countdown final : public Component {
public:
    using End = std::function<int64_t()>;
    void Start(End end);
    // An offer is still valid in its last second. `over` is called once after that, synchronously if already expired.
    void StartOffer(End end, Action over);
    void OnEnable() override;
    void OnDisable() override;

private:
    void Restart();
    void OnSecond();

    End _end;
    Action _over;
    bool _isOffer = false;
};
