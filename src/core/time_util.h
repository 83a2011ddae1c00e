// Wall-clock time, dates and time zones. Timestamps are Unix seconds.
#pragma once
#include <cstdint>
#include <ctime>
#include <string>

// The device clock, which the player can change, and local calendar days.
namespace TimeUtil {

int64_t Now();
int64_t MSec();                                // milliseconds
int64_t Today();                               // start of the local day
int64_t Tomorrow();                            // start of the next one, 23 to 25 hours after Today()
int64_t TodayToNow();                          // seconds since Today()
int64_t LocalDay();                            // the local date as days since 1970
std::string SecStringFormat(int64_t seconds);  // "01:05", "02:01:05", "1d 04h", "1d"; "" below 0

}  // namespace TimeUtil

// Server time once it has been fetched in this session; device time until then.
namespace UtcTimeUtil {

constexpr int64_t DaySecond = 86400, HourSecond = 3600;

int64_t Now();
// Start of the day in a fixed zone, given in hours ahead of UTC; a zone beyond 12 counts as 0. Until server time is
// fetched, the zone is ignored and the device's local day is used.
int64_t GetTodayZeroByZone(int zone);
int LocalZone();  // whole hours, without daylight saving

// Not called by the game
int64_t GetTomorrowZeroByZone(int zone);
std::tm GetTodayZeroDateTimeByZone(int zone);  // date and time of day in that zone

}  // namespace UtcTimeUtil

namespace VLDate {

double Timestamp();  // device time with fractions of a second
std::tm DateUtcFromTimestamp(double timestamp);
std::tm DateLocalFromTimestamp(double timestamp);

}  // namespace VLDate

namespace VLDateBoot {

double Timestamp();  // seconds since boot, including sleep; the player can't change it

}  // namespace VLDateBoot
