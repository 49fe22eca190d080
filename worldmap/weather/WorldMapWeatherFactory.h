#pragma once
// Which effects belong to the weather of the world map.

#include <string>

enum class EnumWeatherType { Weather_None = 0, Weather_Rain = 1, Weather_Snow = 2, Weather_Wind = 3, Weather_Max = 4 };

namespace WorldMapWeatherFactory {
// What falls before the camera. False, and empty texts, when nothing does.
bool GetCameraEffectPropertyName(EnumWeatherType weather, std::string& bundle, std::string& asset);
}  // namespace WorldMapWeatherFactory
