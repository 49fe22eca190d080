#pragma once
// All that the map does differently for each type of tile: one row for each, in TileKinds.cpp. A type without a model
// is shown as unsupported. Footprints are known for all types (WorldMapSpec::GetTileLength).

#include "engine/core/Ref.h"
#include "worldmap/TileType.h"

class BaseTileModel;
class BaseTileRender;
class WorldMapSystem;

struct TileKind {
    EnumTileType Type;
    Ref<BaseTileModel> (*Model)(WorldMapSystem& system) = nullptr;
    Ref<BaseTileRender> (*Render)(WorldMapSystem& system) = nullptr;
    bool (*CanOpen)(const Ref<BaseTileModel>& model) = nullptr;  // at the tap; tells the player why not
    void (*Open)(const Ref<BaseTileModel>& model) = nullptr;     // after the tap's effect

    static const TileKind& Of(EnumTileType type);  // an empty row for a type that has none
};
