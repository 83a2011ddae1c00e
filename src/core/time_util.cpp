/*
 * Turns the device clock, or server time once VLDateOnline has it, into days, dates and countdown
 * texts. Day arithmetic shifts a UTC timestamp by the zone's offset, divides it by 86400, and
 * takes the offset off again to get back to a real timestamp.
 */
#include "core/time_util.h"

#include <fmt/core.h>

#include <algorithm>
#include <chrono>
#include <cmath>

#include "core/vl_date_online.h"
#include "engine/time/clocks.h"

namespace {

using UtcTimeUtil::DaySecond;

int64_t DayOf(int64_t seconds) {
    // Division truncates towards zero, so times before 1970 need one less: -1 / 86400 is 0, but
    // the day is -1.
    return seconds / DaySecond - (seconds % DaySecond < 0);
}

int64_t ToLocal(int64_t utc) {
    return utc + DeviceTime().ZoneSeconds(utc);
}

// The first second of a local date. That isn't 00:00 if daylight saving starts at midnight.
int64_t StartOfDay(int64_t day) {
    // Local midnight written as if it were UTC. The offsets a day before and after it are the two
    // candidates for the real one.
    const int64_t midnight = day * DaySecond;
    const auto [low, high] =
        std::minmax({DeviceTime().ZoneSeconds(midnight - DaySecond), DeviceTime().ZoneSeconds(midnight + DaySecond)});
    const int64_t early = midnight - high;
    // The larger offset gives the earlier moment, which counts only if the date has begun by then.
    // If clocks go from +1 to +2 hours at midnight, `early` is still 23:00 the day before, so the
    // smaller offset is used and the day starts at 01:00.
    return ToLocal(early) >= midnight ? early : midnight - low;
}

std::tm DateOf(double seconds) {
    using namespace std::chrono;
    // Floored before the cast, which would otherwise turn -0.5 into 0 instead of -1.
    const sys_seconds moment(std::chrono::seconds(int64_t(std::floor(seconds))));
    const sys_days day = floor<days>(moment);
    const year_month_day date = day;
    const hh_mm_ss time(moment - day);
    std::tm parts{};
    // std::tm counts years from 1900 and months from 0.
    parts.tm_year = int(date.year()) - 1900;
    parts.tm_mon = int(unsigned(date.month())) - 1;
    parts.tm_mday = int(unsigned(date.day()));
    parts.tm_hour = int(time.hours().count());
    parts.tm_min = int(time.minutes().count());
    parts.tm_sec = int(time.seconds().count());
    parts.tm_wday = int(weekday(day).c_encoding());
    parts.tm_yday = int((day - sys_days(date.year() / January / 1)).count());
    return parts;
}

int Clamp(int zone) {
    return zone < -12 || zone > 12 ? 0 : zone;
}

}  // namespace

int64_t TimeUtil::Now() {
    return MSec() / 1000;
}
int64_t TimeUtil::MSec() {
    return DeviceTime().UtcMilliseconds();
}
int64_t TimeUtil::LocalDay() {
    return DayOf(ToLocal(Now()));
}
int64_t TimeUtil::Today() {
    return StartOfDay(LocalDay());
}
int64_t TimeUtil::Tomorrow() {
    // Goes through the next date instead of adding 86400, as a day with a clock change is shorter
    // or longer.
    return StartOfDay(LocalDay() + 1);
}
int64_t TimeUtil::TodayToNow() {
    return Now() - Today();
}

std::string TimeUtil::SecStringFormat(int64_t t) {
    if (t < 0) return "";
    const int64_t days = t / DaySecond, hours = t / 3600 % 24, minutes = t / 60 % 60, seconds = t % 60;
    // From one day on, minutes and seconds are dropped: 90061 gives "1d 01h".
    if (days > 0) return hours == 0 ? fmt::format("{}d", days) : fmt::format("{}d {:02}h", days, hours);
    if (hours > 0) return fmt::format("{:02}:{:02}:{:02}", hours, minutes, seconds);
    return fmt::format("{:02}:{:02}", minutes, seconds);
}

int64_t UtcTimeUtil::Now() {
    return VLDateOnline::IsUpdated() ? int64_t(VLDateOnline::ServerDate()) : TimeUtil::Now();
}

int64_t UtcTimeUtil::GetTodayZeroByZone(int zone) {
    if (!VLDateOnline::IsUpdated()) return TimeUtil::Today();
    const int64_t ahead = Clamp(zone) * HourSecond;
    // For zone 8 at 20:00 UTC, the shifted time is 04:00 on the next date, whose start is 16:00
    // UTC.
    return DayOf(Now() + ahead) * DaySecond - ahead;
}
int64_t UtcTimeUtil::GetTomorrowZeroByZone(int zone) {
    return GetTodayZeroByZone(zone) + DaySecond;
}

std::tm UtcTimeUtil::GetTodayZeroDateTimeByZone(int zone) {
    if (!VLDateOnline::IsUpdated()) return VLDate::DateLocalFromTimestamp(VLDate::Timestamp());
    return DateOf(VLDateOnline::ServerDate() + double(Clamp(zone) * HourSecond));
}

int UtcTimeUtil::LocalZone() {
    // Truncates half-hour zones towards zero: +5:30 gives 5 and -3:30 gives -3.
    return int(DeviceTime().StandardZoneSeconds(TimeUtil::Now()) / HourSecond);
}

double VLDate::Timestamp() {
    return double(TimeUtil::MSec()) / 1000;
}
std::tm VLDate::DateUtcFromTimestamp(double timestamp) {
    return DateOf(timestamp);
}
std::tm VLDate::DateLocalFromTimestamp(double timestamp) {
    return DateOf(timestamp + DeviceTime().ZoneSeconds(int64_t(timestamp)));
}

double VLDateBoot::Timestamp() {
    return double(DeviceTime().BootMilliseconds()) / 1000;
}
