// How ItemSystem opens the windows of items.

#include "alliance/core/AllianceSystem.h"
#include "city/items/MarchSpeedupAdapter.h"
#include "city/items/shop/ItemBuyAgent.h"
#include "city/items/usetool/SpeedUpViews.h"
#include "city/items/usetool/UseToolViews.h"
#include "city/items/views/BatchBuyItemView.h"
#include "city/items/views/ChoiceViews.h"
#include "city/items/views/ItemStoreBuy.h"
#include "city/items/views/ItemView.h"
#include "city/items/views/ItemViewParts.h"
#include "city/items/views/ToolNumSelectItem.h"
#include "ui/alerts/GoldCheck.h"

namespace {

// The screens opened here share one layer and cover the whole screen. The view is returned already
// created, and the caller then gives it its data.
template <class VIEW>
Ref<VIEW> OpenItemScreen() {
    return UIManager::CreateActionBarView<VIEW>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

// Any currency other than gold counts as voucher coins, for the icon as well as for the balance. A
// further currency in shop sales needs its own case here.
IconType CurrencyOf(const ShopSaleConfig& sale) {
    return sale.Currency == ShopSaleConfig::EnumTradeCurrency::Gold ? IconType::Gold : IconType::VoucherCoins;
}

// Notifies the panel of the result first, then its opener.
ItemStoreBuy::BuyAction AlsoTelling(Callback<bool> onBought, ItemStoreBuy::BuyAction buy) {
    // Everything is captured by copy, as the answer can come long after the function that opened
    // the panel has returned.
    return [=](int32_t count, Callback<bool> panel) {
        // Failures are passed on as well as successes: the panel needs them to enable its button
        // again.
        buy(count, [=](bool isSuccess) {
            panel(isSuccess);
            onBought(isSuccess);
        });
    };
}

}  // namespace

// ---- whole screens ----

void ItemSystem::ShowItemView(int32_t index, int32_t selectedId) {
    OpenItemScreen<ItemView>()->ShowView(index, selectedId);
}
void ItemSystem::ShowUseResToolView(EnumResItemType type) {
    OpenItemScreen<UseResToolView>()->InitUseResToolView(type);
}
void ItemSystem::ShowUsePowerToolView() { OpenItemScreen<UsePowerToolView>(); }
void ItemSystem::ShowUseMarchSpeedupToolView(SpeedUpUsingGroup group,
                                             const Ref<IMarchSpeedupToolViewDataAdapter>& march) {
    // Without data about the march no screen is opened at all.
    if (march) OpenItemScreen<UseSpeedCardToolMarch>()->InitView(group, march);
}
void ItemSystem::ShowUseSpeedCardToolViewQueue(SpeedUpUsingGroup group, const std::string& queueUuid) {
    OpenItemScreen<UseSpeedCardToolQueue>()->SetData(group, queueUuid);
}
void ItemSystem::ShowUseToolMarchCancelView(const std::string& marchUuid, EnumMarchMethodType method) {
    OpenItemScreen<UseToolMarchCancelView>()->InitUseToolMarchCancelView(marchUuid, method);
}
void ItemSystem::ShowUseToolViewIconText(EnumResItemType type, const Ref<IUseToolTopIconTextData>& top) {
    OpenItemScreen<UseToolViewIconText>()->InitView(type, top);
}
// Takes a ready list of items where the overload above takes a type; both fill the same view.
void ItemSystem::ShowUseToolViewIconText(const RefList<ItemInfo>& items, const Ref<IUseToolTopIconTextData>& top) {
    OpenItemScreen<UseToolViewIconText>()->InitView(items, top);
}
// `needCount` only appears in the headline. It doesn't limit which batches are listed or bought.
void ItemSystem::ShowBatchBuyItemView(const Ref<ItemInfo>& item, int32_t needCount) {
    OpenItemScreen<BatchBuyItemView>()->ShowView(item, needCount);
}

// ---- questions ----

void ItemSystem::ShowToolNumSelectItem(const Ref<ItemInfo>& item, Callback<int32_t> onConfirmUse, int32_t defaultCount,
                                       int32_t maxCount, bool isSell) {
    // The body gets the callback first and is filled afterwards. The other questions below keep
    // the same order.
    Ref<ToolNumSelectItem> body = OpenAlert<ToolNumSelectItem>();
    body->OnClicked = std::move(onConfirmUse);
    body->InitToolNumSelectItem(item, defaultCount, maxCount, isSell);
}

// `onConfirmUse` gets the number of combinations, not of pieces. If the item's product isn't
// found, SetData closes the alert at once and the callback isn't called.
void ItemSystem::ShowCompoundItem(const Ref<ItemInfo>& item, Callback<int32_t> onConfirmUse) {
    Ref<HeroMaterialInfoDlg> body = OpenAlert<HeroMaterialInfoDlg>();
    body->OnConfirmClicked = std::move(onConfirmUse);
    body->SetData(item);
}

// Mind the order: the maximum comes before the default here, but SetData takes the default first.
// Swapped, they would turn the slider's range around.
void ItemSystem::ShowFreeToChooseItem(const RefList<ChooseItemInfo>& offer, Callback<int32_t, int32_t> onConfirmUse,
                                      int32_t maxCount, int32_t defaultCount) {
    Ref<FreeToChooseView> body = OpenAlert<FreeToChooseView>();
    body->OnConfirmClicked = std::move(onConfirmUse);
    body->SetData(offer, defaultCount, maxCount);
}

void ItemSystem::ShowResourceSearchItem(const Ref<ItemInfo>& item,
                                        Callback<int32_t, int32_t, int32_t, bool> onConfirmUse, int32_t canUseCount,
                                        int32_t allCount) {
    Ref<FindPlayerView> body = TopAlert<FindPlayerView>();  // after a search it is open, and shows the new numbers
    if (!body) body = OpenAlert<FindPlayerView>();
    // Replaced on an alert that is already open too, so the next search answers the latest caller.
    body->OnConfirmClicked = std::move(onConfirmUse);
    body->SetData(item, canUseCount, allCount);
}

// ---- buying ----

void ItemSystem::ShowItemStoreBuy(const Ref<ItemPresenterInfo>& item, bool isHotShop, Vector3 itemWorldPos,
                                  Callback<bool> onBought, const std::string& limitText, bool isShowSecondConfirm) {
    // The item must have a sale config, as it is read without a check. The reference is used only
    // while the panel is being opened, and `buy` doesn't need it.
    const ShopSaleConfig& sale = *item->SaleConfig();
    // Read once, at opening. The slider's end, the warning color of the price and the purchase all
    // use this same balance, even if his stock changes while the panel is open.
    const int64_t balance = IconInfo::GetIconValueByType(CurrencyOf(sale));
    // Runs when he presses the button, after this function has returned, so it holds copies of the
    // item, the shop and the balance.
    auto buy = [=, this](int32_t count, Callback<bool> answer) {
        if (isHotShop)
            mBuyAgent->BuyHotItem(item, count, balance, answer);
        else
            mBuyAgent->Buy(item, count, balance, answer, /*buyAndUse=*/false, /*buyBatch=*/true);
    };
    Ref<ItemStoreBuy> panel = OpenAlert<ItemStoreBuy>();
    // The price is chosen by `isHotShop`, as the purchase above is, so the total on the button
    // belongs to the shop that gets the order. The two must be changed together.
    panel->InitStoreBuy({.Item = item,
                         .From = itemWorldPos,
                         .Currency = IconSpriteName(CurrencyOf(sale)),
                         .Price = isHotShop ? sale.DiscountPrice() : ItemBuyAgent::PriceOf(item),
                         .Held = balance,
                         .Buy = AlsoTelling(onBought, {this, buy}),
                         .LimitText = limitText});
    // Can be set after the panel is filled, because it is read only when he presses the button.
    panel->IsShowSecondConfirm = isShowSecondConfirm;
    panel->SetNumberVisible(isHotShop);  // of pieces in an offer: always one in the other shop
}

// Here the price, currency and limit come from the caller and not from the item's sale config.
// With a price of 30, a balance of 100 and a `limitNum` of 2, he could pay for 3 but the slider
// ends at 2.
void ItemSystem::ShowItemCoCoinBuy(const Ref<ItemPresenterInfo>& item, int32_t salePrice, IconType iconType,
                                   Vector3 itemWorldPos, Callback<bool> onBought, const std::string& limitText,
                                   int32_t limitNum, int32_t serverItemId) {
    const int64_t balance = IconInfo::GetIconValueByType(iconType);
    // The agent gets the price and `serverItemId` too, as this offer isn't described by the item
    // alone.
    auto buy = [=, this](int32_t count, Callback<bool> answer) {
        mBuyAgent->BuyWorldBossItem(item, salePrice, count, balance, iconType, answer, serverItemId);
    };
    Ref<ItemStoreBuy> panel = OpenAlert<ItemStoreBuy>();
    panel->InitStoreBuy({.Item = item,
                         .From = itemWorldPos,
                         .Currency = IconSpriteName(iconType),
                         .Price = salePrice,
                         .Held = balance,
                         .Buy = AlsoTelling(onBought, {this, buy}),
                         .MaxCount = limitNum,
                         .LimitText = limitText});
    // Each offer of these shops is one piece.
    panel->SetCommonNumber(1);
    if (limitNum != ItemStoreBuy::NoLimit) panel->SetInfoText(limitText);  // InitStoreBuy does it only for items
}

// Differs from ShowItemStoreBuy in the agent's method and in the limit, which is handed over
// explicitly.
void ItemSystem::ShowActivityVipStoreBuy(const Ref<ItemPresenterInfo>& item, Vector3 itemWorldPos,
                                         Callback<bool> onBought, const std::string& limitText) {
    const ShopSaleConfig& sale = *item->SaleConfig();
    const int64_t balance = IconInfo::GetIconValueByType(CurrencyOf(sale));
    auto buy = [=, this](int32_t count, Callback<bool> answer) {
        mBuyAgent->BuyActivityVIPItem(item, count, balance, answer);
    };
    Ref<ItemStoreBuy> panel = OpenAlert<ItemStoreBuy>();
    // The current limit is passed whether or not the sale says IsLimit. The slider treats a limit
    // of 0 as none and then ends at what the balance pays for.
    panel->InitStoreBuy({.Item = item,
                         .From = itemWorldPos,
                         .Currency = IconSpriteName(CurrencyOf(sale)),
                         .Price = sale.DiscountPrice(),
                         .Held = balance,
                         .Buy = AlsoTelling(onBought, {this, buy}),
                         .MaxCount = sale.CurLimit.Value(),
                         .LimitText = limitText});
    panel->SetNumberVisible(true);
}

// For VIP points: they are used at once.
void ItemSystem::ShowItemStoreBuyByGold(const Ref<ItemInfo>& item, Vector3 itemWorldPos, int32_t price) {
    // Takes no answer callback, unlike the other purchases: this panel closes right after the
    // press and waits for no result.
    auto buy = [=, this](int32_t count) {
        // The product is made in 64 bits: a price of 3,000 and a count of 1,000,000 give
        // 3,000,000,000, which doesn't fit in 32. His gold is read at the press and not at
        // opening.
        if (HasGoldOrOffersShop(int64_t{price} * count))
            mBuyAgent->Buy(item, count, ItemViews::Gold(), nullptr, /*buyAndUse=*/true);
    };
    OpenAlert<ItemStoreBuy>()->InitStoreBuyByGold(item, itemWorldPos, price, {this, buy});
}

void ItemSystem::ShowAllianceShopBuy(const Ref<ItemInfo>& item, Vector3 itemWorldPos, Callback<bool> onBought,
                                     int32_t maxCount, bool isSecondConfirm) {
    // Needs nothing of ItemSystem: the command goes to the alliance's shop with the item's id and
    // the count, and the buy agent has no part in it.
    auto buy = [item](int32_t count, Callback<bool> answer) {
        Systems().Alliance()->ShopCtrl.SendAllianceShopUserBuyCommand(item->Id, count, answer);
    };
    Ref<ItemStoreBuy> panel = OpenAlert<ItemStoreBuy>();
    // The limit text and the hidden number are left to InitAllianceShopBuy, so neither is set
    // here. `maxCount` bounds the slider, together with what his honor pays for.
    panel->InitAllianceShopBuy({.Item = item,
                                .From = itemWorldPos,
                                .Currency = IconSpriteName(IconType::AllianceHonor),
                                .Price = item->Config->Price_All,
                                .Held = IconInfo::GetIconValueByType(IconType::AllianceHonor),
                                .Buy = AlsoTelling(onBought, buy),
                                .MaxCount = maxCount});
    panel->IsShowSecondConfirm = isSecondConfirm;
}
