/*
 * Plays purchases through with a scripted phone and a development server. Script answers for a
 * phone class and logs what it was asked, TellPaid reports a payment as the phone would, and the
 * tests then compare the player's gold, goods or mails and the log. A test of a single store first
 * puts its way into Center().StorePayment, so that the phone's reports reach it.
 */
#include "activities/payments/christmas2020privilege/Christmas2020PrivilegeSpec.h"
#include "app/platform/PublishHelper.h"
#include "devserver/PlayTest.h"
#include "devserver/features/activities/ActivityHandlers.h"
#include "devserver/features/progression/ShopHandlers.h"
#include "engine/device/PhoneBridge.h"
#include "login/channels/ThirdChannelLogin.h"
#include "net/Command.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/PayWays.h"

namespace {

using enum EnumPayChannel;

class PayWaysTest : public PlayTest {
protected:
    static PayCenter& Center() { return Systems().IAP()->PayCenter; }

    // The phone's code: what it was asked, a line each.
    void Script(const std::string& phoneClass, std::initializer_list<const char*> methods,
                std::function<void(const std::string&)> then = nullptr) {
        // The answer keeps the pointer to the method's name, not a copy, so the text must live as
        // long as the phone may still be asked.
        for (const char* method : methods)
            PhoneBridge::Answer(phoneClass, method, [=, this](const BridgeArguments& arguments) {
                mAsked += method;
                // Texts are logged bare, other kinds in their JSON form: the order "trial" and the
                // status 0 become " trial 0".
                for (const JsonValue& each : arguments)
                    mAsked += " " + (each.GetKind() == JsonValue::Kind::Text ? each.ToText() : each.Text());
                mAsked += "\n";
                // Hands over the first argument alone; the tests of orders get the text for the
                // payment app this way.
                if (then && !arguments.empty()) then(arguments[0].ToText());
                // True also answers the questions whether a store is ready, without which Purchase
                // would stop at an alert.
                return JsonValue(true);
            });
    }
    // Empties the log as well, so each comparison sees just the calls since the one before.
    std::string Asked() { return std::exchange(mAsked, ""); }

    // One report that suits all receipt stores: each reads its own keys and ignores the rest.
    // Huawei's receipt is taken from inAppPurchaseData, the others use the separate fields. The
    // pack stands behind the "|" of DevelopPayload, and "V2PayUser" passes Google's check for the
    // player.
    static void TellPaid(const std::string& orderId, const std::string& pack = "gold_pack_2") {
        const std::string receipt = JsonValue().Set("orderId", orderId).Set("developerPayload", pack).Text();
        JsonValue paid;
        paid.Set("OrderId", orderId).Set("PurchaseId", orderId).Set("ProductId", "gold_1").Set("Uuid", "V2PayUser");
        paid.Set("DevelopPayload", "x|" + pack).Set("inAppPurchaseData", receipt);
        PhoneBridge::Tell("CallPaySuccess", paid.Text());
        Run(1);
        // The windows that show what was received would otherwise pile up from one payment to the
        // next.
        CloseWindows();
    }

    std::string mAsked;
};

// Each order is reported three times: the server refuses it, then delivers it, then recognizes it
// as a repeat.
TEST_F(PayWaysTest, ReceiptsAreDeliveredThenConsumed) {
    constexpr const char *object = "com.petrel.notifylib.GameActivity.m_payment",
                         *google = "com.petrel.sdk.PayGoogleV3";
    Run(11);  // the login's question for lost orders
    Script(google, {"GetIapReady", "Purchase", "QueryLosterOrder", "ConsumeCallback"});
    Script(object, {"GetIsEnvReady", "Purchase", "DoQueryPurchaseOrder", "consumeCallback"});
    // The calls expected of each store. Google's purchase also carries the player's id, the two
    // stores with a readiness question are asked that first, and the App Store has no phone class,
    // so nothing is logged for it.
    const struct {
        EnumPayChannel channel;
        const char* command;
        std::string purchase, consume;
    } stores[] = {
        {GooglePlay, "pay", "GetIapReady\nPurchase gold_1 gold_pack_2 " + Me().Uid + "\n", "ConsumeCallback"},
        {Amazon, "pay.amazon", "Purchase gold_1 gold_pack_2\n", "consumeCallback"},
        {Samsung, "pay.samsung", "Purchase gold_1 gold_pack_2\n", "consumeCallback"},
        {HuaWei, "pay.global.huawei", "GetIsEnvReady\nPurchase gold_1 gold_pack_2\n", "consumeCallback"},
        {GlobalHuaWei, "pay.global.huawei", "Purchase gold_1 gold_pack_2\n", "consumeCallback"},
        {AppStore, "pay.ios", "", ""},
    };
    for (const auto& store : stores) {
        SCOPED_TRACE(store.command);
        // Named after the channel, so that no store's order is a repeat of another's: both Huawei
        // stores send the same command, but with "order-9" and "order-100".
        const std::string order = Format("order-{0}", static_cast<int32_t>(store.channel));
        // Amazon, for example, expects "consumeCallback order-3", to which the checks below add
        // the status.
        const std::string consumed = *store.consume.c_str() ? store.consume + " " + order : "";
        const int64_t gold = Gold();
        Center().StorePayment = MakeReceiptPay(store.channel);
        Center().StorePayment->Purchase(PurchaseOrder("gold_1", "gold_pack_2"));
        EXPECT_EQ(Asked(), store.purchase);

        // An error skips the reply handler, so nothing is delivered and the store isn't told to
        // consume. The next report of the same order goes through.
        Server->Answer(store.command, {.errorCode = "E100042"});
        TellPaid(order);
        EXPECT_EQ(Asked(), "");  // it stays in the store
        EXPECT_EQ(Gold(), gold);
        TellPaid(order);
        // 0 is EnumPurchaseStatus::Sucess.
        EXPECT_EQ(Asked(), consumed.empty() ? "" : consumed + " 0\n");
        EXPECT_EQ(Gold(), gold + 500);
        TellPaid(order);  // the store didn't hear that
        // 2 is RepeatOrder: it brings no more gold, but the store is told to consume the order
        // again, or it would go on offering it.
        EXPECT_EQ(Asked(), consumed.empty() ? "" : consumed + " 2\n");
        EXPECT_EQ(Gold(), gold + 500);
    }
}

// The event sells what the player ordered, here three of an item, so the order has to outlast the
// event.
TEST_F(PayWaysTest, WhatAnEventHasSoldIsDeliveredAfterItsEnd) {
    constexpr int32_t event = 57135, item = 200201;
    Script("com.petrel.notifylib.GameActivity.m_payment", {"consumeCallback"});
    // Once he is still in the game when the event ends, and once he has logged in again without
    // it, so that the client no longer has the event.
    for (const bool comesBackLater : {false, true}) {
        Server->Activities = {event};
        Relogin();
        // Written straight into what the server keeps for this event, as if he had put the order
        // together himself.
        Player().Kept["activities"][std::to_string(event)]["ordered"] =
            DevValue::List({{{"id", "1"}, {"item_id", item}, {"count", 3}}});
        const int64_t before = Player().Count(EnumRewardType::R_GOODS, item);
        // Ends the event on the server before the receipt arrives.
        Player()["activity"].Get("id", event)["endTime"] = Player().Now();
        Server->Activities.clear();
        if (comesBackLater) Relogin();
        Center().StorePayment = MakeReceiptPay(Amazon);
        TellPaid(Format("late-{0}", comesBackLater), "camel_1");
        EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, item), before + 3);
    }
}

// Both packs open something that is claimed within the event. Once that is over, each payment has
// to bring exactly one mail instead.
TEST_F(PayWaysTest, WhatAnEventWouldHaveLetHimClaimComesByMailAfterItsEnd) {
    constexpr int32_t cards = 57107, calendar = 57163;
    Script("com.petrel.notifylib.GameActivity.m_payment", {"consumeCallback"});
    Server->Activities = {cards, calendar};
    Relogin();
    Center().StorePayment = MakeReceiptPay(Amazon);
    // Counts by the contents, so that other mails of the login or the purchase don't matter.
    const auto mails = [this] {
        return std::ranges::count_if(Player().Kept["mails"],
                                     [](const DevValue& mail) { return mail["contents"].Text() == "event_left_mail"; });
    };
    for (const auto& [event, pack] : {std::pair(cards, "poker_deck"), {calendar, "christmas_investment"}}) {
        const auto before = mails();
        Player()["activity"].Get("id", event)["endTime"] = Player().Now();
        TellPaid(Format("late {0}", pack), pack);
        EXPECT_EQ(mails(), before + 1) << pack;
    }
}

// Three ways in which a pack can be gone before its receipt comes: bought already, a trial paid
// for twice, and a pack whose ordered contents were never chosen.
TEST_F(PayWaysTest, WhatIsSoldOutWhenItsReceiptComesIsDeliveredOrPaidBack) {
    constexpr int32_t camels = 57135, trials = 57218;
    Server->Activities = {camels, trials};
    Relogin();
    Script("com.petrel.notifylib.GameActivity.m_payment", {"consumeCallback"});
    Center().StorePayment = MakeReceiptPay(Amazon);
    GivePack(Player(), "pack_growth");
    // Without this the test would prove nothing: the pack must have left the server's list before
    // it is paid for again.
    ASSERT_FALSE(Player()["exchange"].Find("id", "pack_growth"));
    const int64_t gold = Player().Gold(), points = Me().ToyPoints.Value();
    TellPaid("growth", "pack_growth");
    EXPECT_EQ(Gold(), gold + 800);
    // Two different order ids, so the second isn't taken for a repeat. Each brings 90 gold, which
    // makes gold + 800 + 180 in the end.
    for (const char* order : {"trial", "same trial"}) TellPaid(order, "trial_hero_1");
    EXPECT_EQ(Gold(), gold + 800 + 2 * 90);
    TellPaid("camel", "camel_1");  // it contains what he ordered, and nothing is left of that
    EXPECT_EQ(Me().ToyPoints.Value(), points + 500);
    // Status 0 for all four: a payment that is made good counts as delivered, and the store may
    // forget it.
    EXPECT_EQ(Asked(),
              "consumeCallback growth 0\nconsumeCallback trial 0\nconsumeCallback same trial 0\n"
              "consumeCallback camel 0\n");
}

// Three packs are paid for three times each, under different order ids. Gifts add up with each
// payment, while a privilege or a purchase limit must not grow beyond its bounds.
TEST_F(PayWaysTest, WhatIsPaidTwiceBringsItsGiftTwiceAndItsEffectsOnce) {
    constexpr int32_t dailyGifts = 57093, returnGifts = 57210, privilege = 57229, speedUp = 200201, hero = 2002;
    Server->Activities = {dailyGifts, returnGifts, privilege};
    Relogin();
    Script("com.petrel.notifylib.GameActivity.m_payment", {"consumeCallback", "DoQueryPurchaseOrder"});
    Center().StorePayment = MakeReceiptPay(Amazon);
    const int64_t before = Player().Count(EnumRewardType::R_GOODS, speedUp);
    for (const char* pack : {"daily_gift_1", "winter_privilege", "92101"})
        for (int32_t order = 1; order <= 3; ++order) TellPaid(Format("{0} {1}", pack, order), pack);
    // The daily reward has to be claimed separately; the count below is taken after it.
    Command("get.daily.pack.reward").PutUtfString("id", "1").Send();
    Run(1);
    // Three times five, so 15 more speed-ups than before.
    EXPECT_EQ(Player().Count(EnumRewardType::R_GOODS, speedUp), before + 3 * (3 + 2));
    // Still 20 after three payments for the privilege: its effect doesn't add up.
    EXPECT_EQ(Christmas2020PrivilegeSpec::CalculateSkillExtraValue(hero), 20);
    // Three payments, but the counter stops at the limit of 2.
    EXPECT_EQ(KeptOfActivity(Player(), returnGifts)["list"].Get("e_id", "92101")["al_buy"].Int(), 2) << "of 2";
}

// For each channel the purchase must end in one call to its payment app. Where the app reports
// back, the report must also bring the gold.
TEST_F(PayWaysTest, OrdersAreOpenedPaidAndSettled) {
    ThirdChannelLoginHelper::GetChannelLoginInfo().platformInfo.Set("openid", "7");
    const auto same = [](const std::string& order) { return order; };
    const struct {
        EnumPayChannel channel;
        std::string name;                                         // of its class and method
        std::function<std::string(const std::string&)> reportOf;  // none: the game server hears of it by itself
    } channels[] = {
        {AliPay, "Ali",
         [](const std::string& order) {
             // Cuts off the leading payment type, 19 characters, and wraps the rest as the app
             // does: "kel_pay_type=alipay123" would give the number "123".
             return R"({"r": {"out_trade_no": ")" + order.substr(strlen("kel_pay_type=alipay")) + R"("}})";
         }},
        {WechatPay, "Wechat", [](const std::string& order) { return order.substr(strlen("kel_pay_type=wechat")); }},
        {Vivo, "Vivo",
         [](const std::string& order) { return R"({"cpOrderId": ")" + order + R"(", "orderInfoStr": "info"})"; }},
        {YYB, "YYB", same},
        {Oppo, "Oppo"},
        {UC, "UC"},
        {BaiDu, "BaiDu"},
        {XiaoMi, "XiaoMi"},
        {TT, "TT"},
        {BiLi, "BiLi"},
    };
    PhoneBridge::Answer("com.petrel.sdk.WechatSdkLoader", "IsWXAppInstalled", [](const auto&) { return true; });
    // The names of the class and method are built from the channel's name: "Ali" gives
    // AliPayHelper and DoAliPay.
    for (const auto& channel : channels) {
        SCOPED_TRACE(channel.name);
        const int64_t gold = Gold();
        const std::string phoneClass = "com.petrel.pay." + channel.name + "PayHelper",
                          pay = "Do" + channel.name + "Pay";
        std::string order;
        // The answer refers to this round's order. That holds because each round has a phone class
        // of its own, which isn't asked later.
        Script(phoneClass, {pay.c_str()}, [&](const std::string& text) { order = text; });
        Script(phoneClass, {"SendCompleteOrderNotification"});
        Center().StorePayment = MakeOrderPay(channel.channel);
        Center().StorePayment->Purchase(PurchaseOrder("gold_1", "gold_pack_2"));
        Run(1);
        EXPECT_EQ(Asked(), pay + " " + order + "\n");
        // An empty order would make the comparison above pass without a real order text.
        ASSERT_FALSE(order.empty());
        // For these channels the test ends with the opened order, as the client has no report to
        // settle.
        if (!channel.reportOf) continue;
        PhoneBridge::Tell("CallPaySuccess", channel.reportOf(order));
        Run(1);
        EXPECT_EQ(Gold(), gold + 500);
        // Vivo's app wants to hear that the order is complete, and gets back the orderInfoStr of
        // its own report.
        EXPECT_EQ(Asked(), channel.channel == Vivo ? "SendCompleteOrderNotification info\n" : "");
        CloseWindows();
    }
}

// The phone doesn't say which of the two was paid.
TEST_F(PayWaysTest, AliPayAndWeChatPayAreSettledSideBySide) {
    PublishHelper::SetChannelId(PublishChannelConstant::PUBLISH_KEL_CN);
    Relogin();
    PhoneBridge::Answer("com.petrel.sdk.WechatSdkLoader", "IsWXAppInstalled", [](const auto&) { return true; });
    std::string order;
    // The way made here isn't put into the center, so the reports have to be settled by the ways
    // that the login set up.
    const auto pay = [&](EnumPayChannel channel, const std::string& phoneClass, const char* method, size_t prefix) {
        Script(phoneClass, {method}, [&, prefix](const std::string& text) { order = text.substr(prefix); });
        const Ref<IStorePay> way = MakeOrderPay(channel);
        way->Purchase(PurchaseOrder("gold_1", "gold_pack_2"));
        Run(1);
    };
    const int64_t gold = Gold();
    pay(AliPay, "com.petrel.pay.AliPayHelper", "DoAliPay", strlen("kel_pay_type=alipay"));
    // AliPay reports an object with the order's number inside, WeChat below just the bare number.
    // The form of the report has to be enough to tell them apart.
    PhoneBridge::Tell("CallPaySuccess", R"({"r": {"out_trade_no": ")" + order + R"("}})");
    Run(1);
    EXPECT_EQ(Gold(), gold + 500);
    // The report of AliPay mustn't be tried as a WeChat payment as well.
    EXPECT_TRUE(AllSent("pay.wxpay.settle").empty());
    CloseWindows();
    pay(WechatPay, "com.petrel.pay.WechatPayHelper", "DoWechatPay", strlen("kel_pay_type=wechat"));
    PhoneBridge::Tell("CallPaySuccess", order);
    Run(1);
    EXPECT_EQ(Gold(), gold + 1000);
    // Still the one from the first payment: WeChat's report has caused no second one.
    EXPECT_EQ(AllSent("pay.alipay.settle").size(), 1u);
}

// These ways need neither a phone nor a store's report: Purchase alone leads to the delivery.
TEST_F(PayWaysTest, TheGamesOwnCurrencies) {
    const int64_t gold = Gold(), points = Me().ToyPoints.Value();
    MakeGamePointsPay()->Purchase(PurchaseOrder("gold_1", "gold_pack_2"));
    Run(1);
    EXPECT_EQ(Gold(), gold + 500);
    CloseWindows();
    // Gives the pack a price in gold on the server, which takes it off when the pack is bought.
    Player()["exchange"].Get("id", "pack_growth")["goldprice"] = 300;
    MakeGoldPay()->Purchase(PurchaseOrder("gold_1", "pack_growth"));
    Run(1);
    // The price goes off and the contents come on top: 500 - 300 + 800, so 1000 more than at the
    // start.
    EXPECT_EQ(Gold(), gold + 500 - 300 + 800);
    CloseWindows();
    MakeDevTestPay()->Purchase(PurchaseOrder("gold_1", "gold_pack_2"));
    Run(1);
    EXPECT_EQ(Gold(), gold + 1500);
    EXPECT_LT(Me().ToyPoints.Value(), points);
}

// At a store's channel: its prices, and a purchase that a former run didn't finish.
TEST_F(PayWaysTest, AStoreIsAskedAtTheLogin) {
    constexpr const char* google = "com.petrel.sdk.PayGoogleV3";
    // Has to stand before the login, which asks for the prices at once.
    Script(google, {"QuerySkuDetails", "QueryLosterOrder", "ConsumeCallback"});
    PublishHelper::SetChannelId(PublishChannelConstant::PUBLISH_KEL_GP);
    Relogin();
    EXPECT_THAT(Asked(), testing::HasSubstr("QuerySkuDetails gold_1,gold_2,"));
    PhoneBridge::Tell("OnQueryedIapList",
                      R"([{"ProductId": "gold_1", "DisplayPrice": "4,49 €", "CurrencyCode": "EUR"}])");
    // The question for lost orders comes some time after the login, so it isn't in the log before
    // this.
    Run(11);
    EXPECT_EQ(Asked(), "QueryLosterOrder\n");
    EXPECT_EQ(IAPDataProvider::GetDisplayPrice("gold_1"), "4,49 €");
    const int64_t gold = Gold();
    // Nothing was bought in this run, so the pack is known from the report's payload alone.
    TellPaid("lost");
    EXPECT_EQ(Gold(), gold + 500);
    EXPECT_EQ(Asked(), "ConsumeCallback lost 0\n");
}

}  // namespace
