/*
 * Checks that the player can pay, sends the purchase, and books the reply into the bag, the gold
 * and the rewards. Each way of buying starts with CheckCanBuy and answers false without a request
 * if that fails. Otherwise it builds its command and gives it to Send, together with the member
 * function that can read that kind of reply. Items to be used at once go to the
 * ItemUseHandlerAgent instead. Send runs the member function before the callback, so a caller who
 * hears true finds the reply already booked.
 */
#include "city/items/shop/ItemBuyAgent.h"

#include "app/KelSystemManager.h"
#include "app/specs/RewardSpec.h"
#include "city/items/ItemSpec.h"
#include "city/items/ItemSystem.h"
#include "city/items/ShopSaleConfig.h"
#include "city/items/bag/BagItemMgr.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "city/rewards/RewardController.h"
#include "city/rewards/RewardItemFactory.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "net/Command.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/ToastOf.h"
#include "ui/controls/IconType.h"

namespace {

void ReportPurchase(int32_t type, int32_t id, int32_t price, int32_t count) {
    const std::string name = std::to_string(id);
    // Multiplied in 64 bits and then capped, as the field holds only 32: 3,000,000 x 1,000 would
    // be 3,000,000,000 and is reported as 2,147,483,647.
    const auto spend = static_cast<int32_t>(std::min<int64_t>(int64_t{price} * count, INT32_MAX));
    AnalyticsHelper::Instance().TriggerEventPurchaseItem(
        {.Type = type, .Item_id = name, .Item_name = name, .Item_price = price, .Item_count = count, .Spend = spend});
}

// A switch lets him buy what the store doesn't sell, where he lacks it.
bool IsFromGiftBag(const ShopSaleConfig& sale) {
    // All three must hold. With the switch on, OriginPrice 0 and GoldPrice 50 give true;
    // OriginPrice 100 gives false, whatever the GoldPrice is.
    return Tuning().Switch.ItemSwitch.GiftPackJumpSwitch && sale.OriginPrice == 0 && sale.GoldPrice >= 1;
}

void TakeGoldAndPoints(const SFSObject& reply) {
    // For the replies of hot and VIP offers, which carry both balances. OnItemsBought updates the
    // gold through UpdateRemainGold instead.
    CurrentPlayerModel& player = Me();
    reply.Take("gold", player.Gold).Take("points", player.ToyPoints);
}

}  // namespace

void ItemBuyAgent::TriggerPurchaseItem(Offer item, int32_t buyCount) {
    // The event carries the OriginPrice, whatever discount applied. BuyWorldBossItem calls
    // ReportPurchase itself, as its price is passed in and not read from the SaleConfig.
    ReportPurchase(item->SaleConfig()->Type, item->Id, item->SaleConfig()->OriginPrice, buyCount);
}

// Requests name an item by its id, as a text; hot offers by their place in the list, as a number.
void ItemBuyAgent::Send(Command& command, Apply apply, const Callback<bool>& onResponse) {
    // Captures copies of `apply` and `onResponse`, so the reply can still use them after Send has
    // returned.
    const auto bought = [=, this](const SFSObject& reply) {
        (this->*apply)(reply);
        onResponse(true);
    };
    // On a refusal `apply` doesn't run, so neither the bag nor the gold changes here.
    const auto refused = [onResponse](const std::string& code) {
        SFSCommand::HanlePopDuplicateMsg(code);
        onResponse(false);
    };
    command.OnError(refused).Waiting().Send({this, bought});
}

int32_t ItemBuyAgent::PriceOf(Offer item) {
    const ShopSaleConfig& sale = *item->SaleConfig();
    // Makes the same choice as Buy does between its two commands, so the price that is checked
    // belongs to the command that is sent.
    return IsFromGiftBag(sale) ? sale.GoldPrice : sale.DiscountPrice();
}

void ItemBuyAgent::Buy(Offer item, int32_t buyCount, int64_t haveCount, Callback<bool> onResponse, bool buyAndUse,
                       bool buyBatch) {
    if (!CheckCanBuy(PriceOf(item), buyCount, haveCount)) return onResponse(false);
    // Only an ItemInfo can be used at once. For any other kind of offer the cast gives null, and
    // it is simply bought, even if buyAndUse is set.
    if (Ptr<ItemInfo> usable = Cast<ItemInfo>(item); usable && buyAndUse)
        return mParentSystem.GetItemUseHandlerAgent().BuyAndUse(usable, buyCount, onResponse, "");
    if (!IsFromGiftBag(*item->SaleConfig())) return BuyItemNormal(item, buyCount, buyBatch, onResponse);

    // This command takes a list of wanted items; here it holds a single entry with its count.
    SFSObject wanted;
    wanted.PutUtfString("item_id", std::to_string(item->Id));
    wanted.PutInt("item_count", buyCount);
    SFSArray items;
    items.AddSFSObject(wanted);
    Send(Command("buy.gift.bag.item").PutSFSArray("items", items), &ItemBuyAgent::OnItemsBought, onResponse);
    TriggerPurchaseItem(item, buyCount);
}

void ItemBuyAgent::BuyItemNormal(Offer item, int32_t buyCount, bool buyBatch, const Callback<bool>& onResponse) {
    Command command("item.buy");
    command.PutUtfString("itemId", std::to_string(item->Id)).PutInt("num", buyCount);
    // Left out altogether when not wanted, rather than sent as 0.
    if (buyBatch) command.PutInt("batch", 1);
    Send(command, &ItemBuyAgent::OnItemsBought, onResponse);
    TriggerPurchaseItem(item, buyCount);
}

void ItemBuyAgent::BatchBuy(const BatchBuyItemModel& batch, int64_t haveCount, Callback<bool> onResponse,
                            bool buyAndUse, bool buyBatch) {
    // BuffPrice is the price of the whole lot, hence the count of 1. For a lot of 10 at 900 he
    // needs 900, not 9,000, while the request still asks for 10 items.
    if (!CheckCanBuy(batch.BuffPrice, 1, haveCount))
        onResponse(false);
    else if (buyAndUse)
        mParentSystem.GetItemUseHandlerAgent().BuyAndUse(batch.ItemInfo, batch.BatchCount, onResponse, "");
    else
        BuyItemNormal(batch.ItemInfo, batch.BatchCount, buyBatch, onResponse);
}

void ItemBuyAgent::BuyHotItem(Offer item, int32_t buyCount, int64_t haveCount, Callback<bool> onResponse) {
    if (!CheckCanBuy(item->SaleConfig()->DiscountPrice(), buyCount, haveCount)) return onResponse(false);
    // The group that the bag manager has at this moment decides which shop is asked. Both commands
    // share the rest of the request and the reader of the reply.
    const bool isPrepaid = mParentSystem.BagItemManager().EnumHot() == EnumHotGroup::Hot_V3_ToyPoint;
    Command command(isPrepaid ? "prepay.shop.buy" : "hot.sale.shop.buy");
    // `index` is the ShopingId, not the item's Id, which this request doesn't contain.
    command.PutInt("index", item->SaleConfig()->ShopingId).PutInt("c", buyCount);
    Send(command, &ItemBuyAgent::OnHotItemBought, onResponse);
    TriggerPurchaseItem(item, buyCount);
}

void ItemBuyAgent::BuyActivityVIPItem(Offer item, int32_t buyCount, int64_t haveCount, Callback<bool> onResponse) {
    if (!CheckCanBuy(item->SaleConfig()->DiscountPrice(), buyCount, haveCount)) return onResponse(false);
    Command command("buy.member.shop.item");
    // The text under "id" is the ShopingId here too, unlike in BuyItemNormal, which sends the
    // item's Id.
    command.PutUtfString("id", std::to_string(item->SaleConfig()->ShopingId)).PutInt("num", buyCount);
    Send(command, &ItemBuyAgent::OnVipItemBought, onResponse);
    TriggerPurchaseItem(item, buyCount);
}

void ItemBuyAgent::BuyWorldBossItem(Offer item, int32_t singlePrice, int32_t buyCount, int64_t haveCount,
                                    IconType iconType, Callback<bool> onResponse, int32_t serverItemId) {
    if (!CheckCanBuy(singlePrice, buyCount, haveCount)) return onResponse(false);
    // The default 0 means that the server knows the item by its own Id. A number from 1 up
    // replaces it in the request and in the report, while the reward type is still derived from
    // item->Id.
    if (serverItemId < 1) serverItemId = item->Id;
    Command command(iconType == IconType::ServiceCenterCoin ? "purchase.in.consumption.store" : "co.store.buy");
    command.PutUtfString("itemId", std::to_string(serverItemId)).PutInt("num", buyCount);
    Send(command, &ItemBuyAgent::OnItemsBought, onResponse);
    ReportPurchase(static_cast<int32_t>(RewardSpec::GetRewardType(item->Id)), serverItemId, singlePrice, buyCount);
}

// ---- replies ----

// The toast names how many have come, as an offer can hold several of an item.
void ItemBuyAgent::TakeStack(const SFSObject& stack) {
    BagItemMgr& bag = mParentSystem.BagItemManager();
    const int32_t id = stack.EnsureGetInt("itemId");
    // Must be read before UpdateItemInfo overwrites the stack. If he had 3 and has 8 afterwards,
    // the toast says 5.
    const int32_t had = bag.GetItemCount(id);
    bag.UpdateItemInfo(stack);
    ItemDefaultTipsHandler::ShowBought(id, bag.GetItemCount(id) - had);
}

void ItemBuyAgent::OnItemsBought(const SFSObject& reply) {
    RewardController& rewards = mParentSystem.GetRewardController();
    // A reply can bring a list under "items", a single "item" or a "reward" list. "items" is
    // booked in any case, but "reward" is read only if there is no "item".
    for (const SFSValue& stack : reply.GetSFSArray("items")) TakeStack(stack.As<SFSObject>());
    Me().UpdateRemainGold(reply);

    const SFSObject item = reply.GetSFSObject("item");
    if (!item) {
        rewards.HandleMyRewardSFSAry(reply.GetSFSArray("reward"), EnumRewardAlertType::None);
    } else if (item.ContainsKey("itemId")) {
        TakeStack(item);
        BagItemMgr& bag = mParentSystem.BagItemManager();
        // Only items with a daily limit take over the new "limit" from the reply, so that the shop
        // counts on from the server's number.
        if (const int32_t id = item.EnsureGetInt("itemId"); bag.IsDailyLimitInShop(id))
            reply.Take("limit", bag.EnsureGetItemById(id)->SaleConfig()->CurLimit);
    } else if (item.ContainsKey("partId")) {  // pieces of a hero
        // Wraps the piece as type and value, the form in which HandleMyRewardSFSAry gets it.
        SFSObject record;
        record.PutInt("type", static_cast<int32_t>(RewardSpec::GetRewardType(item.EnsureGetInt("partId"))));
        record.PutSFSObject("value", item);
        rewards.HandleMyRewardSFSAry(record, EnumRewardAlertType::None);
    } else {
        ToastOf("item_not_fond");
    }
}

void ItemBuyAgent::OnHotItemBought(const SFSObject& reply) {
    TakeGoldAndPoints(reply);
    // Without a list in the reply, the hot offers stay as they are.
    if (const SFSArray offers = reply.GetSFSArray("items")) mParentSystem.BagItemManager().UpdateShopHotList(offers);
    for (const SFSObject& record : reply.GetSFSArray("ra").Objects()) {
        const SFSValue value = record.GetData("value");
        // The type of the value is tested first, as it needn't be an object. Goods go through
        // TakeStack, which shows the toast; everything else is left to the reward controller.
        if (value.Is<SFSObject>() && ItemSpec::IsItemGoods(value.As<SFSObject>().EnsureGetInt("itemId")))
            TakeStack(value.As<SFSObject>());
        else
            mParentSystem.GetRewardController().HandleMyRewardSFSAry(record, EnumRewardAlertType::None);
    }
}

void ItemBuyAgent::OnVipItemBought(const SFSObject& reply) {
    TakeGoldAndPoints(reply);
    // All items go through the reward controller here, so TakeStack and its toast play no part.
    mParentSystem.GetRewardController().HandleMyRewardSFSAry(reply.GetSFSArray("new_item"), EnumRewardAlertType::None);
}

void ItemPresenterWithPriceModel::ParseFrom(const SFSObject& data) {
    // "id" is read twice, as a text for Id and as a number to create Info. Without it both keep
    // their former values. CostType and Cost aren't touched here.
    if (data.ContainsKey("id")) {
        Id = data.EnsureGetUtfString("id");
        Info = RewardItemFactory::CreateRewardItem(data.EnsureGetInt("id"), 0);
    }
    // Set on every parse: data without "limit" puts an earlier number back to -1.
    Limit.SetValue(data.ContainsKey("limit") ? data.EnsureGetInt("limit") : -1);
}
