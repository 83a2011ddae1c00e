// Replaces the device clock during a test with a frozen one whose time zone changes at a chosen moment.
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
    Clock* _clock;  // owned by SetDeviceClock
};
