#pragma once
// The ground that alliances hold.

#include "engine/core/Unbuilt.h"
#include "engine/math/RapidVector2Int.h"

class WorldMapAllianceAreaInfluenceController {
public:
    void ProcessTileInViewport(RapidVector2Int logic) { Unbuilt(); }
    void ProcessTileOffViewport(RapidVector2Int logic) { Unbuilt(); }
};
