#pragma once
// A hero and the hero's troop at the start of a battle, with the remaining health of each.

#include <string>

#include "battle/campaign/RTSAttackTroopsData.h"
#include "config/types/ArmyType.h"
#include "engine/core/Ref.h"

class HeroCardInfo;

class RTSUnitClusterConfig : public Counted {
public:
    static Ref<RTSUnitClusterConfig> Of(const HeroCardInfo& hero);  // without the troop at first

    static constexpr int32_t Commandos = static_cast<int32_t>(ArmyRtsType::CAVALRY);  // their unit type
    static constexpr int32_t EnemyId_Offset_Hero = 2000;  // from a unit type to that of the same unit as an enemy
    static constexpr int32_t EnemyId_Offset_Soldier = 200000;

    std::string CfgHeroUid;
    int32_t CfgHeroSpecId = 0, CfgHeroLevel = 0, CfgHeroStar = 0, CfgHeroRankLevel = 0, CfgHeroRankExp = 0;
    ArmyType ArmType = ArmyType::ARM_INFANTRY;
    RTSAttackTroopsData TroopsData;

    // 0 is the hero. Unknown soldiers are returned alive, with full health.
    RTSAttackTroopData GetTroopDataById(int32_t id) const;
    int32_t GetTroopDataCount() const { return static_cast<int32_t>(TroopsData.SoldierDatas.size()) + 1; }
    bool IsAllDead() const;
};
