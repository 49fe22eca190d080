// The war of single players, and its tasks. During its hours the player waits until neighbours have joined him; then
// each has a city on a battlefield. Players drop out one by one: he does when his city is beaten, or when he leaves.
// Explorers search the field and bring what they find.

#include "devserver/features/activities/battles/SinglePVPHandlers.h"

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevMarches.h"

namespace {
namespace Royale {

using namespace DevMarches;

constexpr int32_t royaleId = 57182, royaleQuestsId = 57183, royaleFieldId = 9005;
constexpr const char* teamCommand = "battle.royale.set.troop";  // his team is kept under its name
constexpr int32_t ownSide = 1;                                  // of whoever begins the match; the others count on

const DevValue& Rules(DevServer& server) { return std::as_const(server.Kingdom(royaleFieldId))["royale"]; }
bool IsThere(const DevPlayer& lord) { return lord.KingdomId() == royaleFieldId; }
int32_t CountLeft(DevServer& server) { return static_cast<int32_t>(LordsOn(server, royaleFieldId).size()); }

// ---- the page ----

// The present opening hours, or else the next ones, and the three after them, as far as the event lasts.
DevValue Hours(DevPlayer& player) {
    constexpr int32_t maxHours = 4;
    const DevValue& rules = Rules(player.Server);
    const DevValue* element = FindActivity(player, royaleId);
    if (!element) throw DevError("blog_activity_not_open");
    const int64_t openMs = rules["openHours"].Long() * HourMs, periodMs = openMs + rules["restHours"].Long() * HourMs;
    int64_t start = (*element)["startTime"].Long();
    const int64_t end = (*element)["endTime"].Long();
    while (start + openMs <= player.Now()) start += periodMs;
    DevValue hours = DevValue::List();
    for (; start < end && hours.Size() < maxHours; start += periodMs)
        hours.Add(std::to_string(start) + "#" + std::to_string(std::min(start + openMs, end)));
    return hours;
}

DevValue TellPanel(DevPlayer& player, const SFSObject&) {
    const DevValue& rules = Rules(player.Server);
    DevValue& state = ActivityState(player, royaleId);
    DevValue reply{{"time_interval", Hours(player)},    {"week_point", state["earned"].Long()},
                   {"max_score", rules["most"].Long()}, {"match_num", rules["players"]},
                   {"item_id", rules["coin"]},          {"rank_reward", rules["ranks"]}};
    if (std::as_const(player.Kept)["teams"].Has(teamCommand)) reply["troops"] = EventTeam(player, teamCommand);
    return reply;
}

// An offer costs "n_c" coins, and was bought "b_c" of "l_c" times.
DevValue TellShop(DevPlayer& player, const SFSObject&) {
    const DevValue& rules = Rules(player.Server);
    const DevValue& bought = std::as_const(ActivityState(player, royaleId))["bought"];
    DevValue goods = DevValue::List();
    for (const DevValue& offer : rules["shop"]) goods.Add(offer.With({{"b_c", bought[offer["id"].Text()].Int()}}));
    return {{"item_id", rules["coin"]}, {"c_s", goods}};
}

DevValue Exchange(DevPlayer& player, const SFSObject& body) {
    const DevValue& rules = Rules(player.Server);
    const DevValue* offer = rules["shop"].Find("id", body.EnsureGetUtfString("id"));
    const int32_t count = body.EnsureGetInt("num"), coin = rules["coin"].Int();
    if (!offer || count < 1) throw DevError("server_no_such_thing");
    DevValue& bought = ActivityState(player, royaleId)["bought"][(*offer)["id"].Text()];
    if (const int32_t limit = (*offer)["l_c"].Int(); limit > 0 && count > limit - bought.Int())
        throw DevError("store_sold_out");
    player.Take({DevReward::Goods(coin, (*offer)["n_c"].Long() * count)});
    bought += count;
    const DevRewards rewards = Multiplied(FromRecords(DevValue::List({(*offer)["r"]})), count);
    return {{"rwd", player.Give(rewards)}, {"item", player.ItemLeft(coin)}};
}

// ---- waiting for others ----

void AwaitNext(DevPlayer& player) {
    constexpr double secondsToNext = 3;
    DevValue& timer = ActivityState(player, royaleId)["next"];
    player.CancelLater(timer.Text());  // he may have waited already, and have given up only just now
    timer = player.Later(secondsToNext, "royale.joins");
}

DevValue Queue(DevPlayer& player, const SFSObject&) {
    if (!std::as_const(player.Kept)["teams"].Has(teamCommand)) throw DevError("tsbg10");  // "Choose your team first."
    ActivityState(player, royaleId)["waiting"] = 1;
    AwaitNext(player);
    return {{"n", 1}, {"time", player.Now()}};
}

void OnJoined(DevPlayer& player, const DevValue&) {
    if (!IsActivityRunning(player, royaleId)) return;
    DevValue &state = ActivityState(player, royaleId), &waiting = state["waiting"];
    if (waiting.Int() == 0) return;  // he has given up
    waiting += 1;
    player.Push("push.battle.royale.match.num", {{"num", waiting}});
    if (waiting.Int() < Rules(player.Server)["players"].Int()) return AwaitNext(player);
    state["matched"] = player.Now();
    waiting = 0;
    player.Push("push.battle.royale.match", {{"sid", royaleFieldId}});
}

DevValue StopWaiting(DevPlayer& player, const SFSObject&) {
    ActivityState(player, royaleId)["waiting"] = 0;
    return DevValue::Object();
}

// ---- the battlefield ----

DevValue TellField(DevPlayer& lord) {
    const DevValue& field = std::as_const(lord.Server.Kingdom(royaleFieldId));
    return {{"et", field["match"]["end"]},
            {"n", CountLeft(lord.Server)},
            {"m_n", field["match"]["players"]},
            {"m_s", DevWorld(lord.Server, royaleFieldId).LastTile()}};
}

void TellAll(DevServer& server) {
    for (DevPlayer* lord : LordsOn(server, royaleFieldId)) lord->Push("battle.royale.remove.uid", TellField(*lord));
}

// His rank, which determines his reward, is the number of players left when he drops out.
void Reward(DevPlayer& lord, int32_t rank) {
    constexpr int32_t best = 3;
    const DevValue& rules = Rules(lord.Server);
    if (lord.IsNeighbour() || !IsActivityRunning(lord, royaleId)) return;
    lord.Raise("deed", {{"kind", "royale"}, {"count", 1}});
    if (rank <= best) lord.Raise("deed", {{"kind", "royaleTop"}, {"count", 1}});
    DevValue& earned = ActivityState(lord, royaleId)["earned"];
    for (const DevValue& row : rules["ranks"]) {
        if (rank < row["rank1"].Int() || rank > row["rank2"].Int()) continue;
        const int64_t points = std::min(row["add_point"].Long(), rules["most"].Long() - earned.Long());
        earned = earned.Long() + points;
        DevRewards rewards = FromRecords(row["reward"]);
        if (points > 0) rewards.insert(rewards.begin(), DevReward::Goods(rules["coin"].Int(), points));
        MailRewards(lord, "activity_name_182",  // "Lone Wolves"
                    "single_pvp_result|" + std::to_string(rank), AsRecords(rewards));
    }
}

// Explorers stay behind.
DevValue Leave(DevPlayer& lord) {
    DevWorld(lord).Marches().RemoveIf([&](const DevValue& march) {
        return march["ouid"].Text() == lord.GameUid && MethodOf(march) == EnumMarchMethodType::MethodSinglePVP;
    });
    return DevCrossings::GoHome(lord);
}

// Each plays for himself: all have sides of their own.
void BringOpponents(DevPlayer& player, int32_t players, int64_t end) {
    int32_t side = ownSide;
    for (DevPlayer* other : player.Server.Players()) {
        if (side == players) break;
        if (!other->IsNeighbour() || !DevCrossings::CanCross(*other) || AreAllies(player, *other)) continue;
        ++side;
        DevCrossings::Cross(*other, {.Kingdom = royaleFieldId, .Until = end, .Side = side});
    }
}

DevValue CrossField(DevPlayer& player, const SFSObject&) {
    if (IsThere(player)) return Leave(player);
    const DevValue& rules = Rules(player.Server);
    DevValue& state = ActivityState(player, royaleId);
    if (!state.Has("matched") || player.Now() - state["matched"].Long() > MinuteMs)
        throw DevError("tsbg_17");  // "No match begins at this hour."
    const int64_t end = player.Now() + rules["matchSeconds"].Long() * 1000;
    DevValue& field = player.Server.Kingdom(royaleFieldId);
    field.Remove("tiles");  // what was found in the last match is there again
    field["match"] = {{"end", end}, {"players", rules["players"]}};
    const DevValue address = DevCrossings::Cross(player, {.Kingdom = royaleFieldId, .Until = end, .Side = ownSide});
    state.Remove("matched");
    BringOpponents(player, rules["players"].Int(), end);
    player.Later(rules["fallSeconds"].Double(), "royale.falls", {{"end", end}});
    player["b_r_e"] = DevValue();
    return address;
}

// The neighbours beat each other, too; those whose troops are out can't leave yet. The last one left has won.
void OnFall(DevPlayer& player, const DevValue& match) {
    DevServer& server = player.Server;
    if (!IsThere(player) || std::as_const(server.Kingdom(royaleFieldId))["match"]["end"] != match["end"]) return;
    for (DevPlayer* other : LordsOn(server, royaleFieldId))
        if (other != &player && !std::as_const(GroundOf(player))["marches"].Find("ouid", other->GameUid)) {
            Leave(*other);
            break;
        }
    if (CountLeft(server) > 1) {
        player.Later(Rules(server)["fallSeconds"].Double(), "royale.falls", match);
    } else {
        DevCrossings::EndVisit(player, 1);
    }
}

// The match is over for all when he leaves: the next one has other players.
void OnLeft(DevPlayer& lord, const DevValue& field) {
    if (field["kingdom"].Int() != royaleFieldId) return;
    AsIfRunning(lord, royaleId, [&] {  // he may only come back after its end
        Reward(lord, CountLeft(lord.Server) + 1);
    });
    if (!lord.IsNeighbour())
        for (DevPlayer* other : LordsOn(lord.Server, royaleFieldId)) DevCrossings::EndVisit(*other, 0);
    TellAll(lord.Server);
}

// A player whose city was beaten drops out, after the fight has been reported.
void OnFought(DevPlayer& lord, const DevValue& fight) {
    if (!IsThere(lord) || fight["won"].Bool() || fight["point"] != lord["world"]["point"]) return;
    DevCrossings::EndVisit(lord, 2);
}

// ---- the tasks ----

DevValue TellQuests(DevPlayer& player) {
    DevValue quests = DevValue::List();
    for (const DevValue& task : DevTasks::Of(player, royaleQuestsId))
        quests.Add({{"failed_id", task["group"]},
                    {"id", task["id"].Text()},
                    {"desc", task["desc"]},
                    {"param", task["param"]},
                    {"execution", task["goal"].Int()},
                    {"progress", task["num"]},
                    {"status", task["state"]},
                    {"rwd", task["reward"]}});
    return {{"failed_info", quests}};
}

}  // namespace Royale
}  // namespace

void DevSinglePVP::Explore(DevPlayer& lord, DevValue& march) {
    using namespace Royale;
    DevWorld world(lord);
    const DevValue tile = world.TileAt(march["dp"].Long());
    march.Merge({{"sType", EnumMarchState::StateExplore}});
    // His positions by time: the clouds stay open along his way.
    lord["b_r_e"].Merge({{march["st"].Text(), march["sp"]}, {march["et"].Text(), march["dp"]}});
    world.PushMarch("push.world.march", march);
    const DevValue& find = tile["detail"]["rwd"];
    if (find.IsNone()) return;
    lord.Push("push.battle.royale.explore.reward", {{"type", /*items=*/1}, {"ra", lord.Give(FromRecords(find))}});
    lord.Raise("deed", {{"kind", "royaleFind"}, {"count", 1}});
    world.Remove(tile["i"].Long());
}

DevValue DevSinglePVP::Marks(DevPlayer& viewer) {
    using namespace Royale;
    DevValue rivals = DevValue::List({}, SFSType::LongArray);
    if (IsThere(viewer))
        for (DevPlayer* lord : LordsOn(viewer.Server, royaleFieldId))
            if (lord != &viewer) rivals.Add((*lord)["world"]["point"].Long());
    return {{"e_p_id", rivals}};
}

void AddSinglePVPHandlers(DevServer& server) {
    using namespace Royale;
    server.Handle("battle.royale.get.panel", TellPanel);
    server.Handle("battle.royale.store.panel", TellShop);
    server.Handle("battle.royale.exchange.reward", Exchange);
    server.Handle("battle.royale.roll.request", Queue);
    server.Handle("battle.royale.access", CrossField);
    server.Handle("battle.royale.cancel.roll.request", StopWaiting);
    server.Handle("theme.info", [](DevPlayer& player, const SFSObject&) { return TellQuests(player); });
    server.Handle("theme.draw", [](DevPlayer& player, const SFSObject& body) {
        const DevValue rewards = DevTasks::Claim(player, royaleQuestsId, body.EnsureGetUtfString("id"));
        return DevValue{{"reward", rewards}};
    });
    KeepBulb(server, royaleQuestsId, [](DevPlayer& player) { return DevTasks::HasReward(player, royaleQuestsId); });
    server.On("login", [](DevPlayer& player, const DevValue&) {
        player["battle_royal"] = IsThere(player) ? TellField(player) : DevValue();
        if (!IsThere(player)) player["b_r_e"] = DevValue();
    });
    // A login closes his window that waits for the match, and nothing else hears of it.
    OnActivityLogin(server, royaleId, [](DevPlayer&, DevValue&, DevValue& state) { state["waiting"] = 0; });
    server.On("royale.joins", OnJoined);
    server.On("royale.falls", OnFall);
    server.On("march.fought", OnFought);
    server.On("field.left", OnLeft);
}
