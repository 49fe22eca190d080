/*
 * Turns a count of milliseconds into calendar fields and text, and back. The getters and Text
 * split the count with gmtime_r, which knows no zone; a local time is simply a count already
 * shifted by the zone's offset. Divisions round down instead of towards zero, so that moments
 * before 1970 fall into the right second and day.
 */
#include "engine/time/DateTime.h"

#include <time.h>

#include <algorithm>
#include <optional>

#include "engine/math/Round.h"
#include "engine/time/Clock.h"
#include "engine/time/Zone.h"

namespace {

// Rounds down for a positive divisor: -500 by 1000 gives 0 with a remainder of -500, hence -1.
// Plain division would put that moment into second 0.
int64_t FloorDivide(int64_t value, int64_t by) { return value / by - (value % by < 0); }

tm PartsOf(int64_t ms) {
    const time_t seconds = FloorDivide(ms, DateTime::Second);
    tm parts{};
    gmtime_r(&seconds, &parts);
    return parts;
}

// What a letter of a pattern, written `count` times, stands for; none for one that stands for itself.
std::optional<int64_t> NumberFor(char letter, size_t count, const tm& parts, int64_t thousandths) {
    const int year = parts.tm_year + 1900;
    switch (letter) {
        case 'y': return count > 2 ? year : year % 100;
        case 'M': return parts.tm_mon + 1;
        case 'd': return parts.tm_mday;
        case 'H': return parts.tm_hour;
        // Hours from 1 to 12: 0 gives 11 % 12 + 1 = 12, and 13 gives 24 % 12 + 1 = 1.
        case 'h': return (parts.tm_hour + 11) % 12 + 1;
        case 'm': return parts.tm_min;
        case 's': return parts.tm_sec;
        // Cuts, never rounds: 42 thousandths are 0 for f, 4 for ff (padded to 04) and 42 for fff
        // (padded to 042).
        case 'f': return count == 1 ? thousandths / 100 : count == 2 ? thousandths / 10 : thousandths;
        default: return {};
    }
}

void AppendNumber(std::string& text, int64_t number, size_t digits) {
    const std::string plain = std::to_string(number);
    text.append(digits > plain.size() ? digits - plain.size() : 0, '0') += plain;
}

}  // namespace

// timegm carries fields that are out of range: month 13 becomes January of the next year.
DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second) {
    tm parts{};
    parts.tm_year = year - 1900;
    parts.tm_mon = month - 1;
    parts.tm_mday = day;
    parts.tm_hour = hour;
    parts.tm_min = minute;
    parts.tm_sec = second;
    return {timegm(&parts) * Second};
}

DateTime DateTime::FromSeconds(double seconds) { return {Round64(seconds * Second)}; }
DateTime DateTime::UtcNow() { return {Clock::UtcMs()}; }
// The offset is looked up with the UTC time, before the shift. The result no longer names a moment
// in UTC, so it can't be compared with UtcNow.
DateTime DateTime::LocalNow() { return UtcNow().Add(Zone::OffsetAt(Clock::UtcMs() / Second) * Second); }
double DateTime::Seconds() const { return static_cast<double>(FloorDivide(ms, Second)); }

int DateTime::GetYear() const { return PartsOf(ms).tm_year + 1900; }
int DateTime::GetMonth() const { return PartsOf(ms).tm_mon + 1; }
int DateTime::GetDay() const { return PartsOf(ms).tm_mday; }
int DateTime::GetHour() const { return PartsOf(ms).tm_hour; }
int DateTime::GetMinute() const { return PartsOf(ms).tm_min; }
int DateTime::GetSecond() const { return PartsOf(ms).tm_sec; }
int DateTime::DayOfYear() const { return PartsOf(ms).tm_yday + 1; }
int DateTime::DayOfWeek() const { return PartsOf(ms).tm_wday; }
DateTime DateTime::Midnight() const { return {FloorDivide(ms, Day) * Day}; }

std::string DateTime::Text(std::string_view pattern) const {
    const tm parts = PartsOf(ms);
    const int64_t thousandths = ms - FloorDivide(ms, Second) * Second;
    std::string text;
    while (!pattern.empty()) {
        const char letter = pattern[0];
        if (letter == '\\') {
            // A backslash at the very end adds nothing: substr(1, 1) is empty there, and the min
            // below keeps to the one character left.
            text += pattern.substr(1, 1);
            pattern.remove_prefix(std::min<size_t>(2, pattern.size()));
            continue;
        }
        // The length of the run of equal letters; find_first_not_of gives npos when the run
        // reaches the end, which min turns into the remaining size.
        const size_t count = std::min(pattern.find_first_not_of(letter), pattern.size());
        pattern.remove_prefix(count);
        if (const std::optional<int64_t> number = NumberFor(letter, count, parts, thousandths))
            AppendNumber(text, *number, count);
        else
            text.append(count, letter);
    }
    return text;
}
