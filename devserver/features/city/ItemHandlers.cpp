// Using, selling, compounding and buying items.
#include "devserver/features/city/ItemHandlers.h"

#include "city/queues/QueueModel.h"
#include "config/combat/ArmsTables.h"
#include "config/general/PresentationTables.h"
#include "config/types/ItemIds.h"
#include "devserver/DevHandlers.h"
#include "devserver/features/activities/FestivalHandlers.h"
#include "devserver/features/activities/battles/AlienDefendHandlers.h"
#include "devserver/features/activities/games/NewYearStickerHandlers.h"
#include "devserver/features/activities/hunts/MonsterCampHandlers.h"
#include "devserver/features/activities/tasks/BattlefieldPassHandlers.h"
#include "devserver/features/city/DecorationHandlers.h"
#include "devserver/features/city/DefenceHandlers.h"
#include "devserver/features/city/StatusHandlers.h"
#include "devserver/features/city/TroopHandlers.h"
#include "devserver/features/player/PlayerHandlers.h"
#include "devserver/features/progression/ShopHandlers.h"
#include "devserver/features/progression/VipHandlers.h"
#include "devserver/features/worldmap/KingdomHandlers.h"
#include "engine/core/Random.h"
#include "engine/text/Parse.h"

// Carries out what a player does with items: using, selling, compounding and buying them, and
// trading in two shops renewed each day. A request names a stack by its uuid or a kind by its id,
// and both lead to a row of GoodsConfig that decides the rest. UseItem first gets the effect as a
// function, then takes the costs, and only then calls it, so an item that is refused costs
// nothing. Gold for goods is paid through PayForGoods, which also keeps to the limits of the day.
const GoodsConfigLine& GoodsRow(int32_t id) {
    const auto row = GoodsConfig::GetDataById(id);
    if (!row) throw DevError("item_not_fond");
    return *row;
}

// Gives the row of the stack's kind. Whether the stack is large enough isn't checked here but
// shows when the items are taken.
const GoodsConfigLine& GoodsOfStack(DevPlayer& player, const SFSObject& body, std::string_view uuidKey) {
    return GoodsRow(player.ItemByUuid(body.GetUtfString(uuidKey))["itemId"].Int());
}

// Refuses counts below 1, so callers can multiply costs and gains by the result without turning
// one into the other.
int32_t CountAsked(const SFSObject& body, std::string_view key) {
    if (body.GetInt(key) < 1) throw DevError("item_use_error");
    return body.GetInt(key);
}

// Renews the limits on the first call after midnight, so no timer is needed. The reference leads
// to the player's own list, and PayForGoods lowers "limit" in it.
DevValue& DailyLimits(DevPlayer& player, const char* shop) {
    DevValue& store = player["store_info"];
    if (store["next_day_time"].Long() <= player.Now())
        for (const char* any : {"store_limit", "alliance_store_limit"})
            for (DevValue& limit : store[any]) limit["limit"] = limit["max"];
    store["next_day_time"] = player.NextMidnight();
    return store[shop];
}

namespace {

// ---- effects of items: each function returns the reply's "itemEffectObj" ----

using ItemEffect = std::function<DevValue()>;

DevValue AddResource(DevPlayer& player, const GoodsConfigLine& row, int32_t count) {
    // Values of Type2 that need a treatment of their own. Any other is taken as the number of an
    // EnumRewardType.
    constexpr int32_t gold = 10, vipPoints = 11, vipTime = 12, stamina = 13, promotionBooks = 18;
    // Widened before the multiplication, so large stacks don't overflow 32 bits.
    const int64_t amount = int64_t{row.Para2Num()} * count;
    if (row.Type2 == vipPoints) return AddVipPoints(player, amount);
    if (row.Type2 == vipTime) return AddVipTime(player, amount);
    if (row.Type2 == stamina) return TakeStamina(player, static_cast<int32_t>(-amount));  // gives it
    EnumRewardType kind{row.Type2};
    if (row.Type2 == gold) kind = EnumRewardType::R_GOLD;
    if (row.Type2 == promotionBooks) kind = EnumRewardType::R_PromotionReel;
    player.Give({{kind, amount}});
    // The reply says nothing about the new amounts, so they are pushed.
    player.PushPurse();
    return {};
}

DevValue RentBuilder(DevPlayer& player, int64_t seconds) {
    DevValue& queue = player.Queue(EnumQueueType::BUILDING, /*index=*/2);
    // Adds to a rent that still runs: with one hour left, two more make three. If it has ended,
    // the time counts from now.
    queue["endTime"] = std::max(queue["endTime"].Long(), player.Now()) + seconds * 1000;
    return queue;
}

// The item's parameter is the kind of troops, and how many of them.
DevValue EnlistTroops(DevPlayer& player, const GoodsConfigLine& row, int32_t count) {
    const std::vector<int32_t> kindAndCount = row.Para2IntAry();
    // The second number is for one item: with 50 in the row, 3 items bring 150 soldiers.
    const DevValue& troops = AddTroops(player, kindAndCount.at(0), kindAndCount.at(1) * count);
    return {{"armyId", troops["id"]}, {"free", troops["free"]}};
}

// Chance decides which weapons these are.
DevValue BuildWeapons(DevPlayer& player, int32_t count) {
    DevRewards weapons;
    // Draws once for each weapon, so several blueprints can bring different ones.
    while (std::ssize(weapons) < count)
        weapons.emplace_back(EnumRewardType::R_TroopsWeapon, 1,
                             UnitConfig::DataList()[Random::Range(0, UnitConfig::DataCount())].Id);
    return {{"reward", player.Give(weapons)}};
}

DevRewards ContentsOf(DevPlayer& player, const GoodsConfigLine& box, const SFSObject& body) {
    // What other boxes hold comes from the server's own records, by the box's id.
    if (box.Type() != EnumItemType::OptionalBox) return FromRecords(player.Kept["boxes"][std::to_string(box.Id)]);
    // He chooses one of the pairs listed in Para, and both id and number have to match it.
    // Anything else gives an empty list, which EffectOf refuses.
    for (const auto& [id, count] : ParsePairs(box.Para))
        if (id == body.EnsureGetInt("gid") && count == body.GetInt("gnum")) return {DevReward::ById(id, count)};
    return {};
}

// What an item's type decides. Empty: it doesn't.
ItemEffect EffectOfType(DevPlayer& player, const GoodsConfigLine& row, int32_t count) {
    // The effects run after this function has returned. So `count`, its parameter, is captured by
    // value, while `player` and `row` refer to objects that outlive the call.
    switch (row.Type()) {
        case EnumItemType::Res: return [&, count] { return AddResource(player, row, count); };
        case EnumItemType::Queue: return [&, count] { return RentBuilder(player, row.Para2Num() * int64_t{count}); };
        case EnumItemType::AddArmys: return [&, count] { return EnlistTroops(player, row, count); };
        case EnumItemType::RedPackage: return DevFestivals::HandingOutOfRedPackage(player);
        case EnumItemType::BattlefieldPass:
            // Asked now and not within the effect, as the item would be gone by then.
            CheckPassTakesScore(player);
            return [&, count] { return AddPassScore(player, row.Para2Num() * int64_t{count}); };
        case EnumItemType::RareItem:
            // Given for good, as no end is passed.
            return [&] {
                GiveDecoration(player, row.Type2);
                return DevValue();
            };
        case EnumItemType::LordIndividuation:
            // An image that he has for a time can still be made permanent; a negative end means
            // that it is already.
            if (player["image_array"].Get("image_id", row.Type2)["end_time"].Long() < 0)
                throw DevError("165409");  // "You own this decoration for good already."
            return [&] {
                GiveLordImage(player, row.Type2);
                return DevValue();
            };
        default: return {};
    }
}

// What single items do. Empty: this isn't one of them. A feature with items of its own adds its line here.
ItemEffect EffectOfItem(DevPlayer& player, const GoodsConfigLine& row, int32_t count, const SFSObject& body) {
    constexpr int32_t weaponBlueprint = 213901, rareWeaponBlueprint = 213902;
    const int64_t amount = row.Para2Num() * int64_t{count};
    // Covers all ids from the first to the last kind of bullets.
    if (row.Id >= ItemIds::Bullets && row.Id <= ItemIds::TruckloadOfBullets)
        return [&player, amount] { return AddBullets(player, amount); };
    if (row.IsNewYearStickerItem()) return OpeningOfStickerPacks(player, count);
    switch (row.Id) {
        case ItemIds::DiscountCard:
        case ItemIds::GreatDiscountCard: {
            const std::string pack = body.GetUtfString("eId");
            // Called for its refusal; the effect looks the pack up again by the copied id.
            player["exchange"].Get("id", pack);  // it may have left the shop
            const int32_t steps = row.Id == ItemIds::DiscountCard ? 1 : 2;
            // `pack` and `steps` are captured by value, as they end with this block.
            return [&player, pack, steps] { return DiscountPack(player, pack, steps); };
        }
        case ItemIds::OrderOfAttack: return DevAliens::AllowanceOfAttacks(player);
        case weaponBlueprint:
        case rareWeaponBlueprint:
            return [&player, amount] { return BuildWeapons(player, static_cast<int32_t>(amount)); };
        case DevKingdom::LetterOfHomage:
            return [&player, amount] { return DevValue{{"king_score", DevKingdom::Donate(player, amount)}}; };
        case ItemIds::WallRepairKit: return [&player, amount] { return RepairWall(player, amount); };
        default: return {};
    }
}

// Looked up before anything is taken, so whatever can refuse the item does so here. Items whose effect ignores the
// count are used one at a time.
ItemEffect EffectOf(DevPlayer& player, const GoodsConfigLine& row, int32_t count, const SFSObject& body) {
    // The first that matches wins: the type, then the single item, then a status, and last the
    // contents of a box.
    if (const ItemEffect effect = EffectOfType(player, row, count)) return effect;
    if (const ItemEffect effect = EffectOfItem(player, row, count, body)) return effect;
    if (const auto status = StatusConfig::GetDataById(row.Status))
        return [&, status] { return BeginStatus(player, *status); };
    // The contents are fixed and multiplied here and copied into the effect. Without any, the item
    // has no use and is refused below.
    if (const DevRewards contents = Multiplied(ContentsOf(player, row, body), count); !contents.empty())
        return [&, contents] { return DevValue{{"reward", player.Give(contents)}}; };
    throw DevError("item_use_error");
}

DevValue UseItem(DevPlayer& player, const SFSObject& body) {
    // With "bu_id" he buys the item and uses it at once, without having a stack of it.
    const bool buys = body.ContainsKey("bu_id");
    const GoodsConfigLine& row = buys ? GoodsRow(body.GetInt("bu_id")) : GoodsOfStack(player, body);
    const int32_t count = CountAsked(body);
    // Has to stay ahead of everything that pays or takes.
    const ItemEffect effect = EffectOf(player, row, count, body);
    // Boxes of this type need an item as key, one for each box. 0 means that none is needed.
    const int32_t key = row.Type() == EnumItemType::SupplyBox_1 ? row.Para2IntAry().front() : 0;

    DevValue reply;
    DevRewards costs;
    if (key) costs.push_back(DevReward::Goods(key, count));
    // A bought item never enters his stock, so it isn't taken from there: he pays gold for it
    // instead.
    if (!buys) costs.push_back(DevReward::Goods(row.Id, count));
    // No gold is paid when the key is missing: Take refuses then.
    if (buys && player.Has(costs)) reply["costGold"] = PayForGoods(player, row, count);
    // When he buys and lacks the key, this is what refuses, before the effect has run.
    player.Take(costs);
    if (key) reply["relativeItems"].Add({{"id", std::to_string(key)}, {"count", player.Item(key)["count"]}});
    reply["itemEffectObj"] = effect();
    // Read after the effect, so the count includes items of the same kind that it gave.
    return reply.With(player.Item(row.Id).Only({"itemId", "count"})).With({{"remainGold", player.Gold()}});
}

// Taking comes first: if he has too few, nothing is given.
DevValue Exchange(DevPlayer& player, const DevReward& spent, const DevReward& gain) {
    player.Take({spent});
    player.Give({gain});
    return {{"itemId", std::to_string(spent.Id)},
            {"num", player.Item(spent.Id)["count"]},
            {"target_obj", player.Item(gain.Id)}};
}

// ---- the shops whose offers are renewed each day ----
// "bt" is how many are left of an offer, "rn" the price for renewing them at once.

struct DailyShop {
    // Both are names of commands. `list` is also the key under which the offers are stored and
    // kept.
    const char *list, *buy;
    EnumRewardType currency;
};
constexpr DailyShop hotShop{"get.hot.sale.shop.info", "hot.sale.shop.buy", EnumRewardType::R_GOLD};
constexpr DailyShop prepayShop{"get.prepay.shop.info", "prepay.shop.buy", EnumRewardType::R_PrerechargePoints};

DevValue& OffersOf(DevPlayer& player, const DailyShop& shop) {
    DevValue& offers = player.Kept[shop.list];
    // Once "rt" has passed, the kept offers are replaced by the stored ones, with their full
    // counts, until the next midnight.
    if (offers["rt"].Long() <= player.Now()) offers = player.Stored(shop.list).With({{"rt", player.NextMidnight()}});
    return offers;
}

DevValue WithPurse(DevPlayer& player, const DevValue& reply) {
    return reply.With({{"gold", player.Gold()}, {"points", player.Count(EnumRewardType::R_PrerechargePoints)}});
}

// The handlers hold a reference to `shop`, so it has to live as long as the server, as the two
// constants above do.
void AddDailyShop(DevServer& server, const DailyShop& shop) {
    server.Handle(shop.list,
                  [&shop](DevPlayer& player, const SFSObject&) { return WithPurse(player, OffersOf(player, shop)); });
    server.Handle(shop.buy, [&shop](DevPlayer& player, const SFSObject& body) {
        // A reference into what is kept for the player, so the lowered count lasts until the
        // offers are renewed.
        DevValue& offers = OffersOf(player, shop)["items"];
        DevValue& offer = offers.Get("index", body.GetInt("index"));
        const int32_t count = CountAsked(body, "c");
        if (offer["bt"].Int() < count) throw DevError("server_sold_out");
        // Paid before "bt" is lowered, so a refused payment leaves the offer as it was.
        player.Take({{shop.currency, offer["discount_p"].Long() * count}});
        offer["bt"] -= count;
        return WithPurse(player, {{"items", offers}, {"ra", player.Give(Multiplied(FromRecords(offer["ra"]), count))}});
    });
}

DevValue SellItem(DevPlayer& player, const SFSObject& body) {
    const auto sale = Sell_ItemConfig::GetDataById(GoodsOfStack(player, body).Id);
    if (!sale) throw DevError("item_use_error");
    const int32_t count = CountAsked(body);
    // One for one: 3 items sold bring 3 of the target.
    return Exchange(player, DevReward::Goods(sale->Id, count), DevReward::Goods(sale->Target_Id, count));
}

DevValue ComposeItem(DevPlayer& player, const SFSObject& body) {
    const GoodsConfigLine& row = GoodsOfStack(player, body);
    // Only whole sets are compounded: asked for 12 with a Compose_Num of 5, it makes 2 sets, takes
    // 10 and leaves 2. Testing Compose_Num first avoids a division by zero.
    const int64_t times = row.IsComposeItem() && row.Compose_Num > 0 ? CountAsked(body) / row.Compose_Num : 0;
    if (times < 1) throw DevError("item_use_error");
    return Exchange(player, DevReward::Goods(row.Id, times * row.Compose_Num),
                    DevReward::Goods(row.Target_Id, times * row.Target_Num));
}

DevValue BuyItem(DevPlayer& player, const SFSObject& body) {
    const GoodsConfigLine& row = GoodsRow(body.EnsureGetInt("itemId"));
    // "batch" is any number from the store's slider, each at its own price; fixed lots come without it.
    PayForGoods(player, row, CountAsked(body), !body.EnsureGetBool("batch"));
    player.Give({DevReward::Goods(row.Id, CountAsked(body))});
    DevValue reply{{"item", player.Item(row.Id)}, {"remainGold", player.Gold()}};
    // Read after the payment has lowered it. Goods without a daily limit have no entry, and the
    // reply then leaves it out.
    if (const DevValue* limit = DailyLimits(player).Find("item_id", row.Id)) reply["limit"] = (*limit)["limit"];
    return reply;
}

// His client asks for one item at a time.
DevValue BuyFromGiftBag(DevPlayer& player, const SFSObject& body) {
    const SFSObject item = body.GetSFSArray("items").GetSFSObject(0);
    const GoodsConfigLine& row = GoodsRow(item.EnsureGetInt("item_id"));
    PayForGoods(player, row, CountAsked(item, "item_count"));
    player.Give({DevReward::Goods(row.Id, CountAsked(item, "item_count"))});
    return {{"items", DevValue::List({player.Item(row.Id)})}, {"remainGold", player.Gold()}};
}

}  // namespace

// Returns the gold that was paid. All checks come before the payment, so a refusal changes neither
// gold nor limit.
int64_t PayForGoods(DevPlayer& player, const GoodsConfigLine& row, int32_t count, bool isLot) {
    // mPrice goes before Gold_Price where it is set.
    int64_t price = int64_t{row.mPrice > 0 ? row.mPrice : row.Gold_Price} * count;
    // mSales pairs the size of a lot with its whole price. At 10 gold each and a pair of 5 and 45,
    // a lot of 5 costs 45, while 5 single ones cost 50.
    for (const auto& [size, gold] : ParsePairs(row.mSales))
        if (isLot && size == count) price = gold;
    // Goods without a price aren't for sale.
    if (price < 1) throw DevError("item_not_fond");
    DevValue* limit = DailyLimits(player).Find("item_id", row.Id);
    if (limit && (*limit)["limit"].Int() < count) throw DevError("server_sold_out");
    player.Take({{EnumRewardType::R_GOLD, price}});
    // Lowered only once the gold is taken. This changes the player's own entry, which DailyLimits
    // resets to "max" on the next day.
    if (limit) (*limit)["limit"] -= count;
    return price;
}

void AddItemHandlers(DevServer& server) {
    // Renews limits whose day ended while he was away.
    server.On("login", [](DevPlayer& player, const DevValue&) { DailyLimits(player); });
    server.Handle("item.use", UseItem);
    server.Handle("item.collection", [](DevPlayer& player, const SFSObject& body) {
        DevValue& stack = player.ItemByUuid(body.GetUtfString("uuid"));
        // Switches the mark: a second request takes it off again.
        stack["collect"] = !stack["collect"].Bool();
        return DevValue::Object();
    });
    server.Handle("sell.item", SellItem);
    server.Handle("compose.item", ComposeItem);
    server.Handle("item.buy", BuyItem);
    server.Handle("buy.gift.bag.item", BuyFromGiftBag);

    AddDailyShop(server, hotShop);
    AddDailyShop(server, prepayShop);
    server.Handle("prepay.shop.refresh", [](DevPlayer& player, const SFSObject&) {
        // The price is read from the offers that are about to go, so this has to come before
        // Remove.
        player.Take({{prepayShop.currency, OffersOf(player, prepayShop)["rn"].Long()}});
        // With nothing kept, the next OffersOf takes the stored offers again, as after midnight.
        player.Kept.Remove(prepayShop.list);
        return WithPurse(player, OffersOf(player, prepayShop));
    });
}
