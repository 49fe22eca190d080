/*
 * Shows what is in a pack, or a plain list of rewards, with a button that fits the occasion. The
 * ways to open it for a pack go through SetData, which keeps the pack and fills title and rows,
 * and then set up the button. The button for money and the one for gold both run mOnCost, so one
 * action is in force at a time. Buying first tries to claim the pack for free and only then asks
 * for a payment.
 */
#include "progression/purchases/GoldExchangeMoreListView.h"

#include "city/items/ItemSystem.h"
#include "engine/core/Log.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPDiscountDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IAPShopHandler.h"
#include "progression/purchases/views/PackParts.h"
#include "progression/vip/VipUseToolTopIconTextData.h"
#include "ui/ViewParts.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/effects/ImageExtension.h"

using GoldExchangeAdvancedCellHelper::PriceOf;

void GoldExchangeMoreListView::OnBind(Binder& node) {
    node("Panel/Title/txt_Title", mTitleLabel)("Panel/m_infoList", mInfoList);
    node("Panel/mNodeTime", mNodeTime)("Panel/mNodeTime/m_timeLabel", mTimeLabel);
    node("Panel/mNodeTime/m_newicon", mNewicon);
    // Looks mOnCost up when pressed, so a later ShowButton changes the action without binding the
    // button again.
    node("Panel/Bottom/m_costBtn", mCostBtn, [this] { mOnCost(); });
    node("Panel/Bottom/m_vipBtn", mVipBtn, [this] { mOnCost(); });
    node("Panel/Bottom/m_confirmBtn", mConfirmBtn, &GoldExchangeMoreListView::CloseAlert);
}

void GoldExchangeMoreListView::SetData(const Ref<GoldExchangeItem>& data) {
    mGoldExchangeItem = data;
    // The stored pack is null from here on, so callers that go on to use it check for null
    // themselves.
    if (!data) return Log::Error("GoldExchangeMoreListView SetData is null");
    // The server sends packs at their full price, and may have sent this one again since the discount began.
    Systems().IAP()->DiscountProvider.UpdateExchangeItem(*data);
    ShowRows<GoldExchangeItemInfoCell>(mInfoList, Systems().IAP()->DataProvider.ContentsWithGold(*data));
    mNewicon->SetPack(*data);
    // A caller with a title of its own has to set it after SetData, or this one would replace it.
    mTitleLabel->SetText(data->IapName.Name);
}

void GoldExchangeMoreListView::SetCostBtnText(const std::string& text) { mCostBtn->SetButtonText(text); }

void GoldExchangeMoreListView::ShowButton(const std::string& text, Callback<> onClick) {
    mCostBtn->SetActive(true);
    mCostBtn->SetButtonText(text);
    mOnCost = std::move(onClick);
}

// ---- what it is opened for ----

void GoldExchangeMoreListView::ShowIAPListView(const Ref<GoldExchangeItem>& data, bool isShowLimitTime) {
    SetData(data);
    if (!data) return;
    // Free and paid packs share one action, as OnBuyIAPGiftClicked tells them apart when pressed.
    ShowButton(data->IsFreeGift ? GoldExchangeAdvancedCellHelper::GetFreeGiftText(*data) : PriceOf(*data),
               {this, &GoldExchangeMoreListView::OnBuyIAPGiftClicked});
    // A press still tells him why he can't claim it.
    ImageExtension::SetGrayForChildren(mCostBtn->GetNode(), !GoldExchangeAdvancedCellHelper::CanBeClaimedNow(*data));
    if (isShowLimitTime) CountSaleDown(mNodeTime, mTimeLabel, *data);
}

void GoldExchangeMoreListView::SetVipBoxView(const Ref<GoldExchangeItem>& data, const std::string& title,
                                             E_VipBoxState state) {
    SetData(data);
    if (!data) return;
    mTitleLabel->SetText(title);
    if (state == E_VipBoxState::Lock)
        ShowButton(Lang::GetString("btn_add_vip_point_title"), {this, &GoldExchangeMoreListView::OnVipBoxLockAction});
    // In any state but Lock and WaitOpen the contents are shown and no button is set up.
    if (state != E_VipBoxState::WaitOpen) return;
    // A GoldPrice of 0 leads to a payment with money; 500 leads to the gold button below, showing
    // "500".
    if (data->GoldPrice < 1) return ShowButton(PriceOf(*data), {this, &GoldExchangeMoreListView::OnBuyIAPGiftClicked});
    // Set directly, because ShowButton would bring up the cost button as well.
    mOnCost = {this, &GoldExchangeMoreListView::OnVipBoxGoldOpenAction};
    mVipBtn->SetActive(true);
    mVipBtn->SetSpriteName("icon_gold");
    mVipBtn->SetNumberText(std::to_string(data->GoldPrice));
}

void GoldExchangeMoreListView::ShowOptionalStoreItemList(const Ref<GoldExchangeItem>& data, const std::string& title,
                                                         Callback<> onBuy) {
    SetData(data);
    if (!data) return;
    mTitleLabel->SetText(title);
    // The callback keeps its own copy of onBuy, since the parameter is gone by the time of the
    // press. The view is closed before onBuy runs, so onBuy can't count on it being open.
    ShowButton(PriceOf(*data), {this, [this, onBuy] {
                                    CloseAlert();
                                    onBuy();
                                }});
    CountSaleDown(mNodeTime, mTimeLabel, *data);
}

void GoldExchangeMoreListView::ShowActivityDailySpecialBoxListInfo(const Ref<GoldExchangeItem>& data, bool hasBuy) {
    ShowIAPListView(data, /*isShowLimitTime=*/true);
    // Has to follow ShowIAPListView, which turns the cost button on. After a purchase only the
    // confirm button is left, and that just closes the view.
    mCostBtn->SetActive(!hasBuy);
    mConfirmBtn->SetActive(hasBuy);
}

void GoldExchangeMoreListView::ShowRewardItemLIst(const ItemPresenterInfoList& rewards, bool isReceived,
                                                  bool canReceive, Callback<> callback) {
    // No pack is stored here, so the callback has to bring everything that its action needs.
    mTitleLabel->SetText(Lang::GetString(Lang::RewardsInside));
    ShowRows<GoldExchangeItemInfoCell>(mInfoList, rewards);
    ShowButton(isReceived ? Lang::GetString("L00005") : Lang::GetString(Lang::Get), std::move(callback));  // "Claimed"
    // A reward that was received stays disabled, whatever canReceive says.
    mCostBtn->SetInteractable(canReceive && !isReceived);
}

void GoldExchangeMoreListView::ShowNormalItemListInfo(const ItemPresenterInfoList& dataList) {
    // Opens a view of its own, while the methods above fill the one they are called on. It sets up
    // no button.
    const Ref<GoldExchangeMoreListView> view = Open();
    view->mTitleLabel->SetText(Lang::GetString(Lang::RewardsInside));
    view->ShowRows<GoldExchangeItemInfoCell>(view->mInfoList, dataList);
}

// ---- its button ----

void GoldExchangeMoreListView::OnBuyIAPGiftClicked() {
    // When this reports the pack as handled, the view closes and no payment is started.
    if (IAPShopHandler::HandleGetFreeExchange(mGoldExchangeItem)) return CloseAlert();
    // Only a confirmed choice closes the view. After any other result it stays open for another
    // try, with the price worked out anew.
    const auto onPaymentEnd = [this](EnumPaymentCallbackType type) {
        if (type == EnumPaymentCallbackType::PaymentChooseConfirm)
            CloseAlert();
        else
            SetCostBtnText(PriceOf(*mGoldExchangeItem));  // a discount card has lowered it
    };
    IAPShopHandler::PaymentRequest(mGoldExchangeItem, {this, onPaymentEnd});
}

void GoldExchangeMoreListView::OnVipBoxLockAction() {
    Systems().Item()->ShowUseToolViewIconText(EnumResItemType::ResItem_VipUpgradePoint,
                                              Make<VipUseToolTopIconTextData>());
    // Nothing is bought here: this view makes way for the one that adds VIP points.
    CloseAlert();
}

void GoldExchangeMoreListView::OnVipBoxGoldOpenAction() {
    // Without enough gold nothing is paid, and the view stays open.
    if (!HasGoldOrOffersShop(mGoldExchangeItem->GoldPrice)) return;
    IAPShopHandler::PaymentByGold(mGoldExchangeItem);
    CloseAlert();
}
