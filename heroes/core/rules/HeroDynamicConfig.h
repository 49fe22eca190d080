#pragma once
// What is looked up in the tables of heroes all the time.

#include <set>

#include "config/ConfigEnums.h"
#include "config/types/SkillClassType.h"
#include "ui/items/ItemPresenterInfo.h"

namespace HeroDynamicConfig {

void StaticLoad();  // now, and not at the first question

int32_t GetUnlockStarLevel(int32_t heroSpecId, int32_t skillId);   // 0 for a skill that isn't his
SkillAddRuler GetSkillAddRuler(SkillAddType type);                 // No_Value where no skill has the type
SkillAddType GetSkillTypeBySkillClass(SkillClassType skillClass);  // Type_Null where no skill has the class

// Forms of one hero count as one.
std::set<int32_t> GetRelativeHeroSet(int32_t specId);  // with himself
bool IsRelatedHeroes(int32_t specId, int32_t otherSpecId);

// What the next star takes before effects, as new cards.
ItemPresenterInfoList GetConditionCfgForUpgradeStar(EnumHeroAttrType type, int32_t star);

}  // namespace HeroDynamicConfig
