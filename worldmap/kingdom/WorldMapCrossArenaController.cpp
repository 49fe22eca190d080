/*
 * Keeps the name-to-id tables of the arena's servers that ParseCrossArenaInfo fills, and answers
 * the other methods' questions by searching them; before the first parse nothing counts as an
 * arena.
 */
#include "worldmap/kingdom/WorldMapCrossArenaController.h"

#include "worldmap/core/WorldMapNavigateController.h"

void WorldMapCrossArenaController::ParseCrossArenaInfo(const SFSObject& data) {
    const SFSObject arena = data.GetSFSObject("cross_arena_info");
    if (!arena) return;
    // Entries are set one by one and the tables are not emptied first, so a name that a later
    // reply leaves out keeps its id.
    const auto take = [&](const char* key, OrderedMap<std::string, int32_t>& servers) {
        const SFSObject serverIds = arena.GetSFSObject(key);
        if (!serverIds) return;
        for (const std::string& name : serverIds.GetKeys()) servers.Set(name, serverIds.EnsureGetInt(name));
    };
    take("serverInfo", mServers);
    take("serverInfoSelf", mOwnServers);
}

bool WorldMapCrossArenaController::IsCrossArena(int32_t serverId) const {
    return std::ranges::count(mServers.Values(), serverId) > 0;
}

bool WorldMapCrossArenaController::IsLookAtCrossArena() const {
    return IsCrossArena(mParentSystem.NavigateController().CurrentLookAtBattleFieldId);
}

std::string WorldMapCrossArenaController::GetSeverNameArena(int32_t serverId) const {
    for (const auto& [name, server] : mServers)
        if (server == serverId) return "A" + name;
    return "";
}

bool WorldMapCrossArenaController::IsSelfCrossArena(int32_t serverId) const {
    return std::ranges::count(mOwnServers.Values(), serverId) > 0;
}

int32_t WorldMapCrossArenaController::GetSelfCrossToServerID() const {
    // Only the first entry is reported, though IsSelfCrossArena accepts each id in the table.
    return mOwnServers.IsEmpty() ? -1 : mOwnServers.begin()->second;
}
