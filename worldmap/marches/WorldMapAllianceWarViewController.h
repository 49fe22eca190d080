/*
 * Gives the world map system a handler for pushes with assemble info, and a static way to open the
 * view of the wars.
 */
#pragma once
// The list of the alliance's wars.

#include "engine/core/Unbuilt.h"
#include "worldmap/core/WorldMapSystem.h"

class WorldMapAllianceWarViewController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void ParseAssembleInfo(const SFSObject& push) { Unbuilt(); }
};

struct AllianceWarView {
    static void Open() { Unbuilt(); }
};
