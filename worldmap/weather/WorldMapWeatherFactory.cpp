#include "worldmap/weather/WorldMapWeatherFactory.h"

#include "player/weather/WeatherDataProvider.h"

bool WorldMapWeatherFactory::GetCameraEffectPropertyName(EnumWeatherType weather, std::string& bundle,
                                                         std::string& asset) {
    switch (weather) {
        case EnumWeatherType::Weather_Rain: asset = "e_bigmap_rain"; break;
        case EnumWeatherType::Weather_Snow: asset = "e_bigmap_snow"; break;
        case EnumWeatherType::Weather_Wind: asset = "e_bigmap_wind"; break;
        default: asset.clear();
    }
    bundle = asset.empty() ? "" : "bigmapadorning/prefab/" + asset;
    return !asset.empty();
}
