#include "engine/time/clocks.h"

#include <chrono>

#include "engine/os/os.h"

namespace {

class SystemClock : public DeviceClock {
public:
    int64_t UtcMilliseconds() const override {
        using namespace std::chrono;
        return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
    }
    int ZoneSeconds(int64_t utcSeconds) const override { return Os::ZoneAt(utcSeconds).seconds; }
    int StandardZoneSeconds(int64_t utcSeconds) const override {
        // Daylight saving is off either now or half a year away.
        constexpr int64_t HalfYear = 182 * 86400;
        for (int64_t moment : {utcSeconds, utcSeconds + HalfYear, utcSeconds - HalfYear}) {
            if (const Os::Zone zone = Os::ZoneAt(moment); !zone.isDaylightSaving) return zone.seconds;
        }
        return ZoneSeconds(utcSeconds);
    }
    int64_t BootMilliseconds() const override { return Os::BootMilliseconds(); }
    double RealSeconds() const override {
        return std::chrono::duration<double>(std::chrono::steady_clock::now() - _start).count();
    }

private:
    std::chrono::steady_clock::time_point _start = std::chrono::steady_clock::now();
};

std::unique_ptr<DeviceClock>& Current() {
    static std::unique_ptr<DeviceClock> clock = MakeSystemClock();
    return clock;
}

}  // namespace

const DeviceClock& DeviceTime() {
    return *Current();
}

void SetDeviceClock(std::unique_ptr<DeviceClock> clock) {
    Current() = std::move(clock);
}

std::unique_ptr<DeviceClock> MakeSystemClock() {
    return std::make_unique<SystemClock>();
}

void SteppedClock::Advance(double seconds) {
    realSeconds += seconds;
    _rest += seconds * 1000;
    const auto whole = static_cast<int64_t>(_rest);
    _rest -= double(whole);
    utcMilliseconds += whole;
    bootMilliseconds += whole;
}

FrameClock& GameTime() {
    static FrameClock time;
    return time;
}
