// Device clocks and game time. Read the time only through these, so that tests and the driver can replace the clock.
#pragma once
#include <cstdint>
#include <memory>

class DeviceClock {
public:
    virtual ~DeviceClock() = default;
    virtual int64_t UtcMilliseconds() const = 0;                    // since 1970; the player can set it
    virtual int ZoneSeconds(int64_t utcSeconds) const = 0;          // local time's offset from UTC at that moment
    virtual int StandardZoneSeconds(int64_t utcSeconds) const = 0;  // the same without daylight saving
    virtual int64_t BootMilliseconds() const = 0;                   // since the device started, sleep included
    virtual double RealSeconds() const = 0;                         // since the program started
};

const DeviceClock& DeviceTime();
void SetDeviceClock(std::unique_ptr<DeviceClock> clock);
std::unique_ptr<DeviceClock> MakeSystemClock();

// Moves only when advanced by hand. For tests and the driver.
class SteppedClock : public DeviceClock {
public:
    explicit SteppedClock(int64_t utcSeconds = 1767225600, int zoneSeconds = 0)  // 2026-01-01
        : utcMilliseconds(utcSeconds * 1000), zoneSeconds(zoneSeconds) {}
    int64_t UtcMilliseconds() const override { return utcMilliseconds; }
    int ZoneSeconds(int64_t) const override { return zoneSeconds; }
    int StandardZoneSeconds(int64_t) const override { return zoneSeconds; }
    int64_t BootMilliseconds() const override { return bootMilliseconds; }
    double RealSeconds() const override { return realSeconds; }
    void Advance(double seconds);

    int64_t utcMilliseconds, bootMilliseconds = 100'000;
    int zoneSeconds;
    double realSeconds = 0;

private:
    double _rest = 0;  // fraction of a millisecond carried over
};

// Constant within a frame. Coroutine waits, tweens and clips use game time.
struct FrameClock {
    double now = 0, delta = 0;                  // game seconds, times `scale`
    double unscaledNow = 0, unscaledDelta = 0;  // the same without `scale`
    double scale = 1;
    int64_t frame = 0;
};
FrameClock& GameTime();

// Tolerance for comparing game times, in seconds: summed frame times have rounding errors.
constexpr double TimeEpsilon = 1e-6;
