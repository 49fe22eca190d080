#pragma once
// What the player knows of an event that is fought on a map of its own. Such a map is as wide as its event says.

#include "app/KelBaseSystem.h"

class PlayerSystem;
class SFSObject;

class IWorldMapSizeOverride : public KelSystemController<PlayerSystem> {
public:
    using KelSystemController::KelSystemController;

    int64_t StartTime = 0, ReadyTime = 0, EndTime = 0;  // world seconds; nobody attacks before the second
    int32_t WorldMapWidth = 0;                          // the last tile's index: one less than there are

    virtual int32_t GetType() const = 0;  // the session's EnumCrossServerState while he is there
    int32_t GetOverrideWorldMapSize() const { return WorldMapWidth; }

protected:
    void TakeTimesAndWidth(const SFSObject& data, const char* endKey = "end_time");  // keeps what isn't told
};
