// Packs with drawn prices: each is sold as the product that was drawn last.
#include "devserver/features/activities/ActivityHandlers.h"
#include "progression/purchases/ConfigIAPList.h"

namespace {

// A draw stores its product under the pack's "drawn", and from there it reaches both the panel and
// the order, so that he pays the price he was shown. "times" limits the purchases and is lowered
// at delivery; at 0 the pack can neither be bought nor drawn for. The drawn price stays after a
// purchase, until the next draw.
constexpr int32_t randomGiftId = 57030;

DevValue& GiftState(DevPlayer& player, const DevValue& packId) {
    return ActivityState(player, randomGiftId)["packs"].Get("id", packId);
}

DevValue DrawnPrice(const DevValue& pack) {
    // Before the first draw this is empty, so the panel shows the pack with its ordinary product.
    if (!pack.Has("drawn")) return {};
    return {{"new_product_id", pack["drawn"]},
            {"new_dollar", ConfigIAPList::GetDollarByProductId(pack["drawn"].Text())}};
}

DevValue TellGifts(DevPlayer& player, const SFSObject&) {
    const DevValue &event = RunningActivity(player, randomGiftId), &state = ActivityState(player, randomGiftId);
    DevValue packs = DevValue::List();
    for (const DevValue& pack : state["packs"])
        packs.Add(player["exchange"]
                      .Get("id", pack["id"])
                      .With({{"times", pack["times"]}, {"start", event["startTime"]}, {"end", event["endTime"]}})
                      .Merge(DrawnPrice(pack)));
    // The cost of a turn is sent as item and count joined by a colon, such as "12:3" for three of
    // item 12.
    return {{"exchangeArr", packs}, {"item", state["cost"]["item"].Text() + ":" + state["cost"]["count"].Text()}};
}

DevValue DrawPrice(DevPlayer& player, const SFSObject& body) {
    DevValue& pack = GiftState(player, body.EnsureGetUtfString("exchange_id"));
    const DevValue cost = ActivityState(player, randomGiftId)["cost"];
    if (pack["times"].Int() < 1) throw DevError(soldOutForNow);
    // The uuid only has to belong to an item of the right kind. The payment below goes by item id
    // and count.
    if (player.ItemByUuid(body.EnsureGetUtfString("uuid"))["itemId"] != cost["item"])
        throw DevError("server_no_such_thing");
    // Until something is drawn, the present price is the product that the pack has in "exchange".
    const DevValue presentPrice =
        pack.Has("drawn") ? pack["drawn"] : player["exchange"].Get("id", pack["id"])["product_id"];
    DevValue otherPrices = DevValue::List();  // each turn brings another price, the first one, too
    // With draws A, B and C and B as the present price, the choice is between A and C.
    for (const DevValue& product : pack["draws"])
        if (product != presentPrice) otherPrices.Add(product);
    const DevValue newPrice = OneOf(otherPrices);  // or the command is refused: it has no other
    // He pays only after a new price is found, so a refused turn costs him nothing.
    player.Take({DevReward::Goods(cost["item"].Int(), cost["count"].Long())});
    pack["drawn"] = newPrice;
    return DrawnPrice(pack);
}

// ---- packs ----

DevValue OfferGift(DevPlayer& player, const DevValue& pack) {
    const DevValue& state = GiftState(player, pack["id"]);
    if (state["times"].Int() < 1) throw DevError(soldOutForNow);
    // The drawn product replaces the pack's own for this order.
    return state.Has("drawn") ? DevValue{{"product_id", state["drawn"]}} : DevValue();
}

DevValue DeliverGift(DevPlayer& player, const DevValue& pack) {
    DevValue& timesLeft = GiftState(player, pack["id"])["times"];
    timesLeft = std::max(timesLeft.Int() - 1, 0);  // the last one may have been ordered twice
    return {};
}

}  // namespace

void AddRandomGiftHandlers(DevServer& server) {
    server.Handle("get.pachinko.info", TellGifts);
    server.Handle("random.exchange.price", DrawPrice);
    server.OnPack(randomGiftId, {.Offer = OfferGift, .Deliver = DeliverGift});
}
