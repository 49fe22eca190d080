#pragma once
// The alerts before a scout or a rally goes to a tile.

#include "engine/core/Unbuilt.h"
#include "worldmap/core/WorldMapSystem.h"

struct PlayerScoutInfoView {
    static void Open(const Ref<BaseTileModel>& model, const std::string& targetName) { Unbuilt(); }
};

struct AllianceMassTeamView {
    static void Open(const Ref<BaseTileModel>& targetTile) { Unbuilt(); }
};
