#pragma once
// The assistant, who does daily chores for the player.

#include "app/KelBaseSystem.h"

class PlayerSystem;

class AssistantCtrl : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    bool MasterSwitch = false, PaidSwitch = false;
    int32_t MainCityLevel = 0;  // at which he comes
};
