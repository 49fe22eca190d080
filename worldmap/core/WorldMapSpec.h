#pragma once
// The rules of the world map's positions.

#include <span>
#include <string>

#include "engine/core/Unbuilt.h"
#include "engine/math/RapidVector2Int.h"

namespace WorldMapSpec {

constexpr int32_t Tile_COUNT_X = 1200, Tile_COUNT_Y = 1200;
constexpr int32_t RELIC_CENTER_X = 600, RELIC_CENTER_Y = 600;  // the middle of the map
// How far the middle of the view moves, across and along the screen, before the server is asked for what is there.
constexpr RapidVector2Int WORLD_GET_BOUND_THETHOLD{5, 8};

constexpr int32_t RELIC_TILE_LOGIC_START = 574, RELIC_TILE_LOGIC_END = 626;  // its zone, on both axes
constexpr bool IsTileInRelic(RapidVector2Int tile) {
    return tile.x >= RELIC_TILE_LOGIC_START && tile.x <= RELIC_TILE_LOGIC_END && tile.y >= RELIC_TILE_LOGIC_START &&
           tile.y <= RELIC_TILE_LOGIC_END;
}

constexpr int32_t MAIN_CITY_TILE_SIZE = 2;
// The tiles that something with sides of one, two or three tiles covers, from the one that names its place.
std::span<const RapidVector2Int> GetTileOffsetBySize(int32_t size);

// (ABC)Bob, or Bob without an alliance.
inline std::string GetFormattedPlayerNameFlat(const std::string& allianceAbbr, const std::string& playerName) {
    return allianceAbbr.empty() ? playerName : "(" + allianceAbbr + ")" + playerName;
}
// #12(ABC)Bob, when he is of another server.
std::string GetFormattedPlayerNameFlat(const std::string& allianceAbbr, const std::string& playerName,
                                       int32_t serverId);

inline std::string GetResourceProductByType(int32_t type) { return Unbuilt(); }  // the name of its field

constexpr int32_t GetPlantId() { return 1; }  // the planet, in every request

// How positions are written on the wire: with the room in which the player is.
int64_t LogicPositionToLocationId(RapidVector2Int logicPosition);
constexpr RapidVector2Int LocationIdToLogicPosition(int64_t locationId) {
    return {static_cast<int32_t>(locationId & 0xFFF), static_cast<int32_t>(locationId >> 12 & 0xFFF)};
}

}  // namespace WorldMapSpec
