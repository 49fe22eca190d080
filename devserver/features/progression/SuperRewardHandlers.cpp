// The super rewards. The client takes the cards out of its bag by itself, so a reply names only what he gets.
#include "devserver/features/progression/ActivityHandlers.h"

namespace {

constexpr int32_t superRewardId = 57082, rewardCard = 211291;

// Each row of the reply gets two derived fields, so the stored rows need to hold only the limit
// and the sold count.
DevValue SuperRewards(DevPlayer& player) {
    DevValue rows = ActivityState(player, superRewardId)["gifts"];
    for (DevValue& row : rows) {
        const int32_t limit = row["limit"].Int(), left = limit - row["sold"].Int();
        // A limit of 0 means no limit: after 3 exchanges "left" is 0, yet "empty" stays false.
        // With limit 5 and 5 sold, "left" is 0 and "empty" is true.
        row.Merge({{"left", std::max(left, 0)}, {"empty", limit > 0 && left < 1}});
    }
    return {{"gifts", rows}};
}

DevValue ExchangeSuperReward(DevPlayer& player, const SFSObject& body) {
    // A reference, since the sold count raised below must stay in the player's state.
    DevValue& row = ActivityState(player, superRewardId)["gifts"].Get("id", body.GetInt("id"));
    if (row["limit"].Int() > 0 && row["sold"].Int() >= row["limit"].Int()) throw DevError("E100020");
    // Paid before it is counted: if this throws, "sold" is unchanged and nothing is given.
    player.Take({DevReward::Goods(rewardCard, row["need_cards"].Int())});
    row["sold"] = row["sold"].Int() + 1;
    return {{"rewards",
             player.Give({{EnumRewardType{row["type"].Int()}, row["item_count"].Long(), row["item_id"].Int()}})}};
}

}  // namespace

void AddSuperRewardHandlers(DevServer& server) {
    server.Handle("thanksgiving.gift.open.newplayer",
                  [](DevPlayer& player, const SFSObject&) { return SuperRewards(player); });
    server.Handle("thanksgiving.gift.exchange.newplayer", ExchangeSuperReward);
}
