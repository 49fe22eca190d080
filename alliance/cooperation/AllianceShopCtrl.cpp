/*
 * Sells goods for the player's honour and keeps the numbers on honour from invitations. The goods
 * come from the config, while a purchase goes to the server, whose reply sets honour, bag and
 * remaining limit before observers are told. Views read the values from here and redraw when one
 * of the two subjects fires.
 */
#include "alliance/cooperation/AllianceShopCtrl.h"

#include "activities/common/stores/StoreGoods.h"
#include "alliance/core/AllianceCommon.h"
#include "city/items/ShopSaleConfig.h"
#include "city/items/bag/BagItemMgr.h"
#include "config/general/GoodsTables.h"
#include "engine/reactive/MessageBroker.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "net/Command.h"
#include "ui/core/UIManager.h"

int32_t AllianceShopCtrl::AllianceHonorPoint() const { return Alliances::Mine().AllianceHonorPoint; }

// Built at the first call and kept. Goods without a price in honour are left out, and callers get
// a reference to the list itself, not a copy.
const std::vector<int32_t>& AllianceShopCtrl::AllianceGoodsList() {
    if (!mGoods.empty()) return mGoods;
    for (const GoodsConfigLine& row : GoodsConfig::DataList())
        if (row.Price_All > 0) mGoods.push_back(row.Id);
    // Goods with the same Alliance_Order stay in the order of the table.
    std::ranges::stable_sort(mGoods, {}, [](int32_t id) { return GoodsConfig::GetDataById(id)->Alliance_Order; });
    return mGoods;
}

// On success whenDone runs after OnBought, so the caller already finds the new honour. Errors go
// to StoreGoods::NotBought with the same callback.
void AllianceShopCtrl::SendAllianceShopUserBuyCommand(int32_t goodsId, int32_t count, Callback<bool> whenDone) {
    const std::string id = std::to_string(goodsId);
    const auto onReply = [=, this](const SFSObject& reply) {
        OnBought(reply, count);
        whenDone(true);
    };
    Command("al.shop.buy.usr")
        .PutUtfString("goodsId", id)  // the server wants a text
        .PutInt("num", count)
        .OnError(StoreGoods::NotBought(whenDone))
        .Waiting()
        .Send({this, onReply});
    AnalyticsHelper::Instance().TriggerEventAllianceHonorExchange({.Item_id = id, .Item_name = id});
}

void AllianceShopCtrl::OnBought(const SFSObject& reply, int32_t count) {
    // Taken before the item is looked up, so the honour is right even if the reply brings no
    // goods.
    reply.Take("point", Alliances::Mine().AllianceHonorPoint);
    const SFSObject goods = reply.GetSFSObject("goods");
    BagItemMgr& bag = Bag();
    const Ptr<ItemInfo> item = goods ? bag.EnsureGetItemById(goods.EnsureGetInt("itemId")) : nullptr;
    if (item) {
        bag.UpdateItemInfo(item->Id, goods);
        reply.Take("limit", item->SaleConfig()->AllianceShopCurLimit);
    }
    // Comes after honour, bag and limit are set, because listeners read them at once. It also runs
    // without an item; just the toast is left out then.
    NotifyAllianceShopBuy();
    MessageBroker::Publish(MsgAllianceUpdate());
    if (!item) return;
    const std::string bought = Format("{0} x {1}", item->Name(), count);
    UIManager::CreateToast(Lang::GetString(104918, bought), item->Icon());  // "You have bought {0}."
}

// All three numbers are stored before the observer fires, as the view reads them together.
void AllianceShopCtrl::RequestInfiniteAlHonorData() {
    const auto onReply = [this](const SFSObject& reply) {
        reply.Take("invite_ap", InfiniteAlHonorInvitePoint).Take("ap", InfiniteAlHonorTodayNumber);
        reply.Take("total_ap", InfiniteAlHonorTotalNumber);
        InfiniteAllianceHonorObserver.OnNext();
    };
    Command("invite.open.virus").Loading().Send({this, onReply});
}
