#pragma once
// Troops that keep their losses from one fight to the next, as in the secret war and in the maze.

#include <string>
#include <vector>

#include "battle/flow/result/CalculateBattleResult.h"
#include "net/data/SFSObject.h"

class RTSUnitClusterConfig;

struct RTSWoundedTroops {
    struct HeroData {
        std::string HeroUuid;
        float hp = 1;  // the remaining fraction of the hero's troop's health
        bool IsDeath() const { return hp <= 0; }
    };

    RefList<RTSUnitClusterConfig> TroopConfigs;

    void Parse(const SFSArray& troops);                              // without those of heroes whom he no longer has
    RefList<RTSUnitClusterConfig> GetAllBattleTroopConfigs() const;  // who can still fight
    std::vector<HeroData> GetAllHeroTroopData() const;
};

// The remaining health of the groups in the current fight.
class RTSSavesWounds : public RTSSaveBloodInterface {
public:
    void SetAttackerConfigData(const std::string& heroUuid, int32_t serverId, float curHp) override;
    void SetAllTroopsDeath();  // only their health, as Death isn't reported

protected:
    static RefList<RTSUnitClusterConfig>& Attackers();
    static SFSArray WriteAttackers(bool isWin);
};
