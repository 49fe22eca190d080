#pragma once
// The data of a purchase: the pack, a way to pay for it, the order, and the store's report.

#include <string>
#include <vector>

#include "engine/core/Callback.h"

class GoldExchangeItem;
class JsonValue;

enum class EnumPayChannel : int32_t {
    GooglePlay = 1,
    AppStore = 2,
    Amazon = 3,
    Samsung = 4,
    AliPay = 5,
    WechatPay = 6,
    Virturl_ToyPoints = 7,
    Virturl_Gold = 8,
    HuaWei = 9,
    Oppo = 10,
    Vivo = 11,
    UC = 12,
    YYB = 13,  // Tencent's store
    BaiDu = 14,
    XiaoMi = 15,
    TT = 16,
    BiLi = 17,
    GlobalHuaWei = 100,
    QH360 = 101
};

enum class EnumPurchaseStatus : int32_t { Unknow = -1, Sucess = 0, Failed = 1, RepeatOrder = 2, TryAgainLater = 3 };

enum class EnumPaymentCallbackType : int32_t {
    PaymentChooseConfirm = 0,  // a way to pay was chosen
    UseDiscountItem = 1        // a discount card was used on the pack instead: it has another price now
};

// What a button sells. It goes through all steps until he has paid.
struct PackPurchase {
    Ref<GoldExchangeItem> Item;
    Callback<EnumPaymentCallbackType> OnPayment = nullptr;  // hears of each answer
    int32_t Multiple = 0;                                   // an event gives the contents so many times; 0: once
};

// One way to pay for a pack, as the player chooses it.
struct PaymentInfo : Counted {
    static Ref<PaymentInfo> CreatePaymentWay(EnumPayChannel payType, const Ref<GoldExchangeItem>& item);

    EnumPayChannel PayWay{};
    std::string Icon, Desc, PriceInfo;
    Ref<GoldExchangeItem> ExchangeItem;
    bool IsEnough = true;  // he has the toy points
};

struct PurchaseOrder {
    PurchaseOrder(std::string productId, std::string exchangeItemId);
    explicit PurchaseOrder(const GoldExchangeItem& item);

    std::string ProductId, ExchangeItemId;
    int64_t PurhcaseTime;  // world milliseconds; nobody reads it
};

struct PurchaseResult {
    void SetProperty(const JsonValue& successInfo);  // from the store's message
    std::string ToString() const;                    // its ids: what is signed stays out of logs

    EnumPayChannel PayChannel{};
    std::string OrderId, PurchaseTime, ProductId, ExchangeItemId;
    std::string SignData, Signature;  // the receipt
    std::string DevelopPayload, ProductType, AmazonUserId, PurchaseId;
};

// A product's price in the local store.
struct PurchasePriceInfo {
    std::string ProductId, DisplayPrice, CurrencyCode;
    static std::vector<PurchasePriceInfo> ListOf(const JsonValue& products);  // as the phone tells it
};
