#pragma once
// The rules of the world map: positions, footprints, and how places and names are written.

#include <span>
#include <string>

#include "engine/math/RapidVector2Int.h"

enum class EnumTileType : int32_t;
enum class EnumWorldResourceType : int32_t;

namespace WorldMapSpec {

constexpr int32_t Tile_COUNT_X = 1200, Tile_COUNT_Y = 1200;  // despite the names, the last tile; the first is 0
constexpr int32_t Tile_Max_X = Tile_COUNT_X + 1, Tile_Max_Y = Tile_COUNT_Y + 1;  // and these are the counts
constexpr int32_t RELIC_CENTER_X = 600, RELIC_CENTER_Y = 600;                    // the middle of the map
// How far the middle of the view must move, across and along the screen, before the tiles there are requested.
constexpr RapidVector2Int WORLD_GET_BOUND_THETHOLD{5, 8};

constexpr int32_t RELIC_TILE_LOGIC_START = 574, RELIC_TILE_LOGIC_END = 626;  // its zone, on both axes
constexpr bool IsTileInRelic(RapidVector2Int tile) {
    return tile.x >= RELIC_TILE_LOGIC_START && tile.x <= RELIC_TILE_LOGIC_END && tile.y >= RELIC_TILE_LOGIC_START &&
           tile.y <= RELIC_TILE_LOGIC_END;
}

constexpr int32_t RELIC_TILE_WIDTH = RELIC_TILE_LOGIC_END - RELIC_TILE_LOGIC_START + 1,
                  RELIC_TILE_HEIGHT = RELIC_TILE_WIDTH;

constexpr int32_t MAIN_CITY_TILE_SIZE = 2, THRONE_WIDTH = 3, THRONE_HEIGHT = 3;
int32_t GetTileLength(EnumTileType tileType);    // the side of its square
bool NeedIgnoreTileType(EnumTileType tileType);  // the server sends it, but the map doesn't keep it
// The tiles that an object of size 1, 2 or 3 covers, as offsets from its own location.
std::span<const RapidVector2Int> GetTileOffsetBySize(int32_t size);
// Moves both positions to the cells of the two objects that are nearest to each other.
void CalcClosestMarchPosition(RapidVector2Int& src, RapidVector2Int& dst, int32_t srcTileSize, int32_t dstTileSize);

// (ABC)Bob, or Bob without an alliance.
inline std::string GetFormattedPlayerNameFlat(const std::string& allianceAbbr, const std::string& playerName) {
    return allianceAbbr.empty() ? playerName : "(" + allianceAbbr + ")" + playerName;
}
// #12(ABC)Bob, for somebody of another server.
std::string GetFormattedPlayerNameFlat(const std::string& allianceAbbr, const std::string& playerName,
                                       int32_t serverId);

constexpr int32_t GetPlantId() { return 1; }  // the number of the planet, which every request names

// Positions as the server knows them: they include the room in which the player is.
int64_t LogicPositionToLocationId(RapidVector2Int logicPosition);
constexpr RapidVector2Int LocationIdToLogicPosition(int64_t locationId) {
    return {static_cast<int32_t>(locationId & 0xFFF), static_cast<int32_t>(locationId >> 12 & 0xFFF)};
}

bool IsTileInMap(RapidVector2Int logicPosition);
inline bool IsTileInMap(int64_t locationId) { return IsTileInMap(LocationIdToLogicPosition(locationId)); }
// `range` is the side of a square around the center.
bool IsTileInRange(RapidVector2Int logicPosition, RapidVector2Int center, int32_t range);
// Both axes differ by `range` at most.
bool HasInfluenceByRange(int64_t locationId1, int64_t locationId2, int32_t range);

// ---- texts ----
enum class EnumLocationFormat { Flat = 0, Bracket = 1, XY = 2 };  // 5,7   G12[5:7]   X:5,Y:7
// Only Bracket shows the server, unless its id is 0.
std::string GetFormattedLocation(RapidVector2Int logicPosition, int32_t serverId, EnumLocationFormat format);
inline std::string GetFormattedLocation(int64_t locationId, int32_t serverId, EnumLocationFormat format) {
    return GetFormattedLocation(LocationIdToLogicPosition(locationId), serverId, format);
}
inline std::string GetPointStr(RapidVector2Int logicPosition, int32_t serverId) {
    return GetFormattedLocation(logicPosition, serverId, EnumLocationFormat::Bracket);
}
// Both limits include the "..." at the end of a cut text.
std::string FormattedStringByLength(const std::string& name, int32_t maxCharCount);
std::string GetFormattedPlayerName(const std::string& allianceAbbr, const std::string& playerName,
                                   int32_t maxCharCount);
std::string GetResourceProductByType(EnumWorldResourceType resourceType);  // its name: "Wood"

// ---- heads ----
constexpr int32_t DefaultErrorPicVer = -2;  // a player without an own picture; any number below 1 says so
constexpr bool CheckUseCustomPic(int32_t picVer) { return picVer > 0; }
struct HeadPicture {
    std::string Name;  // a preset picture, or the uid of the player whose own picture it is
    int32_t PicVer;
};
// The picture to show for a player: that player's own one, or else the preset `pic`.
inline HeadPicture CheckUseCustomPicWithOut(const std::string& uid, int32_t picVer, const std::string& pic) {
    return CheckUseCustomPic(picVer) ? HeadPicture{uid, picVer} : HeadPicture{pic, DefaultErrorPicVer};
}
std::string GetPlayerOwnUid();
// A sprite for a march's target; none for most kinds. A monster that the map shows there takes precedence over
// `bossId`.
std::string GetTargetHeadIcon(EnumTileType type, int64_t locationId, int32_t bossId);

// The tile that represents all tiles of an alien defence.
int64_t GetAlienDefendRealWallLocationId(int64_t locationId);

// ---- beyond its last ordinary level a city is reconstructed, in steps ----
// The same numbers as BuildingConstDefines in city/buildings/BuildingUtils.h: the last ordinary level, and the levels
// of a step.
constexpr int32_t EXPAND_BASELV = 30, EXPAND_RECONSTRUCTIONLV = 11;
constexpr bool IsCityLevelInExpandMode(int32_t cityLevel) { return cityLevel > EXPAND_BASELV; }
constexpr int32_t GetExpandBuildingLv(int32_t level) { return IsCityLevelInExpandMode(level) ? EXPAND_BASELV : level; }
constexpr int32_t GetCityReconstructionLevel(int32_t cityLevel) {  // -1 before the first
    return cityLevel < EXPAND_BASELV + EXPAND_RECONSTRUCTIONLV ? -1
                                                               : (cityLevel - EXPAND_BASELV) / EXPAND_RECONSTRUCTIONLV;
}

constexpr bool DataLogEnabled = false;  // for developers: every tile that arrives goes into the map's log file

}  // namespace WorldMapSpec

namespace AreaMineSpec {
std::string GetSuperMineNameByType(EnumWorldResourceType resourceType);
}
