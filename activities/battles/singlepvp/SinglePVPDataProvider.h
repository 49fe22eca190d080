#pragma once
// The battlefield of single players: how large it is, how long it lasts, and how many are left.

#include "engine/reactive/Subject.h"
#include "net/data/SFSObject.h"
#include "player/controllers/IWorldMapSizeOverride.h"

class SinglePVPDataProvider : public IWorldMapSizeOverride {
public:
    using IWorldMapSizeOverride::IWorldMapSizeOverride;

    int32_t PlayerNum = 0, PlayerTotal = 0;
    Subject<> Changed;

    void ParseFrom(const SFSObject& data);
    void AddPushCommandHandler();
    int32_t GetType() const override;
};
