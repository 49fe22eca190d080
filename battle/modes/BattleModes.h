#pragma once
// What a battle asks of the modes of the campaign: the troops that these keep, and the shows that play by themselves.

#include "battle/campaign/ZoneContainer.h"
#include "battle/flow/CalculateBattleResult.h"
#include "engine/core/Unbuilt.h"
#include "net/SFSObject.h"

class HeroCardInfo;
class RTSUnitClusterConfig;

// Squads of the enemy, by the uuid of their hero. None for an unknown one.
class RTSEnemyBattleContainer : public ZoneContainer {
public:
    static Ref<RTSUnitClusterConfig> GetBattleEnemyConfig(const std::string& heroUuid) { return Unbuilt(); }
    static Ref<HeroCardInfo> GetHeroCardInfo(const std::string& heroUuid) { return Unbuilt(); }
    float EnemyAttackBuff() const { return Unbuilt(); }  // in percent
    float EnemyHpBuff() const { return Unbuilt(); }
};

namespace RTSPlugAnimationContainer {
inline Ref<RTSUnitClusterConfig> GetBattleEnemyConfig(const std::string& heroUuid) { return Unbuilt(); }
inline Ref<HeroCardInfo> GetHeroCardInfo(const std::string& heroUuid) { return Unbuilt(); }
inline void ResetAnimationIndex() { Unbuilt(); }
inline void ReloadAnimation(float delay) { Unbuilt(); }  // seconds
}  // namespace RTSPlugAnimationContainer

// His troops carry their wounds and their morale from fight to fight.
class RTSHardStrikeBackContainer : public ZoneContainer {
public:
    static Ptr<RTSSaveBloodInterface> OfZone() { return Unbuilt(); }
    static std::string EventDescKey() { return Unbuilt(); }
    static int32_t CurMoraleValue() { return Unbuilt(); }
    static void SetCurMoraleValue(int32_t morale) { Unbuilt(); }
    static void ResetAttackerConfigs() { Unbuilt(); }
    static void SetAllTroopsDeath() { Unbuilt(); }
    static SFSObject CreateAttackerConfigData(bool initMorale, bool isWin) { return Unbuilt(); }
};
