/*
 * Shows one kind of status, with the countdown of a running one on top and the items that give it
 * below. SetData picks the kind and starts an observer and a one-second timer, which both redraw
 * the top. An item is either used, bought with gold and used at once, or looked for in the pack
 * shop. Using and buying share the questions about captives and about replacing a running status,
 * and a purchase ends with a change notice that reaches the observer.
 */
#include "city/items/usetool/UseItemStatusTool.h"

#include "city/items/shop/ItemBuyAgent.h"
#include "city/items/use/ItemUseHandlerAgent.h"
#include "city/items/usetool/UseToolCell.h"
#include "city/items/usetool/UseToolTops.h"
#include "city/items/views/ItemViewParts.h"
#include "config/types/ItemIds.h"
#include "effects/BuffComputationSystem.h"
#include "effects/status/BuffSystem.h"
#include "effects/status/views/AppointmentProtectViews.h"
#include "engine/time/Timer.h"
#include "login/session/SessionSystem.h"
#include "player/config/UnlockDataProvider.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/alerts/ToastOf.h"

namespace {

BuffSystemDataController& Statuses() { return Systems().Buff()->DataController(); }

// Both the confirmation and the gold check take the price from here, so the effects on it count in
// both.
int32_t PriceAfterEffects(const ItemInfo& item) {
    return Systems().BuffComputation()->GetAttributeValue(AttributeType::BuyGoodsGoldCost, item.Config->Price());
}

void ShowPacksOf(const ItemInfo& item, EnumItemStatusType status) {
    UIManager::BackToUIMain();
    Ptr<IAPSystem> shop = Systems().IAP();
    // BuyOrGetItem sends only buff cards and the march size item here, so what isn't a buff card
    // is the latter.
    if (!item.Config->IsBuffCard()) return shop->ShowPackageListView(EnumIAPResType::MarchSizeIncrease);
    constexpr int32_t inPackOfTheirOwn[] = {210460, 210461};  // two boosts without a row yet, like their pack
    const bool hasOwnPack = std::ranges::count(inPackOfTheirOwn, item.Id) > 0;
    // The pack is looked up only for the two listed items. If it isn't found, they go to the
    // recommended packs at the end, even when the status is MilitaryBoost.
    const auto ownPack = hasOwnPack ? shop->DataProvider.GetGoldExchangeItemByName("packgifdes138") : nullptr;
    if (ownPack) return shop->ShowPackageListView(ownPack);
    if (!hasOwnPack && status == EnumItemStatusType::MilitaryBoost)
        return shop->ShowPackageListView(EnumIAPResType::MilitaryBoost);
    shop->ShowIAPShopViewOfRecommendGift();
}

}  // namespace

void UseItemStatusTool::SetItemStatusType(EnumItemStatusType statusType) {
    SetData(Statuses().GenItemStatusTypeData(statusType));
}

void UseItemStatusTool::SetData(Ptr<ItemStatusTypeData> data) {
    // Without data the window keeps what it showed before.
    if (!data) return;
    mItemStatusType = data->Type;
    ActionProvider->SetTitle(Lang::GetString(data->Title));

    if (!mTopView) mTopView = AddTopView<UseToolTopTime>();
    const Callback<> refresh(this, &UseItemStatusTool::RefreshTop);
    // SetData can run again on an open window. The earlier subscriptions go first, or each call
    // would add another timer and observer; the top view is kept and used again.
    ClearDisposable();
    Statuses().ItemStatusTypeDataChangedObserver.Subscribe([refresh] { refresh(); }).AddTo(Disposables());
    Timer::Every(1, refresh).AddTo(Disposables());
    refresh();

    RefList<ItemInfo> items = data->ListItemInfo;
    if (mItemStatusType == EnumItemStatusType::ResourcePointAegis)  // it isn't sold
        std::erase_if(items, [](const Ref<ItemInfo>& item) { return item->Count.Value() == 0; });
    // Buying and jumping to a gift share one callback, because BuyOrGetItem decides by the item
    // which of them applies.
    const Callback<Ref<ItemInfo>> get(this, &UseItemStatusTool::BuyOrGetItem);
    SetItems(items, {.Use = {this, &UseItemStatusTool::OnUse}, .Buy = get, .JumpGift = get});
}

bool UseItemStatusTool::IsShield() const { return mItemStatusType == EnumItemStatusType::Aegis; }

void UseItemStatusTool::RefreshTop() {
    const bool canAppoint =
        IsShield() &&
        Systems().BuffComputation()->SumAllGameEffect(GameEffect::WORLD_BUFF_ORDER_SHIELD).FloatValue() > 0 &&
        TimeHelper::GetWorldTimestampInSec() >= User().CrossServerEndTimestampInSec;
    // The node is created when it is first needed and afterwards only shown or hidden, so the
    // refresh each second doesn't add more of them.
    if (canAppoint && !mAppointmentProtection) mAppointmentProtection = AddSubitemToNode<AppointmentProtectNode>(mTop);
    if (mAppointmentProtection) mAppointmentProtection->SetActive(canAppoint);

    const int32_t secondsLeft = Statuses().GetLeftTimeToolStatus(mItemStatusType);
    // A status that is limited by uses gets no countdown, even if it has time left.
    const bool runs = secondsLeft > 0 && Statuses().GetLeftEffectCountsToolStatus(mItemStatusType) < 1;
    mTopView->SetActive(runs);
    // The area on top stays visible for either of its two parts and disappears when neither is
    // shown.
    mTop->SetActive(runs || canAppoint);
    if (!runs) return;
    // At least 1, so that a missing maximum can't cause a division by zero below.
    const int32_t wholeSeconds = std::max(Statuses().GetMaxTimeToolStatus(mItemStatusType), 1);
    // The bar shows what is left, not what is done: 900 of 3600 seconds gives 0.25, and it shrinks
    // towards 0.
    mTopView->ShowTime(Lang::GetString("challenge_attack_time", TimeHelper::GetFullTimeStringBySeconds(secondsLeft)),
                       static_cast<float>(secondsLeft) / wholeSeconds);
}

// Asks first whether to free his captives, and whether to replace the running status.
void UseItemStatusTool::UseAfterQuestions(const Ref<ItemInfo>& item, const Callback<>& use) {
    // The item and the callback are captured by value because the answers may come after this
    // method has returned. The question about captives comes first, and the status check runs only
    // once that is settled.
    auto goOn = [item, use] { ItemViews::CheckUseItemStatus(item, use); };
    if (!IsShield() || !ItemViews::HoldsCaptives()) return goOn();
    ItemViews::AskToUse(*item, /*isShield=*/true, goOn);
}

void UseItemStatusTool::OnUse(const Ref<ItemInfo>& item, Callback<EnumCommandState> listener) {
    if (item->Id == ItemIds::StealthScout) return ToastOf(164634);  // "This item can't be used here."
    // Whether this is a shield is captured now, so the callback doesn't need the window when it
    // runs.
    UseAfterQuestions(item, [item, listener, isShield = IsShield()] {
        ItemUseHandlerAgent& agent = ItemViews::Items().GetItemUseHandlerAgent();
        if (isShield)
            agent.DoUseItem(item, "UseItemStatusView", listener);
        else
            agent.OnReadyUseItem(item, "UseItemStatusView");
    });
}

void UseItemStatusTool::BuyOrGetItem(const Ref<ItemInfo>& item) {
    // Items that come from packs branch off first, so the unlock check below concerns only
    // purchases with gold.
    if (item->Config->IsBuffCard() || item->Id == UseToolCell::MarchSizeItem)
        return ShowPacksOf(*item, mItemStatusType);
    if (!CheckUnlocked(EnumUnlockType::SC)) return;
    // "Buy "{0}" with gold and use it now?"
    UIManager::CreateCurrencyConfirmAlert(Lang::GetString(104919, item->Name()), Lang::GetString(Lang::BuyAndUse),
                                          PriceAfterEffects(*item), {this, [this, item] { BuyAndUseWithCheck(item); }});
}

void UseItemStatusTool::BuyAndUseWithCheck(const Ref<ItemInfo>& item) {
    // The gold is checked before the questions, so that he doesn't answer them for something he
    // can't pay for.
    if (!Systems().IAP()->ChecGoldAndShowGoToPay(PriceAfterEffects(*item))) return;
    UseAfterQuestions(item, [item, type = mItemStatusType] {
        // Captures the type and not the window, since the purchase may finish after the window has
        // closed. The notice is sent whatever the bool says.
        auto tell = [type](bool) { Statuses().NotifyItemStatusTypeDataChanged(type); };
        ItemViews::Items().ItemBuyAgenter().Buy(item, 1, ItemViews::Gold(), tell, /*buyAndUse=*/true);
    });
}
