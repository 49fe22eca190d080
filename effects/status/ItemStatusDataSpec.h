#pragma once
// The kinds of statuses that items give, and their names.

#include <string>

#include "engine/core/Enum.h"

// The numbers are those in the tables of goods and statuses ("Type2"), and the server's. The empty ones only keep their
// places. Live servers may send CrossAreaBuff, ours doesn't: it is listed while it runs, under the name of its item.
NAMED_ENUM(EnumItemStatusType, None = 0, Aegis, AttackBonus, DefenseBonus, UnitUpkeepEfficiencyUp, CommanderEXPBonus,
           AntiScout, FakeArmy, GatheringSpeedBonus, PaintProductionBonus, MetalProductionBonus,
           ElectricityProductionBonus, PlasticProductionBonus, SilverProductionBonus, DeploymentCapacityUp,
           ResourceProtection, CorpsMarch, EmptyType1, ResearchSpeedup, BuildingSpeedup, TrainingSpeedup,
           TrainingCapacity, EvilToyHunter, EmptyType2, AttackUp_MadScientist, DefenseUp_MadScientist,
           MarchingSpeedUp_MadScientist, MilitaryBoost, EmptyType3, SilverLootBonus, ResourcePointAegis, CandyLootBonus,
           TimeTravelerLootBonus, TrainingEfficiencyUp, HPBonus, HealingDevice, HealingResourceUtilizationRateUp,
           HealingSpeedUp, EmptyType4, MusterCall, StealthScout, CrossAreaBuff = 50, TitleID1 = 1001, TitleID2,
           TitleID3, TitleID4)

namespace ItemStatusDataSpec {

// Keys of texts; empty for a kind without one.
std::string GetItemStatusTypeName(EnumItemStatusType type);
std::string GetItemStatusTypeDesc(EnumItemStatusType type);

bool IsTitle(EnumItemStatusType type);  // a heading in their list, not a status

// These are listed only if he owns one, as long as packs sell them.
bool CheckSpecialType(EnumItemStatusType type);
bool CheckSpecialItem(int32_t itemId);

}  // namespace ItemStatusDataSpec
