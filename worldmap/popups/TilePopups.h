#pragma once
// What a tap on a tile opens. Each opens by ShowBigMapView (worldmap/core/WorldMapTileOperationController.h).

#include "engine/core/Unbuilt.h"
#include "worldmap/core/TileModels.h"

struct BigMapPlayerCityView {
    static void Open(const Ref<CityTileModel>& model) { Unbuilt(); }
};

struct BigMapPlayerCampView {
    static void Open(const Ref<CampTileModel>& model) { Unbuilt(); }
};

struct BigMapResourceView {
    static void Open(const Ref<ResourceTileModel>& model) { Unbuilt(); }
};

struct BigMapMonsterView {
    static void Open(const Ref<FieldMonsterTileModel>& model) { Unbuilt(); }
};

struct LargeMonsterTileView {
    static void Open(const Ref<LargeMonsterTileModel>& model) { Unbuilt(); }
};

struct BigMapWorldBossTileView {
    static void Open(const Ref<WorldBossTileModel>& model) { Unbuilt(); }
};

struct BigMapEmptyFieldView {
    static void Open(RapidVector2Int logicPosition, bool battleMask = false) { Unbuilt(); }
};
