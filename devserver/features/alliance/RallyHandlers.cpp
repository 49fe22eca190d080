// Rallies, the alliance's list of wars, and the warnings of those who are attacked. The neighbours take part by
// themselves: they join a rally of their alliance, and strike back when the player has attacked their city. Events send
// them with "march.attack", too.

#include <ranges>

#include "alliance/core/AllianceEventDataProvider.h"
#include "config/types/BuildingType.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/alliance/TerritoryHandlers.h"
#include "devserver/features/city/BuildingHandlers.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/social/ReportHandlers.h"
#include "devserver/features/worldmap/DevForts.h"
#include "devserver/features/worldmap/DevMarches.h"

namespace {
namespace Rallies {

using namespace DevMarches;
using enum EnumMarchMethodType;

// Only neighbours whose march really set out count towards this. OnRallyCalled goes on to the next
// one when a neighbour can't send troops.
constexpr int32_t maxJoiningNeighbours = 2;

// A rally that has taken its target has et == st.
bool Gathers(const DevValue& march) {
    // While its team gathers, the leader's march already has the state of one that occupies a
    // tile, so the state alone can't tell the two apart. SetOut ends the gathering by changing the
    // state to StateMarch.
    return MethodOf(march) == MethodRally && StateOf(march) == EnumMarchState::StateOccupy &&
           march["et"] != march["st"];
}
// The "team" of a rally is the uuid of its leader's march. The leader's own march therefore isn't
// a member, and neither is a march that has no team at all.
bool IsMember(const DevValue& march) { return march.Has("team") && march["team"] != march["uuid"]; }

// An enemy who has still to arrive.
bool IsThreat(const DevValue& march) {
    // Trade and help for an ally threaten nobody. A member's march is left out because the
    // leader's march stands for the whole team; otherwise one rally would be counted and reported
    // once for each lord in it.
    const EnumMarchMethodType method = MethodOf(march);
    if (method == MethodDeal || method == MethodYuanSolider || IsMember(march)) return false;
    // A rally is a threat from its call on, long before it moves. In any other state, such as on
    // the way home, the march is no threat any more, and WarnTarget then withdraws its warning.
    return Gathers(march) || StateOf(march) == EnumMarchState::StateMarch;
}

// The one test for both ListWars and CountWars, so that the number beside the list agrees with the
// list. A change here changes both.
bool IsWarOf(const DevValue& march, const std::string& alliance) {
    // Without the first check, an empty id would match the marches of lords who have no alliance.
    // Scouts warn their target but are no war. A lone march against something that no lord owns
    // has neither "team" nor "uid", and is no war either.
    return !alliance.empty() && IsThreat(march) && MethodOf(march) != MethodScout &&
           (march.Has("team") || march.Has("uid")) &&
           (march["ai"].Text() == alliance || march["tali"].Text() == alliance);
}

// When the march set out, or when its rally was called.
const DevValue& BegunAt(const DevValue& march) { return march[march.Has("tct") ? "tct" : "st"]; }

// The most soldiers, as the pages of the Embassy (STABLE) and of the Joint Command (SMITHY) say.
int32_t RallySize(DevPlayer& leader) {
    // The two buildings don't add up: the larger "para1" counts, and never less than this. With
    // 30'000 from one and 50'000 from the other the size is 50'000, and the leader's effect is
    // added on top. A leader who has neither building still gets the 20'000.
    int64_t size = 20'000;  // that of their first level
    for (const EnumBuildingType type : {EnumBuildingType::STABLE, EnumBuildingType::SMITHY})
        if (const DevValue* building = StandingBuilding(leader, type))
            size = std::max(size, (*building)["para1"].Long());
    return static_cast<int32_t>(size + static_cast<int64_t>(EffectOn(leader, GameEffect::BATTLE_TROOPS_NUM)));
}

// ---- the list of wars ----

// A lord under the keys of his side: "attackName", "attackAAbbr" and so on, or "targetName".
DevValue KeysOfSide(const std::string& side, DevPlayer& lord) {
    // The client expects the same seven keys for both sides and tells them apart by the prefix, so
    // a key that is added here appears for attacker and target alike.
    const DevValue info = DevWorld::LordDetail(lord), owner = DevWorld::OwnerKeys(lord);
    DevValue keys;
    for (const auto& [key, value] : {std::pair{"Uid", info["uid"]},
                                     {"Name", info["name"]},
                                     {"Pic", info["pic"]},
                                     {"PicVer", info["picVer"]},
                                     {"AName", owner["afn"]},
                                     {"AAbbr", owner["asn"]},
                                     {"AIcon", owner["aic"]}})
        keys[side + key] = value;
    return keys;
}

DevValue Members(DevServer& server, const std::vector<DevValue*>& marches) {
    DevValue members = DevValue::List();
    for (const DevValue* march : marches) {
        // Only a member on his way has a real departure and arrival. For the others both times are
        // the same moment, so no journey is left to show. The leader's march counts as there even
        // after it has set out, as he never had to travel to the team.
        const bool isComing = StateOf(*march) == EnumMarchState::StateMarch && MethodOf(*march) != MethodRally;
        const DevValue& since = BegunAt(*march);
        members.Add(TroopOf(server, *march)
                        .With({{"startTime", isComing ? (*march)["st"] : since},
                               {"arrivalTime", isComing ? (*march)["et"] : since}}));
    }
    return members;
}

// The march must be the leader's, or a lone one. IsWarOf sees to that, as it refuses members; with
// a member's march, the wrong lord would be shown as the attacker.
DevValue WarOf(DevPlayer& viewer, DevWorld& world, const DevValue& march) {
    DevServer& server = viewer.Server;
    DevPlayer& leader = LordOf(server, march);
    // Includes members who are still on their way, so "currSoldiers" counts the places that they
    // have reserved, just as CheckRoomInRally does.
    const std::vector<DevValue*> team = TeamOf(world, march);
    DevValue war = KeysOfSide("attack", leader);
    war.Merge({{"uuid", march["uuid"]},
               {"teamId", march["team"]},
               {"mType", march["mType"]},
               {"mySide", march["ai"] == viewer["user"]["allianceId"] ? 1 : 0},
               {"attackId", march["sp"]},
               {"targetId", march["dp"]},
               {"targetType", march["tType"]},
               {"createTime", BegunAt(march)},
               {"waitTime", march["st"]},
               {"marchTime", march["et"]},
               {"member", Members(server, team)},
               {"currSoldiers", SoldiersOfAll(team)},
               {"maxSoldiers", RallySize(leader)},
               {"captainProb", march["kept"]["bonuses"]}});
    // The client reads the building's name only beside "territoryFight". "true" is for sieges, whose rows look
    // different.
    if (const DevValue* building = DevTerritory::At(viewer, march["dp"].Long()))
        war.Merge({{"territoryFight", "false"}, {"territory", DevTerritory::AsSent(server, *building)}});
    // Only a march against a lord has "uid". For monsters and the like, the kind of target on the
    // tile is all there is to say, and there are no helpers to list.
    if (!march.Has("uid")) return war.With({{"bossId", world.TileAt(march["dp"].Long())["t1"]}});

    DevPlayer& target = server.Player(march["uid"].Text());
    std::vector<DevValue*> helpers;
    // The target's side of the war: allies' marches to the same place, whether they have arrived
    // or not.
    for (DevValue& other : world.Marches())
        if (MethodOf(other) == MethodYuanSolider && other["dp"] == march["dp"] &&
            StateOf(other) != EnumMarchState::StateReturn)  // his own come home from an ally
            helpers.push_back(&other);
    return war.Merge(KeysOfSide("target", target))
        .With({{"targetCityLevel", target.MainLevel()},
               {"reinforce", Members(server, helpers)},
               {"reinfoceCount", SoldiersOfAll(helpers)},
               {"reinforceMax", RoomForAllies(target)}});
}

DevValue ListWars(DevPlayer& player, const SFSObject&) {
    DevWorld world(player);
    DevValue wars = DevValue::List();
    // The marches are those of the viewer's kingdom, so a war of his alliance elsewhere isn't in
    // his list.
    for (const DevValue& march : world.Marches())
        if (IsWarOf(march, player["user"]["allianceId"].Text())) wars.Add(WarOf(player, world, march));
    return {{"list", wars}};
}

void TellAlliance(DevPlayer& lordOfKingdom, const std::string& id) {
    // An empty id is that of a lord without an alliance. An alliance may also have been dissolved
    // while its marches were still out. Nobody is told in either case.
    DevValue* alliance = id.empty() ? nullptr : DevAlliances::Find(lordOfKingdom.Server, id);
    if (!alliance) return;
    for (DevPlayer* member : DevAlliances::Players(lordOfKingdom.Server, *alliance)) {
        // The number is counted anew for each member, on his own ground, as members needn't be in
        // the same kingdom.
        member->Push("push.alliance.num", {{"t", 0}, {"n", CountWars(*member, id)}});  // 0: those of his own alliance
        member->Push("push.alliance.team.ls.refresh", DevValue::Object());
    }
}

// Called whenever a march changes. The target's list "enemy" holds one entry for each threatening
// march, under its uuid, and this adds, replaces or removes that entry.
void WarnTarget(DevServer& server, const DevValue& march) {
    DevPlayer& target = server.Player(march["uid"].Text());
    DevValue& enemies = target["world"]["enemy"];
    if (IsThreat(march)) {
        DevPlayer& attacker = LordOf(server, march);
        DevWorld world(attacker);
        DevValue otherTroops = DevValue::List();
        // The march itself is already the entry, so only the rest of its team goes under "team".
        for (const DevValue* member : TeamOf(world, march))
            if ((*member)["uuid"] != march["uuid"]) otherTroops.Add(TroopOf(server, *member));
        DevValue& enemy = enemies.Ensure("uuid", march["uuid"]);
        // The whole entry is replaced, not merged, so nothing remains of an earlier state, such as
        // the team before a member left. TroopOf sets "uuid" again, by which the entry is found
        // next time.
        enemy = TroopOf(server, march)
                    .With({{"type", march["mType"]},
                           {"teamId", march["team"]},
                           {"xy", march["sp"]},
                           {"defXy", march["dp"]},
                           {"defType", march["tType"]},
                           {"createTime", BegunAt(march)},
                           {"arrivalTime", march["et"]},
                           {"marchTime", march["mt"].Int()},
                           {"team", otherTroops},
                           {"science", DevReports::ResearchOf(attacker)}});
        target.Push("push.enemy.report", enemy);
    } else if (enemies.Find("uuid", march["uuid"])) {
        // Reached when a march that was listed has arrived, turned back or been called off. If it
        // isn't listed, nothing is sent, so further changes on its way home stay silent.
        enemies.RemoveWhere("uuid", march["uuid"]);
        // An arrival time of 0, with nothing but the uuid beside it, is how the client learns that
        // the warning is over.
        target.Push("push.enemy.report", {{"uuid", march["uuid"]}, {"arrivalTime", int64_t{0}}});
    }
}

// The newest first, each as a text.
DevValue ListFights(DevPlayer& player, const SFSObject& body) {
    const DevValue alliance = DevAlliances::Own(player)["uid"];
    const auto isOurs = [&](const DevValue& fight) {
        return fight["att"]["aid"] == alliance || fight["def"]["defAID"] == alliance;
    };
    // Both ends belong to the page: 0 to 9 gives ten fights, 10 to 19 the next ten. A start below
    // 0 is raised to 0, as std::views::drop must not get a negative number, and an end before the
    // start gives an empty page for the same reason.
    const int64_t start = std::max(body.EnsureGetInt("start"), 0), end = body.EnsureGetInt("end");
    DevValue page = DevValue::List();
    // The filter has to come before drop and take: "start" and "end" count the alliance's own
    // fights, not those of the whole kingdom.
    for (const DevValue& fight : player.Kingdom()["bulletin"] | std::views::reverse | std::views::filter(isOurs) |
                                     std::views::drop(start) | std::views::take(std::max<int64_t>(end - start + 1, 0)))
        page.Add(fight.ToJson());
    return {{"result", page}};
}

// Both alliances have the rally in their logs.
void LogRally(DevPlayer& leader, const DevValue& rally) {
    if (!rally.Has("uid")) return;  // its target is no lord's
    DevPlayer& target = leader.Server.Player(rally["uid"].Text());
    DevWorld world(leader);
    // The order of the parameters matters: the target's name, its place, then one entry for each
    // march that goes along.
    std::vector<DevValue> params{target["user"]["name"], rally["dp"]};
    // SetOut calls this when it has put those who go into StateMarch and sent the others home, so
    // the log names only those who really fight.
    for (const DevValue* march : TeamOf(world, rally))
        if (StateOf(*march) == EnumMarchState::StateMarch) params.push_back((*march)["o"]);
    for (DevPlayer* side : {&leader, &target}) DevAlliances::Log(*side, EnumAllianceEvent::BattleTeam, params);
}

// ---- orders ----

DevValue& OwnRally(DevPlayer& player, const SFSObject& body) {
    DevValue& rally = MarchById(player, body.EnsureGetUtfString("teamUid"));
    // Once the rally has set out, it can be neither started early nor called off. A member can't
    // give orders to it either, as the march must be the player's own.
    if (!Gathers(rally) || rally["ouid"].Text() != player.GameUid) throw DevError("server_march_gone");
    return rally;
}

// Serves two commands: a lord sends helpers away from his city, or an officer sends troops away
// from a building of the alliance.
DevValue SendAllyHome(DevPlayer& player, const SFSObject& body) {
    DevValue& march = MarchById(player, body.EnsureGetUtfString("uuid"));
    const DevValue* building = DevTerritory::At(player, march["dp"].Long());
    // The rank is looked up only when the building is held by the player's own alliance; an
    // officer has no say over others' buildings.
    const bool isOfficer = building && DevTerritory::IsHolder(player, *building) &&
                           DevAlliances::Membership(player)["rank"].Int() >= DevAlliances::OfficerRank;
    // The lord of the city needs no rank, but the march must be help from an ally and be meant for
    // his own place. Everything else is refused as if the march didn't exist.
    if (!isOfficer && (!IsForAnAlly(march) || march["dp"] != player["world"]["point"]))
        throw DevError("server_march_gone");
    // The march belongs to another lord, so it is recalled in his name and not in that of the
    // player who gave the order.
    Recall(LordOf(player.Server, march), march);
    return DevValue::Object();
}

// Whether a march is for his alliance, or from it for him.
bool NeedsHisAlliance(DevPlayer& player, const DevValue& march) {
    // Of other lords' marches, only help that is meant for his city concerns him.
    if (march["ouid"].Text() != player.GameUid) return IsForAnAlly(march) && march["dp"] == player["world"]["point"];
    // His own march is concerned if it helps an ally, belongs to a rally, whether as leader or
    // member, goes to a place where an alliance's building stands, or goes to the alliance's boss.
    return IsForAnAlly(march) || march.Has("team") || DevTerritory::At(player, march["dp"].Long()) ||
           march["tType"] == DevValue(EnumTileType::AllianceBigBoss);
}

// After leaving an alliance he no longer gathers, helps or works with its members, nor they with him.
void PartFromAllies(DevPlayer& player, const DevValue&) {
    // A march that is on its way home already is left alone, so that it isn't recalled a second
    // time.
    for (DevValue& march : GroundOf(player)["marches"])
        if (NeedsHisAlliance(player, march) && StateOf(march) != EnumMarchState::StateReturn)
            Recall(LordOf(player.Server, march), march);
}

// ---- daily limits: strong rallies, and rallies that set out early ----

void TellAllowed(DevPlayer& player) {
    // Both counters are sent, whichever has changed.
    player.Push("push.science.assemble.num", player.Data.Only({"assemble_num", "assemble_march_now_num"}));
}

void UseUp(DevPlayer& leader, const char* counter) {
    // Stops at 0, as OnRallyCalled lowers the counter without looking at it first: 3 becomes 2,
    // and 0 remains 0.
    leader[counter] = std::max(leader[counter].Int() - 1, 0);
    TellAllowed(leader);
}

void AllowForTheDay(DevPlayer& player) {
    // The counters are set to these numbers, not raised by them, so what is left of one day isn't
    // carried over to the next.
    constexpr int32_t strongRallies = 3, earlyStarts = 1;
    player.Data.Merge({{"assemble_num", strongRallies}, {"assemble_march_now_num", earlyStarts}});
}

// ---- the neighbours ----

bool MayJoin(DevPlayer& neighbour, DevPlayer& leader) {
    // The addresses are compared so that a neighbour who leads the rally himself doesn't join it.
    return neighbour.IsNeighbour() && &neighbour != &leader && AreAllies(leader, neighbour);
}

void OnRallyCalled(DevPlayer& leader, const DevValue& call) {
    // The event carries only the uuid, and the rally is looked up again, as things may have
    // changed since the call.
    const DevValue* rally = DevWorld(leader).Marches().Find("uuid", call["uuid"]);
    if (!rally) return;  // he has dismissed it already
    // Bonuses are what makes a rally a strong one. It is charged here and not when it is called,
    // so one that is gone by now costs nothing.
    if ((*rally)["kept"]["bonuses"].IsObject()) UseUp(leader, "assemble_num");
    // The point has to be the leader's city, where the team gathers: CheckRoomInRally refuses an
    // order whose point isn't the rally's "sp".
    const DevMarchOrder order{.Point = PointOfCity(leader), .Method = MethodUnion, .Team = call["uuid"].Text()};
    int32_t joined = 0;
    for (DevPlayer* neighbour : LordsOn(leader.Server, leader.KingdomId())) {
        if (joined == maxJoiningNeighbours) return;
        // If the first neighbour has nobody to send but the next two have, those two join and the
        // loop ends.
        if (MayJoin(*neighbour, leader) && SendNeighbour(*neighbour, order)) ++joined;
    }
}

DevValue SetOutEarly(DevPlayer& player, const SFSObject& body) {
    DevValue& rally = OwnRally(player, body);
    // "You can't send this rally off early now."
    if (player["assemble_march_now_num"].Int() < 1) throw DevError("162562");
    // SetOut changes the march itself, and may call it off instead of starting it. Whether the
    // early start is used up can therefore be decided only afterwards, by the state.
    SetOut(player, rally);
    // A rally that was called off, as nobody had come, doesn't count.
    if (StateOf(rally) == EnumMarchState::StateMarch) UseUp(player, "assemble_march_now_num");
    return DevValue::Object();
}

DevValue CallOff(DevPlayer& player, const SFSObject& body) {
    Recall(player, OwnRally(player, body));
    return DevValue::Object();
}

void AttackPoint(DevPlayer& neighbour, const DevValue& target) {
    // The event names a place, not a lord, so whatever stands there when the event comes is
    // attacked.
    const int64_t point = target["point"].Long();
    const EnumTileType type{DevWorld(neighbour).TileAt(point)["t"].Int()};
    if (type != EnumTileType::Empty) SendNeighbour(neighbour, {.Point = point});  // else the city has moved away
}

}  // namespace Rallies
}  // namespace

std::vector<DevValue*> DevMarches::TeamOf(DevWorld& world, const DevValue& march) {
    std::vector<DevValue*> team;  // the leader's march is the oldest
    // The march itself is in the team whatever its state. Others belong to it only until they turn
    // back: of a leader, one who has come and one on his way home, the first two are returned. A
    // march without a team is alone. The pointers lead to the kingdom's own marches, so callers
    // can change them.
    for (DevValue& other : world.Marches())
        if (other["uuid"] == march["uuid"] ||
            (march.Has("team") && other["team"] == march["team"] && StateOf(other) != EnumMarchState::StateReturn))
            team.push_back(&other);
    return team;
}

int32_t DevMarches::CountWars(DevPlayer& lordOfKingdom, const std::string& alliance) {
    return static_cast<int32_t>(std::ranges::count_if(
        GroundOf(lordOfKingdom)["marches"], [&](const DevValue& march) { return Rallies::IsWarOf(march, alliance); }));
}

int32_t DevMarches::RoomForAllies(DevPlayer& host) {
    const DevValue* embassy = StandingBuilding(host, EnumBuildingType::STABLE);
    // Without an Embassy there is no room at all for allies' soldiers.
    return embassy ? (*embassy)["para4"].Int() : 0;
}

// Refuses by throwing, and changes nothing. It has to run before the new march is in the list, or
// that march would count twice and its lord would seem to be in the team already.
void DevMarches::CheckRoomInRally(DevPlayer& lord, const DevMarchOrder& order) {
    DevWorld world(lord);
    const DevValue& rally = MarchById(lord, order.Team);
    const std::vector<DevValue*> team = TeamOf(world, rally);
    // Soldiers on their way to the rally are counted, too. Otherwise several members could set out
    // for the same free places.
    int64_t soldiers = SoldiersOfAll(team);
    for (const auto& [id, count] : order.Soldiers) soldiers += count;
    const bool isOpen = Rallies::Gathers(rally) && rally["sp"].Long() == order.Point;
    // A lord has one march in a rally. After he has turned back he can join again, as TeamOf
    // leaves out those who return.
    const bool isIn =
        std::ranges::any_of(team, [&](const DevValue* march) { return (*march)["ouid"].Text() == lord.GameUid; });
    const bool hasRoomForSoldiers = soldiers <= Rallies::RallySize(LordOf(lord.Server, rally));
    // k2 + 1 marches fit, as the client allows.
    const bool hasRoomForMarch = std::ssize(team) <= lord["dataConfig"]["world_alliancewar"]["k2"].Int();
    // With a "k2" of 4, a team of four marches still takes a fifth, and a team of five is closed.
    // The client gets the same error for each of the reasons.
    if (!isOpen || isIn || !hasRoomForSoldiers || !hasRoomForMarch) throw DevError("server_rally_closed");
}

// Those who have arrived go with the leader; the others go home. If nobody has, a rally against a giant is called off.
void DevMarches::SetOut(DevPlayer& leader, DevValue& rally) {
    DevWorld world(leader);
    const std::vector<DevValue*> team = TeamOf(world, rally);
    // Members whose time has come count as arrived: after a pause the leader's timer may run before theirs.
    for (DevValue* march : team)
        if (StateOf(*march) == EnumMarchState::StateMarch && (*march)["et"].Long() <= leader.Now()) {
            // He is made to arrive here and not by his own timer. Otherwise he would still be on
            // his way in the loop below, and would be sent home although he was in time.
            DevPlayer& member = LordOf(leader.Server, *march);
            DueAt(member, *march, 0);
            Arrive(member, *march);
        }
    const auto isThere = [](const DevValue* march) { return StateOf(*march) == EnumMarchState::StateOccupy; };
    // The leader's own march is counted, so fewer than two means that nobody has come to him.
    const bool isAlone = std::ranges::count_if(team, isThere) < 2;
    // The time to gather ends now, and the march begins: with "mt" at 60'000 it arrives a minute
    // from now. This stands before the check below because a rally that is called off needs the
    // new times, too.
    rally.Merge({{"st", leader.Now()}, {"et", leader.Now() + rally["mt"].Long()}});
    // Only against a giant is company required. Against a lord or a building the leader goes alone
    // if he must.
    if (isAlone && EnumTileType{rally["tType"].Int()} == EnumTileType::LargeMonster) {
        rally["sType"] = EnumMarchState::StateMarch;  // so that it turns back at his gate, and has no way home
        return Recall(leader, rally);
    }
    for (DevValue* march : team) {
        // By now this can only be someone who is late: the leader and those who have arrived are
        // in StateOccupy.
        if (StateOf(*march) == EnumMarchState::StateMarch) {
            Recall(LordOf(leader.Server, *march), *march);
            continue;
        }
        // Each march gets the leader's route and times, so that the team leaves his city and
        // reaches the target together, wherever a member came from. For the leader's own march
        // this changes nothing but the state.
        march->Merge(rally.Only({"mType", "sp", "dp", "tType", "st", "et", "mt"}))["sType"] =
            EnumMarchState::StateMarch;
        world.PushMarch("push.world.march", *march);
    }
    // Only the leader's march gets a due time here; the members go by his.
    DueAt(leader, rally, rally["et"].Long());
    // After the loop, as the warning holds the new arrival time and the log lists the marches that
    // are now under way.
    TellOfWar(leader, rally);
    Rallies::LogRally(leader, rally);
}

void DevMarches::AnnounceRally(DevPlayer& leader, const DevValue& rally) {
    DevValue* alliance = DevAlliances::Of(leader);
    if (!alliance) return;
    const DevWorld world(leader);
    const int64_t point = rally["dp"].Long();
    const DevValue target = world.TileAt(point);
    // Null unless a fort stands there; "index" is then sent as an empty value.
    const DevValue* fort = DevForts::At(world, point);
    const DevValue message{{"uid", leader.GameUid},
                           {"n", rally["o"]},
                           {"aid", rally["ai"]},
                           {"t", target["t"]},
                           {"pid", point},
                           {"on", target["o"]},
                           {"asn", target[target.Has("tabbr") ? "tabbr" : "asn"]},  // the target's alliance
                           {"pointItem", target["t1"]},
                           {"index", fort ? (*fort)["index"] : DevValue()}};
    for (DevPlayer* member : DevAlliances::Players(leader.Server, *alliance))
        member->Push("battle.team.monster", message);
}

void DevMarches::TellOfWar(DevPlayer& lord, const DevValue& march) {
    // The target is warned of scouts as well, which the list of wars leaves out.
    if (march.Has("uid")) Rallies::WarnTarget(lord.Server, march);
    // The same condition as in IsWarOf: such a march is in no alliance's list, so no number has
    // changed.
    if (!march.Has("uid") && !march.Has("team")) return;
    Rallies::TellAlliance(lord, march["ai"].Text());
    // In a fight within one alliance, its members are told only once. This has to follow the
    // change of the march, as the wars are counted anew from the kingdom's list.
    if (march["tali"] != march["ai"]) Rallies::TellAlliance(lord, march["tali"].Text());
}

DevValue DevMarches::TroopOf(DevServer& server, const DevValue& march) {
    DevPlayer& lord = LordOf(server, march);
    DevValue heroes = DevValue::List();
    // A hero who can't be found as a fighter is left out, and the troop is shown without him.
    for (const DevValue& uuid : march["hero"])
        if (const DevValue* hero = DevHeroes::Fighter(lord, uuid))
            heroes.Add(hero->Only({"uuid", "specId", "spec_id", "level", "star", "rank", "rank_exp", "sType"}));
    return PublicInfo(lord)
        .Only({"name", "abbr", "allianceId", "pic", "picVer", "level", "power"})
        .With({{"uid", lord.GameUid},
               {"uuid", march["uuid"]},
               {"totalTroops", static_cast<int32_t>(SoldiersOf(march))},
               {"soldiers", march["kept"]["soldiers"]},
               {"heroes", heroes},
               {"plane_id", march.Has("plane_id") ? march["plane_id"].Int() : -1}});
}

void AddRallyHandlers(DevServer& server) {
    using namespace Rallies;
    server.Handle("alliance.team.ls", ListWars);
    server.Handle("al.fight.bulletin", ListFights);
    server.Handle("al.ref.return", SendAllyHome);
    server.Handle("world.march.member.retreat", SendAllyHome);
    server.Handle("alliance.team.attack", SetOutEarly);
    server.Handle("alliance.team.cancel", CallOff);
    server.On("made", [](DevPlayer& player, const DevValue&) { AllowForTheDay(player); });
    // Players who are in the game have the old numbers on their screens, so they are told. A new
    // player is not, when he is made.
    AtEachMidnight(server, "rallies", [](DevPlayer& player) {
        AllowForTheDay(player);
        TellAllowed(player);
    });
    server.On("alliance.left", PartFromAllies);
    server.On("rally.called", OnRallyCalled);
    server.On("march.attack", AttackPoint);
}
