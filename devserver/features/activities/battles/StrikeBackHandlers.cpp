// Strike-backs: the floor that a player has reached, who lends him heroes, and the coins that he wins. At midnight the
// floors are there again; the store begins anew with the event, but he keeps his coins.

#include "devserver/DevServer.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/activities/battles/StrikeBacks.h"
#include "devserver/features/alliance/AllianceHandlers.h"
#include "devserver/features/battle/CampaignModes.h"
#include "devserver/features/player/PlayerHandlers.h"

namespace {
namespace StrikeBacks {

using namespace DevStrikeBack;

constexpr int32_t floors = 3, levelsOfFloor = 4, sweepsPerDay = 1;
constexpr int32_t pointsPerFloor = 10, coinsPerFloor = 50;  // the second one brings twice as much
constexpr int32_t levelsBegin = 6001;  // their levels in the campaign lie above it, and below secretLevel

bool IsStrikeBack(int32_t level) { return level > levelsBegin && level < secretLevel; }
// Floors count from 1: the first one has the levels 6006 to 6009, and those before it don't exist.
int32_t FloorOf(int32_t level) { return (level - levelsBegin - 1) / levelsOfFloor; }

void RenewFloors(DevPlayer& player) {
    DevValue& state = StateOf(player);
    if (state["renews"].Long() <= player.Now()) state.Merge({{"floor", 1}, {"swept", 0}});
    state["renews"] = player.NextMidnight();
}

// Each floor is won once a day, but a page may still show the last one, or yesterday's.
void BeginFloor(DevPlayer& player, int32_t level) {
    RunningActivity(player, eventId);  // refuses him after its end
    RenewFloors(player);
    if (FloorOf(level) != StateOf(player)["floor"].Int())
        throw DevError("artsmonster_unopen_desc5");  // "There is no enemy here."
    StateOf(player)["fights"] = true;
}

// It is won with any of its levels.
void WinFloor(DevPlayer& player, const DevValue& battle) {
    DevValue& state = StateOf(player);
    const int32_t level = battle["level"].Int(), floor = FloorOf(level);
    // If the event ends during the fight, the next run begins at once, but without it.
    if (!IsStrikeBack(level) || !std::exchange(state["fights"], false).Bool()) return;
    state["points"] += pointsPerFloor * floor;
    state["coins"] += coinsPerFloor * floor;
    // If midnight came during the fight, he is on the first floor again.
    if (state["floor"].Int() == floor) state["floor"] = floor >= floors ? allWon : floor + 1;
}

DevValue TellLevels(DevPlayer& player) {
    const int32_t floor = StateOf(player)["floor"].Int();
    DevValue levels = DevValue::List();
    for (int32_t pos = 1; pos <= levelsOfFloor && floor != allWon; ++pos)
        levels.Add({{"id", levelsBegin + floor * levelsOfFloor + pos},
                    {"pos", pos},
                    {"l", floor * 5 + pos},  // only shown
                    {"wp", pointsPerFloor * floor},
                    {"max", sweepsPerDay},
                    {"sweep", true},
                    {"ra", Rules(player)["rewards"]}});
    return levels;
}

// ---- heroes: lent by allies, and one for a day's trial ----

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
    const DevValue& loan = StateOf(player)["loans"][lender.GameUid];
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
            if (member->IsNeighbour()) rows.Add(LenderRow(player, *member));
    return rows;
}

DevValue TrialHeroes(DevPlayer& player) {
    const DevValue& trial = StateOf(player)["trial"];
    return trial["deadline"].Long() > player.Now() ? DevValue::List({trial}) : DevValue::List();
}

DevValue TryHero(DevPlayer& player, const SFSObject& body) {
    if (TrialHeroes(player).Size() > 0) throw DevError("server_no_such_thing");
    DevValue heroes = Rules(player)["upHeroes"];
    const DevValue hero = heroes.Get("specId", body.GetUtfString("spec_id"));
    StateOf(player)["trial"] = hero.With({{"uuid", player.NewUuid()}, {"deadline", player.Now() + DayMs}});
    return {{"heroes", TrialHeroes(player)}};
}

DevValue AskForHero(DevPlayer& player, const SFSObject& body) {
    constexpr double secondsToLend = 3;
    const DevValue lenders = Lenders(player);
    const DevValue& lender = lenders.Get("uid", body.GetUtfString("uid"));
    if (lender["status"].Int() != 0) throw DevError("rts_war_game_already_request");
    StateOf(player)["loans"][lender["uid"].Text()] = {{"asked", 1}};
    player.Later(secondsToLend, "strikeBack.lent", {{"uid", lender["uid"]}});
    return DevValue::Object();
}

void LendHeroes(DevPlayer& player, const DevValue& data) {
    constexpr int32_t heroesLent = 2;
    DevPlayer& lender = player.Server.Player(data["uid"].Text());
    DevValue& loan = StateOf(player)["loans"][lender.GameUid];
    loan["uuids"] = DevValue::List();
    for (const DevValue& hero : lender["herolist"])
        if (loan["uuids"].Size() < heroesLent) loan["uuids"].Add(hero["uuid"]);
    loan["until"] = player.Now() + DayMs;
    NoteVisit(lender, player.Now());
    player.Push("push.rts.war.game.assist", LenderRow(player, lender));
}

DevValue GiveHeroBack(DevPlayer& player, const SFSObject& body) {
    const std::string lender = body.GetUtfString("uid"), uuid = body.GetUtfString("uuid");
    DevValue& loan = StateOf(player)["loans"][lender];
    loan["uuids"].RemoveIf([&](const DevValue& each) { return LentUuid(lender, each) == uuid; });
    if (loan["uuids"].Size() == 0) loan["asked"] = 0;
    return DevValue::Object();
}

// ---- the page ----

DevValue TellPage(DevPlayer& player, const SFSObject&) {
    RenewFloors(player);
    const DevValue page{{"floor", StateOf(player)["floor"]},
                        {"rt", player.NextMidnight()},
                        {"levels", TellLevels(player)},
                        {"list", Lenders(player)},
                        {"can_trial", TrialHeroes(player).Size() == 0},
                        {"trial_hour", int64_t{24}},
                        {"trial_heroes", TrialHeroes(player)},
                        {"up_hero", Rules(player)["upHeroes"]},
                        {"red_flag", StateOf(player)["storeFlag"].Bool()},  // each change lights the store's red dot
                        {"cur_sweep", sweepsPerDay - StateOf(player)["swept"].Int()}};  // left
    // While floors are left, the secret war pauses: the page would show its troop in their place.
    return AreFloorsWon(player) ? page.With({{"secret", TellSecretWar(player)}}) : page;
}

// ---- the store ----

DevValue TellStore(DevPlayer& player, const SFSObject&) {
    DevValue goods = DevValue::List();
    for (const DevValue& each : Rules(player)["store"])
        goods.Add(each.With({{"limit", each["max"].Int() - StateOf(player)["bought"][each["id"].Text()].Int()}}));
    return {{"point", StateOf(player)["coins"]}, {"store_info", goods}};
}

DevValue Buy(DevPlayer& player, const SFSObject& body) {
    DevValue& state = StateOf(player);
    const DevValue rewards = SellTo(player, body.GetUtfString("item_id"), body.GetInt("num"), state["bought"]);
    return {{"rewards", rewards}, {"point", state["coins"]}};
}

// ---- rankings ----

int64_t PointsOf(DevPlayer& player) {
    if (!player.IsNeighbour()) return StateOf(player)["points"].Long();
    // The stronger he is, the more floors he comes through each day.
    constexpr int64_t neededStrength[floors] = {100'000, 1'000'000, 20'000'000};
    const DevValue* event = FindActivity(player.Server.Player(), eventId);
    if (!event) return 0;
    const int64_t days = (std::min(player.Now(), (*event)["et"].Long()) - (*event)["st"].Long()) / DayMs;
    int64_t points = 0;
    for (int32_t floor = 1; floor <= floors; ++floor)
        if (NeighbourRating(player, neededStrength[floor - 1]) > 0) points += pointsPerFloor * floor;
    return points * days;
}

DevValue RankPlayers(DevPlayer& player) {
    return DevRankings::WithRewards(RankingOf(player, PointsOf), Rules(player)["ranks"]);
}

DevValue RankAlliances(DevPlayer& player) {
    return DevRankings::WithRewards(AllianceRankingOf(player, PointsOf), Rules(player)["ranks"]);
}

DevValue PageOf(const DevValue& ranked, int32_t page) {
    constexpr int32_t rowsOfPage = 10;
    DevValue rows = DevValue::List();
    for (const DevValue& row : ranked)
        if ((row["rank"].Int() - 1) / rowsOfPage == page) rows.Add(row);
    return rows;
}

DevValue TellRanks(DevPlayer& player, const SFSObject&) {
    return {{"points", PointsOf(player)},
            {"totalRankReward", PageOf(RankPlayers(player), 0)},
            {"allianceRankReward", RankAlliances(player)}};  // these aren't asked for by pages
}

void BeginAnew(DevPlayer& player, const DevValue& event) {
    if (event["id"] != eventId) return;
    DevValue& state = StateOf(player);
    state.Merge({{"points", int64_t{0}}, {"fights", false}});  // he has been paid for them
    state.Remove("bought");
    state["storeFlag"] = !state["storeFlag"].Bool();
}

}  // namespace StrikeBacks
}  // namespace

DevValue& DevStrikeBack::StateOf(DevPlayer& player) { return player.Kept["strikeBack"]; }
const DevValue& DevStrikeBack::Rules(DevPlayer& player) { return player.Kingdom()["strikeBack"]; }
bool DevStrikeBack::AreFloorsWon(DevPlayer& player) { return StateOf(player)["floor"].Int() == allWon; }

DevValue DevStrikeBack::SellTo(DevPlayer& player, const std::string& itemId, int32_t count, DevValue& bought) {
    const DevValue* offer = Rules(player)["store"].Find("id", itemId);
    if (!offer || count < 1 || count > (*offer)["max"].Int() - bought[itemId].Int()) throw DevError("store_sold_out");
    const int64_t price = (*offer)["price"].Long() * count;
    DevValue& coins = StateOf(player)["coins"];
    if (coins.Long() < price) throw DevError("server_lacks_items");
    coins -= price;
    bought[itemId] += count;
    return player.Give({DevReward::Goods((*offer)["id"].Int(), count)});
}

DevValue StrikeBackOf(DevPlayer& player) {
    using namespace StrikeBacks;
    const DevValue* event = FindActivity(player, eventId);
    if (!event) return {};
    RenewFloors(player);
    return event->Only({"st", "et"}).With({{"rt", player.NextMidnight()}, {"floor", StateOf(player)["floor"]}});
}

bool IsLent(DevPlayer& player, const std::string& heroUuid) {
    using namespace StrikeBacks;
    const DevValue& state = std::as_const(StateOf(player));
    if (state["trial"]["uuid"] == DevValue(heroUuid)) return true;
    for (const std::string& lender : state["loans"].Keys())  // also if his time has ended while the troops were chosen
        for (const DevValue& uuid : state["loans"][lender]["uuids"])
            if (LentUuid(lender, uuid) == heroUuid) return true;
    return false;
}

bool PaySweepOfStrikeBack(DevPlayer& player, int32_t level) {
    using namespace StrikeBacks;
    if (!IsStrikeBack(level)) return false;
    BeginFloor(player, level);
    DevValue& swept = StateOf(player)["swept"];
    if (swept.Int() >= sweepsPerDay) throw DevError("rts_sweep_lacknums");  // "You have no sweeps left."
    swept += 1;
    return true;
}

DevValue StrikeBackReward(DevPlayer& player, int32_t level) {
    using namespace StrikeBacks;
    return IsStrikeBack(level) ? Rules(player)["rewards"] : DevValue();
}

void AddStrikeBackHandlers(DevServer& server) {
    using namespace StrikeBacks;
    server.Handle("rts.war.game.request.info", TellPage);
    server.Handle("rts.war.game.trial.hero", TryHero);
    server.Handle("rts.war.game.request.hero", AskForHero);
    server.Handle("rts.war.game.remove.hero", GiveHeroBack);
    server.Handle("rts.war.game.store.info", TellStore);
    server.Handle("rts.war.game.store.buy", Buy);
    server.Handle("rts.war.game.rank", TellRanks);
    server.Handle("rts.war.game.player.rank", [](DevPlayer& player, const SFSObject& body) {
        // The first page came with the ranking itself, and isn't counted.
        return DevValue{{"totalRankReward", PageOf(RankPlayers(player), body.GetInt("p") + 1)}};
    });
    DevRankings::PayRanks(server, eventId, RankPlayers);
    DevRankings::PayRanks(server, eventId, RankAlliances);
    server.On("activity.over", BeginAnew);
    server.On("strikeBack.lent", LendHeroes);
    server.On("rts.begins", [](DevPlayer& player, const DevValue& battle) {
        const int32_t level = battle["level"].Int();
        if (IsStrikeBack(level)) BeginFloor(player, level);
    });
    server.On("rts.won", WinFloor);
}
