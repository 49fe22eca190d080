// The class is declared in IPurchaseHandler.h.

#include "app/KelSystemManager.h"
#include "city/items/ItemSystem.h"
#include "city/rewards/RewardController.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "foundation/utils/analytics/AnalyticsHelper.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/PlayerModel.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/TrainGiftDataProvider.h"
#include "progression/purchases/payment/PayCenter.h"
#include "progression/purchases/views/PaymentChooseView.h"
#include "ui/alerts/ToastOf.h"
#include "ui/core/UIManager.h"
#include "ui/windows/RewardLists.h"

namespace {

Ptr<UIAlertView> TopWindow() { return UIManager::TryGetTopViewAsType<UIAlertView>(); }

// He may have opened that of another pack meanwhile.
void ClosePaymentChoice(const GoldExchangeItem& delivered) {
    const Ptr<PaymentChooseView> choice = TopAlert<PaymentChooseView>();
    if (choice && choice->PackId() == delivered.Id) choice->CloseAlert();
}

}  // namespace

Disposable PurchaseHandler::RegisterPurchaseHandler(IPurchaseHandler* handler) {
    ++mLastNumber;
    mHandlers.push_back({mLastNumber, handler});
    const auto end = [this, number = mLastNumber] {
        std::erase_if(mHandlers, [=](const Registration& each) { return each.number == number; });
    };
    return Disposable({this, end});
}

void PurchaseHandler::HandlerPurchase(const SFSObject& data, bool logEvent) {
    const auto status = static_cast<EnumPurchaseStatus>(data.EnsureGetInt("status"));
    Log::Info("IAP-PurchaseHandler->purchase status:{0}", status);
    mParentSystem.PayCenter.OnOrderSettled(data.EnsureGetUtfString("itemId"));
    if (status == EnumPurchaseStatus::Failed) ToastOf("E100042");  // "The purchase failed."
    const bool isDelivered = status == EnumPurchaseStatus::Sucess;
    if (isDelivered) DeliverPack(data, logEvent);
    OnPurchaseListener.InvokeGuarded("a purchase", isDelivered);
}

// He has paid, so he gets what the server sends even if the client no longer knows the pack.
void PurchaseHandler::DeliverPack(const SFSObject& data, bool logEvent) {
    const std::string itemId = data.EnsureGetUtfString("itemId");
    Ref<GoldExchangeItem> item = mParentSystem.DataProvider.GetGoldExchangeItem(itemId);
    if (!item) item = mParentSystem.TrainGiftDataProvider.GetGoldExchangeItem(itemId);
    if (!item) item = PayCenter::OrderedPack(itemId);
    if (!item) {
        item = Make<GoldExchangeItem>();
        item->Id = itemId;
    }
    item->SetBought(true);
    Callback<> showReceived;
    Guard("the rewards of a purchase", [&] { showReceived = BookRewards(item, data); });
    const Ref<UIAlertView> before = TopWindow();
    TellHandlers(item, data);
    Guard("what he has received", [&] { ShowReceived(before, showReceived); });
    if (logEvent) LogPurchase(data);
}

// Takes the rewards, and returns how to show them; null if there are none.
Callback<> PurchaseHandler::BookRewards(Ptr<GoldExchangeItem> item, const SFSObject& data) {
    if (const SFSValue rewards = data.GetData("reward")) {
        ClosePaymentChoice(*item);
        ItemPresenterInfoList received =
            Systems().Item()->GetRewardController().HandleMyRewardSFSAry(rewards.Elements(), EnumRewardAlertType::None);
        const ItemPresenterInfoList& forAlliance = item->AllianceItemList();
        received.insert(received.end(), forAlliance.begin(), forAlliance.end());
        received = item->WithGold(received);
        if (received.empty()) return nullptr;
        return [received] { UIManager::CreateGetRewardListAlert(received); };
    }
    // Only more gold is a gain: he may have paid with it.
    if (data.EnsureGetLong("gold") <= Me().Gold.Value()) return nullptr;
    ClosePaymentChoice(*item);
    return [] { UIManager::CreateCustomAlert<UIGetGoldenAlert>(); };
}

// Handlers that are removed or added meanwhile aren't called. If one fails, the others are still called.
void PurchaseHandler::TellHandlers(Ptr<GoldExchangeItem> item, const SFSObject& data) {
    for (const Registration& each : std::vector(mHandlers))
        if (std::ranges::find(mHandlers, each.number, &Registration::number) != mHandlers.end())
            Guard("a handler of purchases", [&] { each.handler->HandlePurchase(item, data); });
}

// Shown last: a page that closes after the purchase would close this window too, and he should read a feature's notice
// first.
void PurchaseHandler::ShowReceived(Ptr<UIAlertView> before, const Callback<>& show) {
    const Ptr<UIAlertView> notice = TopWindow();
    if (!notice || notice == before) return show();
    // In the next frame, as all windows may be closing with it.
    notice->OnViewClosed.AddListener({this, [this, show] { Timer::NextFrame({this, show}).AddTo(Disposables()); }});
}

void PurchaseHandler::LogPurchase(const SFSObject& data) {
    const std::string cost = data.EnsureGetUtfString("cost");
    if (data.EnsureGetBool("isTester") || NumberOrZero<float>(cost) <= 0) return;
    const std::string orderId = data.EnsureGetUtfString("orderId"), itemId = data.EnsureGetUtfString("itemId");
    AnalyticsHelper::Instance().TriggerEventPurchased({orderId, itemId, cost});
    Systems().Net()->SendClientDebugCommand("Purchased",
                                            Format("Parma2:cost:{0}orderId:{1}itemId:{2}", cost, orderId, itemId));
}
