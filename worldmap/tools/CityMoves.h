#pragma once
// A city moves to another place, or is razed.

#include "engine/core/Unbuilt.h"
#include "worldmap/core/WorldMapSystem.h"

class WorldMapMoveCityController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void ProcessPushWorldMove(const SFSObject& push) { Unbuilt(); }
};

class WorldMapCrashController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void CheckAndShowCrashView() { Unbuilt(); }
    void ReceivePushWorldUserCrash(const SFSObject& push) { Unbuilt(); }
};
