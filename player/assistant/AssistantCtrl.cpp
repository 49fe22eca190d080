/*
 * Keeps the assistant's list of chores in step with the server and sells the paid assistant. The
 * server's panel is the one source for both: a payment, whether told by a push or by the shop,
 * doesn't change the model here but has the panel fetched again. ParsePanel() then updates the
 * chores and the paid state and announces them through PanelChanged.
 */
#include "player/assistant/AssistantCtrl.h"

#include <algorithm>
#include <tuple>

#include "city/buildings/BuildingSystem.h"
#include "engine/core/Log.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "player/assistant/AssistantHandle.h"
#include "player/assistant/AssistantView.h"
#include "player/models/WorldInfoDataProvider.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IAPShopHandler.h"
#include "ui/ViewParts.h"

// The end itself is no longer paid for: with EndTime 1000, second 999 counts and 1000 doesn't.
// Before the first panel EndTime is 0, which means unpaid.
bool AssistantModel::IsPaid() const { return TimeHelper::GetWorldTimestampInSec() < EndTime; }

void AssistantCtrl::AddPushCommandHandler() {
    // Assigning to mPurchases ends the previous registration, so a purchase isn't handled twice
    // after this has run again.
    if (Ptr<IAPSystem> shop = mParentSystem.Manager().IAP())
        mPurchases = shop->PurchaseHandler.RegisterPurchaseHandler(this);
    SFSClientAgent& agent = mParentSystem.Manager().Net()->SFS();
    const auto onPaid = [this](const SFSObject&) { CmdGetPanelModel(); };
    // Live servers may push what the assistant's hunts have left of the stamina. Ours tells it in the reply.
    const auto onStamina = [this](const SFSObject& data) {
        mParentSystem.WorldInfoDataProvider.WorldInfo.UpdateFrom(data);
    };
    agent.AddPushCommandHandler("push.game.assistant.pay.vip", {this, onPaid}).AddTo(Disposables());
    agent.AddPushCommandHandler("push.assistant.field.monster", {this, onStamina}).AddTo(Disposables());
}

// Looks at the level of the main building alone; MasterSwitch is checked when the window is to
// open.
bool AssistantCtrl::MainEntranceShow() const {
    return mParentSystem.Manager().Building()->BaseLevel() >= MainCityLevel;
}

void AssistantCtrl::ShowView() {
    if (MasterSwitch) UIManager::CreateActionBarView<AssistantView>();
}

// ---- the chores ----

void AssistantCtrl::CmdGetPanelModel() {
    Command("solider.assistant.panel.get").Loading().Send({this, &AssistantCtrl::ParsePanel});
}

void AssistantCtrl::ParsePanel(const SFSObject& data) {
    int32_t order = 0;
    for (const SFSObject& entry : data.GetSFSArray("a").Objects()) {
        const EnumAssistantType type{entry.EnsureGetInt("t")};
        Ref<BaseAssistantHandle> handle = mHandles.Get(type);
        // A chore already known keeps its object and merely gets the new data, so rows that listen
        // to its Changed stay connected.
        if (!handle) handle = BaseAssistantHandle::GetAssistantHandleByType(type);
        if (handle) {
            handle->OnInitialize(entry);
            handle->OrderId = order;
            mHandles.Set(type, handle);
        } else {
            Log::Error("The assistant has no such action: {0}", static_cast<int32_t>(type));
        }
        // Counts unknown chores as well, so the order is the place in the server's list: if the
        // second of three is unknown, the others get 0 and 2.
        ++order;
    }
    Model.ParseFrom(data);
    // Comes last, so that listeners find both the chores and the paid state up to date.
    PanelChanged.OnNext();
}

RefList<BaseAssistantHandle> AssistantCtrl::GetShowList(EnumAssistantTabType tab) const {
    RefList<BaseAssistantHandle> shown;
    for (const Ref<BaseAssistantHandle>& handle : mHandles.Values())
        if (handle->AssistantTabType == tab && handle->IsShow()) shown.push_back(handle);
    std::ranges::stable_sort(shown, {}, [](const Ref<BaseAssistantHandle>& handle) {
        // False sorts before true, hence the negations. If A is locked, B is unlocked but can't be
        // used and C can, the list reads C, B, A whatever their OrderId.
        return std::tuple(!handle->IsUnLock(), !handle->CanUsed(), handle->OrderId);
    });
    return shown;
}

// ---- the paid assistant ----

Ref<GoldExchangeItem> AssistantCtrl::PaidItem() const {
    return mParentSystem.Manager().IAP()->DataProvider.GetGoldExchangeItem(Model.ExchangeId);
}

void AssistantCtrl::CmdPaid() {
    if (const Ref<GoldExchangeItem> item = PaidItem())
        IAPShopHandler::PaymentRequest(item, {this, [this] { PanelChanged.OnNext(); }});  // its price
}

bool AssistantCtrl::HandlePurchase(Ptr<GoldExchangeItem> item, const SFSObject&) {
    // False leaves the purchase to others. ExchangeId is empty until a panel has arrived, so
    // without the check for an empty Id a pack lacking one would pass as the assistant's.
    if (!item || item->Id.empty() || item->Id != Model.ExchangeId) return false;
    UIManager::CreateConfirmAlert(Lang::GetString("assistant_37"));  // "The premium assistant is at your service."
    CmdGetPanelModel();                                              // he may have bought it in the shop
    return true;
}
