// The exchange store. What is on sale belongs to the kingdom: a thing leaves its owner's bag when he puts it on his
// shelf, and then comes back or is paid for, by mail. Neighbours offer something new every minute, and buy what he
// offers.
//
// An offer of "c" things ends at "d", and costs "p1" gold and "p2" points. The store's own goods cost "p": he has
// bought "b_c" of at most "b_l", and needs a main building of level "m_l".
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/progression/DevNeighbours.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "engine/text/Format.h"

namespace {

// Runs a market on the kingdom's shared list of offers, and a mall with fixed goods for points.
// PutOnShelf moves a thing from the bag into the list; from there it leaves through TakeOffShelf,
// a buyer's DealOnExchange, NeighbourBuys, or ReturnUnsold at the event's end. FillExchange and
// NeighbourOffers put neighbours' goods beside it. An offer with "isFromBag" belongs to a player
// who must get the thing or its price back; the others can simply expire. Trades are noted in the
// activity's records.
constexpr int32_t exchangeId = 57194, exchangeShelves = 4;

const DevValue& RulesOfExchange(DevPlayer& player) { return std::as_const(player.Kingdom())["exchangeStore"]; }
DevValue& OffersOfExchange(DevPlayer& player) { return player.Kingdom()["exchangeOffers"]; }
int64_t ExchangePoints(DevPlayer& player) { return player.Count(EnumRewardType::R_ExchangeStorePoint); }

// Stores the goods' record, with the seller's data added, in the list of the seller's kingdom, and
// returns the stored offer so that PutOnShelf can read its new id. "c" is 1, which matches the
// single thing taken from the bag.
DevValue& OfferOnExchange(DevPlayer& seller, const DevValue& goods) {
    constexpr int64_t onSale = DayMs;
    return OffersOfExchange(seller).Add(goods.With({{"id", seller.NewUuid()},
                                                    {"uid", seller.GameUid},
                                                    {"n", seller["user"]["name"]},
                                                    {"s", DevCrossings::KingdomOf(seller)},
                                                    {"c", 1},
                                                    {"d", seller.Now() + onSale}}));
}

// Removes only neighbours' offers that have expired: a player takes his own back himself.
void ClearExpired(DevPlayer& player) {
    // An expired offer of his own is hidden from buyers but stays in the list, as deleting it
    // would lose the thing that he put in.
    OffersOfExchange(player).RemoveIf(
        [&](const DevValue& offer) { return offer["d"].Long() <= player.Now() && !offer["isFromBag"].Bool(); });
}

// Adds an offer for each kind that nobody offers, from one neighbour after the other.
void FillExchange(DevPlayer& player) {
    ClearExpired(player);
    DevValue& offers = OffersOfExchange(player);
    const std::vector<DevPlayer*> sellers = DevNeighbours::Around(player);
    size_t seller = 0;
    for (const DevValue& goods : RulesOfExchange(player)["goods"]) {
        // Without sellers there is nobody to offer, and the step to the next seller below would
        // divide by zero. With two sellers and three missing kinds, the first offers the first and
        // third, the second the other.
        if (sellers.empty() || offers.Find("item_id", goods["item_id"])) continue;
        OfferOnExchange(*sellers[seller], goods);
        seller = (seller + 1) % sellers.size();
    }
}

void NeighbourOffers(DevPlayer& player, const DevValue& data) {
    constexpr int32_t maxOffers = 60;
    ClearExpired(player);
    DevPlayer* seller = player.Server.FindPlayer(data["by"].Text());
    const DevValue& goods = RulesOfExchange(player)["goods"];
    // The limit counts all offers in the kingdom, the players' own too, and is tested after the
    // expired ones are cleared.
    if (!seller || OffersOfExchange(player).Size() >= maxOffers) return;
    // The division goes first, then the remainder: in minute 125, with 12 kinds, the index is 5.
    // Two calls within one minute offer the same kind. The rules must hold at least one.
    const int64_t goodsIndex = player.Now() / MinuteMs % goods.Size();  // each minute the next kind
    OfferOnExchange(*seller, *std::next(goods.begin(), goodsIndex));
}

// ---- data for the client ----

DevValue TellExchange(DevPlayer& player, const DevValue& details = {}) {
    return DevValue{{"gold", player.Gold()}, {"ex_point", ExchangePoints(player)}}.With(details);
}

DevValue TellKinds(DevPlayer& player, const SFSObject&) {
    return TellExchange(player, {{"type_info", RulesOfExchange(player)["kinds"]}});
}

DevValue SearchExchange(DevPlayer& player, const SFSObject& body) {
    const std::string type = body.EnsureGetUtfString("type");
    // This needs a value of its own: through a reference, the filter would remove other people's
    // offers from the kingdom's list.
    DevValue found = OffersOfExchange(player);
    found.RemoveIf([&](const DevValue& offer) {
        // The time must be tested here as well, because expired offers stay in the list until
        // ClearExpired runs, and those from a bag even longer.
        return offer["type"].Text() != type || offer["uid"].Text() == player.GameUid ||
               offer["d"].Long() <= player.Now();
    });
    return TellExchange(player, {{"goods", found}});
}

DevValue OwnOffers(DevPlayer& player) {
    DevValue offers = OffersOfExchange(player);
    // The end time isn't looked at, so an expired offer still fills a shelf until he takes it back
    // or the event ends.
    offers.RemoveIf([&](const DevValue& offer) { return offer["uid"].Text() != player.GameUid; });
    return offers;
}

DevValue TellShelves(DevPlayer& player, const SFSObject& = {}) {
    DevValue ids = DevValue::List();
    for (const DevValue& goods : RulesOfExchange(player)["goods"]) ids.Add(goods["item_id"]);
    return TellExchange(player, {{"shelves", OwnOffers(player)}, {"can_sell", ids}});
}

DevValue TellTrades(DevPlayer& player, const SFSObject&) {
    DevValue records = ActivityState(player, exchangeId)["records"];
    // NoteTrade adds at the end, and the client gets the newest first.
    records.Sort([](const DevValue& a, const DevValue& b) { return a["time"].Long() > b["time"].Long(); });
    return {{"rs", records}};
}

enum TradeKind { Bought = 1, Sold = 2 };

void NoteTrade(DevPlayer& player, TradeKind type, const DevValue& name, int64_t gold, int64_t points) {
    ActivityState(player, exchangeId)["records"].Add(
        {{"type", type}, {"name", name}, {"price1", gold}, {"price2", points}, {"time", player.Now()}});
}

// ---- he sells ----

DevValue GoodsOfExchange(DevPlayer& player, const SFSObject& body) {
    DevValue goods = RulesOfExchange(player)["goods"];
    return goods.Get("item_id", body.EnsureGetUtfString("item_id"));
}

// The reply has his shelves: somebody may have bought from them, and the client offers nothing more while all are full.
DevValue AppraiseGoods(DevPlayer& player, const SFSObject& body) {
    const DevValue goods = GoodsOfExchange(player, body);
    const auto isSame = [&](const DevValue& offer) { return offer["item_id"] == goods["item_id"]; };
    const DevValue& offers = OffersOfExchange(player);
    return TellShelves(player).With(
        {{"tax", RulesOfExchange(player)["tax"]},
         {"t_s_c", static_cast<int32_t>(std::count_if(offers.begin(), offers.end(), isSame))},
         {"p1", goods["p1"]},
         {"p2", goods["p2"]}});
}

DevValue PutOnShelf(DevPlayer& player, const SFSObject& body) {
    const DevValue goods = GoodsOfExchange(player, body);
    if (!IsActivityRunning(player, exchangeId)) throw DevError("blog_activity_not_open");
    // Tested before the thing is taken, so a refusal leaves the bag as it was.
    if (OwnOffers(player).Size() >= exchangeShelves) throw DevError("165605");  // "All your shelves are in use."
    const int32_t itemId = goods["item_id"].Int();
    player.Take({DevReward::Goods(itemId, 1)});
    // The mark makes ClearExpired spare the offer and DealOnExchange pay its seller.
    const DevValue id = OfferOnExchange(player, goods.With({{"isFromBag", true}}))["id"];
    // Asks for a neighbour to buy it later. The event carries only the offer's id, and
    // NeighbourBuys does nothing if the offer has gone by then.
    DevNeighbours::Act(player, exchangeId, "exchange.bought", {.count = 1, .after = 30}, {{"offer", id}});
    return TellShelves(player).With({{"item", player.Item(itemId)}});
}

DevValue TakeOffShelf(DevPlayer& player, const SFSObject& body) {
    // Searching only his own offers refuses another seller's id. It also finds expired ones, which
    // this is the way to get back during the event. "offer" points into "own", so it outlives the
    // removal below.
    const DevValue id = body.EnsureGetUtfString("id"), own = OwnOffers(player);
    const DevValue* offer = own.Find("id", id);
    if (!offer) throw DevError("exchange_store_gone");
    const int32_t itemId = (*offer)["item_id"].Int();
    OffersOfExchange(player).RemoveWhere("id", id);
    player.Give({DevReward::Goods(itemId, 1)});
    return TellShelves(player).With({{"item", player.Item(itemId)}});
}

// The tax is a percentage kept back from gold and points alike, rounded down for the seller: at a
// tax of 10, a price of 55 brings 55 * 90 / 100 = 49. The caller must have removed the offer
// already, as nothing here prevents a second payment.
void PaySeller(DevPlayer& seller, DevPlayer& buyer, const DevValue& offer) {
    const int64_t percentLeft = 100 - RulesOfExchange(seller)["tax"].Int();
    const int64_t gold = offer["p1"].Int() * percentLeft / 100, points = offer["p2"].Int() * percentLeft / 100;
    const std::string name = buyer["user"]["name"].Text();
    // The record belongs to the activity's state, so it is written only while the event runs; the
    // mail with the payment goes out in either case.
    if (IsActivityRunning(seller, exchangeId)) NoteTrade(seller, Sold, name, gold, points);
    // "On {0} {2} bought your {1}. It brought you..."
    MailRewards(seller, "exchange_store_sold",
                Format("165596|{0}|{1}|{2}|{3}|{4}", seller.Now(), offer["item_id"].Text(), name, gold, points),
                AsRecords({{EnumRewardType::R_GOLD, gold}, {EnumRewardType::R_ExchangeStorePoint, points}}));
}

void NeighbourBuys(DevPlayer& player, const DevValue& data) {
    // The offer is read from this separate value, so it can still be used for the payment after
    // the kingdom's list has lost it.
    const DevValue ownOffers = OwnOffers(player);
    const DevValue* offer = ownOffers.Find("id", data["offer"]);
    DevPlayer* buyer = player.Server.FindPlayer(data["by"].Text());
    if (!offer || !buyer || (*offer)["d"].Long() <= player.Now()) return;
    OffersOfExchange(player).RemoveWhere("id", data["offer"]);
    PaySeller(player, *buyer, *offer);
}

void ReturnUnsold(DevPlayer& player, const DevValue& event) {
    // The event tells of other activities' ends too, and those must not empty his shelves.
    if (event["id"].Int() != exchangeId) return;
    for (const DevValue& offer : OwnOffers(player))
        MailRewards(player, "exchange_store_back", "exchange_store_back_text",
                    AsRecords({DevReward::Goods(offer["item_id"].Int(), 1)}));
    // Removed only after the mails are sent, and all at once, so that a later end of the event
    // doesn't send the same things again.
    OffersOfExchange(player).RemoveWhere("uid", player.GameUid);
}

// ---- he buys ----

DevValue DealOnExchange(DevPlayer& player, const SFSObject& body) {
    if (!IsActivityRunning(player, exchangeId)) throw DevError("blog_activity_not_open");
    const DevValue id = body.EnsureGetUtfString("id");
    const DevValue* found = OffersOfExchange(player).Find("id", id);
    if (!found || (*found)["d"].Long() <= player.Now() || (*found)["uid"].Text() == player.GameUid)
        throw DevError("exchange_store_gone");
    // "found" points into the list and is no longer valid after the removal below, so the rest
    // works on a copy.
    const DevValue offer = *found;
    const int64_t gold = offer["p1"].Int(), points = offer["p2"].Int();
    const int32_t itemId = offer["item_id"].Int();
    // Payment comes before the removal, so if it throws, the offer stays on sale.
    player.Take({{EnumRewardType::R_GOLD, gold}, {EnumRewardType::R_ExchangeStorePoint, points}});
    OffersOfExchange(player).RemoveWhere("id", id);
    player.Give({DevReward::Goods(itemId, offer["c"].Int())});
    NoteTrade(player, Bought, offer["n"], gold, points);
    // Only a player's offer has somebody to pay; a neighbour's goods came from the rules, not from
    // a bag.
    if (offer["isFromBag"].Bool()) PaySeller(player.Server.Player(offer["uid"].Text()), player, offer);
    // The reply is a fresh search, so the request needs "type" besides "id".
    return SearchExchange(player, body).With({{"item", player.Item(itemId)}});
}

// ---- the store's own shop ----

DevValue TellMall(DevPlayer& player, const SFSObject&) {
    DevValue mall = RulesOfExchange(player)["mall"];
    // "b_c" is filled in for this player's reply only; the rules are shared by the kingdom and
    // hold no counts.
    for (DevValue& goods : mall) goods["b_c"] = TimesUsed(ActivityState(player, exchangeId)["bought"], goods["id"]);
    return TellExchange(player, {{"mall", mall}});
}

DevValue BuyInMall(DevPlayer& player, const SFSObject& body) {
    DevValue mall = RulesOfExchange(player)["mall"];
    const DevValue& goods = mall.Get("id", body.EnsureGetUtfString("id"));
    const int32_t num = body.EnsureGetInt("num"), limit = goods["b_l"].Int();
    DevValue& bought = ActivityState(player, exchangeId)["bought"].Ensure("id", goods["id"])["count"];
    // A "b_l" of 0 or less means no limit. With a limit of 5 and 3 bought, 2 more pass and 3
    // don't. Subtracting what he has bought, instead of adding "num" to it, keeps a huge "num"
    // from overflowing.
    if (num < 1 || goods["m_l"].Int() > player.MainLevel() || (limit > 0 && num > limit - bought.Int()))
        throw DevError(soldOutForNow);
    // Widened before multiplying: 100000 points times 30000 is more than 32 bits hold.
    const int64_t price = int64_t{goods["p"].Int()} * num;
    player.Take({{EnumRewardType::R_ExchangeStorePoint, price}});
    bought += num;
    DevRewards rewards = FromRecords(DevValue::List({goods["r"]}));
    for (DevReward& each : rewards) {
        NoteTrade(player, Bought, std::to_string(each.Id), 0, price);  // the client shows the item's name
        // The rules give the contents of one purchase, so the count grows with "num", as the price
        // did.
        each.Count *= num;
    }
    const DevValue records = player.Give(rewards);
    return TellExchange(player, {{"ra", records}});
}

}  // namespace

void AddExchangeStoreHandlers(DevServer& server) {
    server.Handle("exchange.place.type.tree", TellKinds);
    server.Handle("exchange.place.search", SearchExchange);
    server.Handle("exchange.place.deal", DealOnExchange);
    server.Handle("exchange.place.shelves.info", TellShelves);
    server.Handle("exchange.place.get.sell.info", AppraiseGoods);
    server.Handle("exchange.place.shelves.on", PutOnShelf);
    server.Handle("exchange.place.shelves.off", TakeOffShelf);
    server.Handle("exchange.place.record", TellTrades);
    server.Handle("exchange.place.mall", TellMall);
    server.Handle("exchange.place.mall.buy", BuyInMall);
    server.On("exchange.offered", NeighbourOffers);
    server.On("exchange.bought", NeighbourBuys);
    server.On("activity.over", ReturnUnsold);
    OnActivityLogin(server, exchangeId, [](DevPlayer& player, DevValue&, DevValue&) {
        // The login fills the gaps at once; after that, "exchange.offered" events bring new goods
        // through NeighbourOffers.
        FillExchange(player);
        DevNeighbours::KeepBusy(player, exchangeId, "exchange.offered", 60);
    });
}
