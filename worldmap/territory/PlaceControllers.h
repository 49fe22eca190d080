#pragma once
// Placing an alliance's buildings.

#include "engine/core/Unbuilt.h"
#include "worldmap/tools/WorldMapPlacingController.h"

class WorldMapPlaceAllianceWeaponController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void ProcessAllianceWeaponCreate(const SFSObject& push) { Unbuilt(); }
};

class WorldMapPlaceAllianceAreaController : public WorldMapPlacingController {
public:
    using WorldMapPlacingController::WorldMapPlacingController;

    bool IsPlacing() const override { return Unbuilt(); }
    void DoPlace() override { Unbuilt(); }
    void ProcessAllianceAreaCreate(const SFSObject& push) { Unbuilt(); }
};

class WorldMapPlaceAllianceAreaResController : public WorldMapPlacingController {
public:
    using WorldMapPlacingController::WorldMapPlacingController;

    bool IsPlacing() const override { return Unbuilt(); }
    void DoPlace() override { Unbuilt(); }
    void ProcessAllianceAreaCreate(const SFSObject& push) { Unbuilt(); }
};

class WorldMapPlaceAllianceBossController : public WorldMapPlacingController {
public:
    using WorldMapPlacingController::WorldMapPlacingController;

    bool IsPlacing() const override { return Unbuilt(); }
    void DoPlace() override { Unbuilt(); }
    void ProcessAllianceBossCreate(const SFSObject& push) { Unbuilt(); }
};
