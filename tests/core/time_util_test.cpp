#include "core/time_util.h"

#include <gtest/gtest.h>

#include "support/zoned_clock.h"

namespace {

TEST(TimeUtil, WritesDurations) {
    struct Case {
        int64_t seconds;
        const char* text;
    };
    for (const Case& c : std::initializer_list<Case>{{-1, ""},
                                                     {0, "00:00"},
                                                     {59, "00:59"},
                                                     {60, "01:00"},
                                                     {3599, "59:59"},
                                                     {3600, "01:00:00"},
                                                     {86399, "23:59:59"},
                                                     {86400, "1d"},
                                                     {88200, "1d"},
                                                     {90000, "1d 01h"},
                                                     {200000, "2d 07h"}}) {
        EXPECT_EQ(TimeUtil::SecStringFormat(c.seconds), c.text);
    }
}

// Where the clocks change, a date is an hour longer or shorter, and may not begin at midnight.
TEST(TimeUtil, DatesBeginWithTheCalendar) {
    constexpr int Hour = 3600;
    struct Case {
        const char* what;
        int64_t change;  // when the zone changes, in UTC
        int before, after;
        int64_t now, today, tomorrow;
    };
    constexpr int64_t March29 = 1774738800, October25 = 1792879200;  // their midnights at +1 and +2
    for (const Case& c : std::initializer_list<Case>{
             {"no change", 0, Hour, Hour, March29 + 5, March29, March29 + 24 * Hour},
             {"a short date", March29 + 2 * Hour, Hour, 2 * Hour, March29 + 9, March29, March29 + 23 * Hour},
             {"a long date", October25 + 3 * Hour, 2 * Hour, Hour, October25 + 24 * Hour, October25,
              October25 + 25 * Hour},
             {"midnight is left out", March29, Hour, 2 * Hour, March29 + 7, March29, March29 + 23 * Hour},
             {"the hour before midnight comes twice", October25, 2 * Hour, Hour, October25 + Hour, October25 + Hour,
              October25 + 25 * Hour},
             {"before 1970", 0, 0, 0, -5, -24 * Hour, 0},
         }) {
        const ZonedClock clock(c.now);
        clock->zones = {c.change, c.before, c.after};
        EXPECT_EQ(TimeUtil::Today(), c.today) << c.what;
        EXPECT_EQ(TimeUtil::Tomorrow(), c.tomorrow) << c.what;
        EXPECT_EQ(TimeUtil::TodayToNow(), c.now - c.today) << c.what;
    }
}

TEST(TimeUtil, GivesDatesOfTheDeviceAndOfUtc) {
    const ZonedClock clock(1767225600);  // 2026-01-01 00:00 UTC, a Thursday
    clock->zones.before = clock->zones.after = -3600 * 7 / 2;
    EXPECT_EQ(VLDate::DateUtcFromTimestamp(VLDate::Timestamp()).tm_wday, 4);
    const std::tm local = VLDate::DateLocalFromTimestamp(VLDate::Timestamp());
    EXPECT_EQ(local.tm_mday, 31);
    EXPECT_EQ(local.tm_hour, 20);
    EXPECT_EQ(UtcTimeUtil::LocalZone(), -3);
}

}  // namespace
