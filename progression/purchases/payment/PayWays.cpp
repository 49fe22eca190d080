/*
 * Chooses how the player can pay by the channel the game was published on. The first matching row
 * of a table names the store; that store gets a receipt way if there is one, otherwise an order
 * way. WeChat Pay brings AliPay along as a second way.
 */
#include "progression/purchases/payment/PayWays.h"

#include "app/platform/PublishHelper.h"

using enum EnumPayChannel;

namespace {

// Without any of these stores he can only pay with vouchers.
EnumPayChannel StoreOfChannel() {
    using namespace PublishHelper;
    const std::pair<bool, EnumPayChannel> stores[] = {
        {IsGooglePlay(), GooglePlay},
        {IsAmazon(), Amazon},
        {ChannelId() == PublishChannelConstant::PUBLISH_KEL_SAMSUNG, Samsung},
        {IsKEL_CN() || IsKEL_Android_CN(), WechatPay},
        {IsKEL_Android_HUAWEI_CN(), HuaWei},
        {IsKEL_Android_VIVO_CN(), Vivo},
        {IsKEL_Android_OPPO_CN(), Oppo},
        {IsKEL_Android_UC_CN(), UC},
        {IsKEL_Android_YYB_CN(), YYB},
        {IsKEL_Android_BaiDu_CN(), BaiDu},
        {IsKEL_Android_XiaoMi_CN(), XiaoMi},
        {IsKEL_Android_TT_CN(), TT},
        {IsKEL_Android_HUAWEI_GLOBAEL(), GlobalHuaWei},
        {IsKEL_Android_BiLiBiLi_CN(), BiLi},
    };
    for (const auto& [isHere, store] : stores)
        if (isHere) return store;
    // No channel has the value zero, so the caller can tell "no store" from a real one.
    return {};
}

}  // namespace

std::vector<PayWay> MakePayWaysOfChannel() {
    const EnumPayChannel store = StoreOfChannel();
    if (store == EnumPayChannel{}) return {};
    if (store == WechatPay) return {{WechatPay, MakeOrderPay(WechatPay)}, {AliPay, MakeOrderPay(AliPay)}};
    // Null for a store without a row in receiptStores: Vivo, for example, falls through to an
    // order way.
    const Ref<IStorePay> receipts = MakeReceiptPay(store);
    return {{store, receipts ? receipts : MakeOrderPay(store)}};
}
