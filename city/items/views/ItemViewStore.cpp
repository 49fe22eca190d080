// The store in the window of the bag.

#include "app/specs/SmallSpecs.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/items/cards/ItemStoreCells.h"
#include "city/items/views/ItemView.h"
#include "city/items/views/ItemViewParts.h"
#include "engine/time/Timer.h"
#include "login/session/SessionSystem.h"
#include "player/models/PlayerModel.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/controls/ControlItems.h"

void ItemView::ShowStoreGroup(int32_t tabIndex) {
    const auto group = static_cast<ShopItemGroup>(tabIndex);
    mShopGroup = tabIndex;
    const EnumHotGroup hotGroup = Bag().EnumHot();
    // The local kind of hot offers is shown like any other group, with no countdown and no waiting
    // sign.
    const bool isHot = group == ShopItemGroup::Hot && hotGroup != EnumHotGroup::Hot_V1_Local;
    // Comes before ShowHotShopExtras, which fills it anew. It also ends what the bag's list or an
    // earlier group listened to.
    mListening.Clear();
    ShowHotShopExtras(isHot);
    ShowRows<ItemStoreMallCell>(mOfferRows, Bag().GetShopItemsByGroup(group, BaseLevel()),
                                [isHot, hotGroup](ItemStoreMallCell& cell, const Ref<ItemPresenterInfo>& offer) {
                                    cell.InitItemStoreMallCell(offer, isHot, hotGroup);
                                });
    mOfferRows->ScrollToCellIndex(0);
}

void ItemView::ShowHotShopExtras(bool isHot) {
    BagItemMgr& bag = Bag();
    const bool isForToyPoints = isHot && bag.EnumHot() == EnumHotGroup::Hot_V3_ToyPoint;
    // The extras are set or hidden before the return below, so none stays from the group shown
    // before.
    mVoucherPart->SetActive(isForToyPoints);
    mVoucherRefreshPart->SetActive(false);
    mTimeLeft->SetActive(isHot);
    mTimeLeft->Stop();
    mAwaitsOffers->SetActive(false);
    if (!isHot) return;
    mTimeLeft->Pattern = Lang::GetString(163154) + ": {0}";  // "New offers in"
    mTimeLeft->Write = &TimeSpec::SecondsToTimeString;
    const auto showWaiting = [this, &bag](bool isAsking) {
        // Offers that are here already stay without the sign while new ones are asked for.
        mAwaitsOffers->SetActive(isAsking && bag.GetShopItemsByGroup(ShopItemGroup::Hot, BaseLevel()).IsEmpty());
    };
    bag.IsAskingForOffers.Subscribe({this, showWaiting}).AddTo(mListening);
    // These offers have their own time of renewal, so the countdown to the next day isn't set up.
    if (isForToyPoints) return ShowToyPointExtras();
    const auto showTime = [this, &bag] { mTimeLeft->For(bag.GetRefreshSaleConfigCD()); };
    // Asks for those of a new day, which the server may begin a moment late.
    const auto ask = [&bag] { bag.RequestShopHotItems(); };
    const auto beginDay = [this, ask] {
        mAwaitsOffers->SetActive(true);
        // Kept in mListening, so turning to another group within the two seconds cancels the
        // request.
        Timer::After(2, {this, ask}).AddTo(mListening);
    };
    User().Tomorrow.Subscribe({this, showTime}).AddTo(mListening);
    // Subscribe above also gives the present day, to start the countdown; ObserveChange waits for
    // the next, so that opening the store doesn't count as a new day.
    User().Tomorrow.ObserveChange().Subscribe({this, beginDay}).AddTo(mListening);
}

// His toy points, and when the offers are renewed: by itself, or at once for some points.
void ItemView::ShowToyPointExtras() {
    const PrepayShopData& shop = Bag().PrepayShopData;
    // Each new RefreshTime sets the countdown again, with the request for the offers that follow.
    const auto showTime = [this](int64_t time) { mTimeLeft->AskAt(time, [] { Bag().RequestShopHotItems(); }); };
    // The button was hidden by ShowHotShopExtras and comes only with the value 1.
    const auto showButton = [this](int32_t shown) { mVoucherRefreshPart->SetActive(shown == 1); };
    const auto showCost = [this](int32_t cost) { mRefreshButton->SetNumberText(std::to_string(cost)); };
    const auto showPoints = [this](int64_t points) {
        mVoucherText->SetText(Format("{0}: {1:N0}", Lang::GetString("prerecharge_coin_name"), points));
    };
    ActionProvider->SetShowSafeBound(EShowSafeBound::enDoubleSafeBound);  // the refresh button is at the bottom
    mRefreshButton->SetSpriteName(IconSpriteName(IconType::VoucherCoins));
    shop.ShowRefreshBtn.Subscribe({this, showButton}).AddTo(mListening);
    shop.RefreshTime.Subscribe({this, showTime}).AddTo(mListening);
    shop.RefreshCostToyPoint.Subscribe({this, showCost}).AddTo(mListening);
    Me().ToyPoints.Subscribe({this, showPoints}).AddTo(mListening);
}

void ItemView::OnPaidRefresh() {
    const int32_t cost = Bag().PrepayShopData.RefreshCostToyPoint.Value();
    // Checked before he is asked to confirm. Having just the cost is enough: with 50 for 50 the
    // question comes, with 49 OfferVouchers.
    if (IconInfo::GetIconValueByType(IconType::VoucherCoins) < cost) return OfferVouchers();
    UIManager::CreateConfirmAlert(Lang::GetString(163162, cost),  // "Spend {0:N0} Vouchers on new offers?"
                                  [] { Bag().RequestRefreshShopHotWithPay(); });
}
