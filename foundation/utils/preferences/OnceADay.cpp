/*
 * Keeps the world time of an event under its key and compares its day with today's.
 */
#include "foundation/utils/preferences/OnceADay.h"

#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "foundation/utils/time/TimeHelper.h"

bool WasToday(const std::string& key) {
    const int32_t last = UserDefaultSecured::GetIntForKey(key);
    // 0 stands for an event that hasn't been kept.
    return last != 0 && TimeHelper::IsTheSameDay_WorldTime(last);
}

void KeepAsToday(const std::string& key) {
    UserDefaultSecured::SetIntForKey(key, TimeHelper::GetWorldTimestampInSec());
    UserDefaultSecured::Flush();
}
