#pragma once
// The weather over the world map: what falls before its camera, and the drops on the tiles around the middle of the
// view.

#include <unordered_map>

#include "engine/reactive/ReactiveProperty.h"
#include "scene/properties/CategorizedCacheProperty.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/weather/WorldMapWeatherFactory.h"

// What falls on one tile of the map.
class WeatherRender {
public:
    void Play(WorldMapSystem& world, RapidVector2Int logicLocation);  // as the weather is now
    void PlayEffect(bool play);
    void Clear();

private:
    EnumWeatherEffectType mShownKind{};
    Ref<CachedParticleEffectProperty> mEffect;
};

class WorldMapWeatherController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    ReactiveProperty<EnumWeatherType> WeatherType;  // stays while the map isn't shown
    void SetWeatherType(EnumWeatherType weather) { WeatherType.SetValue(weather); }

    void ProcessTileInViewport(RapidVector2Int logicLocation);
    void ProcessTileOffViewport(RapidVector2Int logicLocation);
    // Whether drops fall there. They cover about what the screen shows: a square of tiles around the middle, which the
    // turned ground puts on its corner, without its left and right corners.
    bool IsInViewPort(RapidVector2Int center, RapidVector2Int logicLocation) const;

private:
    void OnBringToFront() override;
    void OnSendToBack() override;
    void OnWeather(EnumWeatherType weather);
    void PlayAround(RapidVector2Int center);

    std::unordered_map<RapidVector2Int, WeatherRender> mWeatherRenders;  // of the tiles in view
    RapidVector2Int mRainCenter;                                         // around which drops fall
};
