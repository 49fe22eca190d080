#include "activities/common/tasks/ActivityTaskTitles.h"

#include "app/localization/Lang.h"

namespace {

// Kinds whose texts have numbers that rise with them.
struct TitledKinds {
    int32_t First, Last;
    const char* Key;
    int32_t NumberOfFirst = 0;
};
constexpr TitledKinds titledKinds[] = {
    {1, 40, "{0}", 163953},   // "Log in on {0} {0:day|days}"
    {41, 41, "{0}", 164745},  // "Attack monsters {0} {0:time|times}"
    {42, 42, "quest_randomgiftreel_use"},
    {43, 49, "{0}", 165486},            // "Score {0:N0} {0:point|points} in the Big Smash"
    {50, 51, "battle_lose_{0}", 1},     // "Lose {0:N0} {0:troop|troops} to other commanders"
    {54, 58, "daily_add{0}", 1},        // "Add {0} {0:friend|friends}"
    {59, 59, "anniversary_report_25"},  // "Share your year's report {0} {0:time|times}"
};

}  // namespace

std::string GetActivityTaskTitle(int32_t jumpID) {
    for (const TitledKinds& kinds : titledKinds)
        if (jumpID >= kinds.First && jumpID <= kinds.Last)
            return Lang::GetString(Format(kinds.Key, kinds.NumberOfFirst + jumpID - kinds.First));
    return "";
}
