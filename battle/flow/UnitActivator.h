#pragma once
// Creates a battle's units from their configs.

#include <string>

#include "engine/core/Ref.h"
#include "engine/math/Vector.h"

class BattleUnitConfig;
class RTSActiveEntity;
class RTSBattleLayer;

class UnitActivator : public Counted {
public:
    static constexpr int32_t MarkerSide = 10;  // the side length of a place for troops

    // ---- a battle ----
    void CreateBattleDefenderUnit(RTSBattleLayer& layer, float altitude);
    void CreateBattleAttackerUnit(RTSBattleLayer& layer);     // his heroes, who wait until he sends them
    void CreateBattleEnemyerUnit(RTSBattleLayer& layer);      // the enemy's heroes with their squads
    void CreateDefaultGroundInputBtn(RTSBattleLayer& layer);  // a place for his troops, if the map has none
    // A unit that a skill of the launcher calls for `duration` seconds.
    void CreateSpawnEntity(RTSBattleLayer& layer, RTSActiveEntity& launcher, const std::string& unitId, float duration,
                           Vector3 position);

    // ---- one that plays by itself ----
    void CreateEnemyUnitImmediately(RTSBattleLayer& layer, const RefList<BattleUnitConfig>& configs, float altitude);
    void CreateAttackUnitImmediately(RTSBattleLayer& layer, const RefList<BattleUnitConfig>& configs);

    // ---- a map without a battle: to look at, to arrange or to edit ----
    void CreateMapDefenderCfgUnit(RTSBattleLayer& layer, float altitude, bool bCreateDeploymentPoint);
    // Without a config it places a new unit.
    void CreateMapEditorCfgUnit(RTSBattleLayer& layer, const std::string& configId, float altitude,
                                Ref<BattleUnitConfig> defaultConfig);
    void RemoveMapEditorCfgUnit(RTSBattleLayer& layer, int32_t entityId, int32_t id);
};
