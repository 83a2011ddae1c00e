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
    // `over` is called once when time is up, synchronously if it is already.
    void Start(Left left, Action over = {});
    void StartOffer(Left left, Action over = {});  // an offer is still valid in its last second
    void OnEnable() override;
    void OnDisable() override;

private:
    void Restart();
    void OnSecond();
    void ResetClock();

    Left _left;
    Action _over;
    bool _isOffer = false;
};
