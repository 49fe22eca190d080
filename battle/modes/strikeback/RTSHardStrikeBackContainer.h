#pragma once
// The secret war's troop: chosen once, it goes from fight to fight with its wounds and its morale.

#include "battle/campaign/ZoneContainer.h"
#include "battle/flow/result/CalculateBattleResult.h"
#include "net/data/SFSObject.h"

class RTSUnitClusterConfig;

struct RTSHardStrikeBackTroopData {
    struct HeroTroopData {
        std::string HeroUuid;
        float hp = 0;  // a part of all his troop's life
    };

    RefList<RTSUnitClusterConfig> TroopConfigs;
    std::string CrazyRobotID;
    int32_t CurMoraleValue = 0, MaxMoraleValue = 0;

    void Parse(const SFSObject& data);
    RefList<RTSUnitClusterConfig> GetAllBattleTroopConfigs() const;  // who can still fight
    std::vector<HeroTroopData> GetAllHeroTroopData() const;
};

class RTSHardStrikeBackContainer : public ZoneContainer, public RTSSaveBloodInterface {
public:
    static Ptr<RTSHardStrikeBackContainer> OfZone();  // none without the campaign's layer

    RTSHardStrikeBackTroopData TroopData;
    std::string EventDescKey;  // what he is told at the next fight's start

    void OpenTroopsConfigView();
    void StartBattle(const SFSObject& map, const std::string& eventDescKey);  // the server has sent it already

    // ---- of the groups that fight ----
    void SetAttackerConfigData(const std::string& heroUuid, int32_t serverId, float curHp) override;
    void SetAllTroopsDeath();
    void ResetAttackerConfigs();
    SFSObject CreateAttackerConfigData(bool initMorale, bool isWin);

private:
    void SendTroop();
};
