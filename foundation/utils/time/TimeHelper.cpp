/*
 * Answers what time it is by the server's clock or the device's, converts between timestamps and
 * dates, and writes both dates and durations as texts. World time is passed on from a clock that
 * the session registers, while local time comes from the engine's clock and zone. A DateTime
 * carries no zone here: local times are made by adding an offset to the UTC value, and the texts
 * then show whatever the value holds.
 */
#include "foundation/utils/time/TimeHelper.h"

#include "engine/core/Slot.h"
#include "engine/math/Round.h"
#include "engine/text/Format.h"
#include "engine/time/Clock.h"
#include "engine/time/Zone.h"

namespace {

constexpr const char *Date = "yyyy-MM-dd HH:mm", *DateSeconds = "yyyy-MM-dd HH:mm:ss", *Time = "HH:mm",
                     *TimeSeconds = "HH:mm:ss";

Slot<Weak<IWorldClock>> worldClock;

// All questions about world time pass through here, so that a missing clock is handled in one
// place.
template <class T>
T AskWorldClock(T (IWorldClock::*question)()) {
    // The strong reference keeps the clock alive until it has answered.
    const Ref<IWorldClock> clock = worldClock->Lock();
    // Without a clock the answer is 0, which callers can't tell from a real time of 0.
    return clock ? (clock.Raw()->*question)() : 0;
}

// DateTime::Second is the number of milliseconds in a second.
int64_t UtcSeconds() { return Clock::UtcMs() / DateTime::Second; }

}  // namespace

void TimeHelper::SetWorldClock(const Ref<IWorldClock>& clock) { *worldClock = clock; }
int32_t TimeHelper::GetWorldTimestampInSec() { return AskWorldClock(&IWorldClock::GetWorldTimeInSec); }
int64_t TimeHelper::GetWorldTimestampInMilliSec() { return AskWorldClock(&IWorldClock::GetWorldTimestampInMilliSec); }
int64_t TimeHelper::GetWorldTime() { return GetWorldTimestampInSec(); }
int32_t TimeHelper::GetTomorrowTimeInSec() { return AskWorldClock(&IWorldClock::GetTomorrowTimeInSec); }
// Without a world clock this compares with the first day of 1970.
bool TimeHelper::IsTheSameDay_WorldTime(int64_t targetTime) { return IsTheSameDay(targetTime, GetWorldTime()); }

int32_t TimeHelper::GetLocalTimestampInSec() { return static_cast<int32_t>(UtcSeconds()); }
int64_t TimeHelper::GetLocalTimestampInMilliSec() { return Clock::UtcMs(); }
DateTime TimeHelper::GetUtcNowTime() { return DateTime::UtcNow(); }
// The result is already shifted, so DateTime2Timestamp would not give the UTC timestamp back.
DateTime TimeHelper::GetNowTime() { return DateTime::UtcNow().Add(GetTimeZoneRawOffset() * DateTime::Second); }
// Negative once the time has passed.
double TimeHelper::ReduceUtcNow(DateTime time) {
    return static_cast<double>(time.ms - DateTime::UtcNow().ms) / DateTime::Second;
}
int32_t TimeHelper::GetTimeZoneRawOffset() { return Zone::StandardOffsetAt(UtcSeconds()); }
bool TimeHelper::IsDaylightSavingTime() { return Zone::IsDaylightAt(UtcSeconds()); }

DateTime TimeHelper::Timestamp2DateTime(double timestamp) { return DateTime::FromSeconds(timestamp); }
double TimeHelper::DateTime2Timestamp(DateTime time) { return time.Seconds(); }
// Takes the offset that holds now, whatever utcTime is, and leaves out daylight saving. In a zone
// one hour ahead, 12:00 in UTC becomes 13:00 even in summer.
int64_t TimeHelper::Utc2LocalTime(int64_t utcTime) { return utcTime + GetTimeZoneRawOffset(); }
// Asks for the offset at utcTime itself, so in the same zone a summer noon becomes 14:00 and a
// winter noon 13:00, whenever it is called.
int64_t TimeHelper::Utc2LocalTimeByDaylightOffset(int64_t utcTime) { return utcTime + Zone::OffsetAt(utcTime); }
DateTime TimeHelper::Timestamp2LocalDateTime(double timestamp) {
    // Fractions of a second are dropped before the shift.
    return {Utc2LocalTimeByDaylightOffset(Truncate64(timestamp)) * DateTime::Second};
}
// Two times match when their days begin at the same midnight: 86399 and 86400 are a second apart
// but fall on different days.
bool TimeHelper::IsTheSameDay(int64_t oneSecond, int64_t otherSecond) {
    return DateTime{oneSecond * DateTime::Second}.Midnight() == DateTime{otherSecond * DateTime::Second}.Midnight();
}

std::string TimeHelper::GetGameDayTimeString(DateTime time, std::string_view format) { return time.Text(format); }
std::string TimeHelper::GetGameSampleTimeString(DateTime time) { return time.Text(Date); }
std::string TimeHelper::GetGameSampleTimeHHMMSSString(DateTime time) { return time.Text(DateSeconds); }
std::string TimeHelper::GetGameSampleTimeHMSString(DateTime time) { return time.Text(TimeSeconds); }
std::string TimeHelper::GetGameSampleTimeHMString(DateTime time) { return time.Text(Time); }
// Takes milliseconds, unlike the other forms with a number, which take seconds.
std::string TimeHelper::GetGameSampleDefaultTime(double millseconds) {
    return DateTime{Round64(millseconds)}.Text("yyyy-MM-dd HH:mm:ss:fff");
}
std::string TimeHelper::GetGameDayTimeString(double timestamp, std::string_view format) {
    return Timestamp2DateTime(timestamp).Text(format);
}
std::string TimeHelper::GetGameSampleTimeString(double timestamp) { return GetGameDayTimeString(timestamp, Date); }
std::string TimeHelper::GetGameSampleTimeHHMMSSString(double timestamp) {
    return GetGameDayTimeString(timestamp, DateSeconds);
}
std::string TimeHelper::GetLocalTimeHHMMSSString(double timestamp) {
    // The shift has to come first, as the formatting itself adds no offset.
    return GetGameSampleTimeHHMMSSString(Timestamp2LocalDateTime(timestamp));
}
std::string TimeHelper::GetGameSampleTimeHMSString(double timestamp) {
    return GetGameDayTimeString(timestamp, TimeSeconds);
}
std::string TimeHelper::GetGameSampleTimeHMString(double timestamp) { return GetGameDayTimeString(timestamp, Time); }

// Hours appear only when there are any: 754 gives 12:34, and 3661 gives 01:01:01.
std::string TimeHelper::GetTimeStringBySeconds(int32_t s) {
    if (s >= ONE_HOUR) return GetHourTimeStringBySeconds(s);
    return Format("{0:D2}:{1:D2}", s % ONE_HOUR / ONE_MINUTE, s % ONE_MINUTE);
}

std::string TimeHelper::GetTimeStringByMilliSeconds(int64_t ms) {
    // Minutes and seconds are cut to below 60, but hours go on past a day: 90061001 gives
    // 25:01:01.001.
    const int64_t hours = ms / DateTime::Hour, minutes = ms / DateTime::Minute % 60, seconds = ms / 1000 % 60;
    if (ms < DateTime::Hour) return Format("{0:D2}:{1:D2}.{2:D3}", minutes, seconds, ms % 1000);
    return Format("{0:D2}:{1:D2}:{2:D2}.{3:D3}", hours, minutes, seconds, ms % 1000);
}

std::string TimeHelper::GetFullTimeStringBySeconds(int32_t s) {
    const int32_t days = s / ONE_DAY, rest = s % ONE_DAY;
    // Below a day there is no day part, not even "0d".
    if (s < ONE_DAY) return GetHourTimeStringBySeconds(s);
    // 172800 is two whole days and gives "2d"; 90061 leaves a rest of 3661 and gives "1d
    // 01:01:01".
    return rest == 0 ? Format("{0}d", days) : Format("{0}d {1}", days, GetHourTimeStringBySeconds(rest));
}

std::string TimeHelper::GetHourTimeStringBySeconds(int32_t s) {
    // D2 is only a least width, so hours may take three digits or more. Days aren't split off:
    // 90061 gives 25:01:01.
    return Format("{0:D2}:{1:D2}:{2:D2}", s / ONE_HOUR, s % ONE_HOUR / ONE_MINUTE, s % ONE_MINUTE);
}
