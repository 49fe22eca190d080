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
    virtual void SetAttackerConfigData(const std::string& heroUuid, int32_t serverId, float curHp) = 0;  // 0 to 1
};

class CalculateBattleResult : public Counted {
public:
    void CalculateGVEDamage(RTSBattleLayer& layer,
                            RTSFightResultCmd& command);  // shares of their life; the change is below 0
    void CalculateActivityBossDamage(RTSBattleLayer& layer,
                                     RTSFightResultCmd& command);  // points; the change is what they lost
    void CalculateResLevelResult(RTSBattleLayer& layer, RTSFightResultCmd& command);  // his losses
    void CalculateAttackerHp(RTSBattleLayer& layer, RTSSaveBloodInterface& store);
    void CalculateResBuildings(RTSBattleLayer& layer, RTSResBuildingPlaceCmd& command);
};
