#pragma once
// Leads the player to the nearest tile of a kind, as quests ask.

#include "worldmap/core/WorldMapSystem.h"

struct WorldMapFindTargetJumperData;

class WorldMapFindTargetController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void FindTarget(const WorldMapFindTargetJumperData& target);

private:
    void GoTo(int64_t locationId, bool autoClick);  // autoClick: its pop-up opens by itself
};
