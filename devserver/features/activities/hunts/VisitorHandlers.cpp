// The visitors from afar: raiders with several camps, a baron with a limited number of attacks, and a marshal with
// armies. Each camp stands near the player's city until it falls, and is back a while later.

#include "devserver/features/activities/hunts/VisitorHandlers.h"

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/activities/ScoredRuns.h"
#include "devserver/features/social/ReportHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {
namespace Visitors {

// Puts up camps of three kinds on the kingdom's map and turns a strike at one into lost health,
// points and rewards. ShowCamps fills in what is missing, at login, when the panel is opened and
// when "visitors.back" comes. Strike lowers the health in the camp's tile; at zero LetFall removes
// it, notes when its kind may return and schedules that event. The times of return lie in the
// kingdom's data, one for each kind, while the attacks on the baron are counted in the player's
// activity state.
constexpr ScoredRun run{57046, "visitors", "npc.coming.activity.complete", 500, "score"};
constexpr const char* back = "visitors.back";
constexpr const char *raiders = "903001", *baron = "903002", *marshal = "903003";
constexpr int64_t damageOfASoldier = 20;
constexpr int32_t attacksOnTheBaron = 5;

// An id that isn't among the rules' camps ends the command with an error, so callers read the
// result without a test.
const DevValue& KindOf(DevPlayer& player, const DevValue& id) {
    const DevValue* kind = run.RulesOf(player)["camps"].Find("id", id);
    return kind ? *kind : throw DevError("113182");  // "There is none on the map now. Try again later."
}

// Raiders and marshal pass without a look at the count. Against the baron a lord with 4 attacks
// may go once more, one with 5 may not.
bool IsAllowed(DevPlayer& lord, const DevValue& city) {
    return city["t1"].Text() != baron || ActivityState(lord, run.ActivityId)["attacks"].Int() < attacksOnTheBaron;
}

// One time for the whole kind, not for a single camp. It is a reference because LetFall writes the
// time through it.
DevValue& BackAt(DevPlayer& player, const DevValue& id) { return player.Kingdom()["visitors"]["back"][id.Text()]; }

// A camp whose time is over doesn't count, even if its tile is still there, so ShowCamps replaces
// it.
std::vector<DevValue> CampsOf(DevPlayer& player, const DevValue& id) {
    std::vector<DevValue> camps;
    for (const DevValue& tile : std::as_const(player.Kingdom())["tiles"])
        if (EnumTileType{tile["t"].Int()} == EnumTileType::NpcComing && tile["t1"] == id &&
            tile["until"].Long() > player.Now())
            camps.push_back(tile);
    return camps;
}

// Adds just what is missing, so it may be called as often as one likes: with all camps standing it
// changes nothing.
void ShowCamps(DevPlayer& player) {
    constexpr int32_t side = 2, nearest = 6, apart = 4;
    DevWorld world = DevCrossings::HomeWorld(player);
    int32_t distance = nearest;
    for (const DevValue& kind : run.RulesOf(player)["camps"]) {
        const DevValue id = kind["id"];
        // After a fall the whole kind waits: the other raiders stay where they are, but the gap is
        // not filled before this time.
        if (BackAt(player, id).Long() > player.Now()) continue;
        // Begins at the number that stands: with a count of 3 and one camp left, it runs for 1 and
        // 2 and adds two.
        for (auto stand = static_cast<int32_t>(CampsOf(player, id).size()); stand < kind["count"].Int(); ++stand) {
            const DevValue camp{{"t", EnumTileType::NpcComing},
                                {"i", DevHunt::FreePlaceNear(player, side, distance)},
                                {"t1", id},
                                {"l", kind["level"]},
                                {"mchp", kind["life"]},
                                {"mmhp", kind["life"]}};
            world.Put(camp.With(DevHunt::LastingUntil(run.EndOf(player))));
            // Grows across the kinds as well, so the camps of one call are sought at distances 6,
            // 10, 14 and so on. The next call begins at 6 again.
            distance += apart;
        }
    }
}

// The marshal leaves what comes first in his treasure.
DevRewards PrizeOf(DevPlayer& player, const DevValue& kind) {
    // A kind without "rewards" pays a fixed amount of a single item and leaves the pool alone.
    if (!kind.Has("rewards")) return {DevReward::Goods(kind["item"].Int(), kind["items"].Int())};
    DevValue prizes = run.RulesOf(player)["pool"];
    prizes.Truncate(kind["rewards"].Int());
    return FromRecords(prizes);
}

// The best three, each with what he gets for it.
DevValue Tops(DevPlayer& player) {
    constexpr int32_t best = 3;
    DevValue tops = run.Players(player);
    tops.Truncate(best);
    // The player's details take the place of the whole entry, with the reward added; what else the
    // entry held is dropped.
    for (DevValue& place : tops) place = place["user_info"].With({{"reward", place["reward"]}});
    return tops;
}

DevValue TellLevelled(DevPlayer& player, const char* id) {
    const DevValue levels{{"min", 1}, {"max", 30}};  // all players: the client takes higher ones for 30
    DevValue places = DevValue::List(), refresh = DevValue::List();
    for (const DevValue& camp : CampsOf(player, id)) places.Add(levels.With({{"p", camp["i"].Text()}}));
    // The time of return is sent only when no camp of the kind is left. While one still stands,
    // the client gets places and no time.
    if (places.Size() == 0) refresh.Add(levels.With({{"nrt", BackAt(player, id).Long()}}));
    return {{"top", Tops(player)},
            {"npc_value1", 100.0},  // points for a hundred soldiers, and for the fall of a camp
            {"npc_value2", KindOf(player, id)["forItsFall"].Double()},
            {"info", places},
            {"refresh_info", refresh}};
}

DevValue TellVisitors(DevPlayer& player, const SFSObject&) {
    const DevValue& rules = run.RulesOf(player);
    // Comes before the camps are read below, so that the reply has those that are put up just now.
    // Once the run is over, no new ones come.
    if (run.EndOf(player) > player.Now()) ShowCamps(player);
    const std::vector<DevValue> marshals = CampsOf(player, marshal);
    const DevValue& rulesOfMarshal = KindOf(player, marshal);
    const DevValue* camp = marshals.empty() ? nullptr : &marshals[0];
    const int64_t alliance =
        DevRankings::PlaceIn(run.Alliances(player), player["user"]["allianceId"].Text())["score"].Long();
    return {{"npc", TellLevelled(player, raiders)},
            {"npc2", TellLevelled(player, baron)},
            {"npc3",
             {{"reward", rules["pool"]},
              {"p", camp ? (*camp)["i"].Long() : int64_t{1}},  // not 0: nobody would know where he is
              {"rc", rulesOfMarshal["rewards"]},
              {"dr", rulesOfMarshal["armies"]},
              {"rf", rulesOfMarshal["minutes"].Int() * 60},
              {"nrf", camp ? int64_t{0} : BackAt(player, marshal).Long()}}},
            {"target", rules["stages"]},
            {"event", rules["event"]},
            {"score", run.ScoreOf(player)},
            {"allianceScore", alliance},
            {"curPhase", 0},  // counted from 0: the only one
            {"maxPhase", 0},
            {"endTime", static_cast<double>(run.EndOf(player))}};
}

DevValue TellPlaces(DevPlayer& player, const SFSObject&) {
    const DevValue players = run.Players(player), alliances = run.Alliances(player);
    return {{"rank", DevRankings::PlaceIn(players, player.GameUid)["rank"]},
            {"rankReward", players},
            {"alRank", DevRankings::PlaceIn(alliances, player["user"]["allianceId"].Text())["rank"]},
            {"alRankReward", alliances}};
}

// Returns what the winner gets. Another camp comes later.
DevRewards LetFall(DevPlayer& winner, const DevValue& camp) {
    // Looked up before anything changes: an unknown kind throws while the camp still stands and no
    // time is set.
    const DevValue& kind = KindOf(winner, camp["t1"]);
    DevWorld(winner).Remove(camp["i"].Long());
    BackAt(winner, camp["t1"]) = winner.Now() + kind["minutes"].Long() * MinuteMs;
    // Must follow the line above, whose time it reads. If raiders with 30 minutes fall at minute 0
    // and at minute 10, the time moves from 30 to 40: a call at 30 still finds the kind away, and
    // the one at 40 replaces both.
    winner.LaterAt(BackAt(winner, camp["t1"]).Long(), back);
    return PrizeOf(winner, kind);
}

// Counts when the march strikes, not when it sets out, so one that Strike sends home without a
// fight costs nothing. The client is told what is left: 4 after the first.
void CountAttackOnBaron(DevPlayer& lord) {
    DevValue& attacks = ActivityState(lord, run.ActivityId)["attacks"];
    attacks += 1;
    lord.Push("push.npc2.attack.times", {{"t", attacksOnTheBaron - attacks.Int()}});
}

}  // namespace Visitors
}  // namespace

DevValue DevVisitors::Tell(DevPlayer& viewer, const DevValue& city) {
    const DevValue& kind = Visitors::KindOf(viewer, city["t1"]);
    const int64_t healthLost = city["mmhp"].Long() - city["mchp"].Long();
    // The health of one army, at least 1. The inner limit prevents a division by zero when the
    // kind has no armies, the outer one when there is less health than armies.
    const int64_t ofAnArmy = std::max<int64_t>(city["mmhp"].Long() / std::max(kind["armies"].Int(), 1), 1);
    // Losses are rounded down, armies left are rounded up. With 401 of 1000 health and 5 armies of
    // 200, 599 / 20 gives 29 killed, and (401 + 199) / 200 gives 3 armies; at 400 it would be 2.
    return {{"npc",
             {{"power", static_cast<double>(city["mchp"].Long() * 100)},  // only shown: soldiers alone count
              {"armyKill", static_cast<int32_t>(healthLost / Visitors::damageOfASoldier)},
              {"leftarmy", static_cast<int32_t>((city["mchp"].Long() + ofAnArmy - 1) / ofAnArmy)},
              {"reward", {{"id", kind["item"].Text()}, {"v", kind["items"]}}}}}};
}

// Refuses by throwing. The run is tested first, so that outside of it the lord gets this error
// before his attacks are looked at.
void DevVisitors::Check(DevPlayer& lord, const DevValue& city) {
    if (!IsActivityRunning(lord, Visitors::run.ActivityId)) throw DevError("blog_activity_not_open");
    if (!Visitors::IsAllowed(lord, city)) throw DevError("rts_personal_boss_nocount");
}

void DevVisitors::Strike(DevPlayer& lord, const DevHunt::Team& team, const DevValue& city) {
    using namespace Visitors;
    // When several marches come at once, the last ones may be too late.
    if (!IsActivityRunning(lord, run.ActivityId) || !IsAllowed(lord, city)) return DevHunt::GoHome(lord, team);
    DevWorld world(lord);
    const int64_t soldiers = DevMarches::SoldiersOfAll(team);
    // Health stops at 0, however many soldiers come. 300 soldiers could take 6000; from a camp
    // with 5000 left they take 5000, and the report shows 250 there and 250 fallen.
    const int64_t health = city["mchp"].Long(), healthLeft = std::max<int64_t>(health - soldiers * damageOfASoldier, 0);
    const bool hasFallen = healthLeft == 0;
    DevRewards rewards;
    if (hasFallen)
        rewards = LetFall(lord, city);
    else
        world.Put(city.With({{"mchp", static_cast<int32_t>(healthLeft)}}));
    if (city["t1"].Text() == baron) CountAttackOnBaron(lord);
    // All soldiers who came bring a point, even those beyond what the camp had left to lose.
    run.Earn(lord, soldiers + (hasFallen ? KindOf(lord, city["t1"])["forItsFall"].Long() : 0));
    DevReports::TellVisitor(lord, {.March = *team[0],
                                   .Visitor = city,
                                   .HasWon = hasFallen,
                                   .SoldiersThere = health / damageOfASoldier,
                                   .Fallen = (health - healthLeft) / damageOfASoldier,
                                   .Rewards = rewards});
    lord.Push("push.reward.item", {{"rateReward", lord.Give(rewards)}});
    // Reads the tile after it was changed or removed above, so that the client gets the map as it
    // is after the blow.
    DevHunt::GoHome(lord, team,
                    {{"mchp", static_cast<int32_t>(healthLeft)},
                     {"pointInfo", DevWorld::AsSent(world.TileAt(city["i"].Long())).ToJson()}});
}

void AddVisitorHandlers(DevServer& server) {
    using namespace Visitors;
    server.Handle("npc.coming.new.score", AsIfRunning(run.ActivityId, TellVisitors));
    server.Handle("npc.coming.new.ranking", TellPlaces);
    server.Handle("npc.coming.history.ranking", [](DevPlayer& player, const SFSObject&) -> DevValue {
        return {{"list", run.Past(player, "user_info")}, {"al_list", run.Past(player, "ainfo")}};
    });
    OnActivityLogin(
        server, run.ActivityId,
        [](DevPlayer& player, DevValue& element, DevValue& state) {
            element.Merge({{"act_startTime", element["startTime"]},
                           {"act_endTime", element["endTime"]},
                           {"npc2_left_times", attacksOnTheBaron - state["attacks"].Int()}});
            // This also runs before the event begins, when the client needs the times but no camp
            // may stand yet.
            if (IsActivityRunning(player, run.ActivityId)) ShowCamps(player);
        },
        /*alsoBefore=*/true);
    // The event may have ended between the fall and the return; then nothing is put up.
    server.On(back, [](DevPlayer& player, const DevValue&) {
        if (IsActivityRunning(player, run.ActivityId)) ShowCamps(player);
    });
    run.PayAtItsEnd(server);
}
