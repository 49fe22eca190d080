// The shop. There is no store here: an order is paid with toy points, which players know as Vouchers, or with gold
// where the pack asks that, and delivered by a push. "exchange" holds what is on offer; what is sold out comes back
// with the next day, week or month.
#include "devserver/features/progression/ShopHandlers.h"

#include "devserver/DevHandlers.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/activities/payments/CardHandlers.h"
#include "devserver/features/activities/stores/PointDiscountHandlers.h"
#include "devserver/features/progression/VipHandlers.h"
#include "engine/data/JsonValue.h"
#include "engine/text/Parse.h"
#include "engine/time/DateTime.h"
#include "progression/purchases/ConfigIAPList.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPConvertSpec.h"
#include "progression/purchases/payment/PurchaseRecords.h"
#include "towerdefence/TDSystem.h"

namespace {
namespace Shop {

// Finds a pack in the catalogue, or one that came with the training gift.
DevValue* FindPack(DevPlayer& player, const std::string& id) {
    DevValue* gift = player["train_gift"]["ex"].Find("id", id);
    return gift ? gift : player["exchange"].Find("id", id);
}

DevValue AsProduct(DevValue pack, const std::string& product) {
    if (pack["product_id"] != DevValue(product))
        pack.Merge({{"product_id", product}, {"dollar", ConfigIAPList::GetDollarByProductId(product)}});
    return pack;
}

// "outlives": the shop also sells it while its event doesn't run.
bool IsSoldNow(DevPlayer& player, const DevValue& pack) {
    return !pack.Has("event") || pack["outlives"].Bool() || IsActivityRunning(player, pack["event"].Int());
}

// The pack with the price and contents that its event gives it. If the event gives none, it isn't sold.
DevValue AsSold(DevPlayer& player, const std::string& id) {
    const DevValue* offered = FindPack(player, id);
    if (!offered) throw DevError("server_no_such_thing");
    DevValue pack = AsProduct(*offered, ProductInSeason(player, *offered));
    if (!pack.Has("event")) return pack;
    if (!IsSoldNow(player, pack)) RunningActivity(player, pack["event"].Int());  // which refuses
    const auto rules = player.Server.RulesOfPacks().find(pack["event"].Int());
    if (rules == player.Server.RulesOfPacks().end() || !rules->second.Offer) return pack;
    const DevValue offer = rules->second.Offer(player, pack);
    if (offer.Has("product_id")) pack = AsProduct(pack, offer["product_id"].Text());
    return pack.Merge(offer);
}

// What its event adds to a pack. None if the event is over or refuses, as he has got it meanwhile: he has paid twice.
std::optional<DevValue> BenefitsOf(DevPlayer& player, const DevValue& pack) {
    if (!pack.Has("event")) return DevValue::Object();
    if (!IsSoldNow(player, pack)) return std::nullopt;
    const auto rules = player.Server.RulesOfPacks().find(pack["event"].Int());
    if (rules == player.Server.RulesOfPacks().end() || !rules->second.Deliver) return DevValue::Object();
    try {
        return rules->second.Deliver(player, pack);
    } catch (const DevError&) {
        return std::nullopt;
    }
}

// What the events add that hear of each purchase. A pack that was free, or paid with gold, is none to them.
DevValue TellEvents(DevPlayer& player, const DevValue& pack) {
    DevValue changes = DevValue::Object();
    if (pack["dollar"].Double() <= 0) return changes;
    for (const auto& [activityId, rules] : player.Server.RulesOfPacks())
        if (rules.Hear && IsActivityRunning(player, activityId)) changes.Merge(rules.Hear(player, pack));
    return changes;
}

// An order from the discount's last moments still gets the price that he was shown.
const DevValue* DiscountOf(DevPlayer& player, const DevValue& pack) {
    constexpr int64_t onTheWay = 10'000;
    const DevValue* discount = player["limit_discount_goods"]["einfo"].Find("eId", pack["id"]);
    return discount && (*discount)["et"].Long() + onTheWay > player.Now() ? discount : nullptr;
}

// A discount counts from the pack's own price. If its event sells it for less, it costs that.
std::string DollarsFor(DevPlayer& player, const DevValue& pack) {
    const DevValue *discount = DiscountOf(player, pack), *offered = FindPack(player, pack["id"].Text());
    if (!discount || !offered) return pack["dollar"].Text();
    const std::string products = player["limit_discount_goods"]["product"].Text(),
                      ownProduct = (*offered)["product_id"].Text();
    const std::vector<std::string_view> ladder = Split(products, '|');  // the dearest first
    const size_t step = std::ranges::find(ladder, ownProduct) - ladder.begin() + (*discount)["pt"].Int();
    if (step >= ladder.size() || !ConfigIAPList::IsValidDiscount(pack["product_id"].Text(), ladder[step]))
        return pack["dollar"].Text();
    return ConfigIAPList::GetDollarByProductId(ladder[step]);
}

bool IsCard(const DevValue& pack) {
    const EnumIapType type{pack["type"].Int()};
    return type == EnumIapType::MonthCard || type == EnumIapType::WeekCard;
}

// Refuses things that he already has, for which he would pay for nothing, and offers of gold that he has used up.
void CheckNotOwned(DevPlayer& player, const DevValue& pack) {
    if (pack["bought"].Bool()) throw DevError(soldOutForNow);
    if (IsCard(pack)) DevCards::RefuseRunning(player, pack["id"]);
    if (EnumIapType{pack["type"].Int()} == EnumIapType::VIP) RefuseVipBox(player, pack["id"]);
}

DevReward PriceOf(DevPlayer& player, const DevValue& pack) {
    CheckNotOwned(player, pack);
    if (pack["goldprice"].Int() > 0) return {EnumRewardType::R_GOLD, pack["goldprice"].Long()};
    const int32_t points = IAPConvertSpec::GetConfigToyPointsByDollar(DollarsFor(player, pack));
    if (points < 1) throw DevError("server_no_such_thing");
    return {EnumRewardType::R_PrerechargePoints, points};
}

bool IsBlackBox(const DevValue& pack) { return EnumIAPResType{pack["res_type"].Int()} == EnumIAPResType::BlackBoxGift; }

// When it is back in stock; 0: never. The client counts down to the same time.
int64_t NextStock(const DevPlayer& player, const DevValue& pack) {
    if (EnumIAPResType{pack["res_type"].Int()} == EnumIAPResType::SVipDaily) return player.NextMidnight();
    if (IsBlackBox(pack)) return pack["end"].Long();                 // for the next sale
    if (const int64_t cycle = pack["time"].Long() * DateTime::Hour)  // the last one ends with the sale
        return player.Now() + (pack["end"].Long() - player.Now() - 1) % cycle + 1;
    const DateTime today = DateTime{player.Now()}.Midnight();
    const int daysSinceMonday = (today.DayOfWeek() + 6) % 7;
    switch (EnumPageType{pack["page_type"].Int()}) {
        case EnumPageType::Daily: return player.NextMidnight();
        case EnumPageType::Week: return today.Add((7 - daysSinceMonday) * DateTime::Day).ms;
        case EnumPageType::Month:  // the first of the next one
            return DateTime::Of(today.GetYear() + today.GetMonth() / 12, today.GetMonth() % 12 + 1, 1).ms;
        default: return 0;
    }
}

void Restock(DevPlayer& player, const DevValue& pack, int64_t time) { player.LaterAt(time, "shop.restocked", pack); }

// Removes a pack that he has bought, unless it stays on offer. Returns what the client must be told of it. Gold is
// always on offer; the first only once, and the cheaper one once a day. The client hides planes that he has.
DevValue SellOut(DevPlayer& player, DevValue& pack) {
    const EnumIapType type{pack["type"].Int()};
    if (pack["always"].Bool()) return pack.With({{"bought", false}});  // else the client would show it as sold out
    if (type == EnumIapType::GoldPack || type == EnumIapType::AirPlanet || IsCard(pack)) return {};
    if (type == EnumIapType::VIP) {
        OpenVipBox(player, pack["id"]);
        return {};
    }
    if (type == EnumIapType::GoldFirst || type == EnumIapType::GoldDailyLimit) {
        if (type == EnumIapType::GoldDailyLimit) Restock(player, pack, player.NextMidnight());
        pack["bought"] = true;
        return pack;
    }
    if (const int64_t nextStock = NextStock(player, pack)) Restock(player, pack, nextStock);
    player.Kept["lastOffers"][pack["id"].Text()] = pack;
    player["exchange"].RemoveWhere("id", pack["id"]);
    return {};
}

// Gold that was paid for is spent first.
DevValue& PaidGold(DevPlayer& player) { return player.Kept["paid_gold"]; }

void SpendPaidGold(DevPlayer& player, const DevValue& deed) {
    if (deed["kind"].Text() == "gold")
        PaidGold(player) = std::max<int64_t>(PaidGold(player).Long() - deed["count"].Long(), 0);
}

DevValue TellOfGold(DevPlayer& player, const SFSObject&) {
    const int64_t paidGold = PaidGold(player).Long();
    return {{"paid_gold", paidGold}, {"free_gold", player.Gold() - paidGold}};
}

void PushVouchers(DevPlayer& player) {
    player.Push("push.user.play.points", {{"points", player.Count(EnumRewardType::R_PrerechargePoints)}});
}

DevValue PayBack(DevPlayer& player, const DevValue& pack) {
    const int32_t worth = IAPConvertSpec::GetConfigToyPointsByDollar(pack["dollar"].Text());
    const DevValue rewards = player.Give({{EnumRewardType::R_PrerechargePoints, worth}});
    PushVouchers(player);
    return rewards;
}

// Returns the client's data about a purchase. The new total of gold must come with it, never before. `pack` is as he
// has paid for it, and may have left the shop meanwhile.
DevValue Deliver(DevPlayer& player, const DevValue& pack) {
    const std::string id = pack["id"].Text();
    DevValue delivery{{"status", EnumPurchaseStatus::Sucess}, {"itemId", id}};
    const DevRewards contents = ContentsOfPack(pack);
    const int64_t gold = pack["gold_doller"].Long();
    if (!contents.empty()) delivery["reward"] = player.Give(contents);
    if (gold > 0) {
        player.Give({{EnumRewardType::R_GOLD, gold}});
        if (pack["dollar"].Double() > 0) PaidGold(player) = PaidGold(player).Long() + gold;
    }
    delivery["all_exchange"] = DevValue::List();
    const bool isFree = pack["dollar"].Double() <= 0 && pack["goldprice"].Int() <= 0;
    player.Raise("bought", {{"id", id}, {"purchases", int32_t{!isFree}}});
    if (IsCard(pack)) delivery.Merge(DevCards::Begin(player, pack["id"]));
    if (const std::optional<DevValue> benefits = BenefitsOf(player, pack))
        delivery.Merge(*benefits);
    else if (contents.empty() && gold == 0)  // there was nothing else in it
        delivery["reward"] = PayBack(player, pack);
    delivery.Merge(TellEvents(player, pack));
    delivery["gold"] = player.Gold();
    if (DevValue* offered = FindPack(player, id))
        if (const DevValue changed = SellOut(player, *offered); !changed.IsNone())
            delivery["all_exchange"].Add(changed);
    return delivery;
}

void Charge(DevPlayer& player, const DevReward& price) {
    player.Take({price});
    PushVouchers(player);
}

// The pack as he has paid for it. None: it is sold out, or he can't afford it.
std::optional<DevValue> Pay(DevPlayer& player, const std::string& packId) {
    try {
        const DevValue pack = AsSold(player, packId);
        const DevReward price = PriceOf(player, pack);
        if (!player.Has({price})) return std::nullopt;
        Charge(player, price);
        return pack;
    } catch (const DevError& refusal) {
        if (refusal.what() != std::string_view(soldOutForNow)) throw;
        return std::nullopt;
    }
}

// A purchase that fails has a result, too: some pages then ask what is left. By "buy_gold_pack" the client knows the
// push of a purchase, whatever the pack.
DevValue PayAction(DevPlayer& player, const SFSObject& body) {
    const std::string id = body.GetUtfString("exchangeId");
    const std::optional<DevValue> pack = Pay(player, id);
    const DevValue result = pack ? Deliver(player, *pack).With({{"orderId", player.NewUuid()}})
                                 : DevValue{{"status", EnumPurchaseStatus::Failed}, {"itemId", id}};
    player.Push("push.pay", result.With({{"buy_gold_pack", true}}));
    return DevValue::Object();
}

// ---- purchases in a phone's store: an order counts once, and may arrive after its event's end ----

// At an event's end, notes as which product each of its packs was sold.
void NoteLastOffers(DevPlayer& player, const DevValue& event) {
    const DevValue packs = player["exchange"];
    for (const DevValue& pack : packs) {
        if (pack["event"].IsNone() || pack["event"] != event["id"]) continue;
        const std::string id = pack["id"].Text();
        try {
            player.Kept["lastOffers"][id] = AsIfRunning(player, event["id"].Int(), [&] { return AsSold(player, id); });
        } catch (const DevError&) {  // he had bought all that there was
        }
    }
}

// The pack that a store's receipt is for. Receipts don't say when he ordered it: if it has left the shop since, or is
// sold out, he gets it all the same, as it was sold last.
DevValue AsPaid(DevPlayer& player, const std::string& packId) {
    const DevValue* pack = FindPack(player, packId);
    const DevValue lastOffer = std::as_const(player.Kept)["lastOffers"][packId];
    if (!lastOffer.IsNone() && (!pack || !IsSoldNow(player, *pack))) return lastOffer;
    try {
        return AsIfRunning(player, pack ? (*pack)["event"].Int() : 0, [&] { return AsSold(player, packId); });
    } catch (const DevError&) {
        if (!pack) throw;  // the shop has never had it
        return *pack;
    }
}

DevValue DeliverPaid(DevPlayer& player, DevValue pack) {
    if (!pack.Has("event")) return Deliver(player, pack);
    // Until the next login the event still hears of it, and mails what he could only have claimed in time.
    if (!IsSoldNow(player, pack)) pack["late"] = true;
    return AsIfRunning(player, pack["event"].Int(), [&] { return Deliver(player, pack); });
}

DevValue DeliverOrder(DevPlayer& player, const std::string& orderId, const std::string& packId) {
    DevValue& orders = player.Kept["orders"];
    if (orders.Contains(orderId))
        return {{"status", EnumPurchaseStatus::RepeatOrder}, {"orderId", orderId}, {"itemId", packId}};
    const DevValue opened = std::as_const(player.Kept)["open_orders"][orderId];
    const DevValue delivery =
        DeliverPaid(player, opened.IsObject() ? opened : AsPaid(player, packId)).With({{"orderId", orderId}});
    orders.Add(orderId);
    return delivery;
}

DevValue CheckReceipt(DevPlayer& player, const SFSObject& body) {
    const std::string id = body.GetUtfString("orderId");
    return DeliverOrder(player, id, body.GetUtfString("itemId"))
        .With({{"purchaseId", body.GetUtfString("purchaseId")}});
}

DevValue CheckHuaweiReceipt(DevPlayer& player, const SFSObject& body) {
    const JsonValue receipt = JsonValue::Parse(body.GetUtfString("signData"));
    return DeliverOrder(player, receipt["orderId"].ToText(), receipt["developerPayload"].ToText());
}

DevValue OpenOrder(DevPlayer& player, const SFSObject& body) {
    const std::string id = player.NewUuid();
    const DevValue pack = AsSold(player, body.GetUtfString("item_id"));
    CheckNotOwned(player, pack);
    player.Kept["open_orders"][id] = pack;  // whatever it costs by then
    return {{"order", id}};
}

// The report of each channel names the order in its own way.
DevValue SettleOrder(DevPlayer& player, const SFSObject& body) {
    std::string id;
    for (const char* key : {"extData", "order_id", "cpOrderId"})
        if (body.ContainsKey(key)) id = body.GetUtfString(key);
    const JsonValue report = JsonValue::Parse(body.GetUtfString("signData"));
    for (const JsonValue& entry : report.Items()) id = entry["out_trade_no"].ToText();
    return DeliverOrder(player, id, std::as_const(player.Kept)["open_orders"][id]["id"].Text());
}

// For pages that read the delivery from the reply, and show a refusal's text.
DevValue BuyWithReply(DevPlayer& player, const std::string& packId) {
    const DevValue pack = AsSold(player, packId);
    Charge(player, PriceOf(player, pack));
    return Deliver(player, pack);
}

// ---- what is free ----

// Packs with a "limit" open with a level: ClaimFreeOfLevel gives them.
DevValue ClaimFree(DevPlayer& player, const SFSObject& body) {
    const DevValue& pack = player["exchange"].Get("id", body.GetUtfString("id"));
    if (pack["product_id"].Text() != GoldExchangeItem::FreeIapProductID || pack["limit"].Int() == 1)
        throw DevError("server_no_such_thing");
    return Deliver(player, DevValue(pack));
}

DevValue ClaimFreeOfLevel(DevPlayer& player, const SFSObject& body) {
    DevValue& record = player["free_exchange"].Get("id", body.GetUtfString("id"));
    if (player.MainLevel() < record["level"].Int() || record["cur_num"].Int() >= record["total_num"].Int() ||
        record["rewarded"].Int() == 1)
        throw DevError(claimedAlready);
    record["cur_num"] += 1;
    record["rewarded"] = 1;
    player.LaterAt(player.NextMidnight(), "shop.free.again", {{"id", record["id"]}});
    return {{"free_exchange", player["free_exchange"]},
            {"reward", player.Give(ContentsOfPack(player["exchange"].Get("id", record["id"])))}};
}

// The badge on his gold promises free packs, so only those that he can find are on sale. Newcomers have no way to the
// shop before they may go to their city, and the limited packs have a store that not all players have (`ex_afk`).
bool FindsFreePack(DevPlayer& player, const DevValue& pack) {
    const bool isLimited = pack["page_type"].Int() >= static_cast<int32_t>(EnumPageType::TimeLimit);
    return player["td_info"]["m_l"].Int() >= TDSystem::UNLOCK_HOME_STAGE &&
           (!isLimited || player.ExtData.Has("ex_afk"));
}

void StowFreePacks(DevPlayer& player, const DevValue&) {
    DevValue &stowed = player.Kept["stowedPacks"], &offered = player["exchange"];
    for (const DevValue& pack : std::exchange(stowed, DevValue::List())) offered.Add(pack);
    for (const DevValue& pack : DevValue(offered)) {
        if (pack["product_id"].Text() != GoldExchangeItem::FreeIapProductID || FindsFreePack(player, pack)) continue;
        stowed.Add(pack);
        offered.RemoveWhere("id", pack["id"]);
    }
}

// Packs that come back each day do so at midnight, as their clocks tell.
void RestockAtMidnight(DevPlayer& player, const DevValue&) {
    for (DevValue& pack : player["exchange"])
        if (pack.Has("time") && pack["time"].Long() % 24 == 0)
            pack["end"] = pack["end"].Long() + (player.NextMidnight() - pack["end"].Long()) % DateTime::Day;
}

// Black boxes open by themselves, so they are on sale for only three days of each week. Their times in the files count
// from the day's first start, and would stay three days ahead.
void SellBlackBoxes(DevPlayer& player, const DevValue&) {
    constexpr int64_t sale = 3 * DateTime::Day, week = 7 * DateTime::Day;
    if (!player.Server.FollowsRota) return;
    const int64_t begin = (player.Now() + week - sale) / week * week;  // of this sale, or else of the next
    for (DevValue& pack : player["exchange"])
        if (IsBlackBox(pack)) pack.Merge({{"start", begin}, {"end", begin + sale}});
}

bool IsSaleOfShop(const DevValue& pack) { return pack.Has("end") && !pack.Has("event") && !IsBlackBox(pack); }

// A sale that is over begins anew: else the shop would be empty after some weeks, as its packs' times are kept from his
// first purchase on. Events and SellBlackBoxes tell the times of theirs.
void RenewSale(const DevPlayer& player, DevValue& pack) {
    if (!IsSaleOfShop(pack)) return;
    int64_t end = pack["end"].Long();
    if (end > player.Now()) return;
    // Whole days, so that daily packs still change at midnight.
    const int64_t run = std::max((end - pack["start"].Long()) / DateTime::Day, int64_t{1}) * DateTime::Day;
    while (end <= player.Now()) end += run;
    pack.Merge({{"start", end - run}, {"end", end}});
}

// Returns those that have begun anew, and looks again at the next end.
DevValue RenewSales(DevPlayer& player) {
    DevValue renewed = DevValue::List();
    int64_t nextEnd = INT64_MAX;
    for (DevValue& pack : player["exchange"]) {
        if (!IsSaleOfShop(pack)) continue;
        const int64_t end = pack["end"].Long();
        RenewSale(player, pack);
        if (pack["end"].Long() != end) renewed.Add(pack);
        nextEnd = std::min(nextEnd, pack["end"].Long());
    }
    DevValue& timer = player.Kept["saleEnds"];
    player.CancelLater(timer.Text());
    if (nextEnd < INT64_MAX) timer = player.LaterAt(nextEnd, "shop.sale.ends");
    return renewed;
}

// Of those that have begun anew; often there are none.
void TellSales(DevPlayer& player) { player.Push("push.exchange", {{"all_exchange", RenewSales(player)}}); }

// With this stage his way to the shop opens.
void OfferFreePacks(DevPlayer& player, const DevValue& won) {
    if (won["stage"].Int() != TDSystem::UNLOCK_HOME_STAGE) return;
    StowFreePacks(player, won);
    RenewSales(player);
    player.Push("push.exchange", {{"all_exchange", player["exchange"]}});
}

void OnRestocked(DevPlayer& player, const DevValue& sold) {
    DevValue pack = sold;
    RenewSale(player, pack);
    if (DevValue* offered = player["exchange"].Find("id", pack["id"]))
        (*offered)["bought"] = false;
    else
        player["exchange"].Add(pack);
    player.Push("push.exchange", {{"all_exchange", DevValue::List({pack})}});
}

// Tells players who are online as an event begins: they don't know its packs, or only with the times of its last run.
void TellPacksOfEvent(DevPlayer& player, const DevValue& event) {
    DevValue packs = DevValue::List();
    for (const DevValue& pack : player["exchange"])
        if (pack["event"].Int() == event["id"].Int() && pack.Has("end")) packs.Add(pack);
    if (packs.Size() > 0) player.Push("push.exchange", {{"all_exchange", packs}});
}

// ---- the training gift. "rb" and "bb": its reward and its boost still wait for him ----

DevValue TakeTrainGift(DevPlayer& player, const SFSObject&) {
    DevValue& gift = player["train_gift"];
    if (!gift["rb"].Bool()) throw DevError(claimedAlready);
    gift["rb"] = false;
    return {{"rewards", player.Give(FromRecords(player["fr"]))}};  // the client reads "fr" beside the gift, not in it
}

DevValue ActivateTrainBuff(DevPlayer& player, const SFSObject&) {
    DevValue& gift = player["train_gift"];
    if (!gift["bb"].Bool()) throw DevError(claimedAlready);
    gift["bb"] = false;
    return DevValue::Object();
}

}  // namespace Shop
}  // namespace

DevRewards ContentsOfPack(const DevValue& pack) {
    const int64_t times = std::max(pack["times"].Long(), int64_t{1});
    DevRewards contents;
    for (const auto& [id, count] : ParsePairs(pack["item"].Text()))
        contents.push_back(DevReward::ById(id, count * times));
    return contents;
}

DevValue GivePack(DevPlayer& player, const std::string& packId) {
    return Shop::Deliver(player, Shop::AsSold(player, packId).With({{"dollar", "0"}}));
}

int32_t TrainGiftPercent(DevPlayer& player, int32_t effect) {
    const DevValue& gift = player["train_gift"];
    if (gift["bb"].Bool() || gift["et"].Long() <= player.Now()) return 0;
    const DevValue* found = gift["ef"].Find("id", effect);
    return found ? (*found)["v"].Int() : 0;
}

DevValue DiscountPack(DevPlayer& player, const std::string& packId, int32_t steps) {
    player["exchange"].Get("id", packId);  // refuses what isn't on sale
    DevValue& discounts = player["limit_discount_goods"]["einfo"];
    discounts.RemoveWhere("eId", packId);
    discounts.Add({{"eId", packId}, {"pt", steps}, {"et", player.Now() + DateTime::Hour}});
    return {{"einfo", discounts}};
}

void AddShopHandlers(DevServer& server) {
    server.Handle("pay.action", Shop::PayAction);
    for (const char* receipt : {"pay", "pay.amazon", "pay.ios", "pay.samsung"})
        server.Handle(receipt, Shop::CheckReceipt);
    server.Handle("pay.global.huawei", Shop::CheckHuaweiReceipt);
    for (const char* channel : {"alipay.trade", "wx.pay.trade", "oppo.pay.trade", "vivo.pay.trade", "mi.pay.trade",
                                "baidu.pay.trade", "bili.pay.trade", "jy.pay.trade", "tt.pay.trade", "midas.pay.trade"})
        server.Handle(std::string(channel) + ".req", Shop::OpenOrder);
    for (const char* settle : {"pay.alipay.settle", "pay.wxpay.settle", "pay.vivo", "pay.midas.settle"})
        server.Handle(settle, Shop::SettleOrder);
    for (const char* report : {"pay.failed", "pay.reason"})
        server.Handle(report, [](DevPlayer&, const SFSObject&) { return DevValue::Object(); });
    server.Handle("exchange.pay.with.gold", [](DevPlayer& player, const SFSObject& body) {
        return Shop::BuyWithReply(player, body.GetUtfString("id"));
    });
    server.Handle("christmas.2018.pay.with.points", [](DevPlayer& player, const SFSObject& body) {
        return Shop::BuyWithReply(player, body.GetUtfString("product_id"));
    });
    server.Handle("two.forms.gold.count.get", Shop::TellOfGold);
    server.Handle("general.free.exchange.reward", Shop::ClaimFree);
    server.Handle("free.exchange.reward", Shop::ClaimFreeOfLevel);
    server.Handle("train.gift.free.reward", Shop::TakeTrainGift);
    server.Handle("train.gift.active.buff", Shop::ActivateTrainBuff);
    server.Handle("exchange.info",
                  [](DevPlayer& player, const SFSObject&) -> DevValue { return {{"exchange", player["exchange"]}}; });

    server.On("made", Shop::RestockAtMidnight);
    server.On("activity.begins", Shop::TellPacksOfEvent);
    server.On("activity.over", Shop::NoteLastOffers);
    server.On("login", Shop::StowFreePacks);
    server.On("td.won", Shop::OfferFreePacks);
    server.On("login", Shop::SellBlackBoxes);
    server.On("login", [](DevPlayer& player, const DevValue&) { Shop::RenewSales(player); });
    server.On("shop.sale.ends", [](DevPlayer& player, const DevValue&) { Shop::TellSales(player); });
    // At each login, his client asks this once it is ready. The icons that lead from his main screen to the shop appear
    // only with the next news of sales.
    server.On("done", [](DevPlayer& player, const DevValue& done) {
        if (done["command"].Text() == "get.dynamic.task.info") Shop::TellSales(player);
    });
    server.On("deed", Shop::SpendPaidGold);
    server.On("shop.restocked", Shop::OnRestocked);
    server.On("shop.free.again", [](DevPlayer& player, const DevValue& freed) {
        player["free_exchange"].Get("id", freed["id"])["rewarded"] = 0;
        player.Push("free.exchange.push", {{"free_exchange", player["free_exchange"]}});
    });
}
