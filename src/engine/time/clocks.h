// Every time the program knows. Whoever starts it chooses the device's clock; nothing else asks the system.
#pragma once
#include <cstdint>
#include <memory>

class DeviceClock {
public:
    virtual ~DeviceClock() = default;
    virtual int64_t UtcMilliseconds() const = 0;                    // since 1970; the player can set it
    virtual int ZoneSeconds(int64_t utcSeconds) const = 0;          // what local time is ahead of UTC at that moment
    virtual int StandardZoneSeconds(int64_t utcSeconds) const = 0;  // the same without daylight saving
    virtual int64_t BootMilliseconds() const = 0;                   // since the device started, sleep included
    virtual double RealSeconds() const = 0;                         // since the program started
};

const DeviceClock& DeviceTime();
void SetDeviceClock(std::unique_ptr<DeviceClock> clock);
std::unique_ptr<DeviceClock> MakeSystemClock();

// Stands still until somebody moves it: for tests and driven runs.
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
    double _rest = 0;  // what is left below a millisecond
};

// The same for everything that happens in one frame. Waits, tweens and clips go by game time.
struct FrameClock {
    double now = 0, delta = 0;                  // game seconds, times `scale`
    double unscaledNow = 0, unscaledDelta = 0;  // the same without `scale`
    double scale = 1;
    int64_t frame = 0;
};
FrameClock& GameTime();
