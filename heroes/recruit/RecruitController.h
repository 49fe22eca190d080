#pragma once
// Recruiting robots and planes.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

class PlayerSystem;

class RecruitController : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    void ParsePushInit(const SFSObject& data) { Unbuilt(); }
    bool RecruitRobotSwitch = false, RecruitPlaneSwitch = false;
};
