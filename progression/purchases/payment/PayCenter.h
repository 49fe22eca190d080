#pragma once
// The ways to pay: the store or service of this build's channel, toy points and gold.

#include <span>

#include "app/KelBaseSystem.h"
#include "engine/core/OrderedMap.h"
#include "progression/purchases/payment/PurchaseRecords.h"

class IAPSystem;
struct PayActionCommand;

class IPurchaseListener {
public:
    virtual void OnPurchaseFailed(int32_t errorCode, const std::string& message) = 0;
    virtual void OnPurchaseSucess(const PurchaseResult& result) = 0;
    virtual void OnQueryedIapList(const std::vector<PurchasePriceInfo>& products) = 0;

protected:
    ~IPurchaseListener() = default;
};

// The phone's store tells it how a purchase went.
class IStorePay : public Counted {
public:
    virtual void InitStorePay() {}
    virtual void Purchase(const PurchaseOrder& order) = 0;
    virtual void OnPurchaseFailedInStore(int32_t errorCode, const std::string& message) {}
    virtual void OnPurchaseSucessInStore(const std::string& json) {}
    virtual bool Recognizes(const std::string& json) const { return false; }  // a report that only it can settle
    virtual void QueryInventory(std::span<const char* const> productIds) {}
    virtual void QueryLostOrder() {}  // those that were paid and never consumed
    virtual void Consume2Store(const std::string& orderId, int32_t status) {}  // as the game server answered
    virtual void OnQueryedIapList(const std::string& json) {}
    void SetOnPurchaseListener(IPurchaseListener* listener) { mListener = listener; }

protected:
    IPurchaseListener* mListener = nullptr;  // lives as long as the way
};

class PayCenter : public KelSystemController<IAPSystem>, public IPurchaseListener {
public:
    explicit PayCenter(IAPSystem& system);

    Ref<IStorePay> StorePayment;  // none where the channel has no store

    void OnInitialize();
    std::vector<EnumPayChannel> GetPaymentWays(bool canPayPoints) const;  // which a player may choose
    void Purchase(const PaymentInfo& payment);
    void OnOrderSettled(const std::string& packId);  // delivered or refused, whether or not its reply has come
    // Also if it has left the catalogue since. Null: he hasn't ordered it since the game started.
    static Ref<GoldExchangeItem> OrderedPack(const std::string& packId);
    void QueryInventory();
    void QueryLostOrder();
    void AddTimerToQueryLostOrder(double seconds);
    void Consume(const std::string& orderId, int32_t status);
    void OnPurchaseSucessInStore(const std::string& json);  // goes to the way that it belongs to

    void OnPurchaseFailed(int32_t errorCode, const std::string& message) override { mIsPaying = false; }
    void OnPurchaseSucess(const PurchaseResult& result) override { mIsPaying = false; }
    void OnQueryedIapList(const std::vector<PurchasePriceInfo>& products) override;

private:
    OrderedMap<EnumPayChannel, Ref<IStorePay>> mPaymentWays;
    Ref<PayActionCommand> mLastOrder;
    bool mIsInitialized = false;
    bool mIsPaying = false;    // a purchase that the phone's store has begun
    int64_t mPayingSince = 0;  // local milliseconds
};
