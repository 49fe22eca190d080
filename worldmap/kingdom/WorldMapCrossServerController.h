#pragma once
// The player's moves between the worlds of different servers.

#include "worldmap/core/WorldMapSystem.h"

class WorldMapCrossServerController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    // Whoever moves sets this flag of the player; it stays until the new server knows that he has arrived.
    static constexpr const char* CrossKingdom = "CrossKingdom";
    void SendCrossCompleteCommand();
};
