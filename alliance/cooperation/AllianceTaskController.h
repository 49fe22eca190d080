/*
 * Gives AllianceSystem a controller for the alliance's tasks, with a number that listeners can
 * observe to learn of changes in the task data.
 */
#pragma once
// The tasks that earn honour and supplies.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"
#include "engine/reactive/ReactiveProperty.h"

class AllianceSystem;

class AllianceTaskController : public KelSystemController<AllianceSystem> {
public:
    using KelSystemController::KelSystemController;

    ReactiveProperty<int32_t> TaskDataChangeObservable;
    void SendGetAllianceTaskDataCommand() { Unbuilt(); }
    int32_t GetCanGetRewardTimes() const { return Unbuilt(); }
};
