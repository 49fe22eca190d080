// Packs that are paid with the game's own currencies, and a way for developers. They need no store. At present no
// purchase comes here: PayCenter::Purchase leaves all of them to the game server.

#include "app/KelSystemManager.h"
#include "engine/data/JsonValue.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/Command.h"
#include "net/NetConfig.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IPurchaseHandler.h"
#include "progression/purchases/payment/PayWays.h"
#include "ui/alerts/ToastOf.h"

namespace {

// The reply needn't name the pack.
void PayFor(const PurchaseOrder& order, Command& payment) {
    payment.OnError(&ToastError).Send([item = order.ExchangeItemId](SFSObject reply) {
        if (!reply.ContainsKey("itemId")) reply.PutUtfString("itemId", item);
        Systems().IAP()->PurchaseHandler.HandlerPurchase(reply, /*logEvent=*/false);
    });
}

class GoldPayImpl : public IStorePay {
    void Purchase(const PurchaseOrder& order) override {
        Command payment("exchange.pay.with.gold", EnumTimeoutBehavior::ReSend);
        payment.PutUtfString("id", order.ExchangeItemId);
        PayFor(order, payment);  // without a waiting screen, unlike toy points
    }
};

class GamePointsPayImpl : public IStorePay {
    void Purchase(const PurchaseOrder& order) override {
        Command payment("christmas.2018.pay.with.points", EnumTimeoutBehavior::ReSend);
        payment.PutUtfString("product_id", order.ExchangeItemId);  // the server expects the pack's id under this key
        payment.Waiting();
        PayFor(order, payment);
    }
};

// A receipt as Google's store writes it, with nothing paid.
class DevTestPayImpl : public IStorePay {
    void Purchase(const PurchaseOrder& order) override {
        constexpr int64_t purchaseTime = 1'488'080'566'371;  // our game server ignores it
        const auto& secrets = NetConfig::Instance().Secrets;
        const std::string orderId = Format("TestIap.{0}", TimeHelper::GetLocalTimestampInMilliSec());
        JsonValue receipt;
        receipt.Set("orderId", orderId)
            .Set("packageName", "com.qor.kel")
            .Set("productId", order.ProductId)
            .Set("purchaseTime", purchaseTime)
            .Set("purchaseState", 0)
            .Set("developerPayload", secrets.TEST_RECEIPT_PREFIX + "_qv_kel_gp|" + order.ExchangeItemId)
            .Set("purchaseToken", secrets.TEST_RECEIPT_TOKEN);
        Command payment("pay", EnumTimeoutBehavior::ReSend);
        payment.PutUtfString("orderId", orderId)
            .PutUtfString("productId", order.ProductId)
            .PutUtfString("purchaseTime", std::to_string(purchaseTime))
            .PutUtfString("signData", receipt.Text())
            .PutUtfString("signature", secrets.TEST_RECEIPT_SIGNATURE)
            .PutUtfString("itemId", order.ExchangeItemId);
        PayFor(order, payment);
    }
};

}  // namespace

Ref<IStorePay> MakeGoldPay() { return Make<GoldPayImpl>(); }
Ref<IStorePay> MakeGamePointsPay() { return Make<GamePointsPayImpl>(); }
Ref<IStorePay> MakeDevTestPay() { return Make<DevTestPayImpl>(); }
