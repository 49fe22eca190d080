/*
 * Turns a number of seconds into short texts, either one rounded-down number with a translated
 * unit or a compact row of days, hours and minutes.
 */
#include "app/localization/TimeTexts.h"

#include <algorithm>

#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"

namespace {

// Nothing for 0.
std::string WithUnit(int32_t count, const std::string& unit) { return count > 0 ? std::to_string(count) + unit : ""; }

}  // namespace

// The largest unit that fits is the only one shown, rounded down: 7199 seconds are one hour.
std::string TimeHelper::GetTimeDescriptionBySeconds(int32_t seconds) {
    if (seconds >= ONE_DAY) return std::to_string(seconds / ONE_DAY) + Lang::GetString("blog_day");
    if (seconds >= ONE_HOUR) return std::to_string(seconds / ONE_HOUR) + Lang::GetString("blog_hour");
    // Anything below a minute, 0 included, counts as one minute.
    return std::to_string(std::max(seconds / ONE_MINUTE, 1)) + Lang::GetString(Lang::Minutes);
}

std::string TimeHelper::GetTimePassDescriptionBySeconds(int32_t seconds) {
    return Lang::GetString("reslevel_battle_time", GetTimeDescriptionBySeconds(seconds));
}

std::string TimeHelper::FormatDisplayTimeInSec(int32_t seconds) {
    // Simplified and traditional Chinese write seconds and days alike, but not hours and minutes: those are texts.
    const bool isChinese = LocalizationService::Instance().IsChinese();
    // From a minute on, seconds are dropped: 3661 gives "1H1M".
    if (seconds < ONE_MINUTE) return std::to_string(seconds) + (isChinese ? "秒" : "s");
    int32_t days = seconds / ONE_DAY, hours = seconds % ONE_DAY / ONE_HOUR;
    // Exactly one day up to 24H59M is written in hours: 86400 gives "24H" and 90000 "1d1H". Two
    // full days stay "2d".
    if (days == 1 && hours == 0) {  // "24H", and not "1d"
        days = 0;
        hours = 24;
    }
    const int32_t minutes = seconds % ONE_HOUR / ONE_MINUTE;

    return WithUnit(days, isChinese ? "天" : "d") +
           WithUnit(hours, isChinese ? Lang::GetString("105591") : "H") +   // "h"
           WithUnit(minutes, isChinese ? Lang::GetString("103033") : "M");  // "min"
}
