#include "app/localization/TimeTexts.h"

#include <algorithm>

#include "app/localization/Lang.h"
#include "app/localization/LocalizationService.h"

std::string TimeHelper::GetTimeDescriptionBySeconds(int32_t s) {
    if (s >= ONE_DAY) return std::to_string(s / ONE_DAY) + Lang::GetString("blog_day");
    if (s >= ONE_HOUR) return std::to_string(s / ONE_HOUR) + Lang::GetString("blog_hour");
    return std::to_string(std::max(s / ONE_MINUTE, 1)) + Lang::GetString(Lang::Minutes);
}

std::string TimeHelper::GetTimePassDescriptionBySeconds(int32_t s) {
    return Lang::GetString("reslevel_battle_time", GetTimeDescriptionBySeconds(s));
}

std::string TimeHelper::FormatDisplayTimeInSec(int32_t s) {
    // Simplified and traditional Chinese write seconds and days alike, but not hours and minutes: those are texts.
    const bool chinese = LocalizationService::Instance().IsChinese();
    if (s < ONE_MINUTE) return std::to_string(s) + (chinese ? "秒" : "s");
    int32_t days = s / ONE_DAY, hours = s % ONE_DAY / ONE_HOUR;
    if (days == 1 && hours == 0) days = 0, hours = 24;
    const int32_t minutes = s % ONE_HOUR / ONE_MINUTE;

    std::string text;
    if (days) text += std::to_string(days) + (chinese ? "天" : "d");
    if (hours) text += std::to_string(hours) + (chinese ? Lang::GetString("105591") : "H");      // "h"
    if (minutes) text += std::to_string(minutes) + (chinese ? Lang::GetString("103033") : "M");  // "min"
    return text;
}
