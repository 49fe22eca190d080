/*
 * Keeps the marches against the player in a reactive collection, which observers can follow, with
 * entries for the first push and for clearing a location.
 */
#pragma once
// The marches that come against the player.

#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveCollection.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/marches/EnemyModel.h"

class WorldMapEnemyController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void ParsePushInit(const SFSObject& world) { Unbuilt(); }
    void ClearEnemyInfo(int64_t locationId) { Unbuilt(); }

    ReactiveCollection<Ref<EnemyModel>> Enemies;
};
