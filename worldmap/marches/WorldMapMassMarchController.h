/*
 * Gives the world map system entries for the push that speeds up a rally and for the lists of war
 * teams, the friends' included.
 */
#pragma once
// The alliance's rallies.

#include "engine/core/Unbuilt.h"
#include "worldmap/core/WorldMapSystem.h"

class WorldMapMassMarchController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void ProcessPushMarchSpeedup(const SFSObject& push) { Unbuilt(); }
    void ProcessAllianceWarTeams(const SFSArray& list, const SFSArray& friendList) { Unbuilt(); }
};
