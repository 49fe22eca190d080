#pragma once
// Which effects belong to the weather of the world map.

#include <cstdint>
#include <string>

#include "engine/math/RapidVector2Int.h"

class WorldMapSystem;
enum class EnumWeatherType : int32_t;

enum class EnumWeatherEffectType : int32_t {  // what falls on a tile
    None = 0,
    Rain_1 = 1,  // on an impassable tile
    Rain_2 = 2,
    Snow = 3,  // these two are only names: such weather is seen before the camera, not on tiles
    Wind = 4
};

namespace WorldMapWeatherFactory {
EnumWeatherEffectType GetWeatherRenderType(WorldMapSystem& worldMapSystem, RapidVector2Int logicLocation);
std::string GetWorldFieldEffectPropertyName(EnumWeatherEffectType weatherEffectType);  // its bundle; only rain has one
// What falls before the camera. False, and empty texts, when nothing does.
bool GetCameraEffectPropertyName(EnumWeatherType weather, std::string& bundle, std::string& asset);
}  // namespace WorldMapWeatherFactory
