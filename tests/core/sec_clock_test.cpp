#include "core/sec_clock.h"

#include "core/event_bus.h"
#include "support/scene_test.h"
#include "support/zoned_clock.h"

namespace {

constexpr int64_t Hour = 3600, Day = 24 * Hour;
constexpr int64_t October25 = 1792879200;  // its midnight, two hours ahead of UTC

struct Counter : Object {
    void Tick() { ticks++; }
    void NewDay() { days++; }
    int ticks = 0, days = 0;
};

class SecClockTest : public SceneTest {
protected:
    SecClockTest() {
        FreeSingletons();
        clock->zones.before = clock->zones.after = 2 * Hour;
        SecClock::AddListener({&counter, &Counter::Tick});  // too early: there is no clock
        World::Resident()->Add<SecClock>();
        SecClock::AddListener({&counter, &Counter::Tick});
        EnumEvent::Register(EventDefine::ANewDay, {&counter, &Counter::NewDay});
        RunFrames(1);
        EXPECT_EQ(counter.ticks, 0);
    }
    // Runs frames at that time and returns the events they caused.
    std::pair<int, int> At(int64_t seconds) {
        clock->utcMilliseconds = seconds * 1000;
        counter.ticks = counter.days = 0;
        RunFrames(2);  // the second one is in the same second
        return {counter.ticks, counter.days};
    }
    using Counts = std::pair<int, int>;  // ticks and new days

    const ZonedClock clock{October25 - 10};
    Counter counter;
};

TEST_F(SecClockTest, TicksOnceASecondAndDispatchesNewDays) {
    EXPECT_EQ(At(October25 - 10), Counts(0, 0));
    EXPECT_EQ(At(October25 - 1), Counts(1, 0));  // nine seconds at once
    EXPECT_EQ(At(October25), Counts(1, 1));
    EXPECT_EQ(At(October25 + 1), Counts(1, 0));
    SecClock::RemoveListener({&counter, &Counter::Tick});
    EXPECT_EQ(At(October25 + Day), Counts(0, 1));
}

TEST_F(SecClockTest, DispatchesA25HourDayOnce) {
    clock->zones = {October25 + 3 * Hour, 2 * Hour, 1 * Hour};
    EXPECT_EQ(At(October25), Counts(1, 1));
    for (const int64_t late : {23 * Hour, Day, Day + 1, Day + Hour - 1}) EXPECT_EQ(At(October25 + late), Counts(1, 0));
    EXPECT_EQ(At(October25 + Day + Hour), Counts(1, 1));
}

TEST_F(SecClockTest, HandlesClockChanges) {
    EXPECT_EQ(At(October25 - Hour), Counts(0, 0));  // back: it waits until the clock has caught up
    EXPECT_EQ(At(October25 - 9), Counts(1, 0));
    EXPECT_EQ(At(October25 + 5 * 365 * Day), Counts(1, 1));  // years forward: one tick, one new day
    EXPECT_EQ(At(October25 + 5 * 365 * Day + 1), Counts(1, 0));
    EXPECT_EQ(At(0), Counts(0, 0));
}

TEST_F(SecClockTest, DispatchesEachDateOnceAcrossZones) {
    EXPECT_EQ(At(October25), Counts(1, 1));
    clock->zones.before = clock->zones.after = -5 * Hour;  // west: it is yesterday again
    EXPECT_EQ(At(October25 + 1), Counts(1, 0));
    EXPECT_EQ(At(October25 + 7 * Hour), Counts(1, 0));
    clock->zones.before = clock->zones.after = 20 * Hour;  // east: tomorrow is already there
    EXPECT_EQ(At(October25 + 8 * Hour), Counts(1, 1));
}

}  // namespace
