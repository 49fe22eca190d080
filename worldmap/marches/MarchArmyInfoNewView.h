#pragma once
// The army of a march.

#include "engine/core/Unbuilt.h"
#include "worldmap/core/WorldMapSystem.h"

struct MarchArmyInfoNewView {
    static void Open(const Ref<MarchQueueEntry>& march) { Unbuilt(); }
};
