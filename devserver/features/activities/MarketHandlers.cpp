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

DevReward PriceOf(DevPlayer& player, const DevMarket& market, int64_t amount) {
    const int32_t currency = RulesOf(player, market)["currency"].Int();
    return currency == 0 ? DevReward{EnumRewardType::R_GOLD, amount} : DevReward::Goods(currency, amount);
}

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

DevValue& List(DevPlayer& seller, const DevMarket& market, int32_t thing, int32_t price) {
    return ListingsOf(seller, market)
        .Add({{"id", Random::Range(1, INT32_MAX)},
              {"uid", seller.GameUid},
              {"alliance", seller["user"]["allianceId"].Text()},
              {"s", DevCrossings::KingdomOf(seller)},
              {"n", seller["user"]["name"]},
              {"item_id", thing},
              {"p", price}});
}

// Only neighbours' offers make room: his own stay.
void SellOldestOffer(DevPlayer& player, DevValue& listings) {
    const auto oldest = std::ranges::find_if(
        listings, [&](const DevValue& listing) { return listing["uid"].Text() != player.GameUid; });
    if (oldest != listings.end()) listings.RemoveWhere("id", (*oldest)["id"]);
}

void NeighbourLists(DevPlayer& player, const DevMarket& market, DevPlayer& seller) {
    constexpr int32_t maxListings = 90;
    const std::vector<int32_t> things = market.Things(player);
    const DevValue& prices = RulesOf(player, market)["prices"];
    if (things.empty()) return;
    if (DevValue& listings = ListingsOf(player, market); listings.Size() >= maxListings)
        SellOldestOffer(player, listings);
    List(seller, market, things[Random::Range(0, static_cast<int32_t>(things.size()))],
         Random::Range(prices.begin()->Int(), std::next(prices.begin())->Int() + 1));
}

void FillMarket(DevPlayer& player, const DevMarket& market) {
    constexpr int32_t fewest = 24;
    std::vector<DevPlayer*> sellers = player.Server.Players(DevCrossings::KingdomOf(player));
    std::erase(sellers, &player);
    for (size_t i = 0; !sellers.empty() && i < fewest && ListingsOf(player, market).Size() < fewest; ++i)
        NeighbourLists(player, market, *sellers[i % sellers.size()]);
}

// ---- data for the client ----

DevValue Search(DevPlayer& player, const DevMarket& market, const DevMarket::Query& query) {
    DevValue results = ListingsOf(player, market);
    results.RemoveIf([&](const DevValue& listing) {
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
    const int32_t pages = std::max((results.Size() + pageSize - 1) / pageSize, 1);
    const int32_t pageNumber = std::clamp(query.Page, 1, pages);
    for (int32_t i = (pageNumber - 1) * pageSize; i < std::min(pageNumber * pageSize, results.Size()); ++i)
        page.Add(results.At(i)).Merge({{"self", results.At(i)["uid"].Text() == player.GameUid}});

    const DevValue &rules = RulesOf(player, market), &state = ActivityState(player, market.ActivityId);
    const DevValue& shelves = ShelvesOf(player, market);
    const auto isFull = [](const DevValue& shelf) { return shelf["item_id"].Int() > 0; };
    const auto onSale = static_cast<int32_t>(std::count_if(shelves.begin(), shelves.end(), isFull));
    return {{"page", pageNumber},
            {"sum_page", pages},
            {"b_i_t", rules["currency"]},
            {"cur_buy", state["bought"].Int()},
            {"max_buy", rules["buys"]},
            {"cur_sell", state["sold"].Int() + onSale},
            {"max_sell", rules["sales"]},
            {"goods", page},
            {"chest", shelves}};
}

// Neighbours trade from his first login or visit during the event. If he is playing when it begins, the visit
// comes first.
void BeginTrade(DevPlayer& player, const DevMarket& market) {
    DevNeighbours::KeepBusy(player, market.ActivityId, market.Key + ".offered", 60);
    FillMarket(player, market);
}

DevValue Visit(DevPlayer& player, const DevMarket& market, const SFSObject& body) {
    BeginTrade(player, market);
    return TellMarket(player, market, body);
}

// ---- deals. The client checks limits and locks first, so players don't see those refusals ----

// Takes the thing off his shelf and out of the offers.
int32_t EmptyShelf(DevPlayer& player, const DevMarket& market, DevValue& shelf) {
    ListingsOf(player, market).RemoveWhere("id", shelf["listing"]);
    const int32_t thing = shelf["item_id"].Int();
    shelf.Merge({{"item_id", 0}, {"price", 0}, {"listing", 0}});
    return thing;
}

// A neighbour isn't paid: he keeps no shelves.
void PaySeller(DevPlayer& seller, const DevMarket& market, DevPlayer& buyer, const DevValue& listing) {
    if (!IsActivityRunning(seller, market.ActivityId)) return;
    DevValue* shelf = ShelvesOf(seller, market).Find("listing", listing);
    if (!shelf) return;
    const DevReward price = PriceOf(seller, market, (*shelf)["price"].Int());
    EmptyShelf(seller, market, *shelf);
    DevValue& state = ActivityState(seller, market.ActivityId);
    state["sold"] += 1;
    MailRewards(seller, "market_sold",
                Format("{0}|{1}|{2}|{3}", market.SoldMail, buyer["user"]["name"].Text(), price.Count, price.Id),
                AsRecords({price}));
}

DevValue BuyOnMarket(DevPlayer& player, const DevMarket& market, const SFSObject& body) {
    DevValue &listings = ListingsOf(player, market), &state = ActivityState(player, market.ActivityId);
    const DevValue id = DevValue(body)["id"];
    const DevValue* listing = listings.Find("id", id);
    if (!listing || (*listing)["uid"].Text() == player.GameUid) throw DevError("market_gone");
    if (const int32_t maxPurchases = RulesOf(player, market)["buys"].Int();
        maxPurchases > 0 && state["bought"].Int() >= maxPurchases)
        throw DevError(soldOutForNow);
    const int32_t thing = (*listing)["item_id"].Int();
    const DevReward price = PriceOf(player, market, (*listing)["p"].Int());
    player.Take({price});
    if (DevPlayer* seller = player.Server.FindPlayer((*listing)["uid"].Text())) PaySeller(*seller, market, player, id);
    listings.RemoveWhere("id", id);
    state["bought"] += 1;
    DevValue reply = {{"item_id", thing}, {"item_count", market.Change(player, thing, 1)}, {"gold", player.Gold()}};
    if (price.Type == EnumRewardType::R_GOODS)
        reply["item"] = {{"type", price.Type},
                         {"item_id", price.Id},
                         {"item_count", static_cast<int32_t>(player.Count(price.Type, price.Id))}};
    return reply.With({{"refresh", TellMarket(player, market, body)}});
}

DevValue PutOnMarket(DevPlayer& player, const DevMarket& market, const SFSObject& body) {
    DevValue& shelf = ShelvesOf(player, market).Get("id", body.EnsureGetInt("id"));
    const int32_t thing = body.EnsureGetInt("gid"), price = body.EnsureGetInt("price");
    const DevValue now = TellMarket(player, market, body);
    const int32_t maxOnSale = now["max_sell"].Int();
    if (shelf["lock"].Bool() || shelf["item_id"].Int() > 0 || price < 1 ||
        (maxOnSale > 0 && now["cur_sell"].Int() >= maxOnSale))
        throw DevError(soldOutForNow);
    const int32_t itemsLeft = market.Change(player, thing, -1);
    const DevValue id = List(player, market, thing, price)["id"];
    shelf.Merge({{"item_id", thing}, {"price", price}, {"listing", id}});
    // Nobody pays more than the dearest of the others asks.
    if (price <= std::prev(RulesOf(player, market)["prices"].end())->Int())
        DevNeighbours::Act(player, market.ActivityId, market.Key + ".bought", {.count = 1, .after = 30},
                           {{"listing", id}});
    return {{"item_id", thing}, {"item_count", itemsLeft}, {"refresh", TellMarket(player, market, body)}};
}

DevValue TakeOffMarket(DevPlayer& player, const DevMarket& market, const SFSObject& body) {
    DevValue& shelf = ShelvesOf(player, market).Get("id", body.EnsureGetInt("id"));
    if (shelf["item_id"].Int() <= 0) throw DevError("market_gone");
    const int32_t thing = EmptyShelf(player, market, shelf);
    return {{"item_id", thing},
            {"item_count", market.Change(player, thing, 1)},
            {"refresh", TellMarket(player, market, body)}};
}

DevValue UnlockShelf(DevPlayer& player, const DevMarket& market, const SFSObject& body) {
    DevValue& shelf = ShelvesOf(player, market).Get("id", body.EnsureGetInt("id"));
    if (!shelf["lock"].Bool()) throw DevError(soldOutForNow);
    player.Take({{EnumRewardType::R_GOLD, shelf["unlock_gold"].Int()}});
    shelf["lock"] = false;
    return {{"gold", player.Gold()}};
}

}  // namespace

void DevMarket::Add(DevServer& server, const DevMarket& market) {
    const auto handle = [&](const char* command, auto run) {
        server.Handle(command, [=](DevPlayer& player, const SFSObject& body) { return run(player, market, body); });
    };
    handle(market.Info, Visit);
    handle(market.Buy, BuyOnMarket);
    handle(market.ShelvesOn, PutOnMarket);
    handle(market.ShelvesOff, TakeOffMarket);
    handle(market.Unlock, UnlockShelf);

    server.On(market.Key + ".bought", [=](DevPlayer& player, const DevValue& data) {
        if (DevPlayer* buyer = player.Server.FindPlayer(data["by"].Text()))
            PaySeller(player, market, *buyer, data["listing"]);
    });
    server.On(market.Key + ".offered", [=](DevPlayer& player, const DevValue& data) {
        if (DevPlayer* seller = player.Server.FindPlayer(data["by"].Text())) NeighbourLists(player, market, *seller);
    });
    server.On("activity.over", [=](DevPlayer& player, const DevValue& event) {  // his shelves are gone with it
        if (event["id"].Int() == market.ActivityId) ListingsOf(player, market).RemoveWhere("uid", player.GameUid);
    });
    OnActivityLogin(server, market.ActivityId,
                    [=](DevPlayer& player, DevValue&, DevValue&) { BeginTrade(player, market); });
}
