// The super rewards and the redemption presents. The client takes the cards out of its bag by itself, so a reply names
// only what he gets.
#include "config/types/ItemIds.h"
#include "devserver/features/activities/ActivityHandlers.h"

namespace {

// Runs two card shops with the same code: a store is just the activity that keeps its gifts and
// the item it takes as payment. Rewards lists the gifts with what is left of them, Exchange swaps
// cards for one, and AddStore registers both under a suffix that tells the shops apart. The login
// bulb reuses Rewards, so it follows the same rule for sold out gifts as the panel.
struct CardStore {
    int32_t event, card;
};
constexpr CardStore superRewards{57082, ItemIds::RewardCard}, presents{57053, ItemIds::PresentCard};

DevValue Rewards(DevPlayer& player, CardStore store) {
    const DevValue& state = ActivityState(player, store.event);
    DevValue rows = state["gifts"];
    for (DevValue& row : rows) {
        // A limit of 0 means no limit: "left" is then told as 0, but "empty" stays false. With
        // limit 5 and 5 sold, left is 0 and empty is true.
        const int32_t limit = row["limit"].Int(), left = limit - row["sold"].Int();
        row.Merge({{"left", std::max(left, 0)}, {"empty", limit > 0 && left < 1}});
    }
    return {{"gifts", rows}, {"show_item", std::to_string(store.card)}, {"act_id", state["act_id"]}};
}

DevValue Exchange(DevPlayer& player, CardStore store, const SFSObject& body) {
    DevValue& row = ActivityState(player, store.event)["gifts"].Get("id", body.GetInt("id"));
    // Kept in 64 bits so that the products with cards and item counts below are reckoned in 64
    // bits too.
    const int64_t count = body.ContainsKey("ex_num") ? body.GetInt("ex_num") : 1;
    // Without this a negative count would pass the limit check and lower "sold".
    if (count < 1) throw DevError("server_no_such_thing");
    if (row["limit"].Int() > 0 && row["sold"].Int() + count > row["limit"].Int()) throw DevError(soldOutForNow);
    player.Take({DevReward::Goods(store.card, row["need_cards"].Int() * count)});
    row["sold"] += count;
    return {{"rewards", player.Give({{EnumRewardType{row["type"].Int()}, row["item_count"].Long() * count,
                                      row["item_id"].Int()}})}};
}

void AddStore(DevServer& server, CardStore store, const std::string& suffix) {
    // The store is captured by value because the handler is called long after AddStore has
    // returned.
    server.Handle("thanksgiving.gift.open" + suffix,
                  [store](DevPlayer& player, const SFSObject&) { return Rewards(player, store); });
    server.Handle("thanksgiving.gift.exchange" + suffix,
                  [store](DevPlayer& player, const SFSObject& body) { return Exchange(player, store, body); });
}

}  // namespace

void AddSuperRewardHandlers(DevServer& server) {
    AddStore(server, superRewards, ".newplayer");
    AddStore(server, presents, "");
    // The client finds out by itself whether the super rewards have a red dot.
    OnActivityLogin(server, presents.event, [](DevPlayer& player, DevValue& element, DevValue&) {
        const int64_t cards = player.Count(EnumRewardType::R_GOODS, presents.card);
        element["bulb"] = std::ranges::any_of(Rewards(player, presents)["gifts"], [=](const DevValue& row) {
            // One exchange that he can afford is enough for the dot.
            return !row["empty"].Bool() && row["need_cards"].Long() <= cards;
        });
    });
}
