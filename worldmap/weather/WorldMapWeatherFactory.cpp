/*
 * Translates the weather into effects: one function picks the kind for a tile, the others name the
 * bundles to load for tiles and for the camera. WeatherRender asks for the kind first and for a
 * name only if there is one.
 */
#include "worldmap/weather/WorldMapWeatherFactory.h"

#include "player/weather/WeatherDataProvider.h"
#include "worldmap/scene/BigMapLayer.h"
#include "worldmap/weather/WorldMapWeatherController.h"

EnumWeatherEffectType WorldMapWeatherFactory::GetWeatherRenderType(WorldMapSystem& worldMapSystem,
                                                                   RapidVector2Int logicLocation) {
    // Snow and wind end here as None, which makes Play stop the tile's drops. The layer is used
    // unchecked below, so callers must make sure that it exists.
    if (worldMapSystem.WeatherController().WeatherType.Value() != EnumWeatherType::Weather_Rain)
        return EnumWeatherEffectType::None;
    return worldMapSystem.TargetLayer->IsStopTypeByLogicPosition(logicLocation) ? EnumWeatherEffectType::Rain_1
                                                                                : EnumWeatherEffectType::Rain_2;
}

std::string WorldMapWeatherFactory::GetWorldFieldEffectPropertyName(EnumWeatherEffectType weatherEffectType) {
    switch (weatherEffectType) {
        case EnumWeatherEffectType::Rain_1: return "bigmapadorning/prefab/e_bigmap_rain_dimian";
        case EnumWeatherEffectType::Rain_2: return "bigmapadorning/prefab/e_bigmap_rain_shuihua";
        default: return "";
    }
}

bool WorldMapWeatherFactory::GetCameraEffectPropertyName(EnumWeatherType weather, std::string& bundle,
                                                         std::string& asset) {
    switch (weather) {
        case EnumWeatherType::Weather_Rain: asset = "e_bigmap_rain"; break;
        case EnumWeatherType::Weather_Snow: asset = "e_bigmap_snow"; break;
        case EnumWeatherType::Weather_Wind: asset = "e_bigmap_wind"; break;
        default: asset.clear();
    }
    // Both texts are overwritten in every case, so nothing old is left in them. Rain gives
    // "bigmapadorning/prefab/e_bigmap_rain" as the bundle and its last part as the asset.
    bundle = asset.empty() ? "" : "bigmapadorning/prefab/" + asset;
    return !asset.empty();
}
