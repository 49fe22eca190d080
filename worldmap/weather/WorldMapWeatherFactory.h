#pragma once
// Which effects belong to the weather of the world map.

#include <cstdint>
#include <string>

enum class EnumWeatherType : int32_t;

namespace WorldMapWeatherFactory {
// What falls before the camera. False, and empty texts, when nothing does.
bool GetCameraEffectPropertyName(EnumWeatherType weather, std::string& bundle, std::string& asset);
}  // namespace WorldMapWeatherFactory
