#pragma once
// The common data of all buildings of alliances on the map: their state, defence and garrison. The server sends each
// change of state; in between, the client calculates how the defence grows or falls. Times are world milliseconds
// unless a name says otherwise.

#include "worldmap/core/tiles/TileDetailModels.h"

class IDataReader;

// With troops in it, a building is being built (Building), guarded (Garrison) or repaired (FixIng). Without any, it
// waits for them: BeforeBuild, UnGarrison and Damaged.
enum class EnumAreaState : int32_t {
    Astate_None = -1,
    Astate_Building = 0,
    Astate_BeforeBuild,
    Astate_Garrison,
    Astate_UnGarrison,
    Astate_Damaged,
    Astate_FixIng,
    Astate_Destroy  // enemies pull it down; for a mine: somebody gathers there
};

// The row of a state in a table that has one for each, from Astate_None on. States that aren't known have the first.
template <class Row, size_t count>
const Row& RowOfState(const Row (&rows)[count], EnumAreaState state) {
    const auto index = static_cast<size_t>(static_cast<int32_t>(state) + 1);
    return rows[index < count ? index : 0];
}

struct AreaTileModelComponent {
    int32_t MaxSoldier = 0, AlreadySoldier = 0;
    int32_t MaxDef = 0;
    int32_t CurDef = 0, Tq = 0;             // defence, and what a mine holds, at StartTime
    int64_t StartTime = 0, UpdateTime = 0;  // when the state began, and ends
    double BuildSpeed = 0;                  // the change of either per millisecond
    std::string AllianceName, AllianceAbbr;
    EnumAreaState AreaState = EnumAreaState::Astate_Building;

    // ---- now ----
    bool IsBeingBuilt() const;        // or waits for builders
    bool IsUnderWay() const;          // the state ends by itself
    int32_t SecondsLeft() const;      // until then
    double ChangeSinceStart() const;  // what was built, torn down or gathered since StartTime
    int32_t LiveDefence() const;
    int32_t LiveQuantity() const;

    void Parse(const SFSObject& data);
    void ParseAreaMine(const IDataReader& reader);
    void ParseFromMarch(const SFSObject& march);
    void ParseFromTerritoryUpdate(const SFSObject& push);
};

class AllianceAreaDetailModel : public TileDetailModel {
public:
    ::AreaTileModelComponent AreaTileModelComponent;

    void ParseFrom(const SFSObject& data) override { AreaTileModelComponent.Parse(data); }
};

using AllianceWeaponDetailModel = AllianceAreaDetailModel;

// The detail of a fortress, which also has defenders of its own and can be repaired.
class AllianceAreaDetailModelArea : public AllianceAreaDetailModel {
public:
    int32_t RecycleSupplies = 0;  // what it costs the alliance to take it down
    int32_t AlreadyNpcSoldier = 0, MaxNpcSoldier = 0;
    int32_t NpcRecoverTime = 0, ProtectTime = 0;  // world seconds: when they are back, and its shield ends
    int32_t RepairCd = 0;                         // minutes from one repair to the next
    int32_t RepairValue = 0;                      // what a repair costs
    int32_t RepairTime = 0;                       // world seconds: until then it can't be repaired again

    void ParseFrom(const SFSObject& data) override;
};
