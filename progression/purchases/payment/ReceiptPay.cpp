// Stores that take the money themselves and hand back a signed receipt. The game server checks it, the purchase is
// delivered, and only then the store is told to consume the order: what fails in between comes again as a lost order.

#include "app/KelGame.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/platform/PlatformHelper.h"
#include "engine/device/PhoneBridge.h"
#include "engine/text/Parse.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IPurchaseHandler.h"
#include "progression/purchases/payment/PayWays.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace {

using enum EnumPayChannel;

constexpr const char* paymentObject = "com.petrel.notifylib.GameActivity.m_payment";

// What a store reports of a payment.
struct PaidReport {
    PurchaseResult result;
    // Kept beside the result because Huawei's receipt and Google's player id are read from keys
    // that PurchaseResult doesn't hold.
    JsonValue message;      // as the phone sent it
    // Filled for the stores that remember the item, but sent by the App Store's receipt alone.
    std::string lostOrder;  // how the pack was found, if the report doesn't name it
};

// ---- the receipts, as the game server wants them ----

void PutOrder(Command& receipt, const PaidReport& report) {
    receipt.PutUtfString("orderId", report.result.OrderId).PutUtfString("itemId", report.result.ExchangeItemId);
}

void PutGoogleReceipt(Command& receipt, const PaidReport& report) {
    PutOrder(receipt, report);
    receipt.PutUtfString("purchaseTime", report.result.PurchaseTime)
        .PutUtfString("productId", report.result.ProductId)
        .PutUtfString("signData", report.result.SignData)
        .PutUtfString("signature", report.result.Signature);
}

void PutAmazonReceipt(Command& receipt, const PaidReport& report) {
    PutOrder(receipt, report);
    receipt.PutUtfString("purchaseTime", report.result.PurchaseTime)
        .PutUtfString("productType", report.result.ProductType)
        .PutUtfString("sku", report.result.ProductId)
        .PutUtfString("amazonUserId", report.result.AmazonUserId);
}

void PutSamsungReceipt(Command& receipt, const PaidReport& report) {
    PutOrder(receipt, report);
    receipt.PutUtfString("purchaseId", report.result.PurchaseId);
}

// Sends neither order nor pack separately, unlike the others: what the server needs has to be in
// the signed data. It reads the phone's message itself, as the keys differ from SignData and
// Signature.
void PutHuaweiReceipt(Command& receipt, const PaidReport& report) {
    receipt.PutUtfString("signData", Replaced(report.message["inAppPurchaseData"].ToText(), "\\", ""));
    // Here just "\/" becomes "/", while the data above loses every backslash.
    receipt.PutUtfString("signature", Replaced(report.message["inAppPurchaseDataSignature"].ToText(), "\\/", "/"));
}

void PutAppleReceipt(Command& receipt, const PaidReport& report) {
    PutOrder(receipt, report);
    receipt.PutUtfString("productId", report.result.ProductId).PutUtfString("sSignedData", report.result.SignData);
    if (!report.lostOrder.empty()) receipt.PutUtfString("lostOrder", report.lostOrder);
}

// ---- the stores ----

struct ReceiptStore {
    EnumPayChannel channel;
    const char* receiptCommand;  // asks the game server to check a receipt
    // Fills in the fields that this store's command expects; SendReceipt does the rest in the same
    // way for all.
    void (*putReceipt)(Command& receipt, const PaidReport& report);
    const char* name = nullptr;  // in the alert that it isn't ready; null: "Google Play"
    bool remembersItem = false;  // its receipts don't say which pack was bought
    // Tells Google's two rows apart, as they share the channel.
    bool isOlderForm = false;

    // ---- the phone's class, and its methods; null: not called ----
    const char* phoneClass = paymentObject;
    const char *init = nullptr, *isReady = nullptr;
    const char *queryPrices = "queryPurchaseOrder", *queryLost = "DoQueryPurchaseOrder", *consume = "consumeCallback";
};
// A row names just what differs from the defaults above. Ways keep a reference to their row, so
// the table has to last as long as they do.
constexpr ReceiptStore receiptStores[] = {
    {.channel = GooglePlay,
     .receiptCommand = "pay",
     .putReceipt = &PutGoogleReceipt,
     .phoneClass = "com.petrel.sdk.PayGoogleV3",
     .isReady = "GetIapReady",
     .queryPrices = "QuerySkuDetails",
     .queryLost = "QueryLosterOrder",
     .consume = "ConsumeCallback"},
    // Google's older form: complete, but no channel chooses it.
    {.channel = GooglePlay,
     .receiptCommand = "pay",
     .putReceipt = &PutGoogleReceipt,
     .isOlderForm = true,
     .init = "doInit"},
    {.channel = Amazon,
     .receiptCommand = "pay.amazon",
     .putReceipt = &PutAmazonReceipt,
     .remembersItem = true,
     .init = "doInit"},
    {.channel = Samsung, .receiptCommand = "pay.samsung", .putReceipt = &PutSamsungReceipt, .init = "doInit"},
    {.channel = HuaWei,
     .receiptCommand = "pay.global.huawei",
     .putReceipt = &PutHuaweiReceipt,
     .name = "HuaWei",
     .isReady = "GetIsEnvReady"},
    {.channel = GlobalHuaWei, .receiptCommand = "pay.global.huawei", .putReceipt = &PutHuaweiReceipt},
    {.channel = AppStore,
     .receiptCommand = "pay.ios",
     .putReceipt = &PutAppleReceipt,
     .remembersItem = true,
     .phoneClass = nullptr},
};

// One purchase at a store, driven by a row of the table. Purchase notes the pack and opens the
// store, the phone's report comes back through OnPurchaseSucessInStore, SendReceipt has the server
// check it, and the reply is delivered and then consumed. Lost orders enter at the report, without
// a Purchase before them.
class ReceiptPay : public IStorePay {
public:
    explicit ReceiptPay(const ReceiptStore& store) : mStore(store) {}

    void InitStorePay() override { CallStore(mStore.init, {"Main"}); }

    void Purchase(const PurchaseOrder& order) override {
        // Nothing has been noted or sent yet, so the player can simply try again.
        if (!IsReady()) {
            const std::string name = mStore.name ? mStore.name : Lang::GetString(105270);  // "Google Play"
            UIManager::CreateConfirmAlert(Lang::GetString(101296, name));  // "{0} isn't ready for purchases..."
            return;
        }
        mPackId = order.ExchangeItemId;
        // Stored under the product's id, for a receipt that comes in a later run, when mPackId is
        // empty. A new purchase of the same product overwrites it. Flushed before the store opens,
        // as the game may not survive until the report.
        if (mStore.remembersItem) {
            UserDefaultSecured::SetStringForKey(order.ProductId, order.ExchangeItemId);
            UserDefaultSecured::Flush();
        }
        OpenStore(order);
    }

    void OnPurchaseSucessInStore(const std::string& json) override {
        PaidReport report{.message = JsonValue::Parse(json)};
        PurchaseResult& result = report.result;
        // Set first, so that SetProperty can replace it with the pack that the payload names.
        result.ExchangeItemId = mPackId;
        result.SetProperty(report.message);
        // Leaves before the receipt is sent, so nothing is consumed and the order remains in the
        // store for its owner.
        if (IsGoogleV3() && IsOfAnotherPlayer(report.message["Uuid"].ToText(), result)) return;
        // Neither this run nor the payload knows the pack, so it is looked up by the product, as
        // Purchase stored it.
        if (mStore.remembersItem && result.ExchangeItemId.empty()) {
            result.ExchangeItemId = UserDefaultSecured::GetStringForKey(result.ProductId);
            report.lostOrder = "productId = " + result.ProductId + " ExchangeItemId = " + result.ExchangeItemId;
        }
        // The listener hears that the store took the money; the server hasn't checked the receipt
        // yet.
        if (mListener) mListener->OnPurchaseSucess(result);
        SendReceipt(report);
        // SendReceipt has its own copy of the pack's id, so the next lost order doesn't inherit
        // this one.
        mPackId.clear();
    }

    void OnPurchaseFailedInStore(int32_t errorCode, const std::string& message) override {
        constexpr int32_t itemAlreadyOwned = 107;
        if (mListener) mListener->OnPurchaseFailed(errorCode, message);
        // An item that is still owned was paid for but not consumed, so asking for lost orders can
        // bring its delivery.
        if (mStore.isOlderForm && errorCode == itemAlreadyOwned) QueryLostOrder();
        // Without a purchase under way there is no pack to report. The exchange below empties the
        // id, so a second failure of the same purchase isn't reported again.
        if (mPackId.empty()) return;
        Command failed("pay.failed");
        failed.PutUtfString("itemId", std::exchange(mPackId, "")).PutInt("errorCode", errorCode);
        if (!message.empty()) failed.PutUtfString("errorMsg", message);
        failed.OnError([](const std::string&) {}).Send();  // only a report: its own failure isn't shown
    }

    void QueryInventory(std::span<const char* const> productIds) override {
        std::string all;
        // Joined with commas under the store's names: gold_1 and gold_20 become
        // "gold_1,hw_gold_20" at the global Huawei store.
        for (const char* id : productIds) all += (all.empty() ? "" : ",") + NameInStore(id);
        CallStore(mStore.queryPrices, {all});
    }

    void OnQueryedIapList(const std::string& json) override {
        if (json.empty()) return;
        std::vector<PurchasePriceInfo> prices = PurchasePriceInfo::ListOf(JsonValue::Parse(json));
        // Undoes NameInStore, as the game looks prices up by its own product ids.
        if (mStore.channel == GlobalHuaWei)
            for (PurchasePriceInfo& price : prices) price.ProductId = Replaced(price.ProductId, "hw_", "");
        if (mListener) mListener->OnQueryedIapList(prices);
    }

    void QueryLostOrder() override {
        if (mStore.channel == GooglePlay) Systems().Net()->SendClientDebugCommand(mStore.queryLost, "check lost order");
        CallStore(mStore.queryLost);
    }

    void Consume2Store(const std::string& orderId, int32_t status) override {
        // The other stores are told of this status, too: they offer the order again.
        if (mStore.channel == Amazon && EnumPurchaseStatus{status} == EnumPurchaseStatus::TryAgainLater) return;
        // Called for repeated orders, too: the server has delivered those before, and the store
        // has to stop offering them.
        CallStore(mStore.consume, {orderId, status});
    }

private:
    virtual void OpenStore(const PurchaseOrder& order) {
        BridgeArguments arguments{NameInStore(order.ProductId), order.ExchangeItemId};
        // Google's newer form takes the player's id along; IsOfAnotherPlayer later compares it
        // with the "Uuid" of the report.
        if (IsGoogleV3()) arguments.push_back(Uid());
        CallStore("Purchase", arguments);
    }

    bool IsGoogleV3() const { return mStore.channel == GooglePlay && !mStore.isOlderForm; }
    static std::string Uid() { return Me().Uid; }

    // Does nothing and returns an empty value if the store has no phone class or no such method,
    // so callers needn't check their row.
    JsonValue CallStore(const char* method, const BridgeArguments& arguments = {}) const {
        return mStore.phoneClass && method ? PhoneBridge::Call(mStore.phoneClass, method, arguments) : JsonValue();
    }

    bool IsReady() {
        // Only a yes is remembered: after a no, the next purchase asks again. A store without a
        // question for it counts as ready.
        if (!mIsReady)
            mIsReady = mStore.isOlderForm ? PlatformHelper::IsInitSucessIAP()
                                          : !mStore.isReady || CallStore(mStore.isReady).ToBool();
        return mIsReady;
    }

    // Two products bear other names in that store.
    std::string NameInStore(const std::string& productId) const {
        // Just these two get the prefix "hw_"; OnQueryedIapList removes it again.
        const bool isRenamed = mStore.channel == GlobalHuaWei && (productId == "gold_20" || productId == "gold_21");
        return isRenamed ? "hw_" + productId : productId;
    }

    // The purchase of another player on this phone waits in the store until he plays again.
    static bool IsOfAnotherPlayer(const std::string& uid, const PurchaseResult& result) {
        if (uid == "V2PayUser" || uid == Uid()) return false;  // "V2PayUser" matches every player
        Systems().Net()->SendClientDebugCommand(
            "GooglePayV3Impl", "can not send items to user beause the uuid is changed origionUuid:" + uid +
                                   " currentUuid:" + Uid() + "  " + result.ToString());
        return true;
    }

    void SendReceipt(const PaidReport& report) {
        // After a timeout Huawei's receipts aren't sent again: they come back as lost orders.
        const bool isHuawei = mStore.channel == HuaWei || mStore.channel == GlobalHuaWei;
        // The other stores' receipts are sent again after a timeout. The server may then see an
        // order twice, which it answers as a repeat.
        Command receipt(mStore.receiptCommand, isHuawei ? EnumTimeoutBehavior::None : EnumTimeoutBehavior::ReSend);
        mStore.putReceipt(receipt, report);
        if (mStore.channel != Samsung) receipt.Waiting();
        // Holds the pack's id by value: the report and mPackId are gone by the time the answer
        // comes.
        const auto onReply = [this, item = report.result.ExchangeItemId](SFSObject answer) {
            // HandlerPurchase finds the pack by this id, so it is filled in where the server
            // leaves it out.
            if (!answer.ContainsKey("itemId")) answer.PutUtfString("itemId", item);
            if (mStore.channel == Samsung)  // its orders go by that id
                answer.PutUtfString("orderId", answer.EnsureGetUtfString("purchaseId"));
            // Delivery comes before consuming: if the game stops in between, the store still has
            // the order and offers it again.
            Systems().IAP()->PurchaseHandler.HandlerPurchase(answer);
            Consume2Store(answer.EnsureGetUtfString("orderId"), answer.EnsureGetInt("status"));
        };
        // On an error the reply isn't handled, so the order stays unconsumed in the store.
        receipt.OnError(&ToastError).Send({this, onReply});
    }

    const ReceiptStore& mStore;
    std::string mPackId;  // of the purchase that is under way
    bool mIsReady = false;
};

// No channel has it, and nothing asks its store.
class AppStorePayImpl : public ReceiptPay {
    using ReceiptPay::ReceiptPay;

    // Asks nothing of the phone: it blocks the screen and prepares for the game's return from the
    // store. Both reports below lift the wait again before they do anything else.
    void OpenStore(const PurchaseOrder&) override {
        UIManager::ShowWaitInterface();
        KelGame::IgnoreNextResumeWithReloadSecondTime("iOSPayComplete");
    }
    void OnPurchaseSucessInStore(const std::string& json) override {
        UIManager::HideWaitInterface();
        ReceiptPay::OnPurchaseSucessInStore(json);
    }
    void OnPurchaseFailedInStore(int32_t errorCode, const std::string& message) override {
        UIManager::HideWaitInterface();
        ReceiptPay::OnPurchaseFailedInStore(errorCode, message);
        KelGame::IgnoreNextResumeWithReload("");
        KelGame::IgnoreNextResumeWithReloadSecondTime("");
    }
};

}  // namespace

Ref<IStorePay> MakeReceiptPay(EnumPayChannel channel, bool isOlderForm) {
    for (const ReceiptStore& store : receiptStores) {
        // Both must match, so the older form exists for Google alone; asking for it at another
        // store gives null.
        if (store.channel != channel || store.isOlderForm != isOlderForm) continue;
        if (channel == AppStore) return Make<AppStorePayImpl>(store);
        return Make<ReceiptPay>(store);
    }
    // No fault but an answer: MakePayWaysOfChannel takes it as the sign that the channel works
    // with orders.
    return nullptr;
}
