#pragma once
// An alliance's buildings on the map, built or not, as its own screens show them.

#include "config/types/ResourceType.h"
#include "worldmap/TileType.h"
#include "worldmap/territory/influence/AreaTileModelComponent.h"

enum class EnumTerritorySource { Server = 0, Client = 1 };  // Client: it isn't built

class TerritoryModel : public ISFSModel {
public:
    static constexpr int32_t TerritoryAreaStartIndex = 6000;  // plus its number: the id of a fortress

    // No screen reads Active, RStat, the alliance, the defence, the times, RestoreSupplies and RecycleSupplies: those
    // of buildings on the map are in AreaTileModelComponent.
    int32_t TerritoryId = 0;
    std::string TerritoryName;
    EnumTerritorySource TerritorySource{};
    EnumTileType TerritoryType{};
    EnumWorldResourceType TerritoryResType{};  // of a mine
    int32_t TerritoryCount = 0;                // the number of a fortress
    EnumAreaState Stat = EnumAreaState::Astate_None;
    int32_t Level = 0, Active = 0, RStat = 0;
    // Only a mark in the list: what can be done depends on Stat. Live servers may send it.
    bool Broken = false;
    std::string Uid, AllianceId, AllianceName, AllianceAbbr;
    int64_t PointId = 0;  // 0: it isn't on the map

    int32_t MaxDef = 0, CurDef = 0;
    double BuildingSpd = 0;                                                      // change of CurDef in a millisecond
    int64_t StartTime = 0, UpdateTime = 0, LastUpdateTime = 0, ProtectTime = 0;  // world milliseconds

    // ---- of the alliance's supplies ----
    // To place it, or to place it again: live servers may keep one that was taken down, ours forgets it.
    int32_t Supplies = 0;
    int32_t RestoreSupplies = 0, RecycleSupplies = 0, UpSupplies = 0;

    void ParseFrom(const SFSObject& data) override;
    void InitEmptyArea(int32_t number, int32_t buildSupplies);
    void InitEmptyRes(EnumWorldResourceType type, int32_t buildSupplies);
    void InitWorldArea(int32_t number, EnumAreaState state, int32_t level);  // of a tile of the map
    void InitWorldAreaRes(EnumWorldResourceType type, EnumAreaState state, int32_t level);

private:
    std::string DefaultName() const;
};
