/*
 * Stores the arena's scores and buildings from the server's messages, then tells listeners through
 * Changed.
 */
#include "worldmap/arena/WorldMapAllianceArenaController.h"

#include "engine/core/Sort.h"

void WorldMapAllianceArenaController::ParsePushInit(const SFSObject& data) {
    if (const SFSObject arena = data.GetSFSObject("alliance_arena")) Parse(arena);
}

void WorldMapAllianceArenaController::Parse(const SFSObject& data) {
    SelfScore = data.EnsureGetInt("s_s");
    EnemyScore = data.EnsureGetInt("e_s");
    // A message without buildings keeps the known ones; an empty list removes them.
    if (data.ContainsKey("s")) AllianceArenaStatus.clear();
    for (const SFSObject& building : data.GetSFSArray("s").Objects())
        AllianceArenaStatus.push_back({building.EnsureGetInt("t"), building.EnsureGetInt("s")});
    // The centre is 83 and a base 85, so ascending order puts the centre first.
    SortBy(AllianceArenaStatus, [](const Building& a, const Building& b) { return a.TileType < b.TileType; });
    Changed.OnNext();
}
