#pragma once
// What the player knows of an event that is fought on a map of its own. Such a map is as wide as its event says.

#include "app/KelBaseSystem.h"

class PlayerSystem;

class IWorldMapSizeOverride : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    virtual int32_t GetType() const = 0;  // the session's EnumCrossServerState while he is there
    virtual int32_t GetOverrideWorldMapSize() const = 0;
};
