/*
 * Builds the table of payment ways, offers those a player may choose, and turns the chosen one
 * into a "pay.action" request to the game server. The channel's first way also becomes
 * StorePayment, which receives the inventory and lost-order queries and the consumption of orders.
 * Purchase keeps the pack in orderedPacks and the request in mLastOrder; OnOrderSettled later
 * matches the pack's id against that request to end its wait.
 */
#include "progression/purchases/payment/PayCenter.h"

#include "app/KelSystemManager.h"
#include "app/platform/PublishHelper.h"
#include "engine/core/Slot.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/ConfigIAPList.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/PayWays.h"
#include "ui/alerts/ToastOf.h"

using enum EnumPayChannel;

struct PayActionCommand : SFSCommand {
    explicit PayActionCommand(std::string packId) : SFSCommand("pay.action"), PackId(std::move(packId)) {}
    void OnConstructBody(SFSObject& body) override {
        body.PutUtfString("exchangeId", PackId);
        body.PutUtfString("pf", PublishHelper::ChannelId());
    }
    // Kept after the body is built, because OnOrderSettled compares it with the id of the settled
    // pack.
    const std::string PackId;
};

namespace {

// Keyed by pack id and not cleared when an order settles, so OrderedPack still finds the pack for
// a late delivery.
Slot<OrderedMap<std::string, Ref<GoldExchangeItem>>> orderedPacks;  // they outlast a relogin

}  // namespace

PayCenter::PayCenter(IAPSystem& system) : KelSystemController(system) {
    for (const PayWay& each : MakePayWaysOfChannel()) {
        // The order of the channel's ways matters: only the first gets the listener here, and the
        // others are reached through mPaymentWays.
        if (!StorePayment) {
            StorePayment = each.Way;
            StorePayment->SetOnPurchaseListener(this);
        }
        mPaymentWays.Set(each.Channel, each.Way);
    }
    // Added after the loop so that neither can become StorePayment. It stays null on a channel
    // without a store, hence the null checks below.
    mPaymentWays.Set(Virturl_ToyPoints, MakeGamePointsPay());
    mPaymentWays.Set(Virturl_Gold, MakeGoldPay());
}

void PayCenter::OnInitialize() {
    constexpr double secondsUntilLostOrders = 10;
    // A repeated call must not initialize the ways again or start a second timer.
    if (mIsInitialized) return;
    for (const auto& [channel, way] : mPaymentWays) way->InitStorePay();
    mIsInitialized = true;
    QueryInventory();
    AddTimerToQueryLostOrder(secondsUntilLostOrders);
}

void PayCenter::QueryInventory() {
    if (StorePayment) StorePayment->QueryInventory(ConfigIAPList::AllList());
}

void PayCenter::QueryLostOrder() {
    if (StorePayment) StorePayment->QueryLostOrder();
}

void PayCenter::AddTimerToQueryLostOrder(double seconds) {
    Timer::After(seconds, {this, &PayCenter::QueryLostOrder}).AddTo(Disposables());
}

void PayCenter::Consume(const std::string& orderId, int32_t status) {
    if (StorePayment) StorePayment->Consume2Store(orderId, status);
}

// The phone doesn't say which way was paid.
void PayCenter::OnPurchaseSucessInStore(const std::string& json) {
    // A report that no way recognizes falls back to StorePayment.
    Ref<IStorePay> payer = StorePayment;
    for (const auto& [channel, way] : mPaymentWays)
        if (way->Recognizes(json)) payer = way;
    if (payer) payer->OnPurchaseSucessInStore(json);
}

void PayCenter::OnQueryedIapList(const std::vector<PurchasePriceInfo>& products) {
    mParentSystem.DataProvider.UpdateIapItemLocalPrice(products);
}

namespace {

// False for toy points because GetPaymentWays adds them itself, depending on the balance.
bool TakesMoneyHere(EnumPayChannel channel) {
    switch (channel) {
        case Virturl_ToyPoints:
        case Virturl_Gold: return false;
        case AliPay:
        case WechatPay: return PublishHelper::IsKEL_CN() || PublishHelper::IsKEL_Android_CN();
        default: return true;
    }
}

}  // namespace

// Toy points come first, and gold is never among them.
std::vector<EnumPayChannel> PayCenter::GetPaymentWays(bool canPayPoints) const {
    std::vector<EnumPayChannel> ways;
    // Any balance but 0 counts, even one below the price. With 3 points and one store the list is
    // toy points, then the store; with 0 it is the store alone.
    if (canPayPoints && Me().ToyPoints.Value() != 0) ways.push_back(Virturl_ToyPoints);
    for (const auto& [channel, way] : mPaymentWays)
        if (TakesMoneyHere(channel)) ways.push_back(channel);
    return ways;
}

// The game server settles the order and pushes the pack. Never open the phone's store here, too (IStorePay::Purchase):
// it would sell the pack a second time. With the big stores a second tap is ignored.
void PayCenter::Purchase(const PaymentInfo& payment) {
    constexpr int64_t secondTapMs = 5000;
    if (payment.PayWay == GooglePlay || payment.PayWay == AppStore) {
        const int64_t now = TimeHelper::GetLocalTimestampInMilliSec();
        // After a purchase at 10000 ms, a tap at 14999 is dropped and one at 15000 goes through.
        // The listener's success or failure call lifts the block sooner; the time limit lifts it
        // if neither comes.
        if (mIsPaying && now < mPayingSince + secondTapMs) return;
        mPayingSince = now;
        mIsPaying = true;
    }
    orderedPacks->Set(payment.ExchangeItem->Id, payment.ExchangeItem);
    mLastOrder = Make<PayActionCommand>(payment.ExchangeItem->Id);
    // These ways have no store that asks first. The waiting screen keeps him from paying twice.
    mLastOrder->ShowWaitingInterface = payment.PayWay == Virturl_ToyPoints || payment.PayWay == Virturl_Gold;
    mLastOrder->Send();
    ToastOf(101223);  // "Your order has been placed."
}

Ref<GoldExchangeItem> PayCenter::OrderedPack(const std::string& packId) { return orderedPacks->Get(packId); }

void PayCenter::OnOrderSettled(const std::string& packId) {
    // Only the latest request is matched, so settling an earlier, different pack leaves its wait
    // alone. The exchange empties mLastOrder, and a repeated settlement does nothing.
    if (mLastOrder && mLastOrder->PackId == packId)
        Systems().Net()->SFS().StopWaitingFor(std::exchange(mLastOrder, nullptr));
}
