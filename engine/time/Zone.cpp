/*
 * Asks the C library's local time for the offset and the daylight flag of a UTC moment, and can
 * replace the process's TZ variable, on which the answers rest.
 */
#include "engine/time/Zone.h"

#include <time.h>

#include <cstdlib>
#include <optional>
#include <string>

namespace {

tm LocalAt(int64_t utcSeconds) {
    const time_t moment = utcSeconds;
    tm local{};
    localtime_r(&moment, &local);
    return local;
}

std::optional<std::string> ZoneVariable() {
    const char* zone = std::getenv("TZ");
    return zone ? std::optional<std::string>(zone) : std::nullopt;
}

}  // namespace

int Zone::OffsetAt(int64_t utcSeconds) { return static_cast<int>(LocalAt(utcSeconds).tm_gmtoff); }
bool Zone::IsDaylightAt(int64_t utcSeconds) { return LocalAt(utcSeconds).tm_isdst > 0; }

// In a northern zone, it steps back from July by 30 days at a time until daylight saving is off.
// The 12 tries reach 330 days back; if it is on at each, the moment's own offset counts.
int Zone::StandardOffsetAt(int64_t utcSeconds) {
    constexpr int64_t month = 30 * 86400;
    // Goes back month by month to a time without daylight saving.
    for (int64_t monthsBack = 0; monthsBack < 12; ++monthsBack) {
        const int64_t moment = utcSeconds - monthsBack * month;
        if (!IsDaylightAt(moment)) return OffsetAt(moment);
    }
    return OffsetAt(utcSeconds);
}

void Zone::Set(const char* rule) {
    static const std::optional<std::string> own = ZoneVariable();  // static: read before the first call changes it
    if (rule)
        setenv("TZ", rule, 1);
    else if (own)
        setenv("TZ", own->c_str(), 1);
    else
        unsetenv("TZ");
    // localtime_r needn't read TZ again by itself, so without this the old rule could stay in
    // force.
    tzset();
}
