#pragma once
// Frequent look-ups in the tables of heroes.

#include <set>

#include "config/ConfigEnums.h"
#include "config/types/SkillClassType.h"
#include "ui/items/ItemPresenterInfo.h"

namespace HeroDynamicConfig {

void StaticLoad();  // loads now instead of at the first look-up

int32_t GetUnlockStarLevel(int32_t heroSpecId, int32_t skillId);   // 0 for a skill that the hero hasn't
SkillAddRuler GetSkillAddRuler(SkillAddType type);                 // No_Value where no skill has the type
SkillAddType GetSkillTypeBySkillClass(SkillClassType skillClass);  // Type_Null where no skill has the class

// Forms of one hero count as one.
std::set<int32_t> GetRelativeHeroSet(int32_t specId);  // with specId
bool IsRelatedHeroes(int32_t specId, int32_t otherSpecId);

// The materials for the next star before effects, as new cards.
ItemPresenterInfoList GetConditionCfgForUpgradeStar(EnumHeroAttrType type, int32_t star);

}  // namespace HeroDynamicConfig
