// The cards. Each pack holds some draws, and a run of the event sells a few packs.
#include "devserver/features/activities/ActivityHandlers.h"

namespace {

// Sells packs of draws and turns each draw into a card picked by weight. OfferDeck refuses a pack
// once all are sold, DeliverDeck adds its draws to the state, and DrawCard uses them up one by
// one. Draws left over at the end become cards by mail through PickCards.
constexpr int32_t pokerId = 57107;

const DevValue& RulesOfPoker(DevPlayer& player) { return std::as_const(player.Kingdom())["poker"]; }

bool IsPokerSoldOut(DevPlayer& player) {
    return ActivityState(player, pokerId)["bought"].Int() >= RulesOfPoker(player)["packs"].Int();
}

int32_t StatusOfPoker(DevPlayer& player) {
    enum { NeedBuy, CanDraw, OnlyDisplay };
    // Draws come before the check for sold-out packs, so that he can still use up those of his
    // last pack.
    if (ActivityState(player, pokerId)["draws"].Int() > 0) return CanDraw;
    return IsPokerSoldOut(player) ? OnlyDisplay : NeedBuy;
}

DevValue TellPoker(DevPlayer& player, const SFSObject&) {
    const DevValue& rules = RulesOfPoker(player);
    return {{"eId", rules["pack"]}, {"s", StatusOfPoker(player)}, {"ia", rules["cards"]}};
}

const DevValue& PickCard(DevPlayer& player) { return OneByWeight(RulesOfPoker(player)["cards"]); }

DevValue DrawCard(DevPlayer& player, const SFSObject&) {
    DevValue& draws = ActivityState(player, pokerId)["draws"];
    if (draws.Int() <= 0) throw DevError("164442");  // "Buy the pack, and pick a card for each draw..."
    const DevValue card = PickCard(player);
    draws -= 1;
    return {{"ra", player.Give(FromRecords(card["ra"]))}, {"hn", draws.Int() > 0}, {"id", card["id"]}};
}

// Picks the cards without touching "draws" in the state; the count is the caller's matter.
DevRewards PickCards(DevPlayer& player, int32_t draws) {
    DevRewards rewards;
    for (; draws > 0; --draws) Append(rewards, FromRecords(PickCard(player)["ra"]));
    return rewards;
}

DevValue OfferDeck(DevPlayer& player, const DevValue&) {
    if (IsPokerSoldOut(player)) throw DevError("164470");  // "These were the cards..."
    return {};
}

DevValue DeliverDeck(DevPlayer& player, const DevValue& pack) {
    const int32_t draws = RulesOfPoker(player)["draws"].Int();
    // A late pack adds no draws: its cards are picked at once and mailed. It still counts as
    // bought below.
    if (pack["late"].Bool())
        MailWhatIsLeft(player, pokerId, PickCards(player, draws));
    else
        ActivityState(player, pokerId)["draws"] += draws;
    ActivityState(player, pokerId)["bought"] += 1;
    return {};
}

}  // namespace

void AddPokerHandlers(DevServer& server) {
    server.Handle("get.pocker.info", TellPoker);
    server.Handle("lottery.pocker", DrawCard);
    MailWhatIsLeft(server, pokerId, [](DevPlayer& player) {  // he has paid for them
        return PickCards(player, ActivityRecord(player, pokerId)["draws"].Int());
    });
    server.OnPack(pokerId, {.Offer = OfferDeck, .Deliver = DeliverDeck});
}
