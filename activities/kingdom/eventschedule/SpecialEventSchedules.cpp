/*
 * Maps the ids of special calendar entries to a name, an icon and a jump to the place where the
 * player takes part. The public functions all look the id up in one constant table through Find,
 * and nothing here changes at run time. An id that isn't in the table gives false, an empty string
 * or an empty callback, so a caller can tell it from a special one.
 */
#include "activities/kingdom/eventschedule/SpecialEventSchedules.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/framework/ActivityUIControl.h"
#include "app/localization/Lang.h"
#include "heroes/core/HeroSystem.h"
#include "progression/quests/jumps/ActivityTaskTypes.h"
#include "progression/quests/jumps/QuestGoSpec.h"
#include "ui/core/UIManager.h"

namespace EventSchedule::Special {

namespace {

using Goto = ActivitySevendayTrainGotoType;

// As TYPE is a template argument, each use is a plain function without parameters, which the table
// can hold as a pointer. If DoJump gives no jump, a tap does nothing.
template <Goto TYPE>
void GotoQuestJump() {
    if (const QuestGoSpec::Jump jump = QuestGoSpec::DoJump(TYPE)) jump->Goto();
}

// JUMP: see QuestGoSpec::GetQuestJumper.
template <int32_t JUMP>
void GetJumperTojump() {
    if (const QuestGoSpec::Jump jump = QuestGoSpec::GetQuestJumper(JUMP, 0)) jump->Goto();
}

// Whether the event is open is asked at the tap, not when the entry is listed. If it is closed,
// the windows stay as they are; otherwise they are cleared before its page is shown.
void ShowMonthSignIn() {
    if (!IsActivityOpen(EnumActivityEventType::kEventTypeMonthSignIn)) return;
    UIManager::BackToUIMain();
    Systems().Activity()->ShowActivityView(EnumActivityEventType::kEventTypeMonthSignIn);
}

void ShowMainScreen() { UIManager::BackToUIMain(); }

// Live servers may list any of these; ours lists only those that an event's file names as its "calendar".
struct Entry {
    // name is a key for Lang::GetString, not the text itself, while icon is returned as it stands.
    // A lambda can serve as the jump only if it captures nothing, as it has to become a plain
    // function pointer.
    const char *id, *name, *icon;
    void (*jump)();
};
// clang-format off
constexpr Entry entries[] = {
    {"57168", "164773",                 "icon_signInLottery_event", &GotoQuestJump<Goto::DAILY_LUCK>},  // "Lottery"
    {"57169", "105081",                 "Ativity_iconLogo_1003",    &ShowMonthSignIn},  // "Daily Sign-in"
    {"57170", "rts_name_900003",        "Ativity_iconLogo_1009",    &GetJumperTojump<7>},  // "Robot Boss"
    {"57171", "packgifdes134",          "icon_recruithero_event",   &GotoQuestJump<Goto::HONOR_RECRUIT>},  // "Recruiting of Honour"
    {"57172", "confidential_recruit",   "icon_recruithero_event2",  &GotoQuestJump<Goto::CONFIDENTIAL_RECRUIT>},
    {"57174", "2000343",                "KDBF_building_event",      &ShowMainScreen},  // "Battlefield"
    {"57175", "104900",                 "icon_shopping_cart",       &GetJumperTojump<33>},  // "Store"
    {"57176", "162907",                 "icon_equip_sales_event",   &GotoQuestJump<Goto::LUCKY_LOTTERY>},  // "Supply drop"
    {"57177", "packgifdes256",          "icon_replacehero_event",   [] { Systems().Hero()->ShowHeroReplaceView(); }},  // "Exchange Heroes"
    {"57178", "163641",                 "icon_businessmen_event",   &GetJumperTojump<14>},  // "Trader"
    {"57187", "rts_name_995143",        "Ativity_iconLogo_1008",    [] { CounterstrikeStagesJumper(StrikeBackTab::Target).Goto(); }},  // "Strike Back"
    {"57197", "rts_personal_boss_name", "icon_test_event",          [] { RTSJumper(EnumRTSJumperType::Normal).Goto(); }},
    {"57141", "108100",                 "icon_ranking_event",       &ShowMainScreen},  // "Ranking"
};
// clang-format on

const Entry* Find(const std::string& activityId) {
    // Compares the characters, not the pointers, since activityId is a std::string. The first
    // match wins, so a second row with the same id would never be reached.
    const auto entry = std::ranges::find(entries, activityId, &Entry::id);
    return entry == std::end(entries) ? nullptr : entry;
}

}  // namespace

bool IsSpecial(const std::string& activityId) { return Find(activityId) != nullptr; }

std::string GetName(const std::string& activityId) {
    const Entry* entry = Find(activityId);
    return entry ? Lang::GetString(entry->name) : "";
}

std::string GetIconName(const std::string& activityId) {
    const Entry* entry = Find(activityId);
    return entry ? entry->icon : "";
}

// The callback is empty for other ids, so test it before calling it.
Callback<> GetJumper(const std::string& activityId) {
    const Entry* entry = Find(activityId);
    return entry ? Callback<>(entry->jump) : nullptr;
}

}  // namespace EventSchedule::Special
