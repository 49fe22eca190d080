#include "activities/payments/randomgift/RandomGiftActivity.h"

#include "activities/payments/randomgift/RandomGiftView.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "city/items/bag/BagItemMgr.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"

namespace RandomGifts {

ACTIVITY_MAKER(RandomGiftActivity, RandomGiftView)

namespace {

void TakePrice(const std::string& packId, const SFSObject& offer) {
    if (const Ref<GoldExchangeItem> pack = Systems().IAP()->DataProvider.GetGoldExchangeItem(packId))
        pack->SetDiscountInfo(offer.EnsureGetUtfString("new_product_id"), offer.EnsureGetUtfString("new_dollar"));
}

}  // namespace

void RandomGiftActivity::SendGetData() {
    Request("get.pachinko.info").Loading().Send({this, &RandomGiftActivity::OnPacks});
}

void RandomGiftActivity::OnPacks(const SFSObject& reply) {
    Systems().IAP()->DataProvider.HandleRandomGift(reply);
    PackIds.clear();
    for (const SFSObject& pack : reply.GetSFSArray("exchangeArr").Objects()) {
        PackIds.push_back(pack.EnsureGetUtfString("id"));
        // A pack keeps its drawn price even after a login, as the list contains it, too.
        if (pack.ContainsKey("new_product_id")) TakePrice(PackIds.back(), pack);
    }
    const std::string price = reply.EnsureGetUtfString("item");
    if (const std::vector<std::string_view> cost = Split(price, ':'); cost.size() > 1) {
        CostItemId = NumberOrZero(cost[0]);
        CostItemCount = NumberOrZero(cost[1]);
    }
    PacksChanged.OnNext();
}

// No waiting screen is needed: the turning wheels show that he waits, and he can't draw again until they stop.
void RandomGiftActivity::SendChangePrice(const std::string& packId) {
    if (!Drawing.Value().empty()) return;
    Drawing.SetValue(packId);
    const auto onDrawn = [this, packId](const SFSObject& reply) { OnDrawn(packId, reply); };
    Request("random.exchange.price")
        .PutUtfString("exchange_id", packId)
        .PutUtfString("uuid", Bag().GetItemUUID(CostItemId))
        .Finally({this, &RandomGiftActivity::OnDrawRequestOver})
        .Send({this, onDrawn});
}

void RandomGiftActivity::OnDrawn(const std::string& packId, const SFSObject& reply) {
    constexpr double secondsOfSpinning = 2;
    Bag().ConsumeManyItem(CostItemId, CostItemCount);  // the reply lacks the new count
    TakePrice(packId, reply);
    mSettling = Timer::After(secondsOfSpinning, {this, &RandomGiftActivity::EndDraw});
}

void RandomGiftActivity::OnDrawRequestOver() {
    if (mSettling.IsDisposed()) EndDraw();  // it was refused, or got no answer
}

void RandomGiftActivity::EndDraw() {
    mSettling.Dispose();
    Drawing.SetValueAndForceNotify("");  // shows the price, also if the wheels have stopped before a late answer
}

// ---- the framework's hooks ----

std::string RandomGiftActivity::GetTipStr() { return Lang::GetString("random_gift_view_rule"); }

void RandomGiftActivity::HandlePurchase(GoldExchangeItem&, const SFSObject&) {
    if (Page()) SendGetData();
}

}  // namespace RandomGifts
