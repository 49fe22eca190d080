#pragma once
// What a battle asks of the modes of the campaign: the troops that these keep, and the shows that play by themselves.

#include "battle/flow/CalculateBattleResult.h"
#include "engine/core/Unbuilt.h"
#include "net/SFSObject.h"

class HeroCardInfo;
class RTSUnitClusterConfig;

// Squads of the enemy, by the uuid of their hero. None for an unknown one.
namespace RTSEnemyBattleContainer {
inline Ref<RTSUnitClusterConfig> GetBattleEnemyConfig(const std::string& heroUuid) { return Unbuilt(); }
inline Ref<HeroCardInfo> GetHeroCardInfo(const std::string& heroUuid) { return Unbuilt(); }
}  // namespace RTSEnemyBattleContainer

namespace RTSPlugAnimationContainer {
inline Ref<RTSUnitClusterConfig> GetBattleEnemyConfig(const std::string& heroUuid) { return Unbuilt(); }
inline Ref<HeroCardInfo> GetHeroCardInfo(const std::string& heroUuid) { return Unbuilt(); }
inline void ResetAnimationIndex() { Unbuilt(); }
inline void ReloadAnimation(float delay) { Unbuilt(); }  // seconds
}  // namespace RTSPlugAnimationContainer

// His troops carry their wounds and their morale from fight to fight.
namespace RTSHardStrikeBackContainer {
inline Ptr<RTSSaveBloodInterface> OfZone() { return Unbuilt(); }
inline std::string EventDescKey() { return Unbuilt(); }
inline int32_t CurMoraleValue() { return Unbuilt(); }
inline void SetCurMoraleValue(int32_t morale) { Unbuilt(); }
inline void ResetAttackerConfigs() { Unbuilt(); }
inline void SetAllTroopsDeath() { Unbuilt(); }
inline SFSObject CreateAttackerConfigData(bool initMorale, bool isWin) { return Unbuilt(); }
}  // namespace RTSHardStrikeBackContainer
