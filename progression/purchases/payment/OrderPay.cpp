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
    bool isAccountOptional = false;  // orders without it are taken, too
    const char* orderPrefix = "";    // the channel's code on the phone expects it right before the order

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
    {TT, "com.petrel.pay.TTPayHelper", "DoTTPay", "tt.pay.trade.req", "user_id", &PlayerOfChannel,
     /*isAccountOptional=*/true},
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
        const std::string account = Account();
        if (mChannel.accountKey && !mChannel.isAccountOptional && account.empty()) return;
        mPackId = order.ExchangeItemId;
        Command request(mChannel.orderCommand);
        request.PutUtfString("item_id", order.ExchangeItemId);
        if (mChannel.accountKey) request.PutUtfString(mChannel.accountKey, account);
        const auto onReply = [this](const SFSObject& reply) {
            if (reply.ContainsKey("order")) Pay(reply.EnsureGetUtfString("order"));
        };
        request.LeadsOn().Send({this, onReply});
    }

    void OnPurchaseSucessInStore(const std::string& report) override {
        if (!mChannel.settleCommand || report.empty()) return;
        const std::string orderId = mChannel.orderOf(report), account = Account();
        if (orderId.empty() || (mChannel.accountKey && account.empty())) return;
        Command settle(mChannel.settleCommand);
        if (mChannel.reportKey) settle.PutUtfString(mChannel.reportKey, report);
        if (mChannel.accountKey) settle.PutUtfString(mChannel.accountKey, account);
        AddOrder(settle, report);
        settle.Send({this, [this, orderId](const SFSObject& reply) { OnSettled(orderId, reply); }});
    }

protected:
    virtual void Pay(const std::string& order) const {
        PhoneBridge::Call(mChannel.phoneClass, mChannel.payMethod, {mChannel.orderPrefix + order});
    }
    // What the settlement needs besides the report and the account.
    virtual void AddOrder(Command&, const std::string& /*report*/) {}

    const OrderChannel& mChannel;

private:
    std::string Account() const { return mChannel.account ? mChannel.account() : ""; }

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

    std::string mPackId;  // of the last purchase
};

class AliPayImpl : public OrderPay {
    using OrderPay::OrderPay;

    // WeChat Pay, beside it, reports the bare order.
    bool Recognizes(const std::string& report) const override { return !FirstTradeNumber(report).empty(); }
};

class WechatPayImpl : public OrderPay {
    using OrderPay::OrderPay;

    void Pay(const std::string& order) const override {
        if (PhoneBridge::Call("com.petrel.sdk.WechatSdkLoader", "IsWXAppInstalled").ToBool())
            OrderPay::Pay(order);
        else
            UIManager::CreateToast("请先安装微信客户端");  // please install WeChat first
    }
};

class VivoPayImpl : public OrderPay {
    using OrderPay::OrderPay;

    void AddOrder(Command& settle, const std::string& report) override {
        const JsonValue order = JsonValue::Parse(report);
        mOrderInfo = order["orderInfoStr"].ToText();
        settle.PutUtfString("orderId", order["vivoOrderId"].ToText()).PutUtfString("cpOrderId", VivoOrder(report));
    }

    void Consume2Store(const std::string&, int32_t status) override {
        if (mOrderInfo.empty() || EnumPurchaseStatus{status} == EnumPurchaseStatus::TryAgainLater) return;
        PhoneBridge::Call(mChannel.phoneClass, "SendCompleteOrderNotification", {std::exchange(mOrderInfo, "")});
    }

    void QueryLostOrder() override {
        const auto& secrets = NetConfig::Instance().Secrets;
        PhoneBridge::Call(mChannel.phoneClass, "CheckOrderStatus", {secrets.VIVO_PAY_ID, secrets.VIVO_PAY_KEY});
    }

    std::string mOrderInfo;  // what the store wants back once the order is settled
};

}  // namespace

Ref<IStorePay> MakeOrderPay(EnumPayChannel channel) {
    const auto row = std::ranges::find(orderChannels, channel, &OrderChannel::channel);
    if (row == std::end(orderChannels)) return nullptr;
    switch (channel) {
        case AliPay: return Make<AliPayImpl>(*row);
        case WechatPay: return Make<WechatPayImpl>(*row);
        case Vivo: return Make<VivoPayImpl>(*row);
        default: return Make<OrderPay>(*row);
    }
}
