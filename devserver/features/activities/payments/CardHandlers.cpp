// Month cards and week cards: a reward for each day of a run. "monthLyCards" and "weekly_cards" hold what the client
// knows of them; the day that was claimed last is kept.
#include "devserver/features/activities/payments/CardHandlers.h"

#include "city/queues/QueueModel.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/city/DecorationHandlers.h"
#include "devserver/features/city/ItemHandlers.h"
#include "player/decorations/views/IndividuationDialogs.h"
#include "progression/purchases/ConfigIAPList.h"

namespace {
namespace CardRules {

constexpr int32_t monthCardsId = 57079;  // the event that makes one cheaper the first time
constexpr const char *monthCards = "monthLyCards", *weekCards = "weekly_cards";

DevValue* FindCard(DevPlayer& player, const DevValue& packId) {
    DevValue* card = player[monthCards].Find("itemId", packId);
    return card ? card : player[weekCards].Find("itemId", packId);
}

// The last day's rewards end a run, so that he can buy the next one at once.
bool Runs(DevPlayer& player, const DevValue& card) {
    const int64_t start = card["buyTime"].Long(), end = start + card["count"].Long() * DayMs;
    const bool isClaimed = player.Kept["cardClaims"][card["itemId"].Text()] == player.NextMidnight();
    return start <= player.Now() && player.Now() + (isClaimed ? DayMs : 0) < end;
}

DevValue Claim(DevPlayer& player, const char* cards, const SFSObject& body) {
    DevValue& card = player[cards].Get("itemId", body.GetUtfString("itemId"));
    DevValue& claimed = player.Kept["cardClaims"][card["itemId"].Text()];
    if (!Runs(player, card) || claimed == player.NextMidnight()) throw DevError(claimedAlready);
    claimed = player.NextMidnight();
    card["accepted"] = true;
    return {{"reward", player.Give(FromRecords(card["reward"]))}, {"card", card}};
}

// "para1" of a free card is what it begins: 5 for a month card, 6 for a week card.
DevValue UseFreeCard(DevPlayer& player, const SFSObject& body) {
    DevValue& item = player.ItemByUuid(body.GetUtfString("uuid"));
    const int32_t id = item["itemId"].Int();
    const char* cards = item["para1"].Text() == "5" ? monthCards : weekCards;
    DevValue& card = player[cards].Get("itemId", body.GetUtfString("exchange_id"));
    if (GoodsRow(id).Type() != EnumItemType::Free_Card) throw DevError("item_use_error");
    DevCards::RefuseRunning(player, card["itemId"]);
    player.Take({DevReward::Goods(id, 1)});
    const DevValue cardChanges = DevCards::Begin(player, card["itemId"]);
    // The client begins a week card by itself, and only needs its days.
    const DevValue cardRecord = cards == monthCards ? DevValue{{"card", card}} : DevValue{{"count", card["count"]}};
    return cardChanges.With(cardRecord).With({{"goods", player.Item(id).Only({"itemId", "count"})}});
}

void TellClaims(DevPlayer& player, const DevValue&) {
    for (const char* cards : {monthCards, weekCards})
        for (DevValue& card : player[cards])
            card["accepted"] = player.Kept["cardClaims"][card["itemId"].Text()] == player.NextMidnight();
}

// ---- one month card is cheaper the first time ----

bool IsOnSale(const DevValue& sale, const DevValue& pack) { return sale["rs"].Bool() && sale["pid"] == pack["id"]; }

DevValue OfferCard(DevPlayer& player, const DevValue& pack) {
    const DevValue& sale = ActivityState(player, monthCardsId)["sale"];
    if (!IsOnSale(sale, pack)) return {};
    return {{"product_id", ConfigIAPList::GetProductIdByDollar(sale["dd"].Text())}};
}

DevValue DeliverCard(DevPlayer& player, const DevValue& pack) {
    DevValue& sale = ActivityState(player, monthCardsId)["sale"];
    if (IsOnSale(sale, pack)) sale["rs"] = false;
    return {{"rs", sale["rs"]}};
}

}  // namespace CardRules
}  // namespace

void DevCards::RefuseRunning(DevPlayer& player, const DevValue& packId) {
    const DevValue* card = CardRules::FindCard(player, packId);
    if (card && CardRules::Runs(player, *card)) throw DevError(soldOutForNow);
}

DevValue DevCards::Begin(DevPlayer& player, const DevValue& packId) {
    constexpr std::string_view builders = "9006";  // the month card that opens the second queues
    DevValue reply = DevValue::Object();
    DevValue* card = CardRules::FindCard(player, packId);
    if (!card || CardRules::Runs(player, *card)) return reply;
    card->Merge({{"buyTime", player.NextMidnight() - DayMs}, {"accepted", false}});
    player.Kept["cardClaims"].Remove(packId.Text());
    if (packId.Text() != builders) return reply;
    GiveDecorationsFrom(player, IndividuationGetView_JumpType::MonthCard);
    for (const EnumQueueType type : {EnumQueueType::BUILDING, EnumQueueType::SCIENCE}) {
        DevValue& queue = player.Queue(type, 2);
        const int64_t end = (*card)["buyTime"].Long() + (*card)["count"].Long() * DayMs;
        queue["endTime"] = std::max(queue["endTime"].Long(), end);
        reply["queue"].Add(queue);
    }
    return reply;
}

bool DevCards::HasMonthCard(DevPlayer& player) {
    return std::ranges::any_of(player[CardRules::monthCards],
                               [&](const DevValue& card) { return CardRules::Runs(player, card); });
}

void AddCardHandlers(DevServer& server) {
    using namespace CardRules;
    server.Handle("mCard.reward",
                  [](DevPlayer& player, const SFSObject& body) { return Claim(player, monthCards, body); });
    server.Handle("weekly.card.reward", [](DevPlayer& player, const SFSObject& body) {
        return Claim(player, weekCards, body).Only({"reward"});
    });
    server.Handle("monthly.or.weekly.item.use", UseFreeCard);
    server.On("login", TellClaims);
    server.OnPack(monthCardsId, {.Offer = OfferCard, .Deliver = DeliverCard});
    OnActivityLogin(server, monthCardsId,
                    [](DevPlayer&, DevValue& element, DevValue& state) { element.Merge(state["sale"]); });
}
