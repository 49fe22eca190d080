#pragma once
// A hero with his troop as he comes into a battle: who he is, and how much life each of them has left.

#include <string>

#include "battle/campaign/RTSAttackTroopsData.h"
#include "config/types/ArmyType.h"
#include "engine/core/Ref.h"

class HeroCardInfo;

class RTSUnitClusterConfig : public Counted {
public:
    static Ref<RTSUnitClusterConfig> Of(const HeroCardInfo& hero);  // so far he comes alone

    static constexpr int32_t EnemyId_Offset_Hero = 2000;  // from a unit type to that of the same unit as an enemy
    static constexpr int32_t EnemyId_Offset_Soldier = 200000;

    std::string CfgHeroUid;
    int32_t CfgHeroSpecId = 0, CfgHeroLevel = 0, CfgHeroStar = 0, CfgHeroRankLevel = 0, CfgHeroRankExp = 0;
    ArmyType ArmType = ArmyType::ARM_INFANTRY;
    RTSAttackTroopsData TroopsData;

    // 0 is the hero. A soldier of whom nothing is known comes alive and well.
    RTSAttackTroopData GetTroopDataById(int32_t id) const;
    int32_t GetTroopDataCount() const { return static_cast<int32_t>(TroopsData.SoldierDatas.size()) + 1; }
    bool IsAllDead() const;
};
