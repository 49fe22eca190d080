// Stars for packs. Returning players get the stars for their daily tasks.
#include "devserver/features/activities/ActivityHandlers.h"
#include "engine/text/Format.h"

namespace {

// Sells packs for a star item, each a limited number of times, with one extra reward that the
// player chooses. What a pack costs and contains comes from the kingdom's rules, while the
// player's count and last choice are kept by pack id in his activity state. The panel and the
// exchange both answer with the list from TellPacks, and HasStarsForAPack decides on the bulb.
constexpr int32_t backflowExchangeId = 57206;

const DevValue& RulesOfStars(DevPlayer& player) { return std::as_const(player.Kingdom())["backflowExchange"]; }

DevValue& StateOfPack(DevPlayer& player, const DevValue& id) {
    return ActivityState(player, backflowExchangeId)["packs"].Ensure("id", id);
}

// His last choice is selected again.
DevValue TellPacks(DevPlayer& player) {
    DevValue packs = DevValue::List();
    for (const DevValue& rule : RulesOfStars(player)["packs"]) {
        const DevValue& state = StateOfPack(player, rule["id"]);
        DevValue choices = DevValue::List();
        for (const DevValue& choice : rule["choices"]) {
            // The id is the choice's place counted from 1, as the size is read before the choice
            // is added. A stored "picked" of 0 therefore selects none.
            const int32_t choiceId = choices.Size() + 1;
            choices.Add(choice.With({{"t_id", choiceId}, {"picked", state["picked"].Int() == choiceId ? 1 : 0}}));
        }
        // "cost" joins the star's item id and the price: item 7 and 5 stars give "7;5".
        packs.Add({{"id", rule["id"]},
                   {"t", state["taken"].Int()},
                   {"count", rule["count"]},
                   {"cost", Format("{0};{1}", RulesOfStars(player)["star"].Int(), rule["stars"].Int())},
                   {"reward", rule["reward"]},
                   {"ra", choices}});
    }
    return packs;
}

DevValue ExchangeStars(DevPlayer& player, const SFSObject& body) {
    DevValue rules = RulesOfStars(player);
    const DevValue id = body.GetUtfString("id");
    DevValue& rule = rules["packs"].Get("id", id);
    DevValue& state = StateOfPack(player, id);
    // With a "count" of 3, the exchange passes at 0, 1 and 2 taken and is refused at 3.
    if (state["taken"].Int() >= rule["count"].Int()) throw DevError("store_sold_out");
    DevRewards rewards = FromRecords(rule["reward"]);
    // Turns the id from TellPacks back into an index: "t_id" 2 reads the choice at 1.
    Append(rewards, FromRecords(DevValue::List({rule["choices"].At(body.GetInt("t_id") - 1)})));
    const int32_t star = rules["star"].Int();
    player.Take({DevReward::Goods(star, rule["stars"].Int())});
    // Counted after the stars are taken, so that a Take that throws leaves the pack's count as it
    // was.
    state.Merge({{"taken", state["taken"].Int() + 1}, {"picked", body.GetInt("t_id")}});
    // A braced list is evaluated from left to right, so the item and the packs are told as they
    // are after the rewards are given.
    return {{"ra", player.Give(rewards)}, {"item_info", player.Item(star)}, {"details", TellPacks(player)}};
}

bool HasStarsForAPack(DevPlayer& player) {
    return std::ranges::any_of(RulesOfStars(player)["packs"], [&](const DevValue& rule) {
        return StateOfPack(player, rule["id"])["taken"].Int() < rule["count"].Int() &&
               player.Count(EnumRewardType::R_GOODS, RulesOfStars(player)["star"].Int()) >= rule["stars"].Long();
    });
}

}  // namespace

void AddBackflowExchangeHandlers(DevServer& server) {
    server.Handle("back.flow.exchange.panel",
                  [](DevPlayer& player, const SFSObject&) -> DevValue { return {{"details", TellPacks(player)}}; });
    server.Handle("back.flow.exchange.reward", ExchangeStars);
    KeepBulb(server, backflowExchangeId, HasStarsForAPack);
    server.On("done", [](DevPlayer& player, const DevValue& done) {
        if (done["command"].Text() == "back.daily.welfare.reward" && IsActivityRunning(player, backflowExchangeId) &&
            HasStarsForAPack(player))
            player.Push("push.bulb", {{std::to_string(backflowExchangeId), true}});
    });
}
