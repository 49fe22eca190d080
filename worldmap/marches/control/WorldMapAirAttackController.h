#pragma once
// Air raids on monsters.

#include "worldmap/core/WorldMapSystem.h"

class WorldMapAirAttackController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void SendAirAttackCommand(int64_t posIndex, const std::string& airAttackItemUuid, int32_t useStamina);
    void OnAirAttackHit(const SFSObject& push);  // a win that belongs to no march
};
