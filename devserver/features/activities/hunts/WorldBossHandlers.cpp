// The world boss. It always stands at the same place of the map. While its event runs, his damage to it counts. After
// its defeat a stronger one follows; each run of the event begins with the first.
#include "devserver/features/activities/hunts/WorldBossHandlers.h"

#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/activities/ScoredRuns.h"
#include "devserver/features/activities/hunts/SharedBosses.h"
#include "devserver/features/progression/DevNeighbours.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "worldmap/TileType.h"

namespace {
namespace GreatBoss {

// Keeps one boss on a fixed tile of the home world and counts the damage done to it as points.
// Damage comes in two ways: OnHit handles the player's own blow, and LetOthersStrike applies that
// of the others, at login, when the panel is opened and on "worldBoss.struck". Both call Fall when
// no life is left, which raises the count of defeats in the kingdom's data and has LetRise put the
// next boss on the same tile. A new run sets that count back to 0.
constexpr SharedBoss shared{57019, "worldBoss", /*StrengthPerPoint=*/16, /*LeastBlow=*/100};
// Takes its id, rules and strength from the shared boss, and asks it what a neighbour has dealt,
// so that ranking and blows rest on the same numbers.
constexpr ScoredRun run{
    shared.ActivityId,       shared.Rules,  "worldBoss.activity.complete",
    shared.StrengthPerPoint, "totalDamage", [](DevPlayer& neighbour) { return shared.DealtBy(neighbour); }};
// The ids have to follow each other without a gap, because level and life are worked out from the
// distance to the first: 902003 is level 3.
constexpr int32_t firstBoss = 902001, lastBoss = 902005;

int64_t PlaceOf(DevPlayer& player) {
    const DevValue& place = run.RulesOf(player)["place"];
    return DevWorld::PointOf({place["x"].Int(), place["y"].Int()});
}

DevValue BossOf(DevPlayer& player) { return DevCrossings::HomeWorld(player).TileAt(PlaceOf(player)); }
int32_t LevelOf(const DevValue& boss) { return boss["t1"].Int() - firstBoss + 1; }

// The first one, or the next after all that have fallen.
void LetRise(DevPlayer& player) {
    // With 2 fallen it is 902003, with three times the life in the rules. From 4 on it stays at
    // 902005, with five times.
    const int32_t bossId = std::min(firstBoss + player.Kingdom()["worldBoss"]["fallen"].Int(), lastBoss);
    const int64_t life = run.RulesOf(player)["life"].Long() * (bossId - firstBoss + 1);
    DevCrossings::HomeWorld(player).Put({{"i", PlaceOf(player)},
                                         {"t", EnumTileType::WorldBoss},
                                         {"t1", std::to_string(bossId)},
                                         {"mchp", life},
                                         {"mmhp", life}});
}

void Fall(DevPlayer& player) {
    DevValue& fallen = player.Kingdom()["worldBoss"]["fallen"];
    // Has to be counted before LetRise, which chooses the boss by this number.
    fallen += 1;
    LetRise(player);
}

void LetOthersStrike(DevPlayer& player) {
    if (!IsActivityRunning(player, run.ActivityId)) return;
    // Must come before the blows below; otherwise they would hit the boss left from the last run,
    // and the reset would wipe them out.
    if (shared.BeginsAnew(player)) {
        player.Kingdom()["worldBoss"]["fallen"] = 0;
        LetRise(player);
    }
    shared.LetOthersStrike(player, [&](DevPlayer&, int64_t damage, int64_t) {
        // One blow may fell several bosses. With lives of 1000 and 2000, a damage of 2500 fells
        // the first and leaves the second 500. The boss is read anew in each round, since Fall has
        // replaced it. The loop relies on a "life" above 0 in the rules, for a boss without any
        // would use up no damage.
        for (int64_t damageLeft = damage; damageLeft > 0;) {
            const DevValue boss = BossOf(player);
            const int64_t life = boss["mchp"].Long(), hit = std::min(damageLeft, life);
            damageLeft -= hit;
            if (hit < life)
                DevCrossings::HomeWorld(player).Put(boss.With({{"mchp", life - hit}}));
            else
                Fall(player);
        }
        return damage;
    });
}

DevValue TellEvent(DevPlayer& player, const SFSObject&) {
    ActivityState(player, run.ActivityId);  // only to refuse the command while there is no event
    // Before the boss and the rankings are read, so that the reply already has these blows in it.
    LetOthersStrike(player);
    const DevValue boss = BossOf(player), players = run.Players(player), alliances = run.Alliances(player),
                   ownAlliance = DevRankings::PlaceIn(alliances, player["user"]["allianceId"].Text());
    // The client expects the boss first, and then the stages.
    DevValue info = DevValue::List({{{"level", LevelOf(boss)},
                                     {"bossHp", boss["mchp"].Double() * 100 / std::max(boss["mmhp"].Double(), 1.0)},
                                     {"bossPosX", run.RulesOf(player)["place"]["x"]},
                                     {"bossPosY", run.RulesOf(player)["place"]["y"]}}});
    for (const DevValue& stage : run.RulesOf(player)["stages"]) info.Add(stage);
    return {{"totalDamage", run.ScoreOf(player)},
            {"lordRewardRank", DevRankings::PlaceIn(players, player.GameUid)["rank"]},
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
    // Points need the running event, but the line below does not: a boss felled outside of it is
    // followed by the next one, too.
    if (IsActivityRunning(player, run.ActivityId)) run.Earn(player, hit["damage"].Long());
    // Looks at the tile and not at the damage, so the blow must already be taken off there when
    // this event arrives.
    if (BossOf(player)["mchp"].Long() == 0) Fall(player);
}

}  // namespace GreatBoss
}  // namespace

DevRewards DevWorldBoss::DebrisOf(DevPlayer& player, const DevValue& monster, int64_t damage) {
    constexpr int64_t damageOfADebris = 20'000;
    if (EnumTileType{monster["t"].Int()} != EnumTileType::WorldBoss ||
        !IsActivityRunning(player, GreatBoss::run.ActivityId))
        return {};
    // 19,999 damage brings 1, 45,000 brings 1 + 2 = 3.
    return {{EnumRewardType::R_COCOIN, 1 + damage / damageOfADebris}};  // the weakest attack brings one, too
}

void AddWorldBossHandlers(DevServer& server) {
    using namespace GreatBoss;
    server.Handle("boss.activity.info", AsIfRunning(run.ActivityId, TellEvent));
    server.Handle("co.store.info", TellDebrisStore);
    // Passes the level of the boss that stands at this moment, the same that the store's page
    // gives as curBossLevel. A defeat between the two changes it.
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
    OnActivityLogin(server, run.ActivityId, [](DevPlayer& player, DevValue&, DevValue&) {
        LetOthersStrike(player);
        // The name must match the handler below, which lets the others strike again while the
        // player is online.
        DevNeighbours::KeepBusy(player, run.ActivityId, "worldBoss.struck", 300);
    });
    server.On("worldBoss.struck", [](DevPlayer& player, const DevValue&) { LetOthersStrike(player); });
    run.PayAtItsEnd(server);
}
