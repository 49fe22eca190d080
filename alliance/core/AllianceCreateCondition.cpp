/*
 * Works out what founding an alliance demands and whether the player meets it, each time from the
 * current tuning values, switch and player data. Passed compares against NeedValue, so a shown
 * requirement and its check come from the same number.
 */
#include "alliance/core/AllianceCreateCondition.h"

#include "alliance/core/AllianceCommon.h"
#include "city/buildings/BuildingSystem.h"
#include "player/config/DataConfigModel.h"
#include "progression/quests/QuestSystem.h"

namespace {

const CreateAllianceCfgModel& CreateAllianceConfig() { return Tuning().Switch.CreateAllianceCfgModel; }

}  // namespace

int32_t AllianceCreateCondition::NeedValue() const {
    const AllianceCostModel& costs = Alliances::Costs();
    if (Type == EnumCreateAllianceCondition::MainCityLevel) return costs.K8;
    if (Type == EnumCreateAllianceCondition::Gold) return BaseLevel() < costs.K6 ? costs.K5 : 0;  // free from K6 on
    return CreateAllianceConfig().CreateAllianceSwitch ? CreateAllianceConfig().CreateAllianceChapterLv : 0;
}

bool AllianceCreateCondition::Passed() const {
    if (Type == EnumCreateAllianceCondition::MainCityLevel)
        return Systems().Building() &&  // without it the level is 0, which passes if none is needed
               BaseLevel() >= NeedValue();
    if (Type == EnumCreateAllianceCondition::Gold) return Me().Gold.Value() > NeedValue();
    // Agrees with NeedValue, which gives 0 while the switch is off, and returns before the quest
    // system is fetched.
    if (!CreateAllianceConfig().CreateAllianceSwitch) return true;
    const Ptr<QuestSystem> quests = Systems().Quest();
    auto& chapters = quests->ChapterQuestController;
    // The current chapter must lie beyond the needed one: if 3 is needed, being in chapter 3 fails
    // and being in chapter 4 passes.
    return chapters.isChapterTaskDone() || chapters.GetCurrentDisplayID() > NeedValue();
}
