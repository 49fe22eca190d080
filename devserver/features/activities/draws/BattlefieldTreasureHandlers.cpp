// The battlefield treasure. The gold in bought packs counts towards stages; each gives some of the treasures he chose.
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevRankings.h"

namespace {

// Adds up the gold of bought packs and turns the stages it reaches into draws from a chest that
// the player fills himself. FillChest fixes his picks once, CountRecharge raises the gold, and
// OpenStages draws at random among the picks not drawn yet. Stages are opened in order, so a
// single number, "claimed", tells how many are done. OpenStages serves both ClaimStages and the
// mail at the event's end, and the ranking is paid separately.
constexpr int32_t battlefieldTreasureId = 57121;

const DevValue& RulesOfChest(DevPlayer& player) { return std::as_const(player.Kingdom())["battlefieldTreasure"]; }

// Returns null if the pools no longer have it: they may have changed since he chose it.
const DevValue* TreasureInPools(DevPlayer& player, const DevValue& id) {
    // The pointer leads into the kingdom's rules, not to a copy, so it shouldn't be kept beyond a
    // change of the pools.
    for (const DevValue& pool : RulesOfChest(player)["pools"])
        if (const DevValue* treasure = pool["po"].Find("ba_id", id)) return treasure;
    return nullptr;
}

// Callers use this count as a position, so the stages must be sorted by rising gold. With stages
// at 500, 1000 and 3000, 1200 gold gives 2: the places 0 and 1 are reached.
int32_t StagesReached(DevPlayer& player) {
    const int64_t gold = ActivityState(player, battlefieldTreasureId)["gold"].Long();
    return static_cast<int32_t>(std::ranges::count_if(
        RulesOfChest(player)["stages"], [&](const DevValue& stage) { return stage["gold"].Long() <= gold; }));
}

// Places count from 0. With one claimed and three reached, place 0 is claimed, 1 and 2 can be
// claimed, and 3 is still ahead. The claimed test comes first, as a claimed place is normally
// reached too.
int32_t StateOfStage(int32_t place, int32_t claimed, int32_t reached) {
    enum { Ahead, Claimable, Claimed };
    if (place < claimed) return Claimed;
    return place < reached ? Claimable : Ahead;
}

DevValue TellChest(DevPlayer& player) {
    const DevValue& state = ActivityState(player, battlefieldTreasureId);
    const int32_t claimed = state["claimed"].Int(), reached = StagesReached(player);
    DevValue stages = DevValue::List(), treasures = DevValue::List();
    // The size of the list before adding is the place of the stage.
    for (const DevValue& stage : RulesOfChest(player)["stages"])
        stages.Add(
            {{"sta", StateOfStage(stages.Size(), claimed, reached)}, {"st_gold", stage["gold"]}, {"n", stage["n"]}});
    // A pick that has left the pools is skipped here, and OpenStages won't draw it either.
    for (const DevValue& id : state["picks"])
        if (const DevValue* treasure = TreasureInPools(player, id))
            treasures.Add(treasure->With({{"picked", state["drawn"].Contains(id) ? 1 : 0}}));
    return {{"is_cr", false},  // he is in his own kingdom: elsewhere the page is empty
            {"is_cn", false},  // counted in gold, not in yuan
            {"cur_gold", state["gold"].Long()},
            {"stages", stages},
            {"my_item", treasures}};
}

// He must choose a set number of different treasures from each pool.
DevValue FillChest(DevPlayer& player, const SFSObject& body) {
    DevValue& state = ActivityState(player, battlefieldTreasureId);
    // Picks are final: once the chest holds any, it can't be filled anew.
    if (state["picks"].Size() > 0) throw DevError("L00005");  // "Claimed"
    const DevValue choices = body.GetSFSArray("ut");
    // Gathered aside and stored after every pool has passed, so a refused choice leaves the chest
    // empty and he can try again.
    DevValue picks = DevValue::List();
    for (const DevValue& pool : RulesOfChest(player)["pools"]) {
        const DevValue* choice = choices.Find("id", pool["id"]);
        // "Choose Treasures"
        if (!choice || (*choice)["ids"].Size() != pool["n"].Int()) throw DevError("New_accrual_recharg6");
        for (const DevValue& id : (*choice)["ids"]) {
            // "Choose Treasures"
            if (!pool["po"].Find("ba_id", id) || picks.Contains(id)) throw DevError("New_accrual_recharg6");
            // One list serves all the pools, so the same treasure can't be picked twice, neither
            // within a pool nor from two of them.
            picks.Add(id);
        }
    }
    state["picks"] = picks;
    return TellChest(player);
}

// The treasures that the stages bring which he hasn't opened yet. At the event's end, too, he gets none if he has never
// put any into the chest.
DevRewards OpenStages(DevPlayer& player) {
    DevValue& state = ActivityState(player, battlefieldTreasureId);
    const int32_t reached = StagesReached(player);
    DevValue picksLeft = state["picks"], drawn = DevValue::List(), stages = RulesOfChest(player)["stages"];
    // What remains can be drawn: not yet won and still in a pool. The lookup further down relies
    // on this when it dereferences the result without a test.
    picksLeft.RemoveIf([&](const DevValue& id) { return state["drawn"].Contains(id) || !TreasureInPools(player, id); });
    int32_t draws = 0;
    // Sums the draws of the stages not claimed yet. With one claimed, three reached and draws of
    // 1, 2 and 2, he gets 2 + 2 = 4.
    for (int32_t stage = state["claimed"].Int(); stage < reached; ++stage) draws += stages.At(stage)["n"].Int();
    // The maximum keeps the number from falling if fewer stages count as reached than he has
    // claimed, which would let him open some again.
    state["claimed"] = std::max(state["claimed"].Int(), reached);
    // Ends early when the picks run out; the draws left over bring nothing, as their stages are
    // already counted as claimed.
    for (; draws > 0 && picksLeft.Size() > 0; --draws) {
        const DevValue id = OneOf(picksLeft);
        // Taken out for this call, and noted in "drawn" for later ones, so each pick is won once
        // at most.
        picksLeft.RemoveItem(id);
        state["drawn"].Add(id);
        drawn.Add(*TreasureInPools(player, id));
    }
    return FromRecords(drawn);
}

DevValue ClaimStages(DevPlayer& player, const SFSObject&) {
    const DevValue& state = ActivityState(player, battlefieldTreasureId);
    // Without picks OpenStages would mark the stages as claimed and give nothing, so he is turned
    // away before that.
    if (state["picks"].Size() == 0 || state["claimed"].Int() >= StagesReached(player)) throw DevError(claimedAlready);
    return {{"rwd", player.Give(OpenStages(player))}};
}

DevValue CountRecharge(DevPlayer& player, const DevValue& pack) {
    // Compared with the count after the gold is added, so the push goes out when a pack reaches a
    // new stage, and once even if it reaches several.
    const int32_t before = StagesReached(player);
    ActivityState(player, battlefieldTreasureId)["gold"] += pack["gold_doller"].Long();
    if (StagesReached(player) > before) player.Push("battlefield.treasure.push.bulb", DevValue::Object());
    return {};
}

int64_t RechargedGold(DevPlayer& player) { return ScoreIn(player, battlefieldTreasureId, "gold", 200, /*step=*/500); }

DevValue RankRecharges(DevPlayer& player) {
    return DevRankings::WithRewards(RankingOf(player, RechargedGold), RulesOfChest(player)["ranks"]);
}

}  // namespace

void AddBattlefieldTreasureHandlers(DevServer& server) {
    server.Handle("battlefield.treasure.info.get",
                  [](DevPlayer& player, const SFSObject&) { return TellChest(player); });
    server.Handle("treasure.item.pool.get", [](DevPlayer& player, const SFSObject&) -> DevValue {
        DevValue pools = RulesOfChest(player)["pools"];
        // Changes a local value; FillChest still compares the number in the rules.
        for (DevValue& pool : pools) pool["n"] = pool["n"].Text();  // as the client reads it
        return {{"pools", pools}};
    });
    server.Handle("user.battlefield.treasure.put", FillChest);
    server.Handle("battlefield.treasure.reward.get", ClaimStages);
    MailWhatIsLeft(server, battlefieldTreasureId, OpenStages);
    server.Handle("battlefield.treasure.self.rank", [](DevPlayer& player, const SFSObject&) -> DevValue {
        const DevValue rows = RankRecharges(player), own = DevRankings::PlaceIn(rows, player.GameUid);
        return {{"sc", own["score"].Int()}, {"r", own["rank"].Int()}, {"totalRankReward", rows}};
    });
    server.OnPack(battlefieldTreasureId, {.Hear = CountRecharge});
    DevRankings::PayRanks(server, battlefieldTreasureId, RankRecharges);
    OnActivityLogin(server, battlefieldTreasureId, [](DevPlayer& player, DevValue& element, DevValue& state) {
        // Compares stages alone, so it lights up even before he has filled the chest.
        element["bulb"] = state["claimed"].Int() < StagesReached(player);
    });
}
