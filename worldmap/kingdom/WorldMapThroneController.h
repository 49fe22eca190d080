#pragma once
// The kingdom's throne and its offices.

#include "engine/core/Unbuilt.h"
#include "login/SessionSystem.h"

class WorldMapSystem;

class WorldMapThroneController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void SetOfficer(const std::string& officer) { Systems().Session()->User().Officer = officer; }  // empty: none
    void SendKingdomOfficersCommand() { Unbuilt(); }
    int64_t SmallThroneIndex = 0;  // where the small throne of the player's alliance stands
    void SetWorldMapTileOfficer(int64_t locationId, const std::string& officer) { Unbuilt(); }

    struct {
        ReactiveProperty<int64_t> KingScore;
    } KindomOfficerModel;
};
