// What time it is. All in seconds since 1970, UTC.
#pragma once
#include <cstdint>
#include <ctime>
#include <string>

// The device's clock, which the player can set, and its local days.
namespace TimeUtil {

int64_t Now();
int64_t MSec();                                // milliseconds
int64_t Today();                               // when the local date began
int64_t Tomorrow();                            // when the next one begins, 23 to 25 hours after this one did
int64_t TodayToNow();                          // seconds since the date began
int64_t LocalDay();                            // counts local dates
std::string SecStringFormat(int64_t seconds);  // "01:05", "02:01:05", "1d 04h", "1d"; "" below 0

}  // namespace TimeUtil

// The time server's clock, once it has answered in this run; until then the device's.
namespace UtcTimeUtil {

constexpr int64_t DaySecond = 86400, HourSecond = 3600;

int64_t Now();
// When the day began in a fixed zone, so many hours ahead of UTC; a zone beyond 12 counts as 0. Until the server has
// answered it is the device's local day, whatever the zone.
int64_t GetTodayZeroByZone(int zone);
int64_t GetTomorrowZeroByZone(int zone);
std::tm GetTodayZeroDateTimeByZone(int zone);  // date and time of day in that zone
int LocalZone();                               // whole hours, without daylight saving

}  // namespace UtcTimeUtil

namespace VLDate {

double Timestamp();  // the device's clock with its fraction
std::tm DateUtcFromTimestamp(double timestamp);
std::tm DateLocalFromTimestamp(double timestamp);

}  // namespace VLDate

namespace VLDateBoot {

double Timestamp();  // since the device started, sleep included; nobody can set it

}  // namespace VLDateBoot
