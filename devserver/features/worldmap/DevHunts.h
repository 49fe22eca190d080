#pragma once
// Targets that events put on the map for marches: a row for each type of tile in DevHunts.cpp. A tile's "stamina" is
// the price of a march to it.

#include "devserver/features/worldmap/DevMarches.h"

struct DevHunt {
    using Team = std::vector<DevValue*>;

    EnumTileType Type;
    DevValue (*Tell)(DevPlayer& viewer, const DevValue& tile);                // its details, for this viewer
    void (*Arrive)(DevPlayer& lord, const Team& team, const DevValue& tile);  // null: an ordinary hunt
    void (*Check)(DevPlayer& lord, const DevValue& tile) = nullptr;           // refuses a march that he mayn't send

    static const DevHunt* Of(const DevValue& tile);          // null: an ordinary one
    static DevValue Monster(EnumTileType type, int32_t id);  // in full health, but without a place

    // ---- for those rows ----
    static void GoHome(DevPlayer& lordOfKingdom, const Team& team,
                       const DevValue& details = {});              // `details`: more data for their pushes
    static void Stay(DevPlayer& lordOfKingdom, const Team& team);  // until they are called back
    // Keeps `count` tiles of its type in the kingdom, each until a time in milliseconds. Missing ones are replaced, at
    // other places around the player's home. Those for raids, too, stand around his city in another kingdom while he is
    // there.
    static void Scatter(DevPlayer& player, const DevValue& tile, int32_t count, int64_t until, bool isForRaids = false);
    // The keys of a tile that is gone after this time, in milliseconds.
    static DevValue LastingUntil(int64_t end) { return {{"until", end}, {"rt", static_cast<int32_t>(end / 1000)}}; }
    // The nearest place that suits, on squares around the middle. None: all are taken.
    static std::optional<RapidVector2Int> NearestPlace(RapidVector2Int middle, int32_t nearest, int32_t farthest,
                                                       const std::function<bool(RapidVector2Int)>& suits);
    // Near his home in his own kingdom, also while his city stands in another one; with free ground around it.
    static int64_t FreePlaceNear(DevPlayer& player, int32_t side, int32_t distance);
};
