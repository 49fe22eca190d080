/*
 * Decides whether a feature is open by comparing the level of the main building with the level the
 * server told for it. Levels are stored under the lower-case name of the feature's enum value.
 * NeededLevel settles whether there is a condition at all, and the questions about a feature's
 * level, lock and entrance build on it. The custom levels are a separate table with a simpler
 * rule.
 */
#include "player/config/UnlockDataProvider.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/buildings/BuildingSystem.h"
#include "engine/text/Utf.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/MonthCardDataProvider.h"
#include "progression/quests/QuestSystem.h"
#include "ui/core/UIManager.h"

namespace {

// A level of exactly 999 gives the "coming soon" text, while 12 would be named in the toast as the
// level to reach.
void TellNeededLevel(int32_t level) {
    constexpr int32_t notYetInTheGame = 999;
    // "Opens at Command Centre level {0}"
    UIManager::CreateToast(level == notYetInTheGame ? Lang::GetString(Lang::ComingSoon)
                                                    : Lang::GetString("artsmonster_levels_open_desc5", level));
}

}  // namespace

// The search compares with lower-case names, so "dedl" finds DEDL but "DEDL" doesn't. An unknown
// name gives _None.
EnumUnlockType UnlockTypeHelper::FindUnlockType(const std::string& shortName) {
    for (const EnumUnlockType type : EnumValues<EnumUnlockType>())
        if (type != EnumUnlockType::_None && FindUnlockShortName(type) == shortName) return type;
    return EnumUnlockType::_None;
}

std::string UnlockTypeHelper::FindUnlockShortName(EnumUnlockType type) {
    if (type == EnumUnlockType::_None || !IsNamed(type)) return "";
    return LowerAscii(EnumText(type));
}

// Unlike the levels in UnlockData, a custom level is overwritten when it is told again. If the key
// is missing, the former one stays.
void UnlockDataProvider::ParsePushInit(const SFSObject& data) {
    if (SFSValue level = data.GetData("act_show_lv")) mCustomLevels[EnumCustomUnlockType::ActShowLv] = level.ToInt();
}

// The level that was told first stays, so that nothing closes while he plays.
void UnlockDataProvider::ParseOnInitExt(const SFSObject& data) {
    for (const SFSValue& level : data.GetSFSObject("new_unlock_level")) {
        // emplace leaves an existing entry alone and then returns false, so the switch below is
        // also taken from the first telling.
        const bool isNew = UnlockData.emplace(level.Key(), level.ToInt()).second;
        if (isNew && level.Key() == "icon_hide_switch") HideLockedEntranceSwitch = level.ToInt() > 0;
    }
}

// Null means that nothing has to be reached: the switch is off, a month card lifts the condition,
// or no level was told. Otherwise it points into UnlockData, so callers read it at once.
const int32_t* UnlockDataProvider::NeededLevel(EnumUnlockType type) const {
    if (!mParentSystem.DataConfig.Switch.UnGroupedSwitch.UnlockLevelSwitch) return nullptr;
    Ptr<IAPSystem> shop = mParentSystem.Manager().IAP();  // a month card brings the second builder
    if (type == EnumUnlockType::DEDL && shop && shop->MonthCardDataProvider.IsMonthCardEffect()) return nullptr;
    const auto found = UnlockData.find(UnlockTypeHelper::FindUnlockShortName(type));
    return found == UnlockData.end() ? nullptr : &found->second;
}

bool UnlockDataProvider::IsNewUnlockLevelUnlocked(EnumUnlockType type, bool showTips) const {
    constexpr int32_t levelDuringChapters = 5;
    const int32_t* needed = NeededLevel(type);
    if (!needed) return true;
    const int32_t level = mParentSystem.Manager().Building()->BaseLevel();
    Ptr<QuestSystem> quests = mParentSystem.Manager().Quest();
    // While chapters are active, 5 replaces the told level in both directions: with a told level
    // of 8 he gets in at 5, and with 3 he still waits for 5.
    if (type == EnumUnlockType::MRRW && quests && quests->ChapterQuestController.IsChapterTaskActive())
        return level >= levelDuringChapters;
    if (level >= *needed) return true;
    if (showTips) TellNeededLevel(*needed);
    return false;
}

// No condition counts as 0. The chapter rule isn't applied here, so this can differ from the level
// that opens MRRW at that moment.
int32_t UnlockDataProvider::GetNewUnlockLevel(EnumUnlockType type) const {
    const int32_t* needed = NeededLevel(type);
    return needed ? *needed : 0;
}

// With the switch on, an entrance is hidden if its level is at least IgnoreMainCityLv and it is
// still locked. Were that 6, a feature needing 5 would show while locked, and one needing 6 would
// wait.
bool UnlockDataProvider::IsEntranceShown(EnumUnlockType type) const {
    return !HideLockedEntranceSwitch || GetNewUnlockLevel(type) < IgnoreMainCityLv || IsNewUnlockLevelUnlocked(type);
}

// A type without a told level is open.
bool UnlockDataProvider::IsCustomUnlockLevelUnlocked(EnumCustomUnlockType type) const {
    const auto found = mCustomLevels.find(type);
    return found == mCustomLevels.end() || mParentSystem.Manager().Building()->BaseLevel() >= found->second;
}

bool CheckUnlocked(EnumUnlockType type) { return Unlocks().IsNewUnlockLevelUnlocked(type, /*showTips=*/true); }

UnlockDataProvider& Unlocks() { return Systems().Player()->UnlockDataProvider; }
