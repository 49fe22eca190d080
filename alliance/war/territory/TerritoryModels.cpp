/*
 * Fills the record of one alliance building, either from the server's data or locally for one that
 * has no such data. Each way in sets the type and the number or resource first and then calls
 * DefaultName, which reads them; an earlier call would name the wrong building. The two world
 * variants run the empty ones and then put the tile's state and level over their defaults.
 */
#include "alliance/war/territory/TerritoryModels.h"

#include "app/localization/Lang.h"
#include "engine/text/Format.h"
#include "worldmap/core/WorldMapSpec.h"

std::string TerritoryModel::DefaultName() const {
    if (TerritoryType == EnumTileType::SuperMine) return AreaMineSpec::GetSuperMineNameByType(TerritoryResType);
    if (TerritoryType == EnumTileType::AllianceArea)  // live servers may leave out its number
        return Lang::GetString(Lang::FortressOf, std::max(TerritoryCount, 1));
    // Other types get back the name already held, so assigning the result changes nothing for
    // them.
    return TerritoryName;
}

void TerritoryModel::ParseFrom(const SFSObject& data) {
    data.Take("type", TerritoryType).Take("resType", TerritoryResType).Take("broken", Broken).Take("stat", Stat);
    // One key fills two fields: after parsing, Supplies equals RestoreSupplies.
    data.Take("restore_supplies", RestoreSupplies).Take("restore_supplies", Supplies).Take("level", Level);
    data.Take("count", TerritoryCount);
    // Number 2 becomes id 6002; without a count the id keeps its value.
    if (data.ContainsKey("count")) TerritoryId = TerritoryAreaStartIndex + TerritoryCount;
    // Has to stand after the count it reads and before the server's own name, which replaces it.
    TerritoryName = DefaultName();
    data.Take("name", TerritoryName).Take("active", Active).Take("updateTime", UpdateTime).Take("maxDef", MaxDef);
    data.Take("allianceId", AllianceId).Take("curDef", CurDef).Take("uid", Uid).Take("pointId", PointId);
    data.Take("buildingSpd", BuildingSpd).Take("recycle_supplies", RecycleSupplies).Take("r_stat", RStat);
    data.Take("allianceName", AllianceName).Take("up_supplies", UpSupplies).Take("startTime", StartTime);
    data.Take("protectTime", ProtectTime).Take("allianceAbbr", AllianceAbbr).Take("lastUpdateTime", LastUpdateTime);
}

void TerritoryModel::InitEmptyArea(int32_t number, int32_t buildSupplies) {
    TerritorySource = EnumTerritorySource::Client;
    TerritoryType = EnumTileType::AllianceArea;
    Stat = EnumAreaState::Astate_None;
    Level = 1;
    TerritoryCount = number;
    TerritoryId = TerritoryAreaStartIndex + number;
    TerritoryName = DefaultName();
    Supplies = buildSupplies;
}

void TerritoryModel::InitEmptyRes(EnumWorldResourceType type, int32_t buildSupplies) {
    TerritorySource = EnumTerritorySource::Client;
    TerritoryType = EnumTileType::SuperMine;
    TerritoryResType = type;
    Stat = EnumAreaState::Astate_None;
    Level = 1;
    TerritoryName = DefaultName();
    Supplies = buildSupplies;
}

void TerritoryModel::InitWorldArea(int32_t number, EnumAreaState state, int32_t level) {
    // Must come first, as it resets the state to none and the level to 1.
    InitEmptyArea(number, 0);
    Stat = state;
    Level = level;
}

void TerritoryModel::InitWorldAreaRes(EnumWorldResourceType type, EnumAreaState state, int32_t level) {
    InitEmptyRes(type, 0);
    Stat = state;
    Level = level;
}
