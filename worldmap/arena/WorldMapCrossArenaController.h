#pragma once
// The servers of the arena: each has a throne of its own, and a player may enter one of them.

#include "engine/core/OrderedMap.h"
#include "net/data/SFSObject.h"
#include "worldmap/core/WorldMapSystem.h"

class WorldMapCrossArenaController : public KelSystemController<WorldMapSystem> {
public:
    using KelSystemController::KelSystemController;

    void ParseCrossArenaInfo(const SFSObject& data);

    bool IsCrossArena(int32_t serverId) const;
    bool IsLookAtCrossArena() const;  // the map
    std::string GetSeverNameArena(int32_t serverId) const;
    int32_t GetSelfCrossToServerID() const;  // the one that he may enter; -1: none
    bool IsSelfCrossArena(int32_t serverId) const;

private:
    OrderedMap<std::string, int32_t> mServerInfoDict, mServerInfoSelfDict;  // their ids, by what they are called
};
