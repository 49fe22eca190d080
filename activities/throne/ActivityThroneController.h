/*
 * Gives the throne events two controllers that hang on ActivitySystem and take over the
 * constructors of KelSystemController, plus a static opener that selects a history by number. The
 * methods hold no logic of their own: each just calls Unbuilt().
 */
#pragma once
// The scores of the throne events, and the winners of past ones.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

class ActivitySystem;

class ActivityThroneController : public KelSystemController<ActivitySystem> {
public:
    using KelSystemController::KelSystemController;
    bool IsSameTeamWithSelfInActivityThrone(int32_t serverId) const { return Unbuilt(); }
    void SendActivityThroneLoginCmd() { Unbuilt(); }
    void SendActivityThroneInfoCmd() { Unbuilt(); }
    bool IsActivityThroneTargetKingdom(int32_t serverId) const { return Unbuilt(); }
};

class ActivityHistoryController : public KelSystemController<ActivitySystem> {
public:
    using KelSystemController::KelSystemController;
};

struct ActivityHistoryView {
    static void Open(int32_t activityHistoryType) { Unbuilt(); }
};
