#pragma once
// Calculates each unit's losses, for the modes that store them.

#include <string>

#include "engine/core/Ref.h"

class RTSBattleLayer;
class RTSFightResultCmd;
class RTSResBuildingPlaceCmd;

// For modes whose troops keep their losses.
class RTSSaveBloodInterface {
public:
    virtual ~RTSSaveBloodInterface() = default;
    // `serverId`: 0 is the hero himself, others are his soldiers. `curHp`: from 0 to 1.
    virtual void SetAttackerConfigData(const std::string& heroUuid, int32_t serverId, float curHp) = 0;
};

class CalculateBattleResult : public Counted {
public:
    // GVE: what an alliance attacks together. The first reports fractions of the defenders' life, and changes below 0; the
    // second, for the other bosses, points, and changes above 0.
    void CalculateGVEDamage(RTSBattleLayer& layer, RTSFightResultCmd& command);
    void CalculateActivityBossDamage(RTSBattleLayer& layer, RTSFightResultCmd& command);
    void CalculateResLevelResult(RTSBattleLayer& layer, RTSFightResultCmd& command);  // his losses
    void CalculateAttackerHp(RTSBattleLayer& layer, RTSSaveBloodInterface& store);
    void CalculateResBuildings(RTSBattleLayer& layer, RTSResBuildingPlaceCmd& command);
};
