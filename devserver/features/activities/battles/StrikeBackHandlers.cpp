// Strike-backs and the secret war: the floor that a player has reached, who lends him heroes, his coins, and the troop
// that keeps its wounds. At midnight the floors are there again; the secret war and the stores begin anew with the
// event, but he keeps his coins.

#include "battle/flow/BattleGameTypes.h"
#include "battle/flow/RTSCommandString.h"
#include "devserver/DevServer.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/battle/CampaignModes.h"
#include "devserver/features/battle/DevBattles.h"
#include "devserver/features/player/PlayerHandlers.h"

namespace {

constexpr int32_t strikeBackEvent = 58008, floors = 3, levelsOfFloor = 4, sweepsPerDay = 1;
constexpr int32_t pointsPerFloor = 10, coinsPerFloor = 50;  // the second one brings twice as much
constexpr int32_t allWon = -1;                              // in place of a floor, or of a level of the secret war
constexpr int32_t noWay = -1;                               // he hasn't chosen one
constexpr int32_t jointLevels = 6001, secretLevel = 7001;   // the levels between them are the joint ones
constexpr int32_t lastSecretLevel = 25, maxRecoveries = 5, recoveryPrice = 20;
constexpr double secondsToLend = 3;

DevValue& JointState(DevPlayer& player) { return player.Kept["strikeBack"]; }
DevValue& SecretState(DevPlayer& player) { return player.Kept["secretWar"]; }
const DevValue& JointRules(DevPlayer& player) { return player.Kingdom()["strikeBack"]; }

bool IsJoint(int32_t level) { return level > jointLevels && level < secretLevel; }
// Floors count from 1: the first one has the levels 6006 to 6009, and those before it don't exist.
int32_t FloorOf(int32_t level) { return (level - jointLevels - 1) / levelsOfFloor; }
bool IsAllWon(DevPlayer& player) { return JointState(player)["floor"].Int() == allWon; }  // today

void RenewFloors(DevPlayer& player) {
    DevValue& state = JointState(player);
    if (state["renews"].Long() <= player.Now()) state.Merge({{"floor", 1}, {"swept", 0}});
    state["renews"] = player.NextMidnight();
}

// Each floor is won once a day, but a page may still show the last one, or yesterday's.
void BeginFloor(DevPlayer& player, int32_t level) {
    RunningActivity(player, strikeBackEvent);  // refuses him after its end
    RenewFloors(player);
    if (FloorOf(level) != JointState(player)["floor"].Int())
        throw DevError("artsmonster_unopen_desc5");  // "There is no enemy here."
    JointState(player)["fights"] = true;
}

// It is won with any of its levels.
void WinFloor(DevPlayer& player, const DevValue& battle) {
    DevValue& state = JointState(player);
    const int32_t level = battle["level"].Int(), floor = FloorOf(level);
    // If the event ends during the fight, the next run begins at once, but without it.
    if (!IsJoint(level) || !std::exchange(state["fights"], false).Bool()) return;
    state["points"] += pointsPerFloor * floor;
    state["coins"] += coinsPerFloor * floor;
    // If midnight came during the fight, he is on the first floor again.
    if (state["floor"].Int() == floor) state["floor"] = floor >= floors ? allWon : floor + 1;
}

DevValue JointLevels(DevPlayer& player) {
    const int32_t floor = JointState(player)["floor"].Int();
    DevValue levels = DevValue::List();
    for (int32_t pos = 1; pos <= levelsOfFloor && floor != allWon; ++pos)
        levels.Add({{"id", jointLevels + floor * levelsOfFloor + pos},
                    {"pos", pos},
                    {"l", floor * 5 + pos},  // only shown
                    {"wp", pointsPerFloor * floor},
                    {"max", sweepsPerDay},
                    {"sweep", true},
                    {"ra", JointRules(player)["rewards"]}});
    return levels;
}

// Heroes of two lenders may have the same uuid.
std::string LentUuid(const std::string& lender, const DevValue& uuid) { return "lent-" + lender + "-" + uuid.Text(); }

// Lent heroes fight with their lender's values.
DevValue LentHeroes(DevPlayer& lender, const DevValue& loan) {
    DevValue heroes = DevValue::List();
    for (const DevValue& uuid : loan["uuids"])
        if (const DevValue* hero = lender["herolist"].Find("uuid", uuid))
            heroes.Add(hero->With({{"uuid", LentUuid(lender.GameUid, uuid)}, {"deadline", loan["until"]}}));
    return heroes;
}

DevValue LenderRow(DevPlayer& player, DevPlayer& lender) {
    const DevValue& loan = JointState(player)["loans"][lender.GameUid];
    const bool lasts = loan["until"].Long() > player.Now();
    return PublicInfo(lender)
        .Only({"name", "power", "picVer", "online", "offLineTime"})
        .With({{"uid", lender.GameUid},
               {"status", loan.Has("until") && !lasts ? 0 : loan["asked"].Int()},  // he can be asked again
               {"heroes", lasts ? LentHeroes(lender, loan) : DevValue::List()}});
}

DevValue Lenders(DevPlayer& player) {
    DevValue rows = DevValue::List();
    if (const DevValue* alliance = DevAlliances::Of(player))
        for (DevPlayer* member : DevAlliances::Players(player.Server, *alliance))
            if (member->GameUid != player.GameUid) rows.Add(LenderRow(player, *member));
    return rows;
}

DevValue TrialHeroes(DevPlayer& player) {
    const DevValue& trial = JointState(player)["trial"];
    return trial["deadline"].Long() > player.Now() ? DevValue::List({trial}) : DevValue::List();
}

DevValue SecretPanel(DevPlayer& player);

DevValue JointInfo(DevPlayer& player, const SFSObject&) {
    RenewFloors(player);
    return {{"floor", JointState(player)["floor"]},
            {"rt", player.NextMidnight()},
            {"levels", JointLevels(player)},
            {"list", Lenders(player)},
            {"can_trial", TrialHeroes(player).Size() == 0},
            {"trial_hour", int64_t{24}},
            {"trial_heroes", TrialHeroes(player)},
            {"up_hero", JointRules(player)["upHeroes"]},
            {"red_flag", JointState(player)["storeFlag"].Bool()},             // each change lights the store's red dot
            {"cur_sweep", sweepsPerDay - JointState(player)["swept"].Int()},  // left
            // While floors are left, the secret war pauses: the page would show its troop in their place.
            {"secret", IsAllWon(player) ? SecretPanel(player) : DevValue{{"level", 0}}}};
}

DevValue TryHero(DevPlayer& player, const SFSObject& body) {
    if (TrialHeroes(player).Size() > 0) throw DevError("server_no_such_thing");
    DevValue heroes = JointRules(player)["upHeroes"];
    const DevValue hero = heroes.Get("specId", body.GetUtfString("spec_id"));
    JointState(player)["trial"] = hero.With({{"uuid", player.NewUuid()}, {"deadline", player.Now() + DayMs}});
    return {{"heroes", TrialHeroes(player)}};
}

DevValue AskForHero(DevPlayer& player, const SFSObject& body) {
    const DevValue lenders = Lenders(player);
    const DevValue& lender = lenders.Get("uid", body.GetUtfString("uid"));
    if (lender["status"].Int() != 0) throw DevError("rts_war_game_already_request");
    JointState(player)["loans"][lender["uid"].Text()] = {{"asked", 1}};
    player.Later(secondsToLend, "strikeBack.lent", {{"uid", lender["uid"]}});
    return DevValue::Object();
}

void LendHeroes(DevPlayer& player, const DevValue& data) {
    constexpr int32_t heroesLent = 2;
    DevPlayer& lender = player.Server.Player(data["uid"].Text());
    DevValue& loan = JointState(player)["loans"][lender.GameUid];
    loan["uuids"] = DevValue::List();
    for (const DevValue& hero : lender["herolist"])
        if (loan["uuids"].Size() < heroesLent) loan["uuids"].Add(hero["uuid"]);
    loan["until"] = player.Now() + DayMs;
    NoteVisit(lender, player.Now());
    player.Push("push.rts.war.game.assist", LenderRow(player, lender));
}

DevValue GiveHeroBack(DevPlayer& player, const SFSObject& body) {
    const std::string lender = body.GetUtfString("uid"), uuid = body.GetUtfString("uuid");
    DevValue& loan = JointState(player)["loans"][lender];
    loan["uuids"].RemoveIf([&](const DevValue& each) { return LentUuid(lender, each) == uuid; });
    if (loan["uuids"].Size() == 0) loan["asked"] = 0;
    return DevValue::Object();
}

// ---- the store ----

DevValue JointStore(DevPlayer& player, const SFSObject&) {
    DevValue goods = DevValue::List();
    for (const DevValue& each : JointRules(player)["store"])
        goods.Add(each.With({{"limit", each["max"].Int() - JointState(player)["bought"][each["id"].Text()].Int()}}));
    return {{"point", JointState(player)["coins"]}, {"store_info", goods}};
}

DevValue BuyFrom(DevPlayer& player, const DevValue& goods, int32_t count, DevValue& bought) {
    const int64_t price = goods["price"].Long() * count;
    if (count < 1 || count > goods["max"].Int() - bought.Int()) throw DevError("store_sold_out");
    if (JointState(player)["coins"].Long() < price) throw DevError("server_lacks_items");
    JointState(player)["coins"] -= price;
    bought += count;
    return player.Give({DevReward::Goods(goods["id"].Int(), count)});
}

DevValue BuyInJointStore(DevPlayer& player, const SFSObject& body) {
    const std::string id = body.GetUtfString("item_id");
    const DevValue goods = JointRules(player)["store"];
    const DevValue* offer = goods.Find("id", id);
    if (!offer) throw DevError("store_sold_out");
    const DevValue rewards = BuyFrom(player, *offer, body.GetInt("num"), JointState(player)["bought"][id]);
    return {{"rewards", rewards}, {"point", JointState(player)["coins"]}};
}

// ---- rankings ----

int64_t JointPoints(DevPlayer& player) {
    if (player.GameUid == DevServer::OwnUid) return JointState(player)["points"].Long();
    // The stronger he is, the more floors he comes through each day.
    constexpr int64_t neededStrength[floors] = {100'000, 1'000'000, 20'000'000};
    const DevValue* event = FindActivity(player.Server.Player(), strikeBackEvent);
    if (!event) return 0;
    const int64_t days = (std::min(player.Now(), (*event)["et"].Long()) - (*event)["st"].Long()) / DayMs;
    int64_t points = 0;
    for (int32_t floor = 1; floor <= floors; ++floor)
        if (NeighbourRating(player, neededStrength[floor - 1]) > 0) points += pointsPerFloor * floor;
    return points * days;
}

DevValue RankJointPlayers(DevPlayer& player) {
    return DevRankings::WithRewards(RankingOf(player, JointPoints), JointRules(player)["ranks"]);
}

DevValue RankJointAlliances(DevPlayer& player) {
    return DevRankings::WithRewards(AllianceRankingOf(player, JointPoints), JointRules(player)["ranks"]);
}

DevValue PageOf(const DevValue& ranked, int32_t page) {
    constexpr int32_t rowsOfPage = 10;
    DevValue rows = DevValue::List();
    for (const DevValue& row : ranked)
        if ((row["rank"].Int() - 1) / rowsOfPage == page) rows.Add(row);
    return rows;
}

DevValue RankJoint(DevPlayer& player, const SFSObject&) {
    return {{"points", JointPoints(player)},
            {"totalRankReward", PageOf(RankJointPlayers(player), 0)},
            {"allianceRankReward", RankJointAlliances(player)}};  // these aren't asked for by pages
}

// ---- the secret war ----

enum class SecretWay { Random, Battle, Reward, Shop };

// The kinds of ways that he can choose from on his present level. The last level has only a battle.
DevValue WaysOn(DevPlayer& player) {
    const int32_t level = SecretState(player)["level"].Int();
    if (level < 1) return DevValue::List();
    if (level >= lastSecretLevel) return DevValue::List({SecretWay::Battle});
    DevValue ways = JointRules(player)["ways"];
    return ways.At((level - 1) % ways.Size());
}

DevValue ShopOfSecretWar(DevPlayer& player) {
    const DevValue& bought = SecretState(player)["bought"];
    DevValue goods = DevValue::List();
    for (const DevValue& each : JointRules(player)["store"])
        goods.Add({{"id", each["id"].Text()},
                   {"item_id", each["id"].Text()},
                   {"price", each["price"]},
                   {"t", bought[each["id"].Text()].Int()},
                   {"l", each["max"]}});
    return {{"point", JointState(player)["coins"]}, {"store", goods}};
}

// What he is in the middle of.
DevValue EventOfSecretWar(DevPlayer& player) {
    enum Kind { GivenBattle = 5, Rewards = 6 };  // the shop belongs to the latter
    const DevValue& war = SecretState(player);
    if (war["shop"].Bool()) return {{"t", Rewards}, {"store_info", ShopOfSecretWar(player)}};
    if (!war["fights"].Bool()) return DevValue::Object();
    // All its battles are fought on the same map.
    return {{"t", GivenBattle}, {"m", DevBattles::Enter(player, "101").With({{"id", secretLevel}})}};
}

DevValue SecretPanel(DevPlayer& player) {
    const DevValue& war = SecretState(player);
    return war.Only({"level", "pos", "battle", "recovery_times"})
        .With({{"level_info", WaysOn(player)},
               {"level_event_info", EventOfSecretWar(player)},
               {"recovery_limit", maxRecoveries},
               {"free_recover", war["healedFree"].Bool() ? 0 : 1},
               {"recover_cost", recoveryPrice},
               {"point", JointState(player)["coins"]}});
}

void GoOnInSecretWar(DevPlayer& player) {
    DevValue& war = SecretState(player);
    war["level"] = war["level"].Int() >= lastSecretLevel ? allWon : war["level"].Int() + 1;
    war.Merge({{"pos", noWay}, {"fights", false}, {"shop", false}});
}

void SetSecretLife(DevPlayer& player, float life) {  // 1: full
    for (DevValue& troop : SecretState(player)["battle"]["troops"])
        for (DevValue& soldier : troop["soldiers"]) soldier["cur"] = life;
}

DevValue ChooseWay(DevPlayer& player, const SFSObject& body) {
    using enum SecretWay;
    DevValue& war = SecretState(player);
    const int32_t pos = body.GetInt("pos");
    const auto branch = static_cast<SecretWay>(WaysOn(player).At(pos).Int());
    if (!war.Has("battle") || war["pos"].Int() != noWay || war["level"].Int() == allWon)
        throw DevError("server_no_such_thing");
    if (branch == Battle || branch == Shop) {
        war.Merge({{"pos", pos}, {"fights", branch == Battle}, {"shop", branch == Shop}});
        return SecretPanel(player).With({{"desc", "maze_story_fight"}});
    }
    GoOnInSecretWar(player);
    if (branch == Reward)
        return SecretPanel(player).With(
            {{"desc", "maze_story_reward"}, {"rd", player.Give({{EnumRewardType::R_GOLD, 30}})}});
    // A random event is always a rest. It heals all; the text names the first hero.
    SetSecretLife(player, 1);
    return SecretPanel(player).With({{"desc", "maze_story_rest"}, {"uuid", war["battle"]["troops"].At(0)["uuid"]}});
}

DevValue HealTroop(DevPlayer& player, const SFSObject& body) {
    DevValue& war = SecretState(player);
    const bool isFree = body.GetInt("t") == 1;
    if (war["recovery_times"].Int() >= maxRecoveries)
        throw DevError("new_goods_201817");  // "Your troop can't be healed any more."
    if (isFree && war["healedFree"].Bool()) throw DevError("secret_war_no_free_heal");
    if (!isFree && JointState(player)["coins"].Long() < recoveryPrice) throw DevError("server_lacks_items");
    if (isFree)
        war["healedFree"] = true;
    else
        JointState(player)["coins"] -= recoveryPrice;
    war["recovery_times"] += 1;
    SetSecretLife(player, 1);
    return SecretPanel(player);
}

DevValue BuyInSecretWar(DevPlayer& player, const SFSObject& body) {
    const std::string id = body.GetUtfString("id");
    const DevValue goods = JointRules(player)["store"];
    const DevValue* offer = goods.Find("id", id);
    if (!offer || !SecretState(player)["shop"].Bool()) throw DevError("store_sold_out");
    const DevValue rewards = BuyFrom(player, *offer, body.GetInt("c"), SecretState(player)["bought"][id]);
    return SecretPanel(player).With({{"rewards", rewards}});
}

void BeginStrikeBackAnew(DevPlayer& player, const DevValue& event) {
    if (event["id"] != strikeBackEvent) return;
    DevValue& state = JointState(player);
    state.Merge({{"points", int64_t{0}}, {"fights", false}});  // he has been paid for them
    state.Remove("bought");
    state["storeFlag"] = !state["storeFlag"].Bool();
    SecretState(player) = player.Server.Read({"kept", "secretWar"}, player.Kind);
}

void AfterSecretFight(DevPlayer& player, const SFSObject& body) {
    if (!SecretState(player)["fights"].Bool()) return;  // it was of a war that is over
    SecretState(player)["battle"] = DevValue(body.GetSFSObject("battle"));
    if (body.GetBool("win")) GoOnInSecretWar(player);
}

}  // namespace

DevValue StrikeBackOf(DevPlayer& player) {
    const DevValue* event = FindActivity(player, strikeBackEvent);
    if (!event) return {};
    RenewFloors(player);
    return event->Only({"st", "et"}).With({{"rt", player.NextMidnight()}, {"floor", JointState(player)["floor"]}});
}

bool IsLent(DevPlayer& player, const std::string& heroUuid) {
    const DevValue& state = std::as_const(JointState(player));
    if (state["trial"]["uuid"] == DevValue(heroUuid)) return true;
    for (const std::string& lender : state["loans"].Keys())  // also if his time has ended while the troops were chosen
        for (const DevValue& uuid : state["loans"][lender]["uuids"])
            if (LentUuid(lender, uuid) == heroUuid) return true;
    return false;
}

bool PaySweepOfStrikeBack(DevPlayer& player, int32_t level) {
    if (!IsJoint(level)) return false;
    BeginFloor(player, level);
    DevValue& swept = JointState(player)["swept"];
    if (swept.Int() >= sweepsPerDay) throw DevError("rts_sweep_lacknums");  // "You have no sweeps left."
    swept += 1;
    return true;
}

DevValue StrikeBackReward(DevPlayer& player, int32_t level) {
    return IsJoint(level) ? JointRules(player)["rewards"] : DevValue();
}

void AddStrikeBackHandlers(DevServer& server) {
    server.Handle("rts.war.game.request.info", JointInfo);
    server.Handle("rts.war.game.trial.hero", TryHero);
    server.Handle("rts.war.game.request.hero", AskForHero);
    server.Handle("rts.war.game.remove.hero", GiveHeroBack);
    server.Handle("rts.war.game.store.info", JointStore);
    server.Handle("rts.war.game.store.buy", BuyInJointStore);
    server.Handle("rts.war.game.rank", RankJoint);
    server.Handle("rts.war.game.player.rank", [](DevPlayer& player, const SFSObject& body) {
        // The first page came with the ranking itself, and isn't counted.
        return DevValue{{"totalRankReward", PageOf(RankJointPlayers(player), body.GetInt("p") + 1)}};
    });
    DevRankings::PayRanks(server, strikeBackEvent, RankJointPlayers);
    DevRankings::PayRanks(server, strikeBackEvent, RankJointAlliances);
    server.On("activity.over", BeginStrikeBackAnew);
    server.On("strikeBack.lent", LendHeroes);
    server.On("rts.begins", [](DevPlayer& player, const DevValue& battle) {
        const int32_t level = battle["level"].Int();
        if (IsJoint(level)) BeginFloor(player, level);
        if (level == secretLevel && !SecretState(player)["fights"].Bool())  // the page is of the last run
            throw DevError("artsmonster_unopen_desc5");                     // "There is no enemy here."
    });
    server.On("rts.won", WinFloor);

    server.Handle("rts.war.secret.panel.open", [](DevPlayer& player, const SFSObject&) { return SecretPanel(player); });
    server.Handle("rts.war.secret.choose", ChooseWay);
    server.Handle("rts.war.secret.forward", [](DevPlayer& player, const SFSObject&) {
        if (SecretState(player)["shop"].Bool()) GoOnInSecretWar(player);
        return SecretPanel(player);
    });
    server.Handle("rts.war.secret.troop.recovery", HealTroop);
    server.Handle("rts.war.secret.store.buy", BuyInSecretWar);
    server.Handle("rts.war.secret.set.troop", [](DevPlayer& player, const SFSObject& body) {
        if (!IsAllWon(player)) throw DevError("server_no_such_thing");
        SecretState(player)["battle"] = DevValue(body.GetSFSObject("battle"));
        return DevValue::Object();
    });
    server.On("done", [](DevPlayer& player, const DevValue& done) {
        if (done["command"].Text() != RTSCommandString::RTS_FIGHT_RESULT_CLIMBTOWER) return;
        const SFSObject body = done["body"].ToObject();
        if (body.EnsureGetInt("type") == static_cast<int32_t>(EnumRTSGameLevelValue::RTS_Hard_StrikeBack_Type))
            AfterSecretFight(player, body);
    });
}
