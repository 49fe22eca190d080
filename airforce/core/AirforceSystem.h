#pragma once
// The player's planes.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

class SFSArray;

class AirforceSystem : public KelBaseSystem {
public:
    using KelBaseSystem::KelBaseSystem;

    struct {
        void UpdateCommonRefineToolData(const SFSArray& tools) { Unbuilt(); }
    } EquipCtr;
};
