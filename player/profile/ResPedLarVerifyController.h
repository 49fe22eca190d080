#pragma once
// The question by which the server checks that somebody is playing.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

class PlayerSystem;

class ResPedLarVerifyController : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    bool ResPedLarVerifySwitch = false;
    int32_t UnLock_Level = 0;  // of the main building

    void AddPushCommandHandler() { Unbuilt(); }
    bool MainEntranceShow = false;
    void ShowVerifyView(const std::string& source) { Unbuilt(); }
};
