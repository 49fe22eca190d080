#pragma once
// The score of the alliances' battle: who has how many points, and who holds which building.

#include "engine/reactive/Subject.h"
#include "net/data/SFSObject.h"
#include "worldmap/core/WorldMapSystem.h"

class WorldMapAllianceArenaController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    struct Building {
        int32_t TileType = 0;  // an EnumTileType
        int32_t Side = 0;      // 0 nobody's, 1 ours, 2 the enemy's
    };
    int32_t SelfScore = 0, EnemyScore = 0;
    std::vector<Building> AllianceArenaStatus;  // the centre first
    Subject<> Changed;

    void ParsePushInit(const SFSObject& data);
    void Parse(const SFSObject& data);
};
