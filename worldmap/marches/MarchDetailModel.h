#pragma once
// The troops of a march: requested each time that they are shown, and not kept.

#include "net/SFSCommand.h"

// One hero of a troop.
struct HeroesModel {
    std::string SpecId;
    int32_t Level = 0, Star = 0, Rank = 0, RankExp = 0;
    int32_t SType = 0;      // its specialisation
    std::string Uuid, Sid;  // only in rallies and for reinforcements; nothing reads Sid

    void ParseFrom(const SFSObject& data);
};

// One kind of soldiers in a troop.
struct SoldiersModel {
    std::string ArmyId;
    int32_t Count = 0;

    void ParseFrom(const SFSObject& data) { data.Take("armyId", ArmyId).Take("count", Count); }
};

// One lord's troop, alone or in a rally.
class MembersModel : public ISFSModel {
public:
    std::string Uid, Name, Abbr, Pic;
    int32_t PicVer = 0, Level = 0;
    int64_t Power = 0;
    bool Leader = false;
    int32_t TotalTroops = 0;
    std::vector<SoldiersModel> Soldiers;
    std::vector<HeroesModel> Heroes;
    int32_t PlaneId = 0;  // as the server sends it: a plane on trial has a mark

    void ParseFrom(const SFSObject& data) override;
};

class MarchDetailModel : public ISFSModel {
public:
    std::string Uuid, Uid, Name, AllianceId, COMMANDID;  // of the march, and of its owner; COMMANDID: as sent
    // An EnumMarchState, an EnumMarchMethodType and an EnumTileType.
    int32_t MarchState = 0, MarchType = 0, TargetType = 0;
    // As sent; nothing reads the next four lines, so their units aren't known.
    int64_t TargetPointIndex = 0, StartStamp = 0, EndStamp = 0;
    int64_t TerritoryStartTime = 0, TerritoryUpdateTime = 0, DbTimezoneOffset = 0;
    float ActionSpeed = 0, ActionSpeedBasic = 0;
    int32_t ActionMax = 0;

    int32_t TotalTroops = 0;
    std::vector<SoldiersModel> Soldiers;
    std::vector<HeroesModel> Heroes;
    std::vector<std::string> Heros;  // their uuids
    int32_t PlaneId = 0;             // its kind
    RefList<MembersModel> Members;   // of a rally

    void ParseFrom(const SFSObject& data) override;
};

struct WorldMarchDetailUpdateCommand : SFSCommand {  // the reply is a MarchDetailModel
    explicit WorldMarchDetailUpdateCommand(std::string marchId)
        : SFSCommand("world.get.march"), MarchId(std::move(marchId)) {}
    void OnConstructBody(SFSObject& body) override { body.PutUtfString("uuid", MarchId); }
    std::string MarchId;
};
