#pragma once
// The map of a kingdom, for the features of the game server that act on it.
//
//   DevWorld world(player);
//   DevValue monster = world.TileAt(body.GetLong("targetId"));
//   monster["mchp"] -= damage;
//   world.Put(monster);                                          kept, and pushed to all who look at this map
//
// A tile is written as the client reads it: "t", "i" and the keys of its kind. Its "detail" is told only by
// "world.get.detail": "tq" and the gatherer of a field, the "rewardInfo" of a monster. Tiles come from five places, of
// which the first that has one counts: the players' cities, the kingdom's "forts" (DevForts.h), what was put or
// removed, its "landmarks" (content/server/worldmap/worldmap.json), and the fields and monsters that grow by a seed on
// all open ground.

#include "devserver/DevServer.h"
#include "engine/math/RapidVector2Int.h"

class DevWorld {
public:
    DevWorld(DevServer& server, int32_t kingdomId);
    explicit DevWorld(DevPlayer& player) : DevWorld(player.Server, player.KingdomId()) {}
    DevServer& Server() const { return mServer; }
    DevValue& Kingdom() const { return mKingdom; }
    int32_t LastTile() const;  // on both axes

    static int64_t PointOf(RapidVector2Int place);  // its location id
    static RapidVector2Int PlaceOf(int64_t point);
    static DevValue CityOf(DevPlayer& lord);
    static DevValue OwnerKeys(DevPlayer& lord);   // what a camp or a field says about its holder
    static DevValue LordDetail(DevPlayer& lord);  // and what its "detail" has
    static DevValue AsSent(DevValue tile);        // without its detail: for "pointInfo"

    // ---- tiles ----
    DevValue TileAt(int64_t point) const;                                            // bare ground: "t" is 0
    DevValue TileCovering(int64_t point) const;                                      // with any of its cells
    std::vector<DevValue> TilesAround(RapidVector2Int center, int32_t range) const;  // "t" 0 where one was removed
    DevValue WholeLists() const;             // the lists of a battlefield that don't go by the view (DevCrossings.h)
    DevPlayer* LordAt(int64_t point) const;  // whose city that is
    bool IsFree(int64_t point, int32_t side = 1) const;           // open ground with nothing on it
    int64_t FreeNear(RapidVector2Int place, int32_t side) const;  // or the command is refused
    // For a place that a player has chosen: his client has looked at the ground. His own city may lie under the new
    // place.
    bool IsClear(int64_t point, int32_t side, const DevPlayer* moving = nullptr) const;
    // `push` is false for changes that a march's own push contains.
    void Put(const DevValue& tile, bool push = true);
    void Remove(int64_t point, bool push = true);  // what grew there is back ten minutes later
    void PushTile(int64_t point);
    static void ShowCity(DevPlayer& lord);      // to all who look there: its level, look or shield changed
    static void ShowAlliance(DevPlayer& lord);  // on his city and all that he holds: he has another one, or its tag
    void Push(const std::string& name, const DevValue& data);  // to all who look at this map
    bool IsWatchedBy(DevPlayer& player) const;

    // ---- marches: each as the client reads it, with its lord's "ouid". The login tells a player his own; the map's
    // replies also those that pass through the view ----
    DevValue& Marches() { return mKingdom["marches"]; }
    DevValue MarchFor(DevPlayer& viewer, const DevValue& march) const;  // with "oType", and without its "kept"
    DevValue MarchesFor(DevPlayer& viewer, std::optional<RapidVector2Int> center) const;
    // Goes to the march's lord, and to all who look at this map; `details` are for the lord alone.
    void PushMarch(const std::string& name, const DevValue& march, const DevValue& details = {});

private:
    DevValue Landmark(const DevValue& stated) const;
    DevValue WithHolder(DevValue tile) const;
    DevValue Grown(RapidVector2Int plot) const;
    bool IsSettled(RapidVector2Int place) const;
    bool TouchesCity(RapidVector2Int place) const;

    DevServer& mServer;
    const int32_t mId;
    DevValue& mKingdom;
    std::vector<DevPlayer*> mLords;
    std::vector<RapidVector2Int> mSettled;  // cities and landmarks: nothing grows beside them
};

// Where his city stands, also if that isn't his own kingdom.
inline DevValue& GroundOf(DevPlayer& lord) { return lord.Server.Kingdom(lord.KingdomId()); }
inline int64_t PointOfCity(DevPlayer& lord) { return lord["world"]["point"].Long(); }  // 0: it was destroyed
std::vector<DevPlayer*> LordsOn(DevServer& server, int32_t kingdom);                   // whose cities stand there
