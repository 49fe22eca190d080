/*
 * Runs a war in which lords earn points by holding forts, exploring materials and beating lords of
 * other camps. BeginWar, reached by a login or by the client's request, writes the war's record
 * into the first kingdom, plans the end and calls enemies. After that, events lead to Earn, which
 * books points for the ranking and score to be spent on effects and cures. EndWar runs a second
 * before the end, while forts and effects still exist: it mails the rewards, keeps the best names,
 * recalls the troops and empties the field hospital.
 */
#include "devserver/features/activities/battles/FourKingHandlers.h"

#include "config/combat/ArmsTables.h"
#include "config/general/EventTables.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/city/TroopHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevForts.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {
namespace FourKings {

using DevCrossings::KingdomOf;
using enum EnumTileType;

constexpr int32_t warId = 57167;
constexpr int32_t maxMaterials = 4;  // around his city

// What earns score: rows of ScoreConfig.
enum Deed { HourInStronghold = 47201, HourInMine = 47202, Exploration = 47203, Victory = 47204 };

// Asks about the server's own player, whichever lord the caller deals with, since the event isn't
// running for neighbours.
bool IsOn(DevServer& server) { return IsActivityRunning(server.Player(), warId); }
// The rules, the current war and the last winners are kept in this one kingdom, so that lords of
// all kingdoms share them.
DevValue& FirstKingdom(DevServer& server) { return server.Kingdom(server.KingdomIds().front()); }
const DevValue& Rules(DevServer& server) { return std::as_const(FirstKingdom(server))["fourKings"]; }
// Its "start" and "end", and the "points" that lords have earned.
DevValue& WarOf(DevServer& server) { return FirstKingdom(server)["fourKingsWar"]; }
bool IsStronghold(const DevValue& fort) { return DevForts::TypeOf(fort) == FOUR_KINGDOMS_STRONGHOLD_NEW; }
bool IsItsFort(const DevValue& fort) { return IsStronghold(fort) || DevForts::TypeOf(fort) == FOUR_KINGDOMS_MINE_NEW; }
// The camp follows the holder's kingdom, not the map on which the fort stands. 0 means that nobody
// holds it.
int32_t CampOfFort(const DevWorld& world, const DevValue& fort) {
    DevPlayer* holder = DevForts::HolderOf(world, fort);
    return holder ? KingdomOf(*holder) : 0;
}

// ---- score: he can spend his own, while his points count for the ranking ----

// Neighbours, who hardly fight, have invented ones besides.
int64_t PointsOf(DevPlayer& lord) {
    const DevValue& war = std::as_const(WarOf(lord.Server));
    const int64_t invented = Rules(lord.Server)["neighbourPoints"][lord.GameUid].Long();
    // Only the invented part is rounded down to whole tens, 47 to 40, while points from real deeds
    // are added exactly.
    constexpr int64_t step = 10;
    return war["points"][lord.GameUid].Long() +
           EarnedSoFar(lord, {war["start"].Long(), war["end"].Long()}, invented) / step * step;
}

DevValue& ScoreOf(DevPlayer& lord) { return ActivityState(lord, warId)["score"]; }

// Keeps two accounts: the points in the war's record, which spending leaves alone, and the lord's
// own score. After earning 50 and spending 30 he still ranks with 50, but has 20 left.
void Earn(DevPlayer& lord, Deed deed) {
    const int64_t points = ScoreConfig::GetDataById(deed)->Points;
    DevValue& earned = WarOf(lord.Server)["points"][lord.GameUid];
    earned = earned.Long() + points;
    // The points are booked before this, as neighbours count in the rankings too; they just have
    // no score to spend or to be told of.
    if (!IsActivityRunning(lord, warId)) return;  // a neighbour
    DevValue& score = ScoreOf(lord);
    score = score.Long() + points;
    lord.Push("four.kingdom.score.push", {{"score", score}});
}

// Throws before it changes anything, so callers grant what he pays for only after this call. He
// may spend down to exactly 0.
void Spend(DevPlayer& lord, int64_t price) {
    DevValue& score = ScoreOf(lord);
    if (score.Long() < price) throw DevError("161117");  // "Your score isn't enough for that."
    score = score.Long() - price;
}

int64_t PointsOfCamp(DevServer& server, int32_t camp) {
    int64_t points = 0;
    // Goes by KingdomOf rather than KingdomId, so a lord who visits another map still counts for
    // his own camp.
    for (DevPlayer* lord : server.Players())
        if (KingdomOf(*lord) == camp) points += PointsOf(*lord);
    return points;
}

DevValue RankCamps(DevServer& server) {
    DevValue camps = DevValue::List();
    // A camp without points gets a row as well.
    for (int32_t camp : server.KingdomIds())
        camps.Add({{"cainfo", {{"id", camp}, {"score", PointsOfCamp(server, camp)}}}});
    return DevRankings::WithRewards(BestFirst(camps, "cainfo"), Rules(server)["campRanks"]);
}

// ---- effects: each lord buys them for himself, not for his camp ----

DevValue TellEffects(DevPlayer& lord) {
    // The levels are kept by the text of "e_id". An effect that he hasn't bought has level 0.
    const DevValue& levels = std::as_const(ActivityState(lord, warId))["levels"];
    DevValue effects = DevValue::List();
    for (const DevValue& effect : Rules(lord.Server)["effects"])
        effects.Add(effect.With({{"c_level", levels[effect["e_id"].Text()].Int()}}));
    return effects;
}

DevValue Upgrade(DevPlayer& lord, const SFSObject& body) {
    const std::string id = body.GetUtfString("e_id");
    // The rules hold "e_id" as a number while the client sends text, hence the conversion. The
    // level below is kept under the text.
    const DevValue* effect = Rules(lord.Server)["effects"].Find("e_id", DevValue(id).Int());
    if (!effect) throw DevError("server_no_such_thing");
    DevValue& level = ActivityState(lord, warId)["levels"][id];
    const DevValue& steps = (*effect)["buff"];
    const int64_t price = steps.At(level.Int())["need_point"].Long();  // each level has the price of the next
    // The steps start at level 0, so 4 steps allow levels 0 to 3. At level 2 he pays the price in
    // step 2 and reaches 3; at level 3 he is refused before anything is taken.
    if (level.Int() + 1 >= steps.Size()) throw DevError("server_no_such_thing");  // it is at its highest
    // Throws if his score is too low, so the level only rises once it is paid.
    Spend(lord, price);
    level += 1;
    return {{"score", ScoreOf(lord)}, {"buff", TellEffects(lord)}};
}

// ---- data for the client ----

// A kingdom is held by the camp that has more than half of its strongholds, otherwise by its own camp.
int32_t CampOfKingdom(DevServer& server, int32_t kingdom) {
    const DevWorld world(server, kingdom);
    std::map<int32_t, int32_t> held;  // by camp, 0 for the free ones
    int32_t all = 0;
    // Free strongholds count in the total but can't win, so they make a majority harder to reach.
    for (const DevValue& fort : std::as_const(world.Kingdom())["forts"]) {
        if (!IsStronghold(fort)) continue;
        ++held[CampOfFort(world, fort)];
        ++all;
    }
    // At most one camp can have more than half, so the order of the map doesn't matter. With 5
    // strongholds, 3 are enough (6 > 5); with 4, holding 2 is not (4 > 4 fails), and the kingdom
    // stays with its own camp.
    for (const auto& [camp, count] : held)
        if (camp > 0 && 2 * count > all) return camp;
    return kingdom;
}

// Battlefields of other events, which have a "status", have no part in this war.
bool IsOnBattlefield(DevPlayer& lord) { return std::as_const(GroundOf(lord)).Has("status"); }
// The map that the client is told about: the one where he is, even as a visitor, but his own
// kingdom's while he is on such a battlefield.
int32_t KingdomWithHim(DevPlayer& lord) { return IsOnBattlefield(lord) ? KingdomOf(lord) : lord.KingdomId(); }

DevValue TellMatrix(DevPlayer& lord, const SFSObject&) {
    DevValue places = DevValue::List();
    for (const DevValue& place : Rules(lord.Server)["places"]) {
        const int32_t kingdom = place["sid"].Int();
        const DevValue& forts = std::as_const(lord.Server.Kingdom(kingdom))["forts"];
        // The first stronghold in the kingdom's list gives the point to go to, so each kingdom in
        // "places" has to have one.
        const auto target = std::ranges::find_if(forts, IsStronghold);
        places.Add(
            place.With({{"kingdom", CampOfKingdom(lord.Server, kingdom)}, {"pointId", DevForts::PointOf(*target)}}));
    }
    return {{"kingdom", KingdomOf(lord)},
            {"c_sid", KingdomWithHim(lord)},
            {"matrix", places},
            {"effect", TellEffects(lord)}};
}

DevValue TellBuildings(DevPlayer& lord, const SFSObject&) {
    const DevWorld world(lord.Server, KingdomWithHim(lord));
    // Both lists are made beforehand, so the client gets them even when they are empty.
    DevValue reply{{"moat", DevValue::List()}, {"mine", DevValue::List()}};
    for (const DevValue& fort : std::as_const(world.Kingdom())["forts"])
        if (IsItsFort(fort))
            reply[IsStronghold(fort) ? "moat" : "mine"].Add(
                {{"pointId", DevForts::PointOf(fort)}, {"kingdom", CampOfFort(world, fort)}});
    return reply;
}

DevValue TellBuilding(DevPlayer& lord, const SFSObject& body) {
    // Only its own kingdoms, or each forged number would make one.
    const DevValue& place = Rules(lord.Server)["places"].Get("sid", body.EnsureGetInt("serverId"));
    const DevWorld world(lord.Server, place["sid"].Int());
    const DevValue* fort = DevForts::At(world, body.EnsureGetLong("index"));
    if (!fort) throw DevError("blog_activity_not_open");
    // The reply tells what one full hour in this fort earns, with the same deed that OnHour books.
    const Deed deed = IsStronghold(*fort) ? HourInStronghold : HourInMine;
    DevValue reply{{"score", ScoreConfig::GetDataById(deed)->Points}};
    // A free fort is told with its score alone. "hour" counts full hours only: 2 hours and 50
    // minutes give 2.
    if (DevPlayer* holder = DevForts::HolderOf(world, *fort)) {
        const DevValue keys = DevWorld::OwnerKeys(*holder);
        reply.Merge((*holder)["user"].Only({"name", "pic", "picVer"}))
            .Merge({{"uid", holder->GameUid},
                    {"pid", (*holder)["world"]["point"]},
                    {"allianceName", keys["afn"]},
                    {"allianceIcon", keys["aic"]},
                    {"hour", static_cast<int32_t>((lord.Now() - (*fort)["since"].Long()) / HourMs)}});
    }
    return reply;
}

// MailRankRewards uses this reply too, so the mails go by the same ranks that the client shows.
DevValue TellRanks(DevPlayer& lord, const SFSObject&) {
    const DevValue camps = RankCamps(lord.Server),
                   players = DevRankings::WithRewards(RankingOf(lord.Server.Players(), PointsOf),
                                                      Rules(lord.Server)["ranks"]);
    DevValue reply{{"campRankReward", camps}, {"totalRankReward", players}, {"p", PointsOf(lord)}};
    // Picks his own camp's rank and score out of the list, so that the client needn't search for
    // them.
    for (const DevValue& camp : camps)
        if (camp["cainfo"]["id"].Int() == KingdomOf(lord))
            reply.Merge({{"cr", camp["rank"]}, {"cp", camp["cainfo"]["score"]}});
    return reply;
}

DevValue TellLastWar(DevPlayer& lord, const SFSObject&) {
    DevValue best = DevValue::List();
    const DevValue& kept = std::as_const(FirstKingdom(lord.Server))["fourKingsBest"];
    // Until a first war has ended there is nothing kept, and the names come from the rules. A uid
    // that belongs to no player is left out.
    for (const DevValue& uid : kept.IsNone() ? Rules(lord.Server)["lastBest"] : kept)
        if (DevPlayer* each = lord.Server.FindPlayer(uid.Text()))
            best.Add((*each)["user"]
                         .Only({"name", "pic", "picVer", "abbr"})
                         .With({{"uid", each->GameUid}, {"sid", KingdomOf(*each)}}));
    return {{"history_rank", best}};
}

DevValue TellState(DevPlayer& lord) {
    return {{"camp", KingdomOf(lord)},
            {"score", ActivityState(lord, warId)["score"]},
            {"effect", TellEffects(lord)},
            {"hospital", Rules(lord.Server)["cures"]}};
}

// ---- its stages ----

// Shows players who look at a map that the strongholds have come, or are gone.
void ShowForts(DevServer& server) {
    for (int32_t kingdom : server.KingdomIds()) {
        DevWorld world(server, kingdom);
        for (const DevValue& fort : std::as_const(world.Kingdom())["forts"])
            if (IsItsFort(fort)) world.PushTile(DevForts::PointOf(fort));
    }
}

// From each other kingdom a player comes to his, and takes a stronghold. At least one stays free.
void CallEnemies(DevPlayer& player, int64_t end) {
    constexpr double secondsToAttack = 30;
    constexpr int32_t besideIt = 4;
    const DevWorld world(player.Server, KingdomOf(player));
    std::vector<RapidVector2Int> strongholds;
    // Looks at the map of his own kingdom, even if he is visiting another one when the war begins.
    for (const DevValue& fort : std::as_const(world.Kingdom())["forts"])
        if (IsStronghold(fort)) strongholds.push_back(DevForts::PlaceOf(fort));
    for (int32_t kingdom : player.Server.KingdomIds()) {
        std::vector<DevPlayer*> lords = player.Server.Players(kingdom);
        // Only neighbours who are able to cross are candidates, and the first of them is sent.
        std::erase_if(lords, [](DevPlayer* lord) { return !lord->IsNeighbour() || !DevCrossings::CanCross(*lord); });
        // His own kingdom sends nobody. Fewer than 2 strongholds left also end it, which keeps the
        // last one free: with 3 strongholds, at most 2 enemies come.
        if (kingdom == KingdomOf(player) || lords.empty() || strongholds.size() < 2) continue;
        const RapidVector2Int place = strongholds.back();
        strongholds.pop_back();
        DevPlayer& enemy = *lords.front();
        // The enemy's city needs a place of its own near the stronghold. His visit lasts until the
        // end of the war.
        DevCrossings::Cross(
            enemy, {.Kingdom = KingdomOf(player),
                    .Until = end,
                    .Point = world.FreeNear({place.x + besideIt, place.y}, WorldMapSpec::MAIN_CITY_TILE_SIZE)});
        // The attack is an event for later, so he has already crossed when it starts.
        enemy.Later(secondsToAttack, "march.attack", {{"point", DevWorld::PointOf(place)}});
    }
}

// Begins each war once. Materials that he has explored since are replaced each time.
void BeginWar(DevPlayer& player, const DevValue& element) {
    // There is one record for the whole server, so only the player begins a war.
    if (player.IsNeighbour()) return;
    const int64_t start = element["startTime"].Long(), end = element["endTime"].Long();
    DevValue& war = WarOf(player.Server);
    // The start time tells the wars apart. Another login during the same war skips this block; a
    // new start replaces the whole record, and with it the points of all lords.
    if (war["start"].Long() != start) {
        // He may have earned some score in its first moments.
        war = DevValue{{"start", start}, {"end", end}, {"points", {{player.GameUid, ScoreOf(player).Long()}}}};
        // A second before the end: what he has bought still heals his wounded then.
        player.LaterAt(end - 1000, "four.kings.over");
        CallEnemies(player, end);
        ShowForts(player.Server);
    }
    // Stands outside the block above, so it runs at each login and request during the war.
    DevHunt::Scatter(player, {{"t", FOUR_KINGDOMS_MATERIAL}}, maxMaterials, end, /*isForRaids=*/true);
}

// The list of deeds is sent even before the war, as the handler is registered with alsoBefore. His
// state and the start of the war need the event to be running.
void OnLogin(DevPlayer& player, DevValue& element, DevValue&) {
    element["score_config"] = DevValue::List();
    for (Deed deed : {HourInStronghold, HourInMine, Exploration, Victory})
        element["score_config"].Add(std::to_string(deed));
    if (!IsActivityRunning(player, warId)) return;
    element.Merge(TellState(player));
    BeginWar(player, element);
}

// The client asks for this when the war begins while the player is logged in.
DevValue TellBeginning(DevPlayer& player, const SFSObject&) {
    // A login and this request may both happen in one war. BeginWar compares the start time, so
    // the second call starts nothing anew.
    BeginWar(player, RunningActivity(player, warId));
    return TellState(player).With({{"hospital_virtual", player["hospital_virtual"]}});
}

// Counted from when he took it, so that he earns as much while he is away.
void AwaitHour(DevPlayer& lord, const DevValue& stay) {
    // The time is worked out from when he took the fort, not from now, so delays don't add up.
    // Taken at 10:00, its third hour is due at 13:00.
    lord.LaterAt(stay["since"].Long() + stay["hour"].Long() * HourMs, "four.kings.hour", stay);
}

void OnFortChanged(DevPlayer& lord, const DevValue& data) {
    const DevWorld world(lord);
    const DevValue* fort = DevForts::At(world, data["point"].Long());
    // The event reaches lords who don't hold the fort as well; only its holder starts a count.
    if (fort && IsItsFort(*fort) && DevForts::HolderOf(world, *fort) == &lord)
        AwaitHour(lord, {{"point", data["point"]}, {"since", (*fort)["since"]}, {"hour", 1}});
}

void OnHour(DevPlayer& lord, const DevValue& data) {
    const DevWorld world(lord);
    const DevValue* fort = DevForts::At(world, data["point"].Long());
    // An hour that was planned can't be called off, so it is checked when it comes. "since" tells
    // this stay from a later one: if he lost the fort and took it again, the old count stops here
    // and only the new one goes on, so no hour is paid twice.
    if (!fort || DevForts::HolderOf(world, *fort) != &lord || (*fort)["since"] != data["since"]) return;
    Earn(lord, IsStronghold(*fort) ? HourInStronghold : HourInMine);
    // Each hour plans the next, so the count ends by itself once the check above fails.
    AwaitHour(lord, data.With({{"hour", data["hour"].Int() + 1}}));
}

void OnFought(DevPlayer& lord, const DevValue& fight) {
    // Some fights have no "enemy"; those earn nothing, and neither does a victory over a lord of
    // his own camp.
    DevPlayer* enemy = fight.Has("enemy") ? lord.Server.FindPlayer(fight["enemy"].Text()) : nullptr;
    if (fight["won"].Bool() && enemy && DevFourKings::AreEnemies(lord, *enemy)) Earn(lord, Victory);
}

// ---- its end ----

void SendHomeFrom(const DevWorld& world, const DevValue& fort) {
    // Goes through the marches of all lords on this map, whoever holds the fort. Those already on
    // their way back are left alone.
    for (DevValue& march : world.Kingdom()["marches"])
        if (march["dp"].Long() == DevForts::PointOf(fort) && DevMarches::StateOf(march) != EnumMarchState::StateReturn)
            DevMarches::Recall(DevMarches::LordOf(world.Server(), march), march);
}

void SendHome(DevServer& server) {
    for (int32_t kingdom : server.KingdomIds()) {
        const DevWorld world(server, kingdom);
        for (const DevValue& fort : world.Kingdom()["forts"])
            if (IsItsFort(fort)) SendHomeFrom(world, fort);
    }
}

// Some of the wounded in the field hospital recover by themselves. The others are moved to the hospital at home, where
// a cure that he has begun goes on.
void CloseFieldHospital(DevPlayer& lord) {
    // The effect is a percentage, so 20 becomes 0.2. EffectOn gives 0 when the event isn't running
    // for him.
    const double healed = DevFourKings::EffectOn(lord, GameEffect::VIRTUAL_HOSPTIAL_AUTOCURE_REDUCE) / 100;
    for (DevValue& ward : lord["hospital_virtual"]) {
        const int32_t waiting = ward["dead"].Int(), beingCured = ward["heal"].Int();
        // Rounded down: of 7 waiting at 20 percent, 1.4 becomes 1 who returns to the troops, and 6
        // move to the hospital at home.
        const auto well = static_cast<int32_t>(waiting * healed);
        AddTroops(lord, ward["id"].Int(), well);
        DevValue& beds = lord["hospital"].Ensure("id", ward["id"]);
        beds["dead"] += waiting - well;
        // Those being cured are added to the ones at home, and all share the finish time of the
        // field hospital. Without such a cure the time at home must stay, or it would be replaced
        // by 0.
        if (beingCured > 0) beds.Merge({{"heal", beds["heal"].Int() + beingCured}, {"finish", ward["finish"]}});
        // Emptied at once, so that closing again moves nobody a second time.
        ward.Merge({{"dead", 0}, {"heal", 0}, {"finish", int64_t{0}}});
    }
    for (bool isVirtual : {false, true})
        lord.Push("hospital.receive",
                  {{"hospital", lord[isVirtual ? "hospital_virtual" : "hospital"]}, {"virtual", isVirtual}});
}

void MailRankRewards(DevPlayer& lord) {
    const DevValue ranks = TellRanks(lord, {});
    const auto send = [&](const DevValue& row, const char* text) {
        // Ranks without a reward get no mail. The inner brackets are needed: they make a string
        // first, as two plain character pointers can't be added. Rank 3 gives "event_rank_mail|3".
        if (row.Has("reward")) MailRewards(lord, ActivityName(warId), text + ("|" + row["rank"].Text()), row["reward"]);
    };
    for (const DevValue& row : ranks["totalRankReward"])
        if (row["user_info"]["uid"].Text() == lord.GameUid) send(row, "event_rank_mail");
    // The reward of his camp goes to him only if he has points himself.
    for (const DevValue& row : ranks["campRankReward"])
        if (row["cainfo"]["id"].Int() == KingdomOf(lord) && PointsOf(lord) > 0) send(row, "event_rank_mail_kingdom");
}

void KeepTheBest(DevServer& server) {
    constexpr int32_t shownPlayers = 3;
    DevValue best = DevValue::List();
    // Takes the uids from the full ranking, best first, before it is cut to three. Names and
    // pictures are looked up when they are asked for, so later changes show.
    for (const DevValue& row : RankingOf(server.Players(), PointsOf)) best.Add(row["user_info"]["uid"]);
    best.Truncate(shownPlayers);
    FirstKingdom(server)["fourKingsBest"] = best;
}

void EndWar(DevPlayer& player, const DevValue&) {
    // Rewards and best names both come from the points in the war's record, which stays until the
    // next war replaces it.
    MailRankRewards(player);
    KeepTheBest(player.Server);
    SendHome(player.Server);
    // Without this, EffectOn could find the event over and give 0, and none of his wounded would
    // recover by themselves.
    AsIfRunning(player, warId, [&] {  // he may only come back after its end
        CloseFieldHospital(player);
    });
}

}  // namespace FourKings
}  // namespace

// ---- queries by other features ----

int32_t DevFourKings::CampOf(DevPlayer& lord) {
    // Without a war each lord has camp 0, so AreEnemies finds no two of them different.
    const bool takesPart = FourKings::IsOn(lord.Server) && !FourKings::IsOnBattlefield(lord);
    return takesPart ? FourKings::KingdomOf(lord) : 0;
}
bool DevFourKings::AreEnemies(DevPlayer& one, DevPlayer& other) { return CampOf(one) != CampOf(other); }

int64_t DevFourKings::EndOfVisit(DevServer& server) {
    return FourKings::IsOn(server) ? RunningActivity(server.Player(), FourKings::warId)["endTime"].Long() : 0;
}

// Gives the "ev" of the step at his current level. Level 0 has a step too, so its value counts
// even before he has bought anything. An effect that the rules don't list gives 0.
double DevFourKings::EffectOn(DevPlayer& lord, GameEffect effect) {
    if (!IsActivityRunning(lord, FourKings::warId)) return 0;
    const DevValue effects = FourKings::TellEffects(lord);
    const DevValue* bought = effects.Find("e_id", static_cast<int32_t>(effect));
    return bought ? (*bought)["buff"].At((*bought)["c_level"].Int())["ev"].Double() : 0;
}

void DevFourKings::PayForCure(DevPlayer& lord, const DevValue& troops) {
    // The whole price is added up first and paid once, so an unknown kind stops the cure before
    // any score is taken. 10 troops at 3 and 5 at 8 cost 30 + 40 = 70.
    int64_t price = 0;
    for (const DevValue& kind : troops) {
        const auto arms = ArmsConfig::GetDataById(kind["id"].Int());
        // Troops that the tables don't know are looked up as level 0.
        const DevValue* each = FourKings::Rules(lord.Server)["cures"].Find("level", arms ? arms->Level : 0);
        if (!each) throw DevError("server_hospital_price");
        price += (*each)["need_point"].Long() * kind["count"].Long();
    }
    FourKings::Spend(lord, price);
    // Spend itself tells the client nothing, so the new score is sent from here.
    lord.Push("four.kingdom.score.push", {{"score", FourKings::ScoreOf(lord)}});
}

DevValue DevFourKings::TellMaterials(DevPlayer&, const DevValue&) { return DevValue::Object(); }

void DevFourKings::Explore(DevPlayer& lord, const DevHunt::Team& team, const DevValue& materials) {
    // What he finds depends on the place of the materials, not on chance: index 1234 with 5 finds
    // gives 1234 % 5 = 4, the last one.
    const DevValue& finds = FourKings::Rules(lord.Server)["materials"];
    MailRewards(lord, "four_kings_materials", "four_kings_materials_text",
                finds.At(static_cast<int32_t>(materials["i"].Long() % finds.Size())));
    FourKings::Earn(lord, FourKings::Exploration);
    DevWorld(lord).Remove(materials["i"].Long());
    DevHunt::GoHome(lord, team);
}

// Times are kept in milliseconds. The end of a fight is divided by 1000 before it is narrowed to
// 32 bits, which milliseconds of today's dates wouldn't fit.
DevValue DevFourKings::TellFort(const DevWorld& world, const DevValue& fort) {
    if (!FourKings::IsOn(world.Server())) return {};
    const bool isHeld = fort.Has("holder");
    // The client reads the first time in seconds, the second in milliseconds.
    return {{"end_time", DevForts::IsFoughtFor(world, fort) ? static_cast<int32_t>(fort["fightEnd"].Long() / 1000) : 0},
            {"arrival_time", isHeld ? fort["since"].Long() : 0},
            {"4k_camp", FourKings::CampOfFort(world, fort)}};
}

// He can only guard a stronghold of his own camp, together with his allies; and a mine takes no helpers.
bool DevFourKings::MayEnterFort(DevPlayer& lord, const DevValue& fort) {
    DevPlayer* holder = DevForts::HolderOf(DevWorld(lord), fort);
    // A free fort, or one that he holds already, is open to him.
    if (!holder || holder == &lord) return true;
    if (DevMarches::AreAllies(lord, *holder)) return FourKings::IsStronghold(fort);
    // This leaves lords of his camp who aren't his allies, who are kept out, and those of other
    // camps, who may attack. Without a war nobody is an enemy, so it refuses.
    return AreEnemies(lord, *holder);
}

void AddFourKingHandlers(DevServer& server) {
    using namespace FourKings;
    server.Handle("four.kingdoms.login.info", TellBeginning);
    server.Handle("four.kingdoms.matrix", TellMatrix);
    server.Handle("four.kingdoms.buff.upgrade", Upgrade);
    server.Handle("four.kingdoms.all.build", TellBuildings);
    server.Handle("four.kingdoms.moat.info", TellBuilding);
    server.Handle("four.kingdoms.rank.info", TellRanks);
    server.Handle("four.kingdoms.history.rank.info", TellLastWar);

    OnActivityLogin(server, warId, OnLogin, /*alsoBefore=*/true);
    server.On("fort.changed", OnFortChanged);
    server.On("four.kings.hour", OnHour);
    server.On("march.fought", OnFought);
    server.On("four.kings.over", EndWar);
    // EndWar comes a second too early to show the maps without forts, so they are sent again once
    // the event is really over.
    server.On("activity.over", [](DevPlayer& player, const DevValue& event) {
        if (event["id"].Int() == warId) ShowForts(player.Server);
    });
}
