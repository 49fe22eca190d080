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
    bool IsLookAtCrossArena() const;  // the map shows one of its servers
    std::string GetSeverNameArena(int32_t serverId) const;
    int32_t GetSelfCrossToServerID() const;  // the server that the player may enter; -1: none
    bool IsSelfCrossArena(int32_t serverId) const;

private:
    // Ids by names: of all, and of those that the player may enter.
    OrderedMap<std::string, int32_t> mServers, mOwnServers;
};
