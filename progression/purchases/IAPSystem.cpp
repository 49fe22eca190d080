#include "progression/purchases/IAPSystem.h"

#include "app/KelSystemManager.h"
#include "app/localization/Lang.h"
#include "app/platform/PublishHelper.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/IAPDiscountDataProvider.h"
#include "progression/purchases/IapPopupController.h"
#include "progression/purchases/MonthCardDataProvider.h"
#include "progression/purchases/TrainGiftDataProvider.h"
#include "progression/purchases/payment/PayCenter.h"

// The order is that in which they are loaded.
IAPSystem::IAPSystem(KelSystemManager& manager)
    : KelBaseSystem(manager),
      PurchaseHandler(*AddController<::PurchaseHandler>(this)),
      DataProvider(*AddController<::IAPDataProvider>(this)),
      MonthCardDataProvider(*AddController<::MonthCardDataProvider>(this)),
      WeekCardDataProvider(*AddController<::WeekCardDataProvider>(this)),
      IapPopupController(*AddController<::IapPopupController>(this)),
      DiscountProvider(*AddController<IAPDiscountDataProvider>(this)),
      PayCenter(*AddController<::PayCenter>(this)),
      TrainGiftDataProvider(*AddController<::TrainGiftDataProvider>(this)) {}

// ---- from the server ----

// Reads only a login's first object; the others contain nothing for it. Again after a short loss of the line: a
// purchase may have been delivered meanwhile.
bool IAPSystem::OnInitialize(const SFSObject* data) {
    if (IsInitialized()) {
        if (data && data->ContainsKey("exchange")) ParsePushInit(*data);
        return true;
    }
    PayCenter.OnInitialize();
    return data && ParsePushInit(*data);
}

void IAPSystem::UpadteCriticalData(const SFSObject* data) {
    if (data) ParsePushInit(*data);
}

bool IAPSystem::ParsePushInit(const SFSObject& data) {
    DiscountProvider.Parse(data);
    MonthCardDataProvider.Parse(data);
    WeekCardDataProvider.Parse(data);
    TrainGiftDataProvider.Parse(data);
    return DataProvider.Parse(data);
}

void IAPSystem::OnAddPushCommandHandler() {
    const std::pair<const char*, Callback<SFSObject>> pushes[] = {
        // Live servers may send the first, ours only the second.
        {"exchange.new", {this, &IAPSystem::HandlePushGoldExchangeItem}},
        {"push.exchange", {this, &IAPSystem::HandlePushGoldExchangeItem}},
        {"push.pay", {this, &IAPSystem::OnPushedPayment}},
        {"free.exchange.push", {&DataProvider, &IAPDataProvider::Parse}},
        {"push.train.gift", {&TrainGiftDataProvider, &::TrainGiftDataProvider::OnReceivePushTrainGift}},
    };
    for (const auto& [name, handler] : pushes)
        Systems().Net()->SFS().AddPushCommandHandler(name, handler).AddTo(Disposables());
}

// If the push puts a black-box gift on sale, the gift's window opens by itself.
void IAPSystem::HandlePushGoldExchangeItem(const SFSObject& data) {
    const std::vector<std::string> before = DataProvider.GenBlackBoxGiftIdSets();
    if (data.ContainsKey("exchange"))
        DataProvider.Parse(data);
    else if (const SFSValue packs = data.GetData("all_exchange"))
        DataProvider.UpdateAllExchangeItem(packs.Elements());
    const auto isNew = [&](const std::string& id) { return std::ranges::find(before, id) == before.end(); };
    if (std::ranges::any_of(DataProvider.GenBlackBoxGiftIdSets(), isNew))
        IapPopupController.SetIsTriggerNewBlackBoxGift(true);
}

void IAPSystem::OnPushedPayment(const SFSObject& data) {
    if (data.ContainsKey("buy_gold_pack")) {
        if (PublishHelper::IsKEL_Android_CN())
            Systems().Net()->SendClientDebugCommand("rePushPay_itemId", data.EnsureGetUtfString("itemId"));
        return PurchaseHandler.HandlerPurchase(data);
    }
    if (!data.ContainsKey("gold")) return;  // without a pack it tells how much gold he has now
    Manager().Player()->PlayerInfo.UpdateGold(data);
    if (const SFSValue packs = data.GetData("all_exchange")) DataProvider.UpdateAllExchangeItem(packs.Elements());
}
