#pragma once
// The building of an alliance that a war is about.

#include "net/data/SFSObject.h"
#include "worldmap/TileType.h"

struct TerritoryDisplayModel {
    std::string TerritoryType;                                 // as the server names it; set before the rest is parsed
    std::string TerritoryName, TerritoryPic, TerritoryAlAbbr;  // TerritoryAlAbbr: its alliance's tag
    EnumTileType TerritoryBuildingType{};
    int32_t TerritoryLevel = 1;
    int32_t TerritoryStat = -1;      // EnumAreaState; -1: there is no building
    int32_t TerritoryCrashTime = 0;  // world seconds: when that state ends

    void ParseFrom(const SFSObject& data);
};
