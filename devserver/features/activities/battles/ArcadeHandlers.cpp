// The arena, in the client's code the arcade: a server of its own, to which players of all kingdoms move their cities.
// Fights that are won there, and turrets and the throne that are held to the end of a fight, bring points.

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/ScoredRuns.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevForts.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {
namespace Arena {

constexpr int32_t arcadeId = 57025, arenaId = 9025;

// "start" of the event, and the "points" of each lord.
DevValue& GameOf(DevServer& server) { return server.Kingdom(arenaId)["game"]; }
const DevValue& Rules(DevServer& server) { return std::as_const(server.Kingdom(arenaId))["rules"]; }
int64_t PointsOf(DevPlayer& lord) { return std::as_const(GameOf(lord.Server))["points"][lord.GameUid].Long(); }

void EarnPoints(DevPlayer& lord, const char* deed) {
    if (lord.KingdomId() == arenaId)
        GameOf(lord.Server)["points"][lord.GameUid] = PointsOf(lord) + Rules(lord.Server)["points"][deed].Long();
}

DevValue Ranking(DevServer& server) {
    const int64_t minPoints = Rules(server)["least"].Long();
    return RankingOf(server.Players(), [minPoints](DevPlayer& lord) {
        const int64_t points = PointsOf(lord);
        return points < minPoints ? 0 : points;
    });
}

DevValue TellScore(DevPlayer& player, const SFSObject&) {
    const DevValue place = DevRankings::PlaceIn(Ranking(player.Server), player.GameUid);
    return {{"userScore", {{"userScore", PointsOf(player)}, {"userRank", place["rank"].Long()}}},
            {"gscore", {{"am", Rules(player.Server)["least"].Double()}}}};
}

DevValue TellRanks(DevPlayer& player, const SFSObject&) {
    return {{"ckfReward", {{"memberRank", Ranking(player.Server)}, {"member", Rules(player.Server)["ranks"]}}}};
}

DevValue RanksWithRewards(DevPlayer& player) {
    return DevRankings::WithRangeRewards(Ranking(player.Server), Rules(player.Server)["ranks"]);
}

// The first move is free.
DevValue Enter(DevPlayer& player, const SFSObject& body) {
    const DevValue& element = std::as_const(RunningActivity(player, arcadeId));
    const int64_t point = body.EnsureGetLong("point"), end = element["endTime"].Long();
    const std::string uuid = body.EnsureGetUtfString("itemUUid");
    DevValue& state = ActivityState(player, arcadeId);
    if (!DevWorld(player.Server, arenaId).IsClear(point, WorldMapSpec::MAIN_CITY_TILE_SIZE))
        throw DevError("server_no_place");
    DevRewards price;  // "k2" is the item for such moves
    if (!uuid.empty()) price.push_back(DevReward::Goods(player["dataConfig"]["wb_condition"]["k2"].Int(), 1));
    // "You don't have enough of this item."
    if (!player.Has(price) || (state["entered"].Bool() && price.empty())) throw DevError("102198");
    const bool losesShield = DevMarches::HasShield(player);
    const DevValue address = DevCrossings::Cross(player, {.Kingdom = arenaId, .Until = end, .Point = point});
    if (losesShield) DevMarches::EndShield(player);  // his client has warned him
    player.Take(price);
    state["entered"] = true;
    // The enemies come from another kingdom than his.
    DevCrossings::BringEnemies(player.Server.Players(DevCrossings::HomeOf(player) == 2 ? 1 : 2),
                               {.Kingdom = arenaId, .Until = end},
                               {DevForts::PointOf(*DevWorld(player).Kingdom()["forts"].begin())});
    return address;
}

DevValue Leave(DevPlayer& player, const SFSObject&) {
    if (player.KingdomId() != arenaId) throw DevError("blog_activity_not_open");
    return DevCrossings::GoHome(player);
}

// The throne is fought for as long as the arena is open: its war has no stages, and makes no king.
void OnLogin(DevPlayer& player, DevValue& element, DevValue& state) {
    const int64_t start = std::as_const(element)["startTime"].Long();
    const auto opens = static_cast<int32_t>(start / 1000),
               closes = static_cast<int32_t>(std::as_const(element)["endTime"].Long() / 1000);
    if (GameOf(player.Server)["start"].Long() != start) GameOf(player.Server) = DevValue{{"start", start}};
    player.Server.Kingdom(arenaId)["throne"] = DevValue{{"opt", opens}, {"st", opens}, {"ret", opens}, {"et", closes}};
    element["firstEnter"] = !state["entered"].Bool();
    // All arenas by their names (the client shows "A1"), and the one that he goes to. There is only one.
    player["cross_arena_info"] = {{"serverInfo", {{"1", arenaId}}}, {"serverInfoSelf", {{"1", arenaId}}}};
}

}  // namespace Arena
}  // namespace

void AddArcadeHandlers(DevServer& server) {
    using namespace Arena;
    server.Handle("ckf.access", Enter);
    server.Handle("ckf.leave", Leave);
    server.Handle("ckf.get.score", TellScore);
    server.Handle("ckf.reward.info", TellRanks);
    OnActivityLogin(server, arcadeId, OnLogin, /*alsoBefore=*/true);
    server.Handle("ckf.get.top.info", [](DevPlayer& player, const SFSObject&) -> DevValue {
        return {{"list", PastRuns(player, arcadeId, "user_info", Rules(player.Server)["past"])}};
    });
    DevRankings::PayRanks(server, arcadeId, RanksWithRewards);
    KeepRuns(server, arcadeId, RanksWithRewards);
    server.On("march.fought", [](DevPlayer& lord, const DevValue& fight) {
        if (fight["won"].Bool() && fight.Has("enemy")) EarnPoints(lord, "fight");
    });
    server.On("fort.held", [](DevPlayer& lord, const DevValue& data) {
        if (lord.KingdomId() != arenaId) return;
        const DevValue* fort = DevForts::At(DevWorld(lord), data["point"].Long());
        if (fort) EarnPoints(lord, DevForts::TypeOf(*fort) == EnumTileType::Throne ? "throne" : "turret");
    });
}
