#pragma once
// What the world map asks of other systems.

#include "worldmap/core/WorldMapSystem.h"

class UserSession;
struct CurPlayerWorldInfo;

class WorldMapDataRefController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    // Each answers none while its system doesn't exist.
    Ptr<UserSession> CurrentUserSession() const;
    Ptr<CurPlayerWorldInfo> CurrentPlayerWorldInfo() const;
    int64_t SelfLocationId() const;
    void SetSelfLocationId(int64_t locationId);
    bool WorldGetSwitch() const;  // the server tells tiles in their newer form
    int32_t GetMainCityLevel() const;
    bool IsSelfPassGoToWorldMapLimit() const;
};
