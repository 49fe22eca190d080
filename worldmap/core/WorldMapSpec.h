#pragma once
// The rules of the world map's positions.

#include "engine/math/RapidVector2Int.h"

namespace WorldMapSpec {

constexpr int32_t Tile_COUNT_X = 1200, Tile_COUNT_Y = 1200;
constexpr int32_t RELIC_CENTER_X = 600, RELIC_CENTER_Y = 600;  // the middle of the map
// How far the middle of the view moves, across and along the screen, before the server is asked for what is there.
constexpr RapidVector2Int WORLD_GET_BOUND_THETHOLD{5, 8};

constexpr int32_t GetPlantId() { return 1; }  // the planet, in every request

// How positions are written on the wire: with the room in which the player is.
int64_t LogicPositionToLocationId(RapidVector2Int logicPosition);
constexpr RapidVector2Int LocationIdToLogicPosition(int64_t locationId) {
    return {static_cast<int32_t>(locationId & 0xFFF), static_cast<int32_t>(locationId >> 12 & 0xFFF)};
}

}  // namespace WorldMapSpec
