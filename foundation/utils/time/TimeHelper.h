#pragma once
// What time it is, and how the game writes it.
//
//   world time   the game server's, as the session keeps it: every rule compares with it; 0 before there is a session
//   local time   the device's own clock
//
// Times are seconds since 1970 in UTC, or milliseconds where the name says so.

#include "engine/core/Ref.h"
#include "engine/time/DateTime.h"

// Keeps the server's time; implemented by the session's user.
class IWorldClock {
public:
    virtual ~IWorldClock() = default;
    virtual int32_t GetWorldTimeInSec() = 0;
    virtual int64_t GetWorldTimestampInMilliSec() = 0;
    virtual int32_t GetTomorrowTimeInSec() = 0;  // the next day boundary
};

namespace TimeHelper {

constexpr int32_t ONE_DAY = 86400, ONE_HOUR = 3600, ONE_MINUTE = 60;

// ---- world time ----
void SetWorldClock(const Ref<IWorldClock>& clock);  // held weakly; none ends it
int32_t GetWorldTimestampInSec();
int64_t GetWorldTimestampInMilliSec();
int64_t GetWorldTime();          // the seconds again, in 64 bits
int32_t GetTomorrowTimeInSec();  // when the next day begins
bool IsTheSameDay_WorldTime(int64_t targetTime);

// ---- the device's clock ----
int32_t GetLocalTimestampInSec();
int64_t GetLocalTimestampInMilliSec();
DateTime GetUtcNowTime();
DateTime GetNowTime();               // shifted by the zone's standard offset
double ReduceUtcNow(DateTime time);  // seconds until then
int32_t GetTimeZoneRawOffset();      // standard offset from UTC in seconds, without daylight saving
bool IsDaylightSavingTime();
// Knows no zones, despite the name. Nobody calls it yet.
constexpr int32_t ChangeTimeZone(int32_t seconds) { return seconds > 0 ? seconds : 0; }

// ---- conversions ----
DateTime Timestamp2DateTime(double timestamp);
double DateTime2Timestamp(DateTime time);
int64_t Utc2LocalTime(int64_t utcTime);                     // by the standard offset
int64_t Utc2LocalTimeByDaylightOffset(int64_t utcTime);     // as a clock on the wall showed it then
DateTime Timestamp2LocalDateTime(double timestamp);         // likewise
bool IsTheSameDay(int64_t oneSecond, int64_t otherSecond);  // in UTC

// ---- dates as texts; a timestamp shows UTC unless it was shifted before ----
std::string GetGameDayTimeString(DateTime time, std::string_view format);
std::string GetGameSampleTimeString(DateTime time);        // yyyy-MM-dd HH:mm
std::string GetGameSampleTimeHHMMSSString(DateTime time);  // yyyy-MM-dd HH:mm:ss
std::string GetGameSampleTimeHMSString(DateTime time);     // HH:mm:ss
std::string GetGameSampleTimeHMString(DateTime time);      // HH:mm
std::string GetGameSampleDefaultTime(double millseconds);  // with milliseconds
std::string GetGameDayTimeString(double timestamp, std::string_view format);
std::string GetGameSampleTimeString(double timestamp);
std::string GetGameSampleTimeHHMMSSString(double timestamp);
std::string GetLocalTimeHHMMSSString(double timestamp);  // as a clock on the wall showed it then
std::string GetGameSampleTimeHMSString(double timestamp);
std::string GetGameSampleTimeHMString(double timestamp);

// ---- durations as texts ----
std::string GetTimeStringBySeconds(int32_t seconds);            // 59:59, 01:00:00, 100:00:00
std::string GetTimeStringByMilliSeconds(int64_t milliseconds);  // 59:59.999, 01:00:00.000
std::string GetFullTimeStringBySeconds(int32_t seconds);        // 23:59:59, 1d, 1d 00:00:01
std::string GetHourTimeStringBySeconds(int32_t seconds);        // 00:59:59, 100:00:00
// As a rule, events, heroes, research and effects write whole days as "1d". The map, battles, alliances, queues and
// packs write them as "1d 00:00:00", with TimeSpec::SecondsToTimeString (app/specs/SmallSpecs.h).
// With words for units: app/localization/TimeTexts.h

}  // namespace TimeHelper
