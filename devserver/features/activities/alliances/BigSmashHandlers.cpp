// The big smash. An alliance's members form troops of up to five, which fight for one stage after the other: each time
// they have half an hour to wear down the centre of a battlefield. Allies answer invitations, open fights and come
// along.

#include "devserver/features/activities/alliances/BigSmashHandlers.h"

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/progression/DevNeighbours.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevForts.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "social/chat/ChatTypes.h"

namespace {
namespace BigSmashes {

constexpr int32_t smashId = 59174, fieldId = 9004;
constexpr RapidVector2Int centrePlace{150, 150};

const DevValue& Rules(DevServer& server) { return std::as_const(server.Kingdom(fieldId))["bigSmash"]; }
DevValue& SmashState(DevPlayer& player) { return ActivityState(player, smashId); }

// ---- the troops ----

DevValue NewTroop(DevPlayer& leader) {
    return {{"troop_id", leader.NewUuid()},
            {"leader_uid", leader.GameUid},
            {"pass", 0},
            {"members", DevValue::List({leader.GameUid})}};
}

// From the start, two troops of neighbours look for members.
DevValue& Troops(DevPlayer& player) {
    DevValue& state = AllianceActivityState(player, smashId);
    if (state.Has("troops")) return state["troops"];
    state["troops"] = DevValue::List();
    for (DevPlayer* member : DevAlliances::Players(player.Server, DevAlliances::Own(player)))
        if (member->IsNeighbour() && state["troops"].Size() < 2) state["troops"].Add(NewTroop(*member));
    return state["troops"];
}

// The troop that has this player, who may be an ally.
DevValue* TroopWith(DevPlayer& player, const std::string& uid) {
    for (DevValue& troop : Troops(player))
        if (troop["members"].Contains(uid)) return &troop;
    return nullptr;
}
DevValue* TroopOf(DevPlayer& player) { return TroopWith(player, player.GameUid); }

DevValue& OwnTroop(DevPlayer& player) {
    DevValue* troop = TroopOf(player);
    if (troop) return *troop;
    throw DevError("pve_event_40");  // "You are no longer in a team."
}

DevValue& LedTroop(DevPlayer& player) {
    DevValue& troop = OwnTroop(player);
    if (troop["leader_uid"].Text() == player.GameUid) return troop;
    throw DevError("pve_event_23");  // "Only the leader of your team can do that."
}

bool IsFighting(DevPlayer& player, const DevValue& troop) { return troop["until"].Long() > player.Now(); }

DevValue TellTroop(DevPlayer& player, const DevValue& troop) {
    DevValue members = DevValue::List();
    for (const DevValue& uid : troop["members"]) {
        DevPlayer& member = player.Server.Player(uid.Text());
        members.Add({{"uid", uid},
                     {"name", member["user"]["name"]},
                     {"picVer", member["user"]["picVer"]},
                     {"p", PublicInfo(member)["power"].Long()},
                     {"in_copy", member.KingdomId() == fieldId}});
    }
    return troop.Only({"troop_id", "leader_uid"})
        .With({{"check_point_pass", troop["pass"]},
               {"check_point_total", Rules(player.Server)["stages"]},
               {"in_copy", IsFighting(player, troop)},
               {"members", members}});
}

// The leader of his troop opens a fight half a minute later, or after the end of the present one.
void AwaitLeader(DevPlayer& player, const DevValue& troop) {
    constexpr int64_t msToBegin = 30'000;
    player.LaterAt(std::max(troop["until"].Long(), player.Now()) + msToBegin, "smash.begins", troop.Only({"troop_id"}));
}

// If he didn't come to the last fight, the leader of his troop waits until he looks at the page again.
DevValue TellPanel(DevPlayer& player, const SFSObject&) {
    DevValue list = DevValue::List();
    if (DevAlliances::Of(player)) {
        for (const DevValue& troop : Troops(player)) list.Add(TellTroop(player, troop));
        const DevValue* ownTroop = TroopOf(player);
        if (ownTroop && (*ownTroop)["leader_uid"].Text() != player.GameUid && !IsFighting(player, *ownTroop))
            AwaitLeader(player, *ownTroop);
    }
    return Rules(player.Server)["terms"].With(
        {{"challenge_times", SmashState(player)["challenges"].Int()}, {"list", list}});
}

// Allies are notified.
void Dissolve(DevPlayer& player, const DevValue& troop) {
    const DevValue id = troop["troop_id"];
    Troops(player).RemoveWhere("troop_id", id);
    for (DevPlayer* member : DevAlliances::Players(player.Server, DevAlliances::Own(player)))
        member->Push("push.big.smash.troop.delete", {{"troop_id", id}});
}

// If its leader leaves, another member leads it; an empty troop is removed.
void Leave(DevPlayer& player, const std::string& uid) {
    DevValue& troop = OwnTroop(player);
    troop["members"].RemoveItem(uid);
    if (troop["members"].Size() == 0) return Dissolve(player, troop);
    if (troop["leader_uid"].Text() == uid) troop["leader_uid"] = troop["members"].At(0);
}

bool HasChallenge(DevPlayer& player) {
    return SmashState(player)["challenges"].Int() < Rules(player.Server)["terms"]["challenge_total"].Int();
}

void CheckChallenge(DevPlayer& player) {
    if (!HasChallenge(player)) throw DevError("pve_event_49");  // "You have no fights left."
}

DevValue Create(DevPlayer& player, const SFSObject&) {
    CheckChallenge(player);
    if (TroopOf(player)) Leave(player, player.GameUid);
    return TellTroop(player, Troops(player).Add(NewTroop(player)));
}

DevValue Join(DevPlayer& player, const SFSObject& body) {
    const DevValue id = body.GetUtfString("troop_id");
    const DevValue chosenTroop = Troops(player).Get("troop_id", id);
    if (chosenTroop["members"].Size() >= Rules(player.Server)["terms"]["max_member"].Int())
        throw DevError("pve_event_47");  // "This team isn't looking for members any more."
    if (DevValue* oldTroop = TroopOf(player)) {
        if (*oldTroop == chosenTroop) return TellTroop(player, chosenTroop);
        Leave(player, player.GameUid);
    }
    DevValue& troop = Troops(player).Get("troop_id", id);
    troop["members"].Add(player.GameUid);
    AwaitLeader(player, troop);
    return TellTroop(player, troop);
}

DevValue Kick(DevPlayer& player, const SFSObject& body) {
    const std::string uid = body.GetUtfString("uid_kicked");
    if (uid == player.GameUid || !LedTroop(player)["members"].Contains(uid))
        throw DevError("pve_event_40");  // "You are no longer in a team."
    Leave(player, uid);
    return TellTroop(player, OwnTroop(player));
}

void JoinHim(DevPlayer& player, const DevValue& data) {
    DevValue* troop = DevAlliances::Of(player) ? TroopOf(player) : nullptr;
    if (!troop || (*troop)["members"].Size() >= Rules(player.Server)["terms"]["max_member"].Int()) return;
    const std::string ally = data["by"].Text();
    if (TroopWith(player, ally)) return;
    (*troop)["members"].Add(ally);
    player.Push("push.big.smash.troop.change", TellTroop(player, *troop));
}

// ---- the battlefield ----

DevValue OpenFight(DevPlayer& player, const SFSObject&) {
    DevValue& troop = LedTroop(player);
    CheckChallenge(player);
    if (troop["members"].Size() < Rules(player.Server)["terms"]["min_member"].Int())
        throw DevError("pve_event_22");  // "Your team needs more members."
    constexpr double secondsToOpen = 2;
    constexpr int32_t isOpening = 2;
    player.Later(secondsToOpen, "smash.begins", {{"troop_id", troop["troop_id"]}});
    return {{"s", isOpening}};
}

void PrepareField(DevServer& server, int32_t stage) {
    const DevValue& rules = Rules(server);
    const int32_t garrison = rules["garrison"].Int() * stage;
    server.Kingdom(fieldId)["stage"] = stage;
    DevWorld(server, fieldId)
        .Put(rules["centre"].With({{"i", DevWorld::PointOf(centrePlace)},
                                   {"skin_lv", stage},
                                   {"mmhp", garrison},
                                   {"mchp", garrison},
                                   {"smash_c_d", rules["centre"]["smash_d"]},
                                   {"bg_time", static_cast<int32_t>(server.Now() / 1000)}}));
}

void BeginChallenge(DevPlayer& player, const DevValue& data) {
    if (!IsActivityRunning(player, smashId) || !DevAlliances::Of(player)) return;
    DevValue* troop = TroopOf(player);
    const DevValue& rules = Rules(player.Server);
    if (!troop || (*troop)["troop_id"] != data["troop_id"] || IsFighting(player, *troop)) return;
    if ((*troop)["pass"].Int() >= rules["stages"].Int() || !HasChallenge(player)) return;
    SmashState(player)["challenges"] += 1;
    // At the event's end everybody comes home: a later victory would bring nothing.
    (*troop)["until"] =
        std::min(player.Now() + rules["seconds"].Long() * 1000, RunningActivity(player, smashId)["endTime"].Long());
    PrepareField(player.Server, (*troop)["pass"].Int() + 1);
    player.Server.Kingdom(fieldId)["fighter"] = player.GameUid;
    player.Push("push.big.smash.open", DevValue::Object());
    player.Later(rules["seconds"].Double(), "smash.ends");
}

// The challenge ends without a victory. Whoever is on the battlefield comes home, and sees it there.
void EndChallenge(DevPlayer& player, const DevValue&) {
    if (!IsActivityRunning(player, smashId) || !DevAlliances::Of(player) || player.KingdomId() == fieldId) return;
    const DevValue* troop = TroopOf(player);
    if (troop && (*troop)["until"].Long() > 0 && !IsFighting(player, *troop))
        player.Push("push.big.smash.end.status", DevValue::Object());
}

// The others come with him unless their troops are out, and strike a minute later.
DevValue Access(DevPlayer& player, const SFSObject&) {
    if (player.KingdomId() == fieldId) return DevCrossings::GoHome(player);
    DevValue& troop = OwnTroop(player);
    if (!IsFighting(player, troop)) throw DevError("blog_activity_not_open");
    const DevValue address = DevCrossings::Cross(player, {.Kingdom = fieldId, .Until = troop["until"].Long()});
    constexpr double pause = 60;
    double after = pause;
    for (const DevValue& uid : troop["members"]) {
        DevPlayer& ally = player.Server.Player(uid.Text());
        if (&ally == &player || !DevCrossings::CanCross(ally)) continue;
        DevCrossings::Cross(ally, {.Kingdom = fieldId, .Until = troop["until"].Long()});
        ally.Later(after, "march.attack", {{"point", DevWorld::PointOf(centrePlace)}});
        after += pause;
    }
    if (troop["leader_uid"].Text() != player.GameUid) AwaitLeader(player, troop);  // in case they don't win this one
    return address;
}

// The defence also crumbles by itself, by "smash_sec_d" a second.
int32_t DefenceOf(DevPlayer& player, const DevValue& centre) {
    const int64_t seconds = player.Now() / 1000 - centre["bg_time"].Long();
    return static_cast<int32_t>(
        std::max<int64_t>(centre["smash_c_d"].Long() - seconds * centre["smash_sec_d"].Long(), 0));
}

// The person who plays: only his troop is on the battlefield, as his allies come there with him.
DevPlayer& WhoseTroopFights(DevServer& server) {
    DevPlayer* player = server.FindPlayer(std::as_const(server.Kingdom(fieldId))["fighter"].Text());
    return player ? *player : server.Player();  // games saved by older versions don't name him
}

// Players who have left their troop meanwhile, or come after the event's end, win nothing.
void Win(DevPlayer& player) {
    if (!IsActivityRunning(player, smashId) || !DevAlliances::Of(player) || !TroopOf(player)) return;
    constexpr double secondsToGoHome = 3;
    DevValue& troop = OwnTroop(player);
    troop["pass"] += 1;
    troop["until"] = 0;
    if (!SmashState(player)["passed"].Contains(troop["pass"])) SmashState(player)["passed"].Add(troop["pass"]);
    for (const DevValue& uid : troop["members"]) SmashState(player)["wonWith"][uid.Text()] += 1;
    MailRewards(player, "pve_event_33",  // "Big Smash"
                "big_smash_won", AsRecords(FromRecords(Rules(player.Server)["centre"]["reward"])));
    player.Push("push.big.smash.end.status", DevValue::Object());
    for (const DevValue& uid : troop["members"]) {
        DevPlayer& member = player.Server.Player(uid.Text());
        if (member.KingdomId() == fieldId) DevCrossings::EndVisit(member, secondsToGoHome);
    }
    if (troop["leader_uid"].Text() != player.GameUid) AwaitLeader(player, troop);  // for the next stage
}

// After the last stage he can begin anew.
DevValue Restart(DevPlayer& player, const SFSObject&) {
    LedTroop(player)["pass"] = 0;
    return TellTroop(player, LedTroop(player));
}

// ---- the ranking ----

// His allies fight in his troop. Nobody has more stages than there are.
int64_t StagesOf(DevPlayer& player, DevPlayer& asking) {
    if (!player.IsNeighbour()) return ActivityRecord(player, smashId)["passed"].Size();
    const int64_t stages = DevMarches::AreAllies(player, asking)
                               ? ActivityRecord(asking, smashId)["wonWith"][player.GameUid].Long()
                               : NeighbourScore(player, smashId, 8'000'000);
    return std::min(stages, Rules(player.Server)["stages"].Long());
}

DevValue RankLords(DevPlayer& player) {
    const auto stagesOf = [&](DevPlayer& each) { return StagesOf(each, player); };
    return DevRankings::WithRewards(RankingOf(player, stagesOf), Rules(player.Server)["ranks"]);
}

DevValue TellOpenStages(DevPlayer& player, const SFSObject&) {
    DevValue openStages = DevValue::List();
    for (int32_t stage = 1; stage <= Rules(player.Server)["stages"].Int(); ++stage)
        if (!SmashState(player)["passed"].Contains(stage)) openStages.Add(std::to_string(stage));
    return {{"no_pass", openStages}};
}

}  // namespace BigSmashes
}  // namespace

// Whoever holds a bunker is shown there with his soldiers. The fight for the centre doesn't depend on it.
DevValue DevBigSmash::TellBunker(const DevWorld& world, const DevValue& fort) {
    int64_t soldiers = 0;
    for (const DevValue& march : std::as_const(world.Kingdom())["marches"])
        if (march["dp"].Long() == DevForts::PointOf(fort) && DevMarches::StateOf(march) == EnumMarchState::StateOccupy)
            soldiers += DevMarches::SoldiersOf(march);
    return {{"smash_q", BigSmashes::Rules(world.Server())["centre"]["smash_q"]},
            {"smash_n", static_cast<int32_t>(soldiers)}};
}

bool DevBigSmash::MayEnterBunker(DevPlayer&, const DevValue&) { return true; }
DevValue DevBigSmash::TellCentre(DevPlayer&, const DevValue&) { return DevValue::Object(); }

// Its defence spares up to half of those who would fall; their losses wear it down, too.
void DevBigSmash::StrikeCentre(DevPlayer& lord, const DevHunt::Team& team, const DevValue& centre) {
    using namespace BigSmashes;
    if (centre["mchp"].Int() < 1) return DevHunt::GoHome(lord, team);  // another march has just won this stage
    const DevValue& terms = Rules(lord.Server)["terms"];
    const int64_t soldiers = DevMarches::SoldiersOfAll(team), health = centre["mchp"].Long();
    const int64_t defence = DefenceOf(lord, centre), fullDefence = std::max<int64_t>(centre["smash_d"].Long(), 1);
    const int64_t fallen = std::min(soldiers * (2 * fullDefence - defence) / (2 * fullDefence), health);
    const int64_t healthLeft = health - fallen;
    const int64_t worn = fallen / std::max<int64_t>(terms["per_kill_num"].Long(), 1) * terms["per_def_dec"].Long();
    DevWorld(lord).Put(centre.With({{"mchp", static_cast<int32_t>(healthLeft)},
                                    {"smash_c_d", static_cast<int32_t>(std::max<int64_t>(defence - worn, 0))},
                                    {"bg_time", static_cast<int32_t>(lord.Now() / 1000)}}));
    DevHunt::GoHome(lord, team);
    WhoseTroopFights(lord.Server).Push("push.big.smash.fight.result", {{"s", healthLeft > 0 ? 0 : 1}});
    if (healthLeft <= 0) Win(WhoseTroopFights(lord.Server));
}

void AddBigSmashHandlers(DevServer& server) {
    using namespace BigSmashes;
    server.Handle("big.smash.troop.panel", TellPanel);
    server.Handle("big.smash.troop.create", Create);
    server.Handle("big.smash.troop.join", Join);
    server.Handle("big.smash.troop.left", [](DevPlayer& player, const SFSObject&) -> DevValue {
        Leave(player, player.GameUid);
        return {};
    });
    server.Handle("big.smash.troop.kick", Kick);
    server.Handle("big.smash.troop.delete", [](DevPlayer& player, const SFSObject&) -> DevValue {
        Dissolve(player, LedTroop(player));
        return {};
    });
    server.Handle("big.smash.open.request", OpenFight);
    server.Handle("big.smash.restart", Restart);
    DevRankings::RankPlayers(server, smashId, "big.smash.rank.list", RankLords);
    server.Handle("big.smash.user.info", TellOpenStages);
    server.Handle("big.smash.access", Access);

    server.On("smash.begins", BeginChallenge);
    server.On("smash.ends", EndChallenge);
    server.On("smash.joined", JoinHim);
    server.On("login", [](DevPlayer& player, const DevValue&) {
        if (player.KingdomId() != fieldId) return player.Data.Remove("big_smash_login_data");
        player["big_smash_login_data"] = {{"c", player.Server.Kingdom(fieldId)["stage"]},
                                          {"a", Rules(player.Server)["stages"]},
                                          {"e_t", player["user"]["cross_return_time"]}};
    });
    DevNeighbours::AnswerCalls(server, smashId, Chat::POST_TYPE_BIGSMASH, "smash.joined", {.count = 3});
}
