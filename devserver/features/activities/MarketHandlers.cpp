/*
 * Runs the markets of events, where players and neighbours offer things and buy them. The offers
 * lie in one list of the kingdom, while shelves and the counts of deals are in each player's state
 * of the activity; a shelf's "listing" holds the "id" of its offer and ties the two together. A
 * login or a visit fills the market, then the commands check a deal, carry it out and mostly
 * answer with the market as it is afterwards. Neighbours act through server events that are named
 * after the market's key, so those names must agree wherever they are raised and handled.
 */
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/DevMarkets.h"
#include "devserver/features/progression/DevNeighbours.h"
#include "devserver/features/worldmap/DevCrossings.h"
#include "engine/core/Random.h"
#include "engine/text/Format.h"

namespace {

// Const, so that a missing key isn't added.
const DevValue& RulesOf(DevPlayer& player, const DevMarket& market) {
    return std::as_const(player.Kingdom())[market.Key];
}
DevValue& ListingsOf(DevPlayer& player, const DevMarket& market) { return player.Kingdom()[market.Key + "Listings"]; }

// Between these two lie the prices that neighbours ask; none of them pays more.
int32_t LowestPrice(DevPlayer& player, const DevMarket& market) {
    return RulesOf(player, market)["prices"].At(0).Int();
}
int32_t HighestPrice(DevPlayer& player, const DevMarket& market) {
    return RulesOf(player, market)["prices"].At(1).Int();
}

// A currency of 0 is gold, any other number is the id of the goods to pay with. Buyer and seller
// both get their price from here, so they deal in the same currency.
DevReward PriceOf(DevPlayer& player, const DevMarket& market, int64_t amount) {
    const int32_t currency = RulesOf(player, market)["currency"].Int();
    return currency == 0 ? DevReward{EnumRewardType::R_GOLD, amount} : DevReward::Goods(currency, amount);
}

// Adds the shelves that he lacks and leaves the others as they are, so any caller may be the
// first. Ids count from 1 in the order of "unlock": with 0, 0, 500 shelves 1 and 2 are open, and
// the third is locked until he pays 500 gold.
DevValue& ShelvesOf(DevPlayer& player, const DevMarket& market) {
    DevValue& shelves = ActivityState(player, market.ActivityId)["shelves"];
    int32_t id = 0;
    for (const DevValue& gold : RulesOf(player, market)["unlock"]) {
        ++id;
        if (!shelves.Find("id", id))
            shelves.Add(
                {{"id", id}, {"lock", gold.Int() > 0}, {"unlock_gold", gold.Int()}, {"item_id", 0}, {"price", 0}});
    }
    return shelves;
}

// Counts what is on sale along with what is sold, so that a sale doesn't free a place under the
// limit: 2 sold and 3 on shelves are 5, and after one more sale 3 and 2 are still 5. Taking a
// thing off does free one.
int32_t SalesSoFar(DevPlayer& player, const DevMarket& market) {
    const DevValue& shelves = ShelvesOf(player, market);
    const auto onSale =
        std::ranges::count_if(shelves, [](const DevValue& shelf) { return shelf["item_id"].Int() > 0; });
    return ActivityState(player, market.ActivityId)["sold"].Int() + static_cast<int32_t>(onSale);
}

DevValue& AddListing(DevPlayer& seller, const DevMarket& market, int32_t thing, int32_t price) {
    return ListingsOf(seller, market)
        .Add({{"id", Random::Range(1, INT32_MAX)},
              {"uid", seller.GameUid},
              {"alliance", seller["user"]["allianceId"].Text()},
              {"s", DevCrossings::KingdomOf(seller)},
              {"n", seller["user"]["name"]},
              {"item_id", thing},
              {"p", price}});
}

// Those of players stay, whichever game of the device is played.
void DropOldestNeighbourListing(DevServer& server, DevValue& listings) {
    // New offers are added behind the others, so the first match is the oldest. One whose seller
    // can't be found counts as a neighbour's.
    const auto oldest = std::ranges::find_if(listings, [&](const DevValue& listing) {
        const DevPlayer* seller = server.FindPlayer(listing["uid"].Text());
        return !seller || seller->IsNeighbour();
    });
    // If only players' offers are left, none is dropped, and the list may grow beyond the maximum.
    if (oldest != listings.end()) listings.RemoveWhere("id", (*oldest)["id"]);
}

void AddNeighbourListing(DevPlayer& player, const DevMarket& market, DevPlayer& seller) {
    constexpr int32_t maxListings = 90;
    const std::vector<int32_t> things = market.Things(player);
    if (things.empty()) return;
    if (DevValue& listings = ListingsOf(player, market); listings.Size() >= maxListings)
        DropOldestNeighbourListing(player.Server, listings);
    // Range excludes its upper bound: things.size() is no valid index, and the highest price needs
    // the + 1 to be drawn at all.
    AddListing(seller, market, things[Random::Range(0, static_cast<int32_t>(things.size()))],
               Random::Range(LowestPrice(player, market), HighestPrice(player, market) + 1));
}

void FillMarket(DevPlayer& player, const DevMarket& market) {
    constexpr int32_t fewest = 24;
    const std::vector<DevPlayer*> sellers = DevNeighbours::Around(player);
    // Offers of players count too. With 20 offers and 3 sellers 4 are missing, and the sellers
    // take turns: 0, 1, 2, 0. Without sellers nothing is missing, which keeps the % below from
    // dividing by zero.
    const int32_t missing = sellers.empty() ? 0 : fewest - ListingsOf(player, market).Size();
    for (int32_t i = 0; i < missing; ++i) AddNeighbourListing(player, market, *sellers[i % sellers.size()]);
}

// ---- data for the client ----

DevValue Search(DevPlayer& player, const DevMarket& market, const DevMarket::Query& query) {
    DevValue results = ListingsOf(player, market);
    results.RemoveIf([&](const DevValue& listing) {
        // A Thing of 0 means all things. The alliance compared is the one that the seller had when
        // he made the offer.
        return (query.Thing != 0 && listing["item_id"].Int() != query.Thing) ||
               (query.OfAllies && listing["alliance"] != player["user"]["allianceId"]);
    });
    if (query.ByPrice) results.Sort([](const DevValue& a, const DevValue& b) { return a["p"].Int() < b["p"].Int(); });
    return results;
}

DevValue TellMarket(DevPlayer& player, const DevMarket& market, const SFSObject& body) {
    constexpr int32_t pageSize = 9;
    const DevMarket::Query query = market.ReadQuery(body);
    const DevValue results = Search(player, market, query);
    DevValue page = DevValue::List();
    // Rounds up: 20 results make (20 + 8) / 9 = 3 pages, the last with two offers. No results
    // still make one empty page, so the clamp below has a valid range, and a page that no longer
    // exists becomes the nearest one.
    const int32_t pages = std::max((results.Size() + pageSize - 1) / pageSize, 1);
    const int32_t pageNumber = std::clamp(query.Page, 1, pages);
    for (int32_t i = (pageNumber - 1) * pageSize; i < std::min(pageNumber * pageSize, results.Size()); ++i)
        page.Add(results.At(i)).Merge({{"self", results.At(i)["uid"].Text() == player.GameUid}});

    const DevValue &rules = RulesOf(player, market), &state = ActivityState(player, market.ActivityId);
    return {{"page", pageNumber},
            {"sum_page", pages},
            {"b_i_t", rules["currency"]},
            {"cur_buy", state["bought"].Int()},
            {"max_buy", rules["buys"]},
            {"cur_sell", SalesSoFar(player, market)},
            {"max_sell", rules["sales"]},
            {"goods", page},
            {"chest", ShelvesOf(player, market)}};
}

// Neighbours trade from his first login during the event on. If he is online when it begins, he may open the market
// before the server has told him of that: then from this visit on.
void BeginTrade(DevPlayer& player, const DevMarket& market) {
    // Each ".offered" event comes back to the handler in DevMarket::Add, which adds one offer of
    // the neighbour named in it.
    DevNeighbours::KeepBusy(player, market.ActivityId, market.Key + ".offered", 60);
    FillMarket(player, market);
}

DevValue Visit(DevPlayer& player, const DevMarket& market, const SFSObject& body) {
    // Before the answer is put together, so that his first visit already shows offers.
    BeginTrade(player, market);
    return TellMarket(player, market, body);
}

// ---- deals. The client checks limits and locks first, so only an old page meets those refusals ----

constexpr const char* shelfHasChanged = "market_shelf";

// Takes the thing off his shelf and out of the offers.
int32_t EmptyShelf(DevPlayer& player, const DevMarket& market, DevValue& shelf) {
    // "listing" and "item_id" have to be read before the Merge sets them to 0. The lock stays as
    // it is, and what becomes of the thing is up to the caller.
    ListingsOf(player, market).RemoveWhere("id", shelf["listing"]);
    const int32_t thing = shelf["item_id"].Int();
    shelf.Merge({{"item_id", 0}, {"price", 0}, {"listing", 0}});
    return thing;
}

// Neighbours aren't paid: no event runs for them, so they have no shelves.
void PaySeller(DevPlayer& seller, const DevMarket& market, DevPlayer& buyer, const DevValue& listing) {
    if (!IsActivityRunning(seller, market.ActivityId)) return;
    DevValue& state = ActivityState(seller, market.ActivityId);
    DevValue* shelf = state["shelves"].Find("listing", listing);
    if (!shelf) return;
    // Read before EmptyShelf sets the shelf's price to 0.
    const DevReward price = PriceOf(seller, market, (*shelf)["price"].Int());
    EmptyShelf(seller, market, *shelf);
    state["sold"] += 1;
    MailRewards(seller, "market_sold",
                Format("{0}|{1}|{2}|{3}", market.SoldMail, buyer["user"]["name"].Text(), price.Count, price.Id),
                AsRecords({price}));
}

DevValue BuyOnMarket(DevPlayer& player, const DevMarket& market, const SFSObject& body) {
    DevValue &listings = ListingsOf(player, market), &state = ActivityState(player, market.ActivityId);
    const DevValue id = DevValue(body)["id"];
    const DevValue* listing = listings.Find("id", id);
    // He can't buy his own offer either, and gets the same refusal.
    if (!listing || (*listing)["uid"].Text() == player.GameUid) throw DevError("market_gone");
    if (const int32_t maxPurchases = RulesOf(player, market)["buys"].Int();
        maxPurchases > 0 && state["bought"].Int() >= maxPurchases)
        throw DevError(soldOutForNow);
    // Thing and price are read now, because PaySeller may remove the offer from the list;
    // `listing` mustn't be used after that.
    const int32_t thing = (*listing)["item_id"].Int();
    const DevReward price = PriceOf(player, market, (*listing)["p"].Int());
    // Comes before every change to the market: if this throws, the offer and his count of
    // purchases stay as they were.
    player.Take({price});
    if (DevPlayer* seller = player.Server.FindPlayer((*listing)["uid"].Text())) PaySeller(*seller, market, player, id);
    // PaySeller has removed the offer only if a shelf belonged to it. That of a neighbour goes
    // here.
    listings.RemoveWhere("id", id);
    state["bought"] += 1;
    DevValue reply = {{"item_id", thing}, {"item_count", market.Change(player, thing, 1)}, {"gold", player.Gold()}};
    if (price.Type == EnumRewardType::R_GOODS)
        reply["item"] = {{"type", price.Type},
                         {"item_id", price.Id},
                         {"item_count", static_cast<int32_t>(player.Count(price.Type, price.Id))}};
    // Told last, so that the page lacks the bought offer and counts the purchase. The same body
    // gives the same search.
    return reply.With({{"refresh", TellMarket(player, market, body)}});
}

DevValue PutOnMarket(DevPlayer& player, const DevMarket& market, const SFSObject& body) {
    DevValue& shelf = ShelvesOf(player, market).Get("id", body.EnsureGetInt("id"));
    const int32_t thing = body.EnsureGetInt("gid"), price = body.EnsureGetInt("price");
    if (shelf["lock"].Bool() || shelf["item_id"].Int() > 0) throw DevError(shelfHasChanged);
    const int32_t maxSales = RulesOf(player, market)["sales"].Int();
    // A limit of 0 means none. All refusals come before the thing is taken from him, so a refused
    // offer costs him nothing.
    if (price < 1 || (maxSales > 0 && SalesSoFar(player, market) >= maxSales)) throw DevError(soldOutForNow);
    const int32_t itemsLeft = market.Change(player, thing, -1);
    // The shelf must keep this id: by it the offer is found again when it is sold or taken off.
    const DevValue id = AddListing(player, market, thing, price)["id"];
    shelf.Merge({{"item_id", thing}, {"price", price}, {"listing", id}});
    // If neighbours pay up to 20, an offer at 20 gets a neighbour as buyer, while one at 21 waits
    // for a player.
    if (price <= HighestPrice(player, market))
        DevNeighbours::Act(player, market.ActivityId, market.Key + ".bought", {.count = 1, .after = 30},
                           {{"listing", id}});
    return {{"item_id", thing}, {"item_count", itemsLeft}, {"refresh", TellMarket(player, market, body)}};
}

// Without "refresh": the client asks for the market.
DevValue TakeOffMarket(DevPlayer& player, const DevMarket& market, const SFSObject& body) {
    DevValue& shelf = ShelvesOf(player, market).Get("id", body.EnsureGetInt("id"));
    if (shelf["item_id"].Int() <= 0) throw DevError("market_gone");
    // The offer goes before the thing returns to him. A neighbour's purchase that is still to come
    // then finds no shelf and isn't paid.
    const int32_t thing = EmptyShelf(player, market, shelf);
    return {{"item_id", thing}, {"item_count", market.Change(player, thing, 1)}};
}

DevValue UnlockShelf(DevPlayer& player, const DevMarket& market, const SFSObject& body) {
    DevValue& shelf = ShelvesOf(player, market).Get("id", body.EnsureGetInt("id"));
    if (!shelf["lock"].Bool()) throw DevError(shelfHasChanged);
    // The price was stored with the shelf when it was made, so he pays what he was shown, even if
    // the rules have another by now.
    player.Take({{EnumRewardType::R_GOLD, shelf["unlock_gold"].Int()}});
    shelf["lock"] = false;
    return {{"gold", player.Gold()}};
}

}  // namespace

void DevMarket::Add(DevServer& server, const DevMarket& market) {
    // The inner function copies the market and the handler, so both outlive this call. The same
    // goes for the handlers of events below.
    const auto handle = [&](const char* command, auto run) {
        server.Handle(command, [=](DevPlayer& player, const SFSObject& body) { return run(player, market, body); });
    };
    handle(market.Info, Visit);
    handle(market.Buy, BuyOnMarket);
    handle(market.ShelvesOn, PutOnMarket);
    handle(market.ShelvesOff, TakeOffMarket);
    handle(market.Unlock, UnlockShelf);

    // The player is the seller here and "by" the buyer; in ".offered" it is the other way round.
    server.On(market.Key + ".bought", [=](DevPlayer& player, const DevValue& data) {
        if (DevPlayer* buyer = player.Server.FindPlayer(data["by"].Text()))
            PaySeller(player, market, *buyer, data["listing"]);
    });
    server.On(market.Key + ".offered", [=](DevPlayer& player, const DevValue& data) {
        if (DevPlayer* seller = player.Server.FindPlayer(data["by"].Text()))
            AddNeighbourListing(player, market, *seller);
    });
    server.On("activity.over", [=](DevPlayer& player, const DevValue& event) {  // his shelves are gone with it
        if (event["id"].Int() == market.ActivityId) ListingsOf(player, market).RemoveWhere("uid", player.GameUid);
    });
    OnActivityLogin(server, market.ActivityId,
                    [=](DevPlayer& player, DevValue&, DevValue&) { BeginTrade(player, market); });
}
