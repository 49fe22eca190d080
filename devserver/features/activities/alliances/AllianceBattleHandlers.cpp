// The alliances' battle. Before the event begins, each alliance chooses a time slot and its fighters. In that slot they
// meet another alliance on a battlefield of their own, where buildings bring points to whoever holds them.

#include "devserver/features/activities/alliances/AllianceBattleHandlers.h"

#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "devserver/features/worldmap/DevForts.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "engine/text/Parse.h"
#include "worldmap/contested/ContestedTile.h"

namespace {
namespace AllianceBattle {

constexpr int32_t battleId = 59171, fieldId = 9171;
constexpr int32_t ownSide = 1, otherSide = 2;
enum Result { NotYet, Victory, Defeat, Tie };
enum MatchState { NoMatch, MatchReady, MatchOver };

// Keeps the "start" of the event, the "entries" of the alliances (their "slot", their fighters' "uids", and the "match"
// that they await), the "results" of their battles, and the "score" of each side in the present one. A season lasts for
// several events; in the first one, two battles were fought before he came.
DevValue& SeasonOf(DevServer& server) { return server.Kingdom(fieldId)["season"]; }
const DevValue& Rules(DevServer& server) { return std::as_const(server.Kingdom(fieldId))["rules"]; }
DevValue& EntryOf(DevPlayer& member) {
    return SeasonOf(member.Server)["entries"][DevAlliances::Own(member)["uid"].Text()];
}

// ---- its slots ----

struct Slot {
    int32_t Id = 0;  // from 1; 0: none
    int64_t Start = 0, End = 0;
};

Slot SlotOf(DevPlayer& player, int32_t id) {
    const DevValue* element = FindActivity(player, battleId);
    if (!element) throw DevError("blog_activity_not_open");
    const DevValue& rules = Rules(player.Server);
    if (id < 1 || id > rules["slots"].Int()) return {};
    const int64_t length = rules["slotSeconds"].Long() * 1000, pause = rules["pauseSeconds"].Long() * 1000;
    const int64_t start = (*element)["startTime"].Long() + (id - 1) * (length + pause);
    return {id, start, start + length};
}

Slot OwnSlot(DevPlayer& player) {
    return DevAlliances::Of(player) ? SlotOf(player, std::as_const(EntryOf(player))["slot"].Int()) : Slot();
}

bool IsRunning(const Slot& slot, int64_t now) { return slot.Start <= now && now < slot.End; }

MatchState StateOf(const Slot& slot, int64_t now) {
    if (slot.Id == 0 || now < slot.Start) return NoMatch;
    return now < slot.End ? MatchReady : MatchOver;
}

// ---- its page ----

DevValue TellMember(DevPlayer& player, const DevValue& member, bool isPicked) {
    DevPlayer* lord = player.Server.FindPlayer(member["uid"].Text());
    const DevValue info = lord ? PublicInfo(*lord) : member;
    return {{"uid", member["uid"]},
            {"name", info["name"]},
            {"picVer", info["picVer"].Text()},
            {"p", info["power"].Long()},
            {"s", isPicked ? 1 : 0}};
}

DevValue TellMembers(DevPlayer& player, bool onlyPicked) {
    const DevValue& uids = std::as_const(EntryOf(player))["uids"];
    DevValue members = DevValue::List();
    for (const DevValue& member : std::as_const(DevAlliances::Own(player))["members"])
        if (const bool isPicked = uids.Contains(member["uid"]); isPicked || !onlyPicked)
            members.Add(TellMember(player, member, isPicked));
    return members;
}

// The season's battles so far.
DevValue ResultsOf(DevPlayer& player) {
    DevValue results =
        SeasonOf(player.Server)["isLater"].Bool() ? DevValue::List() : DevValue(Rules(player.Server)["past"]);
    const std::string alliance = DevAlliances::Own(player)["uid"].Text();
    for (const DevValue& result : std::as_const(SeasonOf(player.Server))["results"][alliance]) results.Add(result);
    return results;
}

bool MaySignUp(DevPlayer& player) {
    return DevAlliances::Membership(player)["rank"].Int() >= Rules(player.Server)["rank"].Int();
}

// If he may not sign up his alliance, an officer does so a minute after he has come to the page.
DevValue TellBattle(DevPlayer& player, const SFSObject&) {
    const DevValue& rules = Rules(player.Server);
    const Slot ownSlot = OwnSlot(player);
    const int64_t now = player.Now();
    const bool isMember = DevAlliances::Of(player);
    if (isMember && ownSlot.Id == 0 && !MaySignUp(player)) player.Later(SecondsToOfficer, "alliance.battle.signed.up");
    const DevValue results = isMember ? ResultsOf(player) : DevValue::List();
    DevValue slots = DevValue::List(), matches = DevValue::List();
    for (int32_t id = 1; id <= rules["slots"].Int(); ++id) {
        const Slot slot = SlotOf(player, id);
        slots.Add(
            {{"r_id", std::to_string(id)}, {"st", slot.Start}, {"et", slot.End}, {"sta", slot.Start > now ? 1 : 0}});
    }
    for (int32_t id = 0; id < rules["matches"].Int(); ++id) matches.Add({{"id", id}, {"o", id < results.Size()}});
    return {{"ap", ownSlot.Id > 0 ? 1 : 0},
            {"r", rules["rank"]},
            {"m_n", rules["most"]},
            {"m_s", StateOf(ownSlot, now)},
            {"w_r", rules["victory"]},
            {"f_r", rules["defeat"]},
            {"t", slots},
            {"s_u",
             {{"r_id", ownSlot.Id > 0 ? std::to_string(ownSlot.Id) : ""},
              {"ps", ownSlot.Id > 0 ? TellMembers(player, /*onlyPicked=*/true) : DevValue::List()}}},
            {"sid", fieldId},
            {"season_ra", rules["stages"]},
            {"s_a", results},
            {"s_i", matches}};
}

void Enter(DevPlayer& player, const Slot& slot, const DevValue& uids) {
    DevValue& entry = EntryOf(player);
    player.CancelLater(entry["match"].Text());  // of an earlier choice
    const std::string match = player.LaterAt(slot.Start, "alliance.battle.matched", {{"slot", slot.Id}});
    entry = DevValue{{"slot", slot.Id}, {"uids", uids}, {"match", match}};
}

DevValue SignUp(DevPlayer& player, const SFSObject& body) {
    const DevValue& rules = Rules(player.Server);
    const DevValue& members = std::as_const(DevAlliances::Own(player))["members"];
    const int32_t id = NumberOrZero(body.EnsureGetUtfString("r_id"));
    DevValue uids = DevValue::List();
    const std::string picked = body.EnsureGetUtfString("uids");
    for (std::string_view uid : Split(picked, ',')) uids.Add(uid);
    if (!MaySignUp(player))
        throw DevError("guildbattle_12");  // "Your rank in the alliance is too low for that. Ask an officer."
    if (uids.Size() == 0 || uids.Size() > rules["most"].Int())
        throw DevError("guildbattle_27");  // "No more members can take part."
    for (const DevValue& uid : uids)
        if (!members.Find("uid", uid)) throw DevError("alliance_error_player");
    const Slot slot = SlotOf(player, id);
    if (slot.Start <= player.Now()) return {{"sta", 0}};
    Enter(player, slot, uids);
    return {{"sta", 1}};
}

// An officer signs the alliance up for the next battle, with the player among its fighters.
void AnOfficerSignsUp(DevPlayer& player, const DevValue&) {
    if (!FindActivity(player, battleId) || !DevAlliances::Of(player) || OwnSlot(player).Id > 0) return;
    for (int32_t id = 1; id <= Rules(player.Server)["slots"].Int(); ++id)
        if (const Slot slot = SlotOf(player, id); slot.Start > player.Now()) {
            Enter(player, slot, DevValue::List({player.GameUid}));
            player.Push("push.alliance.arena.march.suc", DevValue::Object());  // his open page asks again
            return;
        }
}

// ---- the battlefield ----

int32_t SideOfHolder(const DevWorld& world, const DevValue& fort) {  // 0: nobody's
    DevPlayer* holder = DevForts::HolderOf(world, fort);
    return holder ? DevCrossings::SideOf(*holder) : 0;
}

int32_t HolderSeenBy(int32_t side, int32_t holder) {
    constexpr int32_t nobody = 0, own = 1, enemy = 2;
    if (holder == 0) return nobody;
    return holder == side ? own : enemy;
}

DevValue ScoreFor(DevPlayer& lord) {
    const DevWorld world(lord.Server, fieldId);
    const int32_t side = DevCrossings::SideOf(lord), enemy = side == ownSide ? otherSide : ownSide;
    const DevValue& score = std::as_const(SeasonOf(lord.Server))["score"];
    DevValue buildings = DevValue::List();
    for (const DevValue& fort : std::as_const(world.Kingdom())["forts"])
        buildings.Add({{"t", fort["t"]}, {"s", HolderSeenBy(side, SideOfHolder(world, fort))}});
    return {{"s_s", score[std::to_string(side)].Int()}, {"e_s", score[std::to_string(enemy)].Int()}, {"s", buildings}};
}

void TellScore(DevServer& server) {
    for (DevPlayer* lord : LordsOn(server, fieldId)) lord->Push("push.alliance.arena.score.info", ScoreFor(*lord));
}

void BeginBattle(DevPlayer& player, const Slot& slot) {
    constexpr int64_t msBefore = 5000;  // while all are still on the battlefield
    DevValue& season = SeasonOf(player.Server);
    if (season["slot"].Int() == slot.Id) return;
    season.Merge({{"slot", slot.Id}, {"begin", slot.Start}, {"score", {{"1", 0}, {"2", 0}}}});
    std::vector<int64_t> bases;
    for (DevValue& fort : player.Server.Kingdom(fieldId)["forts"]) {
        DevForts::Reset(fort);
        if (DevForts::TypeOf(fort) == EnumTileType::ALLIANCE_ARENA_BASE) bases.push_back(DevForts::PointOf(fort));
    }
    const std::string opponent = Rules(player.Server)["opponent"].Text();
    if (const DevValue* other = DevAlliances::Find(player.Server, opponent))
        DevCrossings::BringEnemies(DevAlliances::Players(player.Server, *other),
                                   {.Kingdom = fieldId, .Until = slot.End, .Side = otherSide}, bases,
                                   slot.Start + Rules(player.Server)["peaceSeconds"].Long() * 1000);
    player.Later(Rules(player.Server)["scoreSeconds"].Double(), "alliance.battle.scores");
    player.LaterAt(slot.End - msBefore, "alliance.battle.over");
}

DevValue CrossField(DevPlayer& player, const SFSObject&) {
    if (player.KingdomId() == fieldId) return DevCrossings::GoHome(player);
    const Slot slot = OwnSlot(player);
    if (!std::as_const(EntryOf(player))["uids"].Contains(player.GameUid))
        throw DevError("guildbattle_13");                                  // "You weren't chosen for this battle."
    if (!IsRunning(slot, player.Now())) throw DevError("guildbattle_14");  // "Your battle has not begun yet."
    const DevValue address = DevCrossings::Cross(player, {.Kingdom = fieldId, .Until = slot.End, .Side = ownSide});
    BeginBattle(player, slot);
    return address;
}

// Buildings that are held bring points again and again.
void Score(DevPlayer& player, const DevValue&) {
    if (!FindActivity(player, battleId)) return;  // the event ended while nobody played
    const DevWorld world(player.Server, fieldId);
    const DevValue& rules = Rules(player.Server);
    DevValue& season = SeasonOf(player.Server);
    const Slot slot = OwnSlot(player);
    if (!IsRunning(slot, player.Now())) return;
    for (const DevValue& fort : std::as_const(world.Kingdom())["forts"]) {
        const int32_t side = SideOfHolder(world, fort);
        const bool isCenter = DevForts::TypeOf(fort) == EnumTileType::ALLIANCE_ARENA_CENTER;
        if (side > 0 && !DevForts::IsFoughtFor(world, fort))
            season["score"][std::to_string(side)] += rules[isCenter ? "centerPoints" : "basePoints"].Int();
    }
    TellScore(player.Server);
    player.Later(rules["scoreSeconds"].Double(), "alliance.battle.scores");
}

// A certain number of victories in a season brings a further reward.
void PayStage(DevPlayer& player) {
    const auto wins =
        std::ranges::count_if(ResultsOf(player), [](const DevValue& result) { return result["r"].Int() == Victory; });
    if (const DevValue* stage = Rules(player.Server)["stages"].Find("wt", static_cast<int32_t>(wins)))
        MailRewards(player, "activity_name_171",  // "Alliance Battle"
                    "alliance_battle_stage", (*stage)["ra"]);
}

// A tie is listed as one, but brings only what a defeat does.
void Conclude(DevPlayer& player, Result result) {
    const DevValue& rules = Rules(player.Server);
    const DevValue* opponent = DevAlliances::Find(player.Server, rules["opponent"].Text());
    SeasonOf(player.Server)["results"][DevAlliances::Own(player)["uid"].Text()].Add(
        {{"id", ResultsOf(player).Size()},
         {"sid", 1},  // the kingdom of the other alliance
         {"r", result},
         {"an", opponent ? (*opponent)["alliancename"].Text() : ""},
         {"icon", opponent ? (*opponent)["icon"].Text() : ""},
         {"o", true}});
    MailRewards(player, "activity_name_171",  // "Alliance Battle"
                result == Victory ? "alliance_battle_won" : "alliance_battle_lost",
                rules[result == Victory ? "victory" : "defeat"]);
    if (result == Victory) PayStage(player);
    if (player.KingdomId() == fieldId)
        player.Push("push.alliance.arena.fight.result", {{"suc", result == Victory ? 1 : 0}});
}

void EndBattle(DevPlayer& player, const DevValue&) {
    const int32_t slot = OwnSlot(player).Id;
    const DevValue& season = std::as_const(SeasonOf(player.Server));
    if (slot != season["slot"].Int()) return;  // he has left the alliance that fought
    const DevValue& score = season["score"];
    const int32_t ownPoints = score["1"].Int(), otherPoints = score["2"].Int();
    if (ownPoints == otherPoints) return Conclude(player, Tie);
    Conclude(player, ownPoints > otherPoints ? Victory : Defeat);
}

// The other side doesn't wait for players who stay at home. If nobody played meanwhile, it has won.
void MeetTheOthers(DevPlayer& player, const DevValue& matched) {
    const Slot slot = FindActivity(player, battleId) ? OwnSlot(player) : Slot();
    if (slot.Id == 0 || slot.Id != matched["slot"].Int()) return;  // it belongs to an alliance that he has left
    if (!IsRunning(slot, player.Now())) return Conclude(player, Defeat);
    BeginBattle(player, slot);
    player.Push("alliance.arena.matching.finish.push", {{"sid", fieldId}});
    player.Push("push.alliance.arena.march.suc", DevValue::Object());
}

void OnLogin(DevPlayer& player, DevValue& element, DevValue&) {
    const int64_t start = std::as_const(element)["startTime"].Long();
    const DevValue before = SeasonOf(player.Server);
    if (before["start"].Long() == start) return;
    const bool isOver = DevAlliances::Of(player) && ResultsOf(player).Size() >= Rules(player.Server)["matches"].Int();
    SeasonOf(player.Server) = isOver ? DevValue{{"start", start}, {"isLater", true}}
                                     : DevValue{{"start", start}}.With(before.Only({"results", "isLater"}));
}

EnumSmallThroneInfoStatus StatusOf(const DevWorld& world, const DevValue& fort) {
    using enum EnumSmallThroneInfoStatus;
    if (!fort.Has("holder")) return Idle;
    return DevForts::IsFoughtFor(world, fort) ? Battle : Occupied;
}

}  // namespace AllianceBattle
}  // namespace

DevValue DevAllianceBattle::TellFort(const DevWorld& world, const DevValue& fort) {
    const DevValue &season = std::as_const(world.Kingdom())["season"], &rules = std::as_const(world.Kingdom())["rules"];
    return {{"pt", static_cast<int32_t>(season["begin"].Long() / 1000) + rules["peaceSeconds"].Int()},
            {"status", AllianceBattle::StatusOf(world, fort)},
            {"range", 3},  // the side of its ground, in tiles
            {"end_time", static_cast<int32_t>(fort["fightEnd"].Long() / 1000)}};
}

bool DevAllianceBattle::MayEnterFort(DevPlayer& lord, const DevValue& fort) {
    const DevWorld world(lord);
    if (TellFort(world, fort)["pt"].Long() * 1000 > lord.Now()) return false;
    DevPlayer* holder = DevForts::HolderOf(world, fort);
    // Whoever has left his alliance meanwhile is still on its side, but no ally.
    return !holder || holder == &lord || DevMarches::AreAllies(lord, *holder) ||
           DevCrossings::SideOf(*holder) != DevCrossings::SideOf(lord);
}

void AddAllianceBattleHandlers(DevServer& server) {
    using namespace AllianceBattle;
    server.Handle("alliance.arena.access", CrossField);
    server.Handle("alliance.race.panel.info.get", TellBattle);
    server.Handle("alliance.race.sign.up", SignUp);
    server.Handle("alliance.race.alliance.memeber.get", [](DevPlayer& player, const SFSObject&) -> DevValue {
        return {{"ms", TellMembers(player, /*onlyPicked=*/false)}};
    });
    OnActivityLogin(server, battleId, OnLogin, /*alsoBefore=*/true);
    server.On("alliance.battle.signed.up", AnOfficerSignsUp);
    server.On("alliance.battle.matched", MeetTheOthers);
    server.On("alliance.battle.scores", Score);
    server.On("alliance.battle.over", EndBattle);
    server.On("fort.changed", [](DevPlayer& lord, const DevValue&) {
        if (lord.KingdomId() == fieldId) TellScore(lord.Server);
    });
    server.On("done", [](DevPlayer& lord, const DevValue& done) {
        if (lord.KingdomId() == fieldId && done["command"].Text() == "world.enter")
            lord.Push("push.alliance.arena.score.info", ScoreFor(lord));
    });
}
