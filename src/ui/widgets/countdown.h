// Countdown widget ("ui/TimerPill", "ui/OfferClock", "ShowTime" of a home icon): each second the first Text below the
// node shows the time left, and the clock hands spin. When time is up, an optional "Finished" or "FinishedTxt" child
// replaces the text.
#pragma once
#include <cstdint>
#include <functional>

#include "engine/base/delegate.h"
#include "engine/scene/component.h"

class Countdown final : public Component {
public:
    using Left = std::function<int64_t()>;  // seconds
    // `over` is called once when time is up, synchronously if it is already; `shown` each second, with what is left.
    void Start(Left left, Action over = {}, Delegate<void(int64_t)> shown = {});
    void StartOffer(Left left, Action over = {});  // an offer is still valid in its last second
    void OnEnable() override;
    void OnDisable() override;

private:
    void Restart();
    void OnTick();
    void ShowTime();
    void ResetClock();

    Left _left;
    Action _over;
    Delegate<void(int64_t)> _shown;
    bool _isOffer = false;
};
