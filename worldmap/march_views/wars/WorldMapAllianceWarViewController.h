#pragma once
// Further data for the views of the alliance's wars: what research allows, and past battles.

#include "worldmap/core/WorldMapSystem.h"

class IDataReader;

struct AllianceFightInfo {
    enum : int32_t { Gathering = 4, AgainstMonster = 6, ByMonster = 8 };  // kinds that are shown in their own way

    std::string Uuid;  // of its report
    int32_t Time = 0;  // world seconds
    int32_t Type = 0;
    bool Win = false;                                   // the attacker has
    bool SelfIsAtt = false;                             // the player's alliance has attacked
    std::string AttackName, AttackAlliance, AttackAID;  // the attacker, and the tag and id of the attacking alliance
    int32_t Role = 0;                                   // as sent; nothing reads it, nor DefKill
    std::string MonsterId;                              // sent with the attacker, even if the monster defends
    std::string DefName, DefAlliance, DefAID;
    int32_t DefKill = 0;

    void ParseFrom(const IDataReader& record, const std::string& ownAllianceID);
};

class WorldMapAllianceWarViewController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;
    static constexpr int32_t Science_Quick_Attack = 772900;

    // How many strong rallies the player may still call, and how many rallies he may send off before their time.
    int32_t AssembleNum = 0, AssembleMarchNowNum = 0;

    void ParseAssembleInfo(const SFSObject& data);
    static int32_t GetAllianceTeamMemberMax();
    // The records from `start` to `end`, both included. `onEnd` always runs, however the request ends.
    void SendAllianceFightBulletinCommandCommand(int32_t start, int32_t end,
                                                 Callback<std::vector<AllianceFightInfo>> onResponse, Callback<> onEnd);
};
