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

// Whether the pack is for members only, and the player isn't one. Then he is asked to become one.
bool IsRefusedToNonMember(const GoldExchangeItem& item) {
    if (item.ResType != EnumIAPResType::MemeberExchangePopUp || MemberActivity::IsActivityVip()) return false;
    // "Only members can buy this pack. Would you like to become one?"
    UIManager::CreateConfirmAlert(Lang::GetString("Huiyuan_23"), &MemberActivity::OpenActivityView);
    return true;
}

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
        AnalyticsHelper::Instance().TriggerEventClickPurchase(
            item.DiscountDollar.empty() ? item.Dollar : item.DiscountDollar, item.Id);
}

}  // namespace

bool IAPShopHandler::CheckAllowed(const GoldExchangeItem& item) {
    return !IsRefusedToNonMember(item) && !IsRefusedByLaw(item);
}

void IAPShopHandler::PaymentRequest(const Pack& item, const OnPayment& callBack, int32_t multiple) {
    if (item && !Systems().IAP()->DiscountProvider.HandleUseDiscountItem(item, callBack, multiple))
        HandlePaymentChoose(item, callBack, multiple);
}

void IAPShopHandler::HandlePaymentChoose(const Pack& item, const OnPayment& callBack, int32_t multiple) {
    if (!CheckAllowed(*item)) return;
    RefList<PaymentInfo> ways;
    for (EnumPayChannel way : Systems().IAP()->PayCenter.GetPaymentWays(item->CanUsingToyPoints2Purchase()))
        ways.push_back(PaymentInfo::CreatePaymentWay(way, item));
    const auto confirm = [callBack](const Ref<PaymentInfo>& payment) {
        OnPaymentConfirm(*payment);
        callBack(EnumPaymentCallbackType::PaymentChooseConfirm);
    };
    if (ways.empty()) {  // no store here, and no toy points left or allowed
        Log::Info("There is no way to pay");
        ToastOf(item->CanUsingToyPoints2Purchase() ? "162586" : "payment_no_store");  // "You don't have enough..."
    } else if (ways.size() == 1 && (Systems().IAP()->PayCenter.StorePayment || !ways.front()->IsEnough))
        confirm(ways.front());
    else  // a phone's store asks before it takes money; where there is none, this does
        PaymentChooseView::Open(ways, confirm, multiple);
}

void IAPShopHandler::PaymentByGold(const Pack& item) {
    Systems().IAP()->PayCenter.Purchase(*PaymentInfo::CreatePaymentWay(EnumPayChannel::Virturl_Gold, item));
}

// ---- free packs ----

namespace {

void OnFreeExchange(const Pack& item, const SFSObject& reply) {
    IAPDataProvider& catalogue = Systems().IAP()->DataProvider;
    catalogue.Parse(reply);
    catalogue.SendGetData();  // the reply may bring only the free packs' counts
    const SFSValue records = reply.GetData("reward");
    if (!records) return;
    const ItemPresenterInfoList rewards =
        Systems().Item()->GetRewardController().HandleMyRewardSFSAry(records.Elements(), EnumRewardAlertType::None);
    UIManager::CreateGetRewardListAlert(item->WithGold(rewards));
}

}  // namespace

bool IAPShopHandler::HandleGetFreeExchange(const Pack& item) {
    const Ptr<IAPSystem> shop = Systems().IAP();
    if (!item || !item->IsFreeGift) return false;
    if (!item->IsFreeGiftLimit) {
        Command("general.free.exchange.reward", EnumTimeoutBehavior::ReSend)
            .PutUtfString("id", item->Id)
            .Waiting()
            .OnError(&ToastError)
            .Send({shop.Raw(), [shop = shop.Raw()](const SFSObject& reply) {
                       shop->PurchaseHandler.HandlerPurchase(reply, /*logEvent=*/false);
                   }});
        return true;
    }
    const FreeExchangeInfo* info = shop->DataProvider.GetFreeExchangeInfo(item->Id);
    if (!info) return false;
    if (BaseLevel() < info->Level) ToastOf(161430, info->Level);  // "Your Command Center must reach level {0} first."
    // "You have claimed this pack as often as you can.", "You have claimed this already. Come back..."
    else if (info->IsUsedUp() || info->Rewarded == 1)
        UIManager::CreateToast(info->IsUsedUp() ? Lang::GetString("E40036") : Lang::GetString(101278));
    else
        Command("free.exchange.reward", EnumTimeoutBehavior::ReSend)
            .PutUtfString("id", item->Id)
            .Waiting()
            .Send({shop.Raw(), [item](const SFSObject& reply) { OnFreeExchange(item, reply); }});
    return true;
}
