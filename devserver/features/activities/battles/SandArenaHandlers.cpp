// The sand arena: a season, in which victories over other lords bring points and coins, and then a store for the coins.

#include "config/types/BuildingType.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/activities/DevTasks.h"

namespace {
namespace SandArenas {

constexpr int32_t sandArenaId = 57043;

const DevValue& Rules(DevPlayer& player) { return std::as_const(player.Kingdom())["sandArena"]; }

int64_t Score(DevPlayer& player) {
    return ScoreIn(player, sandArenaId, "score", 40'000, Rules(player)["victory"]["score"].Int());
}

DevValue RankPlayers(DevPlayer& player) {
    return DevRankings::WithRewards(RankingOf(player, Score), Rules(player)["rankRewards"]);
}

DevValue RankAlliances(DevPlayer& player) {
    return DevRankings::WithRewards(AllianceRankingOf(player, Score), Rules(player)["rankRewards"]);
}

// "rt" and "et" are its start and end.
bool IsSeason(DevPlayer& player) {
    if (!IsActivityRunning(player, sandArenaId)) return false;
    const DevValue& season = RunningActivity(player, sandArenaId);
    return player.Now() >= season["rt"].Long() && player.Now() < season["et"].Long();
}

// So much does the arena in his city raise the coins, as its details say. Without one, what its first level would
// bring, for the event's rules.
int32_t ArenaPercent(DevPlayer& player) {
    constexpr int64_t bonusOfFirstLevel = 100, bonusPerPercent = 100;
    const DevValue* arena = player["building"].Find("itemId", EnumBuildingType::SAND_ARENA);
    const int64_t bonus = std::max(arena ? (*arena)["para1"].Long() : 0, bonusOfFirstLevel);
    return static_cast<int32_t>((bonus + bonusPerPercent / 2) / bonusPerPercent);
}

// A victory brings coins, up to "dc" a day.
void EarnByVictory(DevPlayer& player, const DevValue& fight) {
    if (!fight["won"].Bool() || !fight.Has("enemy") || !IsSeason(player)) return;
    const DevValue &season = RunningActivity(player, sandArenaId), &victory = Rules(player)["victory"];
    DevValue& state = ActivityState(player, sandArenaId);
    state["score"] += victory["score"].Int();
    DevValue& earned = DevTasks::Today(player, state)["coins"];
    const bool hasArena = player["building"].Find("itemId", EnumBuildingType::SAND_ARENA);
    const int32_t percent = 100 + (hasArena ? ArenaPercent(player) : 0);
    const int32_t coins = std::min(victory["coins"].Int() * percent / 100, season["dc"].Int() - earned.Int());
    earned += coins;
    player.Give({{EnumRewardType::R_SandCoin, coins}});
    player.PushPurse();
}

DevValue OwnPlace(DevPlayer& player, const DevValue& ranking) {
    const DevValue place = DevRankings::PlaceIn(ranking, player.GameUid);
    return {{"r", place["rank"]}, {"p", place["score"]}};
}

DevValue TellPlayers(DevPlayer& player, const SFSObject&) {
    const DevValue ranking = RankPlayers(player);
    return OwnPlace(player, ranking).With({{"totalRankReward", ranking}});
}

// ---- the store ----

// The store is also open before the season, as the page is: for the coins that he has kept.
DevValue& Bought(DevPlayer& player, const DevValue& offer) {
    return KeptOfActivity(player, sandArenaId)["bought"][offer["id"].Text()];
}

int32_t LeftOf(DevPlayer& player, const DevValue& offer) { return offer["most"].Int() - Bought(player, offer).Int(); }

// "lv" is the level that his arena needs for an offer; the client sees to that.
DevValue Offers(DevPlayer& player, const char* list) {
    DevValue offers = DevValue::List();
    for (const DevValue& offer : Rules(player)[list]) {
        DevValue record = offer.Only({"id", "lv", "coin"});
        if (offer.Has("most")) record["limit"] = LeftOf(player, offer);
        offers.Add(record);
    }
    return offers;
}

// The client asks for it at every login. The store also shows his rank of the last season.
DevValue Store(DevPlayer& player, const SFSObject&) {
    if (!IsActivityAhead(player, sandArenaId) && !IsActivityRunning(player, sandArenaId)) return DevValue::Object();
    return OwnPlace(player, RankPlayers(player))
        .With({{"building_store", Offers(player, "building_store")},
               {"store_info", Offers(player, "store_info")},
               {"remain_sa", player.Count(EnumRewardType::R_SandCoin)}});
}

DevValue Buy(DevPlayer& player, const SFSObject& body) {
    if (!IsActivityAhead(player, sandArenaId)) RunningActivity(player, sandArenaId);
    if (IsSeason(player)) throw DevError("sand_arena_exchange_tip");
    const std::string id = body.EnsureGetUtfString("item_id");
    const int32_t count = body.EnsureGetInt("num");
    const DevValue& rules = Rules(player);
    const DevValue* offer = rules["building_store"].Find("id", id);
    if (!offer) offer = rules["store_info"].Find("id", id);
    if (!offer || count < 1 || (offer->Has("most") && LeftOf(player, *offer) < count))
        throw DevError("costore_max_count");

    player.Take({{EnumRewardType::R_SandCoin, (*offer)["coin"].Long() * count}});
    Bought(player, *offer) += count;
    DevValue reply{{"rewards", player.Give({DevReward::ById(DevValue(id).Int(), count)})},
                   {"remain_sa", player.Count(EnumRewardType::R_SandCoin)}};
    if (offer->Has("most")) reply["limit"] = LeftOf(player, *offer);
    return reply;
}

}  // namespace SandArenas
}  // namespace

void AddSandArenaHandlers(DevServer& server) {
    using namespace SandArenas;
    server.On("march.fought", EarnByVictory);
    OnActivityLogin(
        server, sandArenaId,
        [](DevPlayer& player, DevValue& element, DevValue&) { element["p"] = ArenaPercent(player); },
        /*alsoBefore=*/true);
    server.Handle("sand.arena.player.ranking.new", TellPlayers);
    DevRankings::PayRanks(server, sandArenaId, RankPlayers);
    DevRankings::RankAlliances(server, sandArenaId, "sand.arena.alliance.ranking.new", RankAlliances);
    server.Handle("sand.arena.store.info", Store);
    server.Handle("sand.arena.store.buy", Buy);
}
