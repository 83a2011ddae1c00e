// The device's clock for the length of a test. It stands still, and its zone changes at a moment of choice.
#pragma once
#include "engine/time/clocks.h"

class ZonedClock {
public:
    struct Clock : SteppedClock {
        using SteppedClock::SteppedClock;
        int ZoneSeconds(int64_t utc) const override { return utc < zones.change ? zones.before : zones.after; }
        int StandardZoneSeconds(int64_t) const override { return zones.before; }
        struct {
            int64_t change;
            int before, after;
        } zones{};
    };

    explicit ZonedClock(int64_t utcSeconds = 1767225600) : _clock(new Clock(utcSeconds)) {
        SetDeviceClock(std::unique_ptr<DeviceClock>(_clock));
    }
    ~ZonedClock() { SetDeviceClock(MakeSystemClock()); }
    ZonedClock(const ZonedClock&) = delete;
    ZonedClock& operator=(const ZonedClock&) = delete;
    Clock* operator->() const { return _clock; }

private:
    Clock* _clock;  // the program owns it
};
