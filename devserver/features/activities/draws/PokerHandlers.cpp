// The cards. Each pack holds some draws, and a run of the event sells a few packs.
#include "devserver/features/activities/ActivityHandlers.h"
#include "engine/core/Random.h"

namespace {

constexpr int32_t pokerId = 57107;

const DevValue& RulesOfPoker(DevPlayer& player) { return std::as_const(player.Kingdom())["poker"]; }

bool IsPokerSoldOut(DevPlayer& player) {
    return ActivityState(player, pokerId)["bought"].Int() >= RulesOfPoker(player)["packs"].Int();
}

DevValue TellPoker(DevPlayer& player, const SFSObject&) {
    enum Status { NeedBuy, CanDraw, OnlyDisplay };
    const DevValue& rules = RulesOfPoker(player);
    const bool canDraw = ActivityState(player, pokerId)["draws"].Int() > 0;
    return {{"eId", rules["pack"]},
            {"s", canDraw                  ? CanDraw
                  : IsPokerSoldOut(player) ? OnlyDisplay
                                           : NeedBuy},
            {"ia", rules["cards"]}};
}

DevValue PickCard(DevPlayer& player) {
    DevValue cards = RulesOfPoker(player)["cards"];
    std::vector<int64_t> weights;
    for (const DevValue& card : cards) weights.push_back(card["weight"].Long());
    return cards.At(Random::Weighted(weights));
}

DevValue DrawCard(DevPlayer& player, const SFSObject&) {
    DevValue& draws = ActivityState(player, pokerId)["draws"];
    if (draws.Int() <= 0) throw DevError("164442");  // "Buy the pack, and pick a card for each draw..."
    const DevValue card = PickCard(player);
    draws -= 1;
    return {{"ra", player.Give(FromRecords(card["ra"]))}, {"hn", draws.Int() > 0}, {"id", card["id"]}};
}

// He has paid for them.
DevRewards TakeLeftDraws(DevPlayer& player) {
    DevRewards won;
    for (int32_t left = ActivityRecord(player, pokerId)["draws"].Int(); left > 0; --left)
        for (const DevReward& each : FromRecords(PickCard(player)["ra"])) won.push_back(each);
    return won;
}

}  // namespace

void AddPokerHandlers(DevServer& server) {
    server.Handle("get.pocker.info", TellPoker);
    server.Handle("lottery.pocker", DrawCard);
    MailWhatIsLeft(server, pokerId, TakeLeftDraws);
    server.OnPack(pokerId, {.Offer =
                                [](DevPlayer& player, const DevValue&) {
                                    if (IsPokerSoldOut(player)) throw DevError("164470");  // "These were the cards..."
                                    return DevValue();
                                },
                            .Deliver =
                                [](DevPlayer& player, const DevValue&) {
                                    ActivityState(player, pokerId)["draws"] += RulesOfPoker(player)["draws"].Int();
                                    ActivityState(player, pokerId)["bought"] += 1;
                                    return DevValue();
                                }});
}
