// The Christmas boss. He appears after a number of hunts in the kingdom, and stands near the hunter's city until he is
// beaten or the event ends. Each lord has a few attacks, and can buy more.
#include "devserver/features/activities/DevRankings.h"
#include "devserver/features/activities/DevTasks.h"
#include "devserver/features/activities/FestivalHandlers.h"
#include "devserver/features/activities/hunts/SharedBosses.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "worldmap/core/WorldMapSpec.h"

namespace {
namespace ChristmasBoss {

// Runs a boss shared by the kingdom: hunts are counted until he appears on the map, lords then
// attack him, and their damage feeds the ranks. The kingdom's record holds both the terms and the
// running values, such as the hunts and his place, while the player's event state holds his
// attacks, damage, purchases and claims. The damage of others is made up on demand by
// LetOthersStrike, so code that shows or replaces the boss calls it first. Coins buy gifts, and
// claimed achievements lead to a final prize.
constexpr int32_t eventId = 57110, coin = 217101;
constexpr SharedBoss shared{eventId, "christmasBoss", /*StrengthPerPoint=*/400, /*LeastBlow=*/1000};

DevValue& OfKingdom(DevPlayer& player) { return player.Kingdom()["christmasBoss"]; }
// The same record as OfKingdom, for reading: what BeginAnew or Appear writes there is seen here at
// once.
const DevValue& Rules(DevPlayer& player) { return OfKingdom(player); }

// ---- his coming and going ----

DevValue Stands(DevPlayer& player) {
    // The stored place outlives the boss, so the tile's type decides whether he is still there.
    // Callers test the result for "t", as it is empty otherwise.
    const DevValue tile = DevCrossings::HomeWorld(player).TileAt(Rules(player)["place"].Long());
    return EnumTileType{tile["t"].Int()} == EnumTileType::ChristmasBoss ? tile : DevValue();
}

// The kingdom's hunts of the last run don't count.
void BeginAnew(DevPlayer& player) {
    // Must run before hunts are counted or shown, or a new run would start with the old number.
    if (shared.BeginsAnew(player)) OfKingdom(player)["hunts"] = 0;
}

// The last quarter of his health is left to the player.
void LetOthersStrike(DevPlayer& player) {
    if (!IsActivityRunning(player, eventId) || !Rules(player).Has("needed")) return;  // on a battlefield there is none
    BeginAnew(player);
    shared.LetOthersStrike(player, [&](DevPlayer&, int64_t damage, int64_t) -> int64_t {
        const DevValue boss = Stands(player);
        // With 1000 health at most and 300 left, a blow of 100 is cut to 300 - 250 = 50. At 250 or
        // less nothing is taken, so these blows can't beat him.
        const int64_t life = boss["mchp"].Long(), hit = std::min(damage, life - boss["mmhp"].Long() / 4);
        if (hit <= 0) return 0;
        DevCrossings::HomeWorld(player).Put(boss.With({{"mchp", life - hit}}));
        // The part that was really taken off, not the damage offered.
        return hit;
    });
}

void Appear(DevPlayer& hunter) {
    LetOthersStrike(hunter);  // what they could have done before doesn't count
    DevValue& boss = OfKingdom(hunter);
    const int64_t place = DevHunt::FreePlaceNear(hunter, WorldMapSpec::GetTileLength(EnumTileType::ChristmasBoss), 6);
    const int64_t end = RunningActivity(hunter, eventId)["endTime"].Long();
    const DevValue tile{
        {"t", EnumTileType::ChristmasBoss}, {"t1", boss["monster"]},  {"i", place},
        {"mchp", boss["health"]},           {"mmhp", boss["health"]}, {"detail", {{"csw", boss["drops"]}}}};
    DevWorld(hunter).Put(tile.With(DevHunt::LastingUntil(end)));
    // The place lets Stands find him again. The hunts start from 0 for his next appearance, and
    // CountHunt adds none while he stands.
    boss.Merge({{"place", place}, {"hunts", 0}});
    const RapidVector2Int at = WorldMapSpec::LocationIdToLogicPosition(place);
    hunter.Server.Push("christmas.boss.appearance", {{"x", at.x}, {"y", at.y}},
                       [&](DevPlayer& lord) { return lord.KingdomId() == hunter.KingdomId(); });
}

void CountHunt(DevPlayer& player, const DevValue& deed) {
    if (deed["kind"].Text() != "monster" || !IsActivityRunning(player, eventId) || Stands(player).Has("t")) return;
    if (DevCrossings::HomeOf(player) > 0) return;  // his kingdom's monsters count
    BeginAnew(player);
    DevValue& boss = OfKingdom(player);
    boss["hunts"] += deed["count"].Long();
    // Hunts beyond the goal are lost: with 48 of 50 done, a deed of 5 makes 53, he appears, and
    // the count returns to 0.
    if (boss["hunts"].Int() >= boss["needed"].Int()) Appear(player);
}

DevValue TellInfo(DevPlayer& player, const SFSObject&) {
    ActivityState(player, eventId);  // refuses him after its end
    // This may also reset the hunts for a new run, so it comes before they are read.
    LetOthersStrike(player);
    const DevValue tile = Stands(player);
    DevValue info{{"nb", Rules(player)["hunts"]}, {"mb", Rules(player)["needed"]}};
    if (tile.Has("t")) info["p"] = tile["i"].Long();
    return info;
}

// ---- attacks ----

int32_t AttacksLeft(DevPlayer& player) {
    // A stored attack is spent when the blow lands, not when the march leaves. Marches under way
    // are therefore taken off here: 3 stored with 2 on their way leave 1.
    const int32_t coming = DevMarches::CountUnderWay(player, EnumTileType::ChristmasBoss);
    return std::max(ActivityState(player, eventId)["attacks"].Int() - coming, 0);
}

DevValue TellAttacks(DevPlayer& player) {
    const DevValue& state = ActivityState(player, eventId);
    // The price grows with each purchase: at a base of 100, the first costs 100, the second 200
    // and the third 300.
    return {{"clt", AttacksLeft(player)},
            {"cmt", Rules(player)["attacks"]},
            {"cg", Rules(player)["price"].Int() * (1 + state["bought"].Int())},
            {"point", state["damage"].Long()},
            {"csw", Rules(player)["drops"]}};
}

DevValue BuyAttack(DevPlayer& player, const SFSObject&) {
    DevValue& state = ActivityState(player, eventId);
    if (AttacksLeft(player) > 0) throw DevError("server_no_such_thing");
    // The price must be read before "bought" rises, so that he pays what the panel showed him.
    player.Take({{EnumRewardType::R_GOLD, TellAttacks(player)["cg"].Long()}});
    // Added to the stored number, which still includes marches under way: with 2 stored and 2
    // marching none is left, and 3 stored then leave 1.
    state["attacks"] += 1;
    state["bought"] += 1;
    return TellAttacks(player).With({{"gold", player.Gold()}});
}

void CountAttack(DevPlayer& player, const DevValue& hit) {
    if (EnumTileType{hit["t"].Int()} != EnumTileType::ChristmasBoss || !IsActivityRunning(player, eventId)) return;
    DevValue& state = ActivityState(player, eventId);
    // The march that has landed is paid for here. The floor of 0 keeps a hit without a stored
    // attack from leaving a debt.
    state["attacks"] = std::max(state["attacks"].Int() - 1, 0);
    state["damage"] += hit["damage"].Long();
    player.Raise("deed", {{"kind", "christmasBoss"}, {"count", 1}});
    player.Raise("deed", {{"kind", "christmasCoins"}, {"count", 20}});  // as many as he drops
}

// ---- the exchange ----

DevValue TellGifts(DevPlayer& player) {
    const DevValue& sold = std::as_const(ActivityState(player, eventId))["sold"];
    DevValue gifts = DevValue::List();
    for (const DevValue& gift : Rules(player)["gifts"]) {
        // A gift with limit 10 of which 7 are sold has 3 left. A limit of 0 gives 0 left, though
        // Exchange reads it as no limit.
        const int32_t giftsSold = sold[gift["id"].Text()].Int(), limit = gift["limit"].Int();
        gifts.Add(gift.With({{"sold", giftsSold},
                             {"left", std::max(limit - giftsSold, 0)},
                             {"need_item_id", std::to_string(coin)},
                             {"type", EnumRewardType::R_GOODS},
                             {"empty", false}}));
    }
    return {{"gifts", gifts}};
}

DevValue Exchange(DevPlayer& player, const SFSObject& body) {
    const DevValue gifts = TellGifts(player)["gifts"];
    const DevValue* gift = gifts.Find("id", body.GetInt("id"));
    const int32_t count = body.GetInt("count");
    // "left" is compared only if there is a limit. Counts below 1 are refused, as they would turn
    // the price and the sold number negative.
    if (!gift || count < 1 || ((*gift)["limit"].Int() > 0 && count > (*gift)["left"].Int()))
        throw DevError("server_no_such_thing");
    player.Take({DevReward::Goods(coin, (*gift)["need_cards"].Long() * count)});
    ActivityState(player, eventId)["sold"][(*gift)["id"].Text()] += count;
    player.Raise("deed", {{"kind", "christmasExchange"}, {"count", count}});
    const DevValue rewards =
        player.Give({DevReward::Goods((*gift)["item_id"].Int(), (*gift)["item_count"].Long() * count)});
    // The gifts are told anew because the list read above still has the numbers from before this
    // exchange.
    return TellGifts(player).With({{"item", player.Item(coin)}, {"rewards", rewards}});
}

// ---- achievements ----

int32_t Claimed(DevPlayer& player) {
    // Complete tasks that he hasn't claimed don't count towards the final prize.
    const DevValue tasks = DevTasks::Of(player, eventId);
    return static_cast<int32_t>(
        std::ranges::count_if(tasks, [](const DevValue& task) { return task["state"] == DevTasks::Taken; }));
}

DevValue TellAchievements(DevPlayer& player, const SFSObject&) {
    DevValue achievements = DevValue::List();
    for (const DevValue& task : DevTasks::Of(player, eventId))
        achievements.Add({{"id", task["id"]},
                          {"t", task["kind"]},
                          {"p", task["item"].Int()},
                          {"nn", task["num"]},
                          {"tn", task["goal"]},
                          {"r", task["state"] == DevTasks::Taken},
                          {"ra", task["reward"]}});
    const DevValue& lastPrize = Rules(player)["final"];
    return {{"ac", achievements},
            {"fr",
             {{"nn", Claimed(player)},
              {"tn", lastPrize["needed"]},
              {"r", ActivityState(player, eventId)["final"].Bool()},
              {"ra", lastPrize["reward"]}}}};
}

// Empty unless it waits for him.
DevRewards TakeFinal(DevPlayer& player) {
    DevValue& state = ActivityState(player, eventId);
    const DevValue& lastPrize = Rules(player)["final"];
    if (state["final"].Bool() || Claimed(player) < lastPrize["needed"].Int()) return {};
    // Marked before the reward is handed over, so it is given once. Whoever calls this must
    // deliver the result.
    state["final"] = true;
    return FromRecords(lastPrize["reward"]);
}

// At the end complete tasks are paid by mail, so they count as claimed.
DevRewards TakeLeftFinal(DevPlayer& player) {
    // This has to precede TakeFinal, which counts taken tasks only. If 10 are needed, 7 claimed
    // and 3 merely complete, the prize is due only after this loop.
    for (const DevValue& task : DevTasks::Of(player, eventId))
        if (task["state"] == DevTasks::Complete) DevTasks::Take(player, eventId, task["id"]);
    return TakeFinal(player);
}

DevValue Claim(DevPlayer& player, const SFSObject& body) {
    // The presence of "final" chooses the final prize, whatever its value; otherwise "id" names
    // the achievement.
    if (!body.ContainsKey("final")) return {{"ra", DevTasks::Claim(player, eventId, body.GetInt("id"))}};
    const DevRewards lastPrize = TakeFinal(player);
    // Empty both when too few achievements are claimed and when the prize was taken before.
    if (lastPrize.empty()) throw DevError("quest_not_complete");
    return {{"ra", player.Give(lastPrize)}};
}

// ---- ranks ----

int64_t DamageOf(DevPlayer& player) {
    // The player's damage is what CountAttack added up; that of neighbours comes from the blows
    // made up for them.
    if (!player.IsNeighbour()) return ActivityRecord(player, eventId)["damage"].Long();
    return shared.DealtBy(player);
}

DevValue RankPlayers(DevPlayer& player) {
    return DevRankings::WithRewards(RankingOf(player, DamageOf), Rules(player)["rankRewards"]);
}

// Alliances are ranked by the same damage and paid from the same list of rewards as the players.
DevValue RankAlliances(DevPlayer& player) {
    return DevRankings::WithRewards(AllianceRankingOf(player, DamageOf), Rules(player)["rankRewards"]);
}

DevValue TellRanks(DevPlayer& player, const SFSObject&) {
    // Brings the others' damage up to date before both rankings are built from it.
    LetOthersStrike(player);
    const DevValue players = RankPlayers(player), alliances = RankAlliances(player);
    const DevValue ownPlace = DevRankings::PlaceIn(players, player.GameUid);
    const DevValue alliancePlace = DevRankings::PlaceIn(alliances, player["user"]["allianceId"].Text());
    return {{"p", ownPlace["score"].Long()},     {"r", ownPlace["rank"].Int()}, {"ap", alliancePlace["score"].Long()},
            {"ar", alliancePlace["rank"].Int()}, {"totalRankReward", players},  {"allianceRankReward", alliances}};
}

}  // namespace ChristmasBoss
}  // namespace

DevValue DevFestivals::TellChristmasBoss(DevPlayer& viewer, const DevValue& boss) {
    // During the event the viewer gets his own attacks and price. Otherwise the tile's stored
    // detail is told, which Appear filled with the drops alone.
    return IsActivityRunning(viewer, ChristmasBoss::eventId) ? ChristmasBoss::TellAttacks(viewer) : boss["detail"];
}

void DevFestivals::CheckChristmasBoss(DevPlayer& lord, const DevValue&) {
    // Marches under way count as used, so a lord whose last attack is still on its way is refused.
    if (ChristmasBoss::AttacksLeft(lord) < 1) throw DevError("server_no_attacks_left");
}

void AddChristmasBossHandlers(DevServer& server) {
    using namespace ChristmasBoss;
    server.Handle("christmas.boss.info", TellInfo);
    server.Handle("christmas.boss.buy.attack", BuyAttack);
    server.Handle("christmas.boss.shop.open", [](DevPlayer& player, const SFSObject&) { return TellGifts(player); });
    server.Handle("christmas.boss.shop.exchange", Exchange);
    server.Handle("christmas.boss.achievement", TellAchievements);
    server.Handle("christmas.boss.achievement.reward", Claim);
    DevTasks::PushWhenDone(server, eventId, "push.christmas.boss.abulb");
    MailWhatIsLeft(server, eventId, TakeLeftFinal);
    server.Handle("christmas.boss.rank", TellRanks);
    // Players and alliances are paid separately, so a lord can be rewarded for both places.
    DevRankings::PayRanks(server, eventId, RankPlayers);
    DevRankings::PayRanks(server, eventId, RankAlliances);
    // These two events drive the boss: hunts make him appear, and hits on him spend attacks and
    // add damage.
    server.On("counted", CountHunt);
    server.On("monster.hit", CountAttack);
}
