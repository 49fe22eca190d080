#pragma once
// The lord's image.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

class PlayerSystem;

class LordIndividuationCtrl : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    void ParseInit(const SFSObject& data) { Unbuilt(); }
    void AddPushCommandHandler() { Unbuilt(); }
};
