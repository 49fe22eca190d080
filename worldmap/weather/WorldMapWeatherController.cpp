/*
 * Keeps a render for each tile in view and lets rain fall on those near the middle. Tiles come and
 * go one at a time, and PlayAround starts or stops all of them when the middle moves or the
 * weather changes. The subscription made in OnBringToFront passes the weather to the camera and
 * the tiles, and OnSendToBack undoes it all for the next visit.
 */
#include "worldmap/weather/WorldMapWeatherController.h"

#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"
#include "worldmap/scene/BigMapLayer.h"
#include "worldmap/tiles/WorldMapRenderCacheManager.h"

// ---- a tile ----

// The effect of the last kind is kept while nothing falls: the tile may soon want it again.
void WeatherRender::Play(WorldMapSystem& world, RapidVector2Int logicLocation) {
    const EnumWeatherEffectType kind = WorldMapWeatherFactory::GetWeatherRenderType(world, logicLocation);
    if (kind == EnumWeatherEffectType::None) return PlayEffect(/*play=*/false);
    if (kind != mShownKind) {
        // Clear() resets mShownKind to None, so it must run before the new kind is stored.
        Clear();
        mShownKind = kind;
        mEffect = world.RenderCacheManager().CreateEffectOn(
            world.TargetLayer->WeatherRoot->Target(),
            WorldMapRenderCacheManager::Asset(WorldMapWeatherFactory::GetWorldFieldEffectPropertyName(kind)));
        // The place is set only on creation: a render is kept under its tile's location and never
        // moves to another.
        if (mEffect)
            mEffect->SetLocationPosition(
                world.TargetLayer->GetTileCenterInWorld(logicLocation, /*tileLength=*/1, /*height=*/0.01f));
    }
    PlayEffect(/*play=*/true);
}

void WeatherRender::PlayEffect(bool play) {
    if (!mEffect || !mEffect->Target()) return;
    if (play)
        mEffect->Play();
    else
        mEffect->StopAndReset();
}

void WeatherRender::Clear() {
    // The member is emptied as the effect is handed back, so a second Clear() returns nothing
    // twice.
    if (mEffect) std::exchange(mEffect, nullptr)->Return();
    mShownKind = EnumWeatherEffectType::None;
}

// ---- the tiles in view ----

// To spare work, tiles that were there already are only looked at anew once the view has moved on along both axes, as
// it does when he drags the turned map up or sideways.
void WorldMapWeatherController::ProcessTileInViewport(RapidVector2Int logicLocation) {
    const Ptr<BigMapLayer> layer = mParentSystem.TargetLayer;
    // Leaving before the tile is entered in the map keeps it new, so a later call can still start
    // its rain.
    if (!layer) return;
    // The render is stored before the middle is compared, so PlayAround below covers this tile
    // too.
    const auto [render, isNew] = mWeatherRenders.try_emplace(logicLocation);
    if (!isNew) return;
    const RapidVector2Int center = layer->WorldToLogic(layer->GetViewportWorldCenter()), moved = center - mRainCenter;
    // From a middle of (10, 10), a view at (12, 12) has moved by 2 on both axes and replays all
    // tiles; one at (15, 10) hasn't moved along y, so only the new tile is considered, against the
    // old middle.
    if (std::abs(moved.x) > 1 && std::abs(moved.y) > 1)
        PlayAround(center);
    else if (IsInViewPort(mRainCenter, logicLocation))
        render->second.Play(mParentSystem, logicLocation);
}

void WorldMapWeatherController::ProcessTileOffViewport(RapidVector2Int logicLocation) {
    const auto render = mWeatherRenders.find(logicLocation);
    if (render == mWeatherRenders.end()) return;
    // Erasing the render alone would not call Return() on its effect.
    render->second.Clear();
    mWeatherRenders.erase(render);
}

void WorldMapWeatherController::PlayAround(RapidVector2Int center) {
    mRainCenter = center;
    for (auto& [place, render] : mWeatherRenders)
        if (IsInViewPort(center, place))
            render.Play(mParentSystem, place);
        else
            render.PlayEffect(/*play=*/false);
}

bool WorldMapWeatherController::IsInViewPort(RapidVector2Int center, RapidVector2Int logicLocation) const {
    constexpr float maxPartOfHalfView = 0.55f;
    // With a half view of 20 the limit is 11. An offset of (10, 10) is inside, as its parts differ
    // by 0; (10, -1) differs by 11 and just passes, while (10, -2) differs by 12 and is cut off as
    // a side corner.
    const float maxDistance =
        maxPartOfHalfView * static_cast<float>(mParentSystem.TargetLayer->ScaledHalfViewportSize().x);
    const RapidVector2Int offset = logicLocation - center;
    const auto isWithin = [maxDistance](int32_t distance) {
        return static_cast<float>(std::abs(distance)) < maxDistance;
    };
    return isWithin(offset.x) && isWithin(offset.y) && static_cast<float>(std::abs(offset.y - offset.x)) <= maxDistance;
}

// ---- the weather ----

void WorldMapWeatherController::OnBringToFront() {
    WeatherType.Subscribe({this, &WorldMapWeatherController::OnWeather}).AddTo(Disposables());
}

void WorldMapWeatherController::OnWeather(EnumWeatherType weather) {
    if (Ptr<CameraLayer> cameras = Scenes().Layer<CameraLayer>()) cameras->ShowWeatherEffectInCamera(weather);
    if (mParentSystem.TargetLayer) PlayAround(mRainCenter);
}

void WorldMapWeatherController::OnSendToBack() {
    for (auto& [place, render] : std::exchange(mWeatherRenders, {})) render.Clear();
    // With the middle back at zero, the first tile of the next visit normally finds the view moved
    // along both axes and sets a new one.
    mRainCenter = {};
    Disposables().Clear();
}
