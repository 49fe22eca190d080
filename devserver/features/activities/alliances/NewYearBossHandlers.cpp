// The new year's giants. An alliance opens one with a key, and all its members wear down the same base. Allies who are
// called join in.

#include "battle/flow/BattleGameTypes.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/battle/CampaignModes.h"
#include "devserver/features/battle/DevBattles.h"
#include "devserver/features/progression/DevNeighbours.h"
#include "devserver/features/social/MailHandlers.h"
#include "devserver/features/worldmap/DevMarches.h"
#include "social/chat/ChatTypes.h"

namespace {
namespace Giants {

// Lets an alliance open giants with keys, limits its members' attacks on them, and turns the life
// lost into scores, reports, mails and ranks. A giant's record is shared by the whole alliance,
// while the attacks used and the greatest damage are kept with each player. OpenGiant starts a
// fresh record, BeginFight checks and counts the attack, and EndFight books the damage through
// BookFight, as AnAllyFights does for a called ally. The functions after the namespace give other
// features the buildings' lives, the loot and the sweep.
constexpr int32_t eventId = 57117;
// The numbers are stored in the reports and sent as their "type".
enum Report { Opened = 0, Fought = 1 };

// The event's rules. Under "of" they also hold each alliance's giants.
DevValue& Rules(DevPlayer& player) { return player.Kingdom()["newYearBoss"]; }

// Returns the stored record itself, so writing to it changes the giant for all members. The player
// must have an alliance, which callers check with DevAlliances::Of or GiantLives where it isn't
// certain.
DevValue& Giant(DevPlayer& player, const std::string& id) {
    return Rules(player)["of"][DevAlliances::Own(player)["uid"].Text()][id];
}

// A giant without an end time counts as closed. AsSent relies on this when it passes an empty
// value for a player without an alliance.
bool IsOpen(const DevPlayer& player, const DevValue& giant) { return giant["et"].Long() > player.Now(); }

// Attacks are counted under the giant's uuid, not its id. A giant that is opened again has a new
// uuid, so everybody has all attacks again. With 3 allowed and 2 fought, 1 is left.
int32_t AttacksLeft(DevPlayer& player, const std::string& id) {
    const DevValue& giant = Giant(player, id);
    if (DevBattles::LifeLeft(player, DevValue(id).Int()) == 0) return 0;  // he is beaten
    const DevValue& fought = ActivityState(player, eventId)["fought"];
    return std::max(Rules(player)["attacks"].Int() - fought[giant["uuid"].Text()].Int(), 0);
}

DevValue AsSent(DevPlayer& player, const DevValue& rules) {
    const std::string id = rules["id"].Text();
    const DevValue giant = DevAlliances::Of(player) ? Giant(player, id) : DevValue();
    // A closed giant still shows its score, and the full number of attacks that an opening would
    // give.
    if (!IsOpen(player, giant))
        return rules.With({{"open", false}, {"as", giant["score"].Int()}, {"at", Rules(player)["attacks"]}});
    // Life left is in percent and the client wants the lost part as a fraction: 70 left gives 0.3.
    // The 100.0 keeps the division from being cut to a whole number.
    const double done = 1 - DevBattles::LifeLeft(player, rules["id"].Int()) / 100.0;
    return rules.With({{"open", true},
                       {"uuid", giant["uuid"]},
                       {"et", giant["et"]},
                       {"as", giant["score"].Int()},
                       {"hp", static_cast<float>(done)},  // what he has lost
                       {"at", AttacksLeft(player, id)}});
}

DevValue TellPanel(DevPlayer& player, const SFSObject&) {
    RunningActivity(player, eventId);
    DevValue bosses = Rules(player)["bosses"];
    for (DevValue& boss : bosses) boss = AsSent(player, boss);
    return {{"boss", bosses}, {"a_max", Rules(player)["attacks"]}};
}

// An open giant needs an attack that is left, a closed one needs a key in his bag. One such giant
// is enough.
bool HasSomethingToDo(DevPlayer& player) {
    return DevAlliances::Of(player) && std::ranges::any_of(Rules(player)["bosses"], [&](const DevValue& rules) {
               const DevValue giant = AsSent(player, rules);
               return giant["open"].Bool() ? giant["at"].Int() > 0
                                           : player.Count(EnumRewardType::R_GOODS, rules["key_item"].Int()) > 0;
           });
}

// Reports are kept in the alliance's record of the giant, so all members read the same list. It is
// emptied when the giant is opened again.
void AddReport(DevPlayer& fighter, const std::string& id, Report type, const DevValue& details = {}) {
    Giant(fighter, id)["reports"].Add(DevValue{
        {"type", type},
        {"boss_id", id},
        {"time", fighter.Now()},
        {"name", fighter["user"]["name"]},
        {"alliance",
         fighter["user"]["abbr"].Text()}}.With(details));
}

DevValue OpenGiant(DevPlayer& player, const SFSObject& body) {
    RunningActivity(player, eventId);
    const std::string id = body.GetUtfString("id");
    const DevValue& rules = Rules(player)["bosses"].Get("id", id);
    DevValue& giant = Giant(player, id);
    // If another member has opened it already, no key is taken and the reply is simply its present
    // state.
    if (!IsOpen(player, giant)) {
        player.Take({DevReward::Goods(rules["key_item"].Int(), 1)});
        const int64_t end = player.Now() + Rules(player)["hours"].Long() * HourMs;
        // The score lasts over several openings, everything else starts anew. "life" is dropped
        // too, which makes EndFight begin at 100 again.
        giant = giant.Only({"score"}).With(
            {{"uuid", player.NewUuid()}, {"et", end}, {"lives", DevValue::List()}, {"reports", DevValue::List()}});
        AddReport(player, id, Opened);
    }
    return AsSent(player, rules);
}

// Notes how much of the giant's life a fight has cost, in percent.
void BookFight(DevPlayer& fighter, const std::string& id, int32_t lifeBefore) {
    // The loss is measured against the life before the fight and isn't allowed below 0. From 80
    // down to 65 is 15 percent, which at 10 points per percent gives a score of 150.
    const int32_t lifeLeft = DevBattles::LifeLeft(fighter, DevValue(id).Int()),
                  hurt = std::max(lifeBefore - lifeLeft, 0);
    const int32_t score = hurt * Rules(fighter)["scorePerPercent"].Int();
    DevValue& giant = Giant(fighter, id);
    giant["score"] += score;
    // The next EndFight takes this as the life before its own fight.
    giant["life"] = lifeLeft;
    AddReport(fighter, id, Fought, {{"hurt", std::to_string(hurt)}, {"boss_hp", std::to_string(lifeLeft)}});
    // Mails go out for the fight that brings the life to 0. A fight that ends later finds nothing
    // left to hurt, so the reward isn't sent twice.
    if (hurt == 0 || lifeLeft > 0) return;
    const DevValue mail = Rules(fighter)["mail"].With({{"ra", Rules(fighter)["bosses"].Get("id", id)["ara"]}});
    // All members are paid, whether they fought or not.
    for (DevPlayer* member : DevAlliances::Players(fighter.Server, DevAlliances::Own(fighter)))
        DevMails::Deliver(*member, Mail::EnumMailType::MAIL_SYSTEM, mail);
}

void BeginFight(DevPlayer& player, const DevValue& fight) {
    if (fight["type"] != EnumRTSGameLevelValue::RTS_ACTIVITY_NEWYEAR_TYPE) return;
    const std::string id = fight["level"].Text();
    const DevValue& giant = Giant(player, id);
    // This must come before the count, so that a refused fight doesn't use up an attack.
    if (!IsOpen(player, giant) || AttacksLeft(player, id) == 0) throw DevError("new_year_boss_closed");
    // The attack is counted when the fight begins, so one that is broken off costs it as well.
    DevValue& fought = ActivityState(player, eventId)["fought"][giant["uuid"].Text()];
    fought += 1;
}

// An ally who answers a call destroys a building.
void AnAllyFights(DevPlayer& player, const DevValue& data) {
    if (!DevAlliances::Of(player)) return;
    for (const DevValue& boss : Rules(player)["bosses"]) {
        const std::string id = boss["id"].Text();
        DevValue& giant = Giant(player, id);
        // Has to be read before the building falls below, or the fight would seem to have hurt
        // nothing.
        const int32_t before = DevBattles::LifeLeft(player, boss["id"].Int());
        if (!IsOpen(player, giant) || before == 0) continue;
        // The number of helpers is also the id of the building that falls: the first ally destroys
        // 1, the second 2.
        giant["helped"] += 1;
        giant["lives"].Ensure("id", giant["helped"])["cur"] = 0.0;  // the enemy's come first, from 1
        // BookFight looks for the giant in the fighter's own alliance, so the ally must belong to
        // the player's.
        BookFight(player.Server.Player(data["by"].Text()), id, before);
        // One call hurts one giant: the first in the list that is open and has life left.
        return player.Push("push.rts.alliance.boss.bulb", DevValue::Object());
    }
}

// The neighbours' alliances have fought elsewhere. His own has what the page says of its giants.
int64_t Score(DevPlayer& member, DevPlayer& asking) {
    // The score belongs to the alliance as a whole. Only the asking player brings it in and his
    // allies bring 0, so that it isn't counted once per member.
    if (&member != &asking && DevMarches::AreAllies(member, asking)) return 0;
    if (member.IsNeighbour()) return NeighbourScore(member, eventId, 15000, Rules(asking)["scorePerPercent"].Int());
    int64_t score = 0;
    for (const DevValue& boss : Rules(member)["bosses"]) score += Giant(member, boss["id"].Text())["score"].Long();
    return score;
}

DevValue RankAlliances(DevPlayer& player) {
    const auto scoreOf = [&](DevPlayer& member) { return Score(member, player); };
    return DevRankings::WithRewards(AllianceRankingOf(player, scoreOf), Rules(player)["ranks"]);
}

void EndFight(DevPlayer& player, const DevValue& fight) {
    // Fights of other kinds are sorted out here: GiantLives is null for a level that isn't a
    // giant, and for a player without an alliance.
    if (!IsActivityRunning(player, eventId) || !GiantLives(player, fight["level"].Int())) return;
    const std::string id = fight["level"].Text();
    const DevValue& life = Giant(player, id)["life"];
    // Copied before BookFight overwrites "life". A giant that nobody has hurt since its opening
    // has no "life" yet and counts as 100.
    const int32_t before = life.IsNone() ? 100 : life.Int();
    BookFight(player, id, before);
    DevValue& greatestHurt = ActivityState(player, eventId)["hurt"][id];
    // Keeps the best single fight, not the sum: after one of 20 percent, one of 15 changes
    // nothing. GiantRecord and SweepGiant read it.
    greatestHurt = std::max(greatestHurt.Int(), before - Giant(player, id)["life"].Int());
}

void OnLogin(DevPlayer& player, DevValue& element, DevValue& state) {
    // Reading the gift empties it at the same time, so the next login gives nothing.
    const DevRewards gift = FromRecords(std::exchange(state["gift"], DevValue::List()));  // a first key
    player.Give(gift);
    for (const DevReward& key : gift) player.PushItem(key.Id);  // he may be online
    element["bulb"] = HasSomethingToDo(player);
    // The pack has a fixed id, so each login replaces it instead of adding another one.
    player["exchange"].Ensure("id", "giant_keys") = Rules(player)["pack"].With({{"end", element["endTime"]}});
}

}  // namespace Giants
}  // namespace

// Null means that the level isn't one of the giants or that he has no alliance, and callers use it
// as that test. Otherwise it points into the stored record, so changes to the list change the
// giant.
DevValue* GiantLives(DevPlayer& player, int32_t level) {
    const std::string id = std::to_string(level);
    if (!DevAlliances::Of(player) || !Giants::Rules(player)["bosses"].Find("id", id)) return nullptr;
    return &Giants::Giant(player, id)["lives"];
}

// False for a level that isn't a giant as well, so false alone doesn't mean that a giant is open.
bool IsClosedGiant(DevPlayer& player, int32_t level) {
    return GiantLives(player, level) && !Giants::IsOpen(player, Giants::Giant(player, std::to_string(level)));
}

DevValue GiantReward(DevPlayer& player, const SFSObject& result) {
    const DevValue* boss = Giants::Rules(player)["bosses"].Find("id", DevBattles::LevelOf(result));
    if (!boss) return {};
    DevValue reward = (*boss)["pra"];
    // The number comes from the client's result, so it is held between 0 and "max_item": with a
    // maximum of 5, 9 becomes 5 and -1 becomes 0.
    const int32_t fallen = std::clamp(result.EnsureGetInt("goods_count"), 0, (*boss)["max_item"].Int());
    if (fallen > 0)
        for (const DevValue& each : AsRecords({DevReward::Goods((*boss)["item_id"].Int(), fallen)})) reward.Add(each);
    return reward;
}

// How much his best fights have hurt the first giant and the second one, in percent.
DevValue GiantRecord(DevPlayer& player) {
    const DevValue& hurt = ActivityRecord(player, Giants::eventId)["hurt"];
    const DevValue& bosses = Giants::Rules(player)["bosses"];
    // A giant he hasn't hurt gives 0. The rules need at least two giants, as both places are read.
    const auto percent = [&](int32_t index) { return static_cast<float>(hurt[bosses.At(index)["id"].Text()].Int()); };
    return {{"o_d", percent(0)}, {"n_d", percent(1)}};
}

// He brings what a beaten giant does: the strongest one that the player has hurt.
DevValue SweepGiant(DevPlayer& player) {
    const DevValue rules = Giants::Rules(player), hurt = ActivityState(player, Giants::eventId)["hurt"];
    // Points into the local rules above, which therefore have to live until the rewards are made.
    const DevValue* beaten = nullptr;
    // The loop doesn't stop at the first match: the last giant that he has hurt wins, so the rules
    // must list them from the weakest to the strongest.
    for (const DevValue& boss : rules["bosses"])
        if (hurt[boss["id"].Text()].Int() > 0) beaten = &boss;
    if (!beaten) throw DevError("assistant_28");  // "Fight there yourself first. Then the assistant can..."
    const int32_t key = (*beaten)["key_item"].Int();
    player.Take({DevReward::Goods(key, 1)});
    // The reward of a fight is multiplied as if he had used all his attacks. The one for beating
    // the giant is added once.
    DevRewards rewards = Multiplied(FromRecords((*beaten)["pra"]), rules["attacks"].Int());
    Append(rewards, FromRecords((*beaten)["ara"]));
    return {{"item_infos", DevValue::List({player.Item(key)})}, {"rwd", player.Give(rewards)}};
}

void AddNewYearBossHandlers(DevServer& server) {
    using namespace Giants;
    server.Handle("rts.new.year.boss.info", TellPanel);
    server.Handle("rts.new.year.boss.open", OpenGiant);
    DevRankings::RankAlliances(server, eventId, "rts.alliance.boss.rank", RankAlliances);
    server.Handle("rts.alliance.boss.report.list", [](DevPlayer& player, const SFSObject& body) {
        return DevValue{{"list", Giant(player, body.GetUtfString("boss_id"))["reports"]}};
    });
    server.On("rts.begins", BeginFight);
    server.On("rts.fought", EndFight);
    // This comes after the ranks are paid: the next event begins with closed giants and without score.
    server.On("activity.over", [](DevPlayer& player, const DevValue& event) {
        // Removes the giants of all alliances at once, while the rules beside them stay.
        if (event["id"].Int() == eventId) Rules(player).Remove("of");
    });
    DevNeighbours::AnswerCalls(server, eventId, Chat::POST_TYPE_NEWYEAR_RTS, "giant.ally", {.count = 2});
    server.On("giant.ally", AnAllyFights);
    for (const char* change : {"alliance.joined", "alliance.left"})  // he may have a key, or the others an open giant
        server.On(change, [](DevPlayer& player, const DevValue&) {
            if (IsActivityRunning(player, eventId))
                player.Push("push.bulb", {{std::to_string(eventId), HasSomethingToDo(player)}});
        });
    OnActivityLogin(server, eventId, OnLogin);
}
