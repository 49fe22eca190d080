#include "progression/purchases/payment/IAPShopHandler.h"

#include "activities/payments/members/MemberActivity.h"
#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/platform/PublishHelper.h"
#include "city/buildings/BuildingSystem.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "login/legal/JpLawSystem.h"
#include "login/legal/JpLawViews.h"
#include "net/Command.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPDiscountDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/PayCenter.h"
#include "progression/purchases/views/PaymentChooseView.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"

namespace {

using Pack = Ref<GoldExchangeItem>;

// Minors in Japan have a monthly spending limit.
bool IsRefusedByLaw(const GoldExchangeItem& item) {
    const Ptr<JpLawSystem> law = Systems().JpLaw();
    if (!PublishHelper::IsJapanChannel() || !law->mJpTeenSwitch) return false;
    if (!law->mJpTeenConfirmSwitch) return law->CheckLimitMoney(item.ProductID, /*showToast=*/true);
    UIManager::CreateCustomAlert<JpTeenConfirmDialog>()->SetClickBGClose(false);
    return true;
}

void OnPaymentConfirm(const PaymentInfo& payment) {
    const GoldExchangeItem& item = *payment.ExchangeItem;
    if (payment.PayWay == EnumPayChannel::Virturl_ToyPoints && !payment.IsEnough) return ToastOf(Lang::TooFewVouchers);
    Systems().IAP()->PayCenter.Purchase(payment);
    if (payment.PayWay != EnumPayChannel::Virturl_ToyPoints && payment.PayWay != EnumPayChannel::Virturl_Gold)
        AnalyticsHelper::Instance().TriggerEventClickPurchase(Systems().IAP()->DiscountProvider.GetDiscountDollar(item),
                                                              item.Id);
}

}  // namespace

bool IAPShopHandler::IsRefusedToNonMember(const GoldExchangeItem& item) {
    if (item.ResType != EnumIAPResType::MemeberExchangePopUp || MemberActivity::IsActivityVip()) return false;
    // "Only members can buy this pack. Would you like to become one?"
    UIManager::CreateConfirmAlert(Lang::GetString("Huiyuan_23"), &MemberActivity::OpenActivityView);
    return true;
}

bool IAPShopHandler::CheckAllowed(const GoldExchangeItem& item) {
    return !IsRefusedToNonMember(item) && !IsRefusedByLaw(item);
}

void IAPShopHandler::PaymentRequest(const PackPurchase& purchase) {
    if (purchase.Item && !Systems().IAP()->DiscountProvider.HandleUseDiscountItem(purchase))
        HandlePaymentChoose(purchase);
}

void IAPShopHandler::HandlePaymentChoose(const PackPurchase& purchase) {
    const Pack& item = purchase.Item;
    if (!CheckAllowed(*item)) return;
    RefList<PaymentInfo> ways;
    for (EnumPayChannel way : Systems().IAP()->PayCenter.GetPaymentWays(item->CanUsingToyPoints2Purchase()))
        ways.push_back(PaymentInfo::CreatePaymentWay(way, item));
    const auto confirm = [onPayment = purchase.OnPayment](const Ref<PaymentInfo>& payment) {
        OnPaymentConfirm(*payment);
        onPayment(EnumPaymentCallbackType::PaymentChooseConfirm);
    };
    if (ways.empty()) {  // no store here, and no toy points left or allowed
        Log::Info("There is no way to pay");
        const bool lacksPoints = item->CanUsingToyPoints2Purchase();
        return ToastOf(lacksPoints ? "162586" : "payment_no_store");  // "You don't have enough..."
    }
    // A phone's store asks before it takes money; where there is none, the window does. A way that he can't afford
    // takes nothing: it only tells him so.
    const bool mustAsk = !Systems().IAP()->PayCenter.StorePayment && ways.front()->IsEnough;
    if (ways.size() > 1 || mustAsk)
        PaymentChooseView::Open(purchase, ways, confirm);
    else
        confirm(ways.front());
}

void IAPShopHandler::PaymentByGold(const Pack& item) {
    Systems().IAP()->PayCenter.Purchase(*PaymentInfo::CreatePaymentWay(EnumPayChannel::Virturl_Gold, item));
}

// ---- free packs ----

namespace {

// The pack's button says that it is claimed, and the next one can be claimed meanwhile.
Command Claim(const char* request, const Pack& item) {
    item->IsClaiming.SetValue(true);
    Command command(request, EnumTimeoutBehavior::ReSend);
    command.PutUtfString("id", item->Id).Finally([item] { item->IsClaiming.SetValue(false); });
    return command;
}

void ClaimUnlimited(const Pack& item) {
    const Ptr<IAPSystem> shop = Systems().IAP();
    const auto onReply = [shop = shop.Raw()](const SFSObject& reply) {
        shop->PurchaseHandler.HandlerPurchase(reply, /*logEvent=*/false);
    };
    Claim("general.free.exchange.reward", item).OnError(&ToastError).Send({shop.Raw(), onReply});
}

void OnFreeExchange(const Pack& item, const SFSObject& reply) {
    IAPDataProvider& catalogue = Systems().IAP()->DataProvider;
    catalogue.Parse(reply);
    catalogue.SendGetData();  // the reply may bring only the free packs' counts
    const SFSValue records = reply.GetData("reward");
    if (!records) return;
    const ItemPresenterInfoList received = item->WithGold(
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(records.Elements(), EnumRewardAlertType::None));
    if (!received.empty()) UIManager::CreateGetRewardListAlert(received);
}

void ClaimLimited(const Pack& item, const FreeExchangeInfo& info) {
    if (BaseLevel() < info.Level) return ToastOf(161430, info.Level);  // "Your Command Centre must reach level {0}..."
    if (info.IsUsedUp()) return ToastOf("E40036");   // "You have claimed this pack as often as you can."
    if (info.Rewarded == 1) return ToastOf(101278);  // "You have claimed this already. Come back..."
    const auto onReply = [item](const SFSObject& reply) { OnFreeExchange(item, reply); };
    Claim("free.exchange.reward", item).Send({Systems().IAP().Raw(), onReply});
}

}  // namespace

bool IAPShopHandler::HandleGetFreeExchange(const Pack& item) {
    if (!item || !item->IsFreeGift) return false;
    if (item->IsClaiming.Value()) return true;
    if (!item->IsFreeGiftLimit) {
        ClaimUnlimited(item);
        return true;
    }
    const FreeExchangeInfo* info = Systems().IAP()->DataProvider.GetFreeExchangeInfo(item->Id);
    if (!info) return false;
    ClaimLimited(item, *info);
    return true;
}
