#pragma once
// The secret war's troop: chosen once, it keeps its losses and its morale from fight to fight.

#include "battle/campaign/ZoneContainer.h"
#include "battle/modes/RTSWoundedTroops.h"

struct RTSHardStrikeBackTroopData : RTSWoundedTroops {
    std::string CrazyRobotID;
    int32_t CurMoraleValue = 0, MaxMoraleValue = 0;

    void Parse(const SFSObject& data);
};

class RTSHardStrikeBackContainer : public ZoneContainer, public RTSSavesWounds {
public:
    static Ptr<RTSHardStrikeBackContainer> OfZone();  // none without the campaign's layer

    RTSHardStrikeBackTroopData TroopData;
    std::string EventDescKey;  // the text at the start of the next fight

    void OpenTroopsConfigView();
    void StartBattle(const SFSObject& map, const std::string& eventDescKey);  // the server has sent it already

    // ---- what it reports to the server ----
    void ResetAttackerConfigs();  // after a fight: those who were dead before it are reported, too
    SFSObject CreateAttackerConfigData(bool initMorale, bool isWin);

private:
    void SendTroop();
};
