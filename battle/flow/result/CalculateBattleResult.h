#pragma once
// Calculates each unit's losses, for the modes that store them.

#include <string>

#include "engine/core/Ref.h"

class RTSBattleLayer;
class RTSFightResultCmd;
class RTSResBuildingPlaceCmd;
class RTSVirtualHeroEntity;

// For modes whose troops keep their losses.
class RTSSaveBloodInterface {
public:
    virtual ~RTSSaveBloodInterface() = default;
    // `serverId`: 0 is the hero, others are the hero's soldiers. `curHp`: from 0 to 1.
    virtual void SetAttackerConfigData(const std::string& heroUuid, int32_t serverId, float curHp) = 0;
};

struct SoldierCount {
    int32_t Led, Died;
};
SoldierCount CountSoldiers(const RTSVirtualHeroEntity& hero);

class CalculateBattleResult : public Counted {
public:
    // For what an alliance attacks together (GVE): a defender who had 0.8 of its life and has 0.5 is reported as 0.5,
    // -0.3.
    void CalculateGVEDamage(RTSBattleLayer& layer, RTSFightResultCmd& command);
    // For other bosses, in points: one who had 800 and has 500 is reported as 500, 300.
    void CalculateActivityBossDamage(RTSBattleLayer& layer, RTSFightResultCmd& command);
    void CalculateResLevelResult(RTSBattleLayer& layer, RTSFightResultCmd& command);  // his losses
    void CalculateAttackerHp(RTSBattleLayer& layer, RTSSaveBloodInterface& store);
    void CalculateResBuildings(RTSBattleLayer& layer, RTSResBuildingPlaceCmd& command);
};
