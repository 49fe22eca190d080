#pragma once
// The alliance's marks on the map.

#include "app/KelBaseSystem.h"
#include "engine/core/Unbuilt.h"

class AllianceSystem;

class AllianceWorldMapCtrl : public KelSystemController<AllianceSystem> {
public:
    using KelSystemController::KelSystemController;

    void SendAlliancePointFindCommand(int32_t op) { Unbuilt(); }  // a free place near the alliance
    void RequestMarkLineOnMap(int64_t locationId) { Unbuilt(); }
    void RequestRemoveMarkLineOnMap() { Unbuilt(); }
    void HandleRallyPointPush(int64_t leaderPoint, int64_t rallyPoint) { Unbuilt(); }
};
