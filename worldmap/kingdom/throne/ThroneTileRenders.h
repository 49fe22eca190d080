/*
 * Chooses the body image of throne tiles and leaves the rest of the drawing to
 * ContestedTileRender, which gets the tile model and the HUD types as template arguments. The big
 * throne and the turret take nothing from the tile in AssetOf, while a small throne's image
 * depends on its type.
 */
#pragma once
// Draws the thrones of the map.

#include "worldmap/contested/ContestedTileRender.h"
#include "worldmap/kingdom/throne/ThroneHuds.h"
#include "worldmap/kingdom/throne/ThroneTiles.h"

class BigThroneTileRender
    : public ContestedTileRender<BigThroneTileModel, BigMapBigThroneBottomHud, BigMapBigThroneTopHud> {
public:
    explicit BigThroneTileRender(WorldMapSystem& system) : ContestedTileRender(system, /*shieldScale=*/2) {}

private:
    TileAsset AssetOf(const BigThroneTileModel&) const override {
        return WorldMapRenderCacheManager::GetBigThroneBodyRenderAssetInfo();
    }
};

class TrebuchetTileRender : public ContestedTileRender<TrebuchetTileModel, BigMapTrebuchetHud, void> {
public:
    explicit TrebuchetTileRender(WorldMapSystem& system) : ContestedTileRender(system, /*shieldScale=*/0.8f) {}

private:
    TileAsset AssetOf(const TrebuchetTileModel&) const override {
        return WorldMapRenderCacheManager::GetTrebuchetBodyRenderAssetInfo();
    }
};

class SmallThroneTileRender : public ContestedTileRender<SmallThroneTileModel, void> {
public:
    using ContestedTileRender::ContestedTileRender;

private:
    // The type is zero until Parse has read "index", so a tile that isn't parsed yet asks for the
    // image of type 0.
    TileAsset AssetOf(const SmallThroneTileModel& throne) const override {
        return WorldMapRenderCacheManager::GetSmallThroneBodyRenderAssetInfo(throne.SmallThroneInfoType);
    }
};
