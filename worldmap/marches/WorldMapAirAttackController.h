/*
 * Gives the world map system one entry for sending a raid to a tile with an item and stamina, and
 * one for the push about its hit.
 */
#pragma once
// Air raids on monsters.

#include "engine/core/Unbuilt.h"
#include "worldmap/core/WorldMapSystem.h"

class WorldMapAirAttackController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void SendAirAttackCommand(int64_t posIndex, const std::string& airAttackItemUuid, int32_t useStamina) { Unbuilt(); }
    void OnAirAttackHit(const SFSObject& push) { Unbuilt(); }
};
