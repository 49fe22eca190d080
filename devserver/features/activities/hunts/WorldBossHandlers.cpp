// The world boss. It always stands at the same place of the map. While its event runs, his damage to it counts and
// brings debris. After its defeat a stronger one follows.

#include "devserver/features/activities/FestivalHandlers.h"
#include "devserver/features/activities/ScoredRuns.h"
#include "devserver/features/worldmap/WorldHandlers.h"

namespace {
namespace GreatBoss {

constexpr ScoredRun run{57019, "worldBoss", "worldBoss.activity.complete", 4, "totalDamage"};
constexpr int32_t firstBoss = 902001, lastBoss = 902005;
constexpr int64_t damageOfADebris = 20'000;

int64_t PlaceOf(DevPlayer& player) {
    const DevValue& place = run.RulesOf(player)["place"];
    return DevWorld::PointOf({place["x"].Int(), place["y"].Int()});
}

DevValue BossOf(DevPlayer& player) { return DevWorld(player).TileAt(PlaceOf(player)); }
int32_t LevelOf(const DevValue& boss) { return boss["t1"].Int() - firstBoss + 1; }

DevValue TellEvent(DevPlayer& player, const SFSObject&) {
    ActivityState(player, run.ActivityId);
    const DevValue boss = BossOf(player), players = run.Players(player), alliances = run.Alliances(player),
                   ownAlliance = DevFestivals::PlaceIn(alliances, player["user"]["allianceId"].Text());
    DevValue info = DevValue::List({{{"level", LevelOf(boss)},
                                     {"bossHp", boss["mchp"].Double() * 100 / std::max(boss["mmhp"].Double(), 1.0)},
                                     {"bossPosX", run.RulesOf(player)["place"]["x"]},
                                     {"bossPosY", run.RulesOf(player)["place"]["y"]}}});
    for (const DevValue& stage : run.RulesOf(player)["stages"]) info.Add(stage);
    return {{"totalDamage", run.ScoreOf(player)},
            {"lordRewardRank", DevFestivals::PlaceIn(players, player.GameUid)["rank"]},
            {"lordRank", players},
            {"allianceTotalDamage", ownAlliance["score"]},
            {"allianceRank", ownAlliance["rank"]},
            {"alRank", alliances},
            {"endTime", static_cast<double>(run.EndOf(player))},
            {"activityInfo", info}};
}

DevValue TellDebrisStore(DevPlayer& player, const SFSObject&) {
    const int32_t level = LevelOf(BossOf(player));
    return {{"coCoin", static_cast<int32_t>(player.Count(EnumRewardType::R_COCOIN))},
            {"endTime", static_cast<double>(run.EndOf(player))},
            {"curBossLevel", level},
            {"storeInfo", run.TellStore(player, "bossLevel")}};
}

void OnHit(DevPlayer& player, const DevValue& hit) {
    if (EnumTileType{hit["t"].Int()} != EnumTileType::WorldBoss) return;
    if (IsActivityRunning(player, run.ActivityId)) {
        run.Earn(player, hit["damage"].Long());
        player.Give({{EnumRewardType::R_COCOIN, 1 + hit["damage"].Long() / damageOfADebris}});
    }
    if (BossOf(player)["mchp"].Long() > 0) return;
    DevValue& fallen = player.Kingdom()["worldBoss"]["fallen"];
    fallen = fallen.Int() + 1;
    const int32_t next = std::min(firstBoss + fallen.Int(), lastBoss);
    const int64_t life = run.RulesOf(player)["life"].Long() * (next - firstBoss + 1);
    DevWorld(player).Put({{"i", PlaceOf(player)},
                          {"t", EnumTileType::WorldBoss},
                          {"t1", std::to_string(next)},
                          {"mchp", life},
                          {"mmhp", life}});
}

}  // namespace GreatBoss
}  // namespace

void AddWorldBossHandlers(DevServer& server) {
    using namespace GreatBoss;
    server.Handle("boss.activity.info", TellEvent);
    server.Handle("co.store.info", TellDebrisStore);
    server.Handle("co.store.buy", [](DevPlayer& player, const SFSObject& body) {
        return run.Buy(player, body, EnumRewardType::R_COCOIN, LevelOf(BossOf(player)));
    });
    server.Handle("boss.lord.history", [](DevPlayer& player, const SFSObject&) -> DevValue {
        return {{"list", run.Past(player, "user_info")}};
    });
    server.Handle("boss.all.history", [](DevPlayer& player, const SFSObject&) -> DevValue {
        return {{"list", run.Past(player, "ainfo")}};
    });
    server.On("monster.hit", OnHit);
    run.PayAtItsEnd(server);
}
