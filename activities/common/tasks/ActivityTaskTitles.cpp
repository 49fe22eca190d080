#include "activities/common/tasks/ActivityTaskTitles.h"

#include "app/localization/Lang.h"

std::string GetActivityTaskTitle(int32_t jumpID) {
    if (jumpID >= 1 && jumpID <= 40) return Lang::GetString(163953 + jumpID - 1);  // "Log in on {0} {0:day|days}"
    if (jumpID == 41) return Lang::GetString(164745);  // "Attack monsters {0} {0:time|times}"
    if (jumpID == 42) return Lang::GetString("quest_randomgiftreel_use");
    // "Score {0:N0} {0:point|points} in the Big Smash"
    if (jumpID >= 43 && jumpID <= 49) return Lang::GetString(165486 + jumpID - 43);
    // "Lose {0:N0} {0:troop|troops} to other commanders", "Lose {0} {0:battle|battles}..."
    if (jumpID == 50 || jumpID == 51) return Lang::GetString(Format("battle_lose_{0}", jumpID - 49));
    // "Add {0} {0:friend|friends}"
    if (jumpID >= 54 && jumpID <= 58) return Lang::GetString(Format("daily_add{0}", jumpID - 53));
    if (jumpID == 59) return Lang::GetString("anniversary_report_25");  // "Share your year's report {0} {0:time|times}"
    return "";
}
