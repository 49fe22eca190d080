// Channels where the game server opens an order, and the channel's own code on the phone lets the player pay. For four
// of them the client reports the payment, and the game server settles the order. The others notify the game server
// themselves, and it pushes the purchase.

#include "app/KelSystemManager.h"
#include "engine/device/PhoneBridge.h"
#include "login/channels/ThirdChannelLogin.h"
#include "login/session/DeviceInfoSystem.h"
#include "net/Command.h"
#include "net/NetConfig.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IPurchaseHandler.h"
#include "progression/purchases/payment/PayWays.h"
#include "ui/core/UIManager.h"

namespace {

using enum EnumPayChannel;

std::string PlayerOfChannel() { return ThirdChannelLoginHelper::GetChannelLoginInfo().playerId; }
std::string PlayerOrDevice() {
    const std::string player = PlayerOfChannel();
    return player.empty() ? Systems().DeviceInfo()->DeviceID() : player;
}
std::string PlatformInfo() {
    const JsonValue& info = ThirdChannelLoginHelper::GetChannelLoginInfo().platformInfo;
    return info.Keys().empty() ? "" : info.Text();
}

// What the store reports of a payment, as the server wants it.
std::string SameText(const std::string& report) { return report; }
std::string FirstTradeNumber(const std::string& report) {
    const JsonValue entries = JsonValue::Parse(report);
    for (const JsonValue& entry : entries.Items())
        if (const std::string number = entry["out_trade_no"].ToText(); !number.empty()) return number;
    return "";
}
std::string VivoOrder(const std::string& report) { return JsonValue::Parse(report)["cpOrderId"].ToText(); }

struct OrderChannel {
    EnumPayChannel channel;
    const char *phoneClass = nullptr, *payMethod = nullptr;
    const char* orderCommand = nullptr;
    const char* accountKey = nullptr;  // what the order needs besides the pack
    std::string (*account)() = nullptr;
    const char* orderPrefix = "";  // the channel's code on the phone expects it right before the order

    // ---- to settle it ----
    const char* settleCommand = nullptr;
    std::string (*orderOf)(const std::string& report) = nullptr;
    const char* reportKey = nullptr;  // under which the report is sent
};
constexpr OrderChannel orderChannels[] = {
    {.channel = AliPay,
     .phoneClass = "com.petrel.pay.AliPayHelper",
     .payMethod = "DoAliPay",
     .orderCommand = "alipay.trade.req",
     .orderPrefix = "kel_pay_type=alipay",
     .settleCommand = "pay.alipay.settle",
     .orderOf = &FirstTradeNumber,
     .reportKey = "signData"},
    {.channel = WechatPay,
     .phoneClass = "com.petrel.pay.WechatPayHelper",
     .payMethod = "DoWechatPay",
     .orderCommand = "wx.pay.trade.req",
     .orderPrefix = "kel_pay_type=wechat",
     .settleCommand = "pay.wxpay.settle",
     .orderOf = &SameText,
     .reportKey = "extData"},
    {.channel = Vivo,
     .phoneClass = "com.petrel.pay.VivoPayHelper",
     .payMethod = "DoVivoPay",
     .orderCommand = "vivo.pay.trade.req",
     .settleCommand = "pay.vivo",
     .orderOf = &VivoOrder},
    {.channel = YYB,
     .phoneClass = "com.petrel.pay.YYBPayHelper",
     .payMethod = "DoYYBPay",
     .orderCommand = "midas.pay.trade.req",
     .accountKey = "platform_info",
     .account = &PlatformInfo,
     .settleCommand = "pay.midas.settle",
     .orderOf = &SameText,
     .reportKey = "order_id"},
    // The servers settle these orders without the client.
    {UC, "com.petrel.pay.UCPayHelper", "DoUCPay", "jy.pay.trade.req", "accountId", &PlayerOrDevice},
    {TT, "com.petrel.pay.TTPayHelper", "DoTTPay", "tt.pay.trade.req", "user_id", &PlayerOfChannel},
    {Oppo, "com.petrel.pay.OppoPayHelper", "DoOppoPay", "oppo.pay.trade.req"},
    {BaiDu, "com.petrel.pay.BaiDuPayHelper", "DoBaiDuPay", "baidu.pay.trade.req"},
    {XiaoMi, "com.petrel.pay.XiaoMiPayHelper", "DoXiaoMiPay", "mi.pay.trade.req"},
    {BiLi, "com.petrel.pay.BiLiPayHelper", "DoBiLiPay", "bili.pay.trade.req"},
    {QH360},  // no build has this channel, and it can't be paid
};

class OrderPay : public IStorePay {
public:
    explicit OrderPay(const OrderChannel& channel) : mChannel(channel) {}

    void Purchase(const PurchaseOrder& order) override {
        if (!mChannel.orderCommand) return;
        const std::string account = mChannel.account ? mChannel.account() : "";
        // The server takes TT's orders without the account.
        if (account.empty() && (mChannel.channel == UC || mChannel.channel == YYB)) return;
        mPackId = order.ExchangeItemId;
        Command request(mChannel.orderCommand);
        request.PutUtfString("item_id", order.ExchangeItemId);
        if (mChannel.accountKey) request.PutUtfString(mChannel.accountKey, account);
        request.Send({this, [this](const SFSObject& reply) {
                          if (reply.ContainsKey("order")) Pay(reply.EnsureGetUtfString("order"));
                      }});
    }

    void OnPurchaseSucessInStore(const std::string& report) override {
        if (!mChannel.settleCommand || report.empty()) return;
        const std::string orderId = mChannel.orderOf(report), account = mChannel.account ? mChannel.account() : "";
        if (orderId.empty() || (mChannel.accountKey && account.empty())) return;
        Command settle(mChannel.settleCommand);
        if (mChannel.reportKey) settle.PutUtfString(mChannel.reportKey, report);
        if (mChannel.accountKey) settle.PutUtfString(mChannel.accountKey, account);
        if (mChannel.channel == Vivo) {
            const JsonValue order = JsonValue::Parse(report);
            mOrderInfo = order["orderInfoStr"].ToText();
            settle.PutUtfString("orderId", order["vivoOrderId"].ToText()).PutUtfString("cpOrderId", orderId);
        }
        settle.Send({this, [this, orderId](const SFSObject& reply) { OnSettled(orderId, reply); }});
    }

    // WeChat Pay, beside it, reports the bare order.
    bool Recognizes(const std::string& report) const override {
        return mChannel.channel == AliPay && !FirstTradeNumber(report).empty();
    }

    void Consume2Store(const std::string&, int32_t status) override {
        if (mChannel.channel != Vivo || mOrderInfo.empty() ||
            EnumPurchaseStatus{status} == EnumPurchaseStatus::TryAgainLater)
            return;
        PhoneBridge::Call(mChannel.phoneClass, "SendCompleteOrderNotification", {std::exchange(mOrderInfo, "")});
    }

    void QueryLostOrder() override {
        const auto& secrets = NetConfig::Instance().Secrets;
        if (mChannel.channel == Vivo)
            PhoneBridge::Call(mChannel.phoneClass, "CheckOrderStatus", {secrets.VIVO_PAY_ID, secrets.VIVO_PAY_KEY});
    }

private:
    void Pay(const std::string& order) const {
        if (mChannel.channel == WechatPay &&
            !PhoneBridge::Call("com.petrel.sdk.WechatSdkLoader", "IsWXAppInstalled").ToBool())
            return UIManager::CreateToast("请先安装微信客户端");  // please install WeChat first
        PhoneBridge::Call(mChannel.phoneClass, mChannel.payMethod, {mChannel.orderPrefix + order});
    }

    void OnSettled(const std::string& orderId, SFSObject reply) {
        // Live servers may send this status, ours doesn't: it delivers nothing, and no "pay.reason" follows.
        constexpr int32_t withoutReason = 4;
        if (reply.EnsureGetUtfString("orderId") != orderId) return;
        if (!reply.ContainsKey("itemId")) reply.PutUtfString("itemId", mPackId);
        const int32_t status = reply.EnsureGetInt("status");
        Systems().IAP()->PurchaseHandler.HandlerPurchase(reply);
        Consume2Store(orderId, status);
        // Tells the server that the answer has come; its "log" is always empty. Of YYB's it hears in any case.
        if (status != withoutReason || mChannel.channel == YYB)
            Command("pay.reason").PutUtfString("orderId", orderId).PutSFSArray("log", {}).Send();
    }

    const OrderChannel& mChannel;
    std::string mPackId;     // of the last purchase
    std::string mOrderInfo;  // what that store wants back once the order is settled
};

}  // namespace

Ref<IStorePay> MakeOrderPay(EnumPayChannel channel) {
    for (const OrderChannel& each : orderChannels)
        if (each.channel == channel) return Make<OrderPay>(each);
    return nullptr;
}
