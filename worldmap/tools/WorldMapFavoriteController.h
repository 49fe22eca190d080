#pragma once
// The places that the player has noted.

#include "engine/core/Unbuilt.h"
#include "worldmap/core/WorldMapSystem.h"

class WorldMapFavoriteController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void AddFavoriteTile(int32_t x, int32_t y, const std::string& title) { Unbuilt(); }
};
