// The gold lottery. One draw costs "go" gold or "io" of the item "ii", ten cost "gt" or "it"; the price that isn't used
// is 0. A won chest is announced to everybody, including the winner.
#include "devserver/features/activities/ActivityHandlers.h"

namespace {

constexpr int32_t goldLotteryId = 57086;

const DevValue& RulesOfLottery(DevPlayer& player) {
    RunningActivity(player, goldLotteryId);  // refuses him after its end
    return std::as_const(player.Kingdom())["goldLottery"];
}

DevValue TellLottery(DevPlayer& player, const SFSObject&) {
    const DevValue& rules = RulesOfLottery(player);
    return rules.Only({"ii", "io", "it", "go", "gt"}).With({{"rewards", rules["pool"]}});
}

DevValue DrawInLottery(DevPlayer& player, const SFSObject& body) {
    constexpr double secondsOfASpin = 4;  // a single draw's: the announcement mustn't tell where the wheel will stop
    const DevValue& rules = RulesOfLottery(player);
    const int32_t times = body.EnsureGetInt("times") == 1 ? 1 : 10;
    const int32_t gold = rules[times == 1 ? "go" : "gt"].Int(), coupons = rules[times == 1 ? "io" : "it"].Int();
    // A draw without a price isn't on offer. The page hides its button, so any text does.
    if (gold == 0 && coupons == 0) throw DevError("163922");  // "A single draw turns the wheel, and where it..."
    player.Take({{EnumRewardType::R_GOLD, gold}, DevReward::Goods(rules["ii"].Int(), coupons)});

    DevValue shown = DevValue::List();
    DevRewards rewards;
    for (int32_t i = 0; i < times; ++i) {
        const DevValue& prize = shown.Add(OneByWeight(rules["pool"]));
        rewards.emplace_back(EnumRewardType{prize["type"].Int()}, prize["num"].Long(), prize["item_id"].Int());
        if (prize.Has("chest"))
            player.Later(
                times == 1 ? secondsOfASpin : 0, "gold.lottery.chest",
                {{"name", player["user"]["name"]}, {"id", prize["chest"]}, {"grba", AsShortRecords({rewards.back()})}});
    }
    return {{"cg", gold}, {"ct", coupons}, {"rewards", player.Give(rewards)}, {"rewardd", shown}};
}

}  // namespace

void AddGoldLotteryHandlers(DevServer& server) {
    server.Handle("gold.draw.info", TellLottery);
    server.Handle("gold.draw.start", DrawInLottery);
    server.On("gold.lottery.chest",
              [](DevPlayer& player, const DevValue& chest) { player.Push("lottery.treasure.chest.big", chest); });
}
