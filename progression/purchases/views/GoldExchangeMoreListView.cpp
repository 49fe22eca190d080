/*
 * Lists everything in a pack, or a plain set of rewards, in an alert whose button depends on what
 * it was opened for. The public Show methods and SetVipBoxView fill the list and title, then pick
 * a button and store its action in mOnBuy, which the cost button and the gold button share. The
 * handlers work on mPack, so the actions that buy need ShowPack to have run before them. Most
 * paths end by closing the alert; a payment request leaves it open until its callback comes.
 */
#include "progression/purchases/views/GoldExchangeMoreListView.h"

#include "city/items/ItemSystem.h"
#include "engine/core/Log.h"
#include "progression/purchases/IAPDataProvider.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IAPShopHandler.h"
#include "progression/purchases/views/PackParts.h"
#include "progression/vip/VipUseToolTopIconTextData.h"
#include "ui/ViewParts.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/effects/ImageExtension.h"

using GoldExchangeAdvancedCellHelper::PriceOf;

void GoldExchangeMoreListView::OnBind(Binder& node) {
    node("Panel/Title/txt_Title", mTitle)("Panel/m_infoList", mContents);
    node("Panel/mNodeTime", mTimePart)("Panel/mNodeTime/m_timeLabel", mTimeLeft);
    node("Panel/mNodeTime/m_newicon", mBadge);
    // Both buttons call whatever mOnBuy holds at the time of the press, so the action can be set
    // after binding. Setting it for one button replaces it for the other as well.
    node("Panel/Bottom/m_costBtn", mBuyButton, [this] { mOnBuy(); });
    node("Panel/Bottom/m_vipBtn", mGoldButton, [this] { mOnBuy(); });
    node("Panel/Bottom/m_confirmBtn", mOkButton, &GoldExchangeMoreListView::CloseAlert);
}

void GoldExchangeMoreListView::ShowPack(const Ref<GoldExchangeItem>& data) {
    // Kept for the button handlers, which run later and read the pack from here.
    mPack = data;
    // A null pack is logged and shows nothing. The callers test for null again themselves, since
    // this return does not stop them.
    if (!data) return Log::Error("GoldExchangeMoreListView SetData is null");
    // The provider's list has the gold in it as well, so unlike the large cell this view needs no
    // separate line for gold.
    ShowRows<GoldExchangeItemInfoCell>(mContents, Systems().IAP()->DataProvider.ContentsWithGold(*data));
    mBadge->SetPack(*data);
    mTitle->SetText(data->IapName.Name);
}

void GoldExchangeMoreListView::SetCostBtnText(const std::string& text) { mBuyButton->SetButtonText(text); }

void GoldExchangeMoreListView::ShowButton(const std::string& text, Callback<> onClick) {
    mBuyButton->SetActive(true);
    mBuyButton->SetButtonText(text);
    mOnBuy = std::move(onClick);
}

void GoldExchangeMoreListView::ShowGoldButton(int32_t price) {
    mGoldButton->SetActive(true);
    mGoldButton->SetSpriteName("icon_gold");
    mGoldButton->SetNumberText(std::to_string(price));
    // The gold button carries a fixed action, while ShowButton takes its action from the caller.
    mOnBuy = {this, &GoldExchangeMoreListView::OnClickGold};
}

// ---- what it is opened for ----

void GoldExchangeMoreListView::ShowIAPListView(const Ref<GoldExchangeItem>& data, bool isShowLimitTime) {
    ShowPack(data);
    if (!data) return;
    // A free gift has a text about its claim where other packs have a price. Both lead to
    // OnClickBuy, which tells the two cases apart itself.
    ShowButton(data->IsFreeGift ? GoldExchangeAdvancedCellHelper::GetFreeGiftText(*data) : PriceOf(*data),
               {this, &GoldExchangeMoreListView::OnClickBuy});
    // A press still tells him why he can't claim it.
    ImageExtension::SetGrayForChildren(mBuyButton->GetNode(), !GoldExchangeAdvancedCellHelper::CanBeClaimedNow(*data));
    if (isShowLimitTime) CountSaleDown(mTimePart, mTimeLeft, *data);
}

void GoldExchangeMoreListView::SetVipBoxView(const Ref<GoldExchangeItem>& data, const std::string& title,
                                             E_VipBoxState state) {
    ShowPack(data);
    if (!data) return;
    // This must come after ShowPack, which writes the pack's own name into the title.
    mTitle->SetText(title);
    switch (state) {
        case E_VipBoxState::Lock:
            // A locked box can't be bought, so its button leads to the view for VIP points
            // instead.
            return ShowButton(Lang::GetString("btn_add_vip_point_title"),
                              {this, &GoldExchangeMoreListView::OnClickGetPoints});
        case E_VipBoxState::WaitOpen:
            // A price in gold takes precedence over the price in money, and the two use different
            // buttons and handlers.
            if (data->GoldPrice > 0) return ShowGoldButton(data->GoldPrice);
            return ShowButton(PriceOf(*data), {this, &GoldExchangeMoreListView::OnClickBuy});
        // An opened box shows just its contents, and no button is turned on.
        case E_VipBoxState::Opened: return;
    }
}

void GoldExchangeMoreListView::ShowOptionalStoreItemList(const Ref<GoldExchangeItem>& data, const std::string& title,
                                                         Callback<> onBuy) {
    ShowPack(data);
    if (!data) return;
    mTitle->SetText(title);
    // The alert is closed before `onBuy` runs, so `onBuy` must not count on it being open.
    const auto closeAndBuy = [this, onBuy] {
        CloseAlert();
        onBuy();
    };
    ShowButton(PriceOf(*data), {this, closeAndBuy});
    CountSaleDown(mTimePart, mTimeLeft, *data);
}

void GoldExchangeMoreListView::ShowActivityDailySpecialBoxListInfo(const Ref<GoldExchangeItem>& data, bool hasBuy) {
    ShowIAPListView(data, /*isShowLimitTime=*/true);
    // This has to follow ShowIAPListView, which turns the buy button on. Just one of the two
    // buttons stays: the buy button before the purchase, the confirm button after it.
    mBuyButton->SetActive(!hasBuy);
    mOkButton->SetActive(hasBuy);
}

void GoldExchangeMoreListView::ShowRewardItemLIst(const ItemPresenterInfoList& rewards, bool isReceived,
                                                  bool canReceive, Callback<> callback) {
    mTitle->SetText(Lang::GetString(Lang::RewardsInside));
    ShowRows<GoldExchangeItemInfoCell>(mContents, rewards);
    // The caller's callback is the whole action here, as mPack is not set on this path. A handler
    // that reads mPack would not fit.
    ShowButton(isReceived ? Lang::GetString("L00005") : Lang::GetString(Lang::Get), std::move(callback));  // "Claimed"
    // A reward that was already received can't be pressed even if `canReceive` is true, nor can
    // one that is not yet due.
    mBuyButton->SetInteractable(canReceive && !isReceived);
}

void GoldExchangeMoreListView::ShowNormalItemListInfo(const ItemPresenterInfoList& dataList) {
    // As a static method it opens its own alert, so callers need no instance. It sets neither a
    // pack nor an action.
    const Ref<GoldExchangeMoreListView> view = Open();
    view->mTitle->SetText(Lang::GetString(Lang::RewardsInside));
    view->ShowRows<GoldExchangeItemInfoCell>(view->mContents, dataList);
}

// ---- its button ----

void GoldExchangeMoreListView::OnClickBuy() {
    // A free pack is dealt with by this call, and no payment is requested for it.
    if (IAPShopHandler::HandleGetFreeExchange(mPack)) return CloseAlert();
    const auto onPaymentEnd = [this](EnumPaymentCallbackType type) {
        // Only the confirmed choice closes the alert. After any other callback it stays open, and
        // the price is read again from the pack.
        if (type == EnumPaymentCallbackType::PaymentChooseConfirm)
            CloseAlert();
        else
            SetCostBtnText(PriceOf(*mPack));  // a discount card has lowered it
    };
    IAPShopHandler::PaymentRequest(mPack, {this, onPaymentEnd});
}

void GoldExchangeMoreListView::OnClickGetPoints() {
    Systems().Item()->ShowUseToolViewIconText(EnumResItemType::ResItem_VipUpgradePoint,
                                              Make<VipUseToolTopIconTextData>());
    CloseAlert();
}

void GoldExchangeMoreListView::OnClickGold() {
    // Without enough gold nothing is paid and the alert stays open. The check has to come before
    // the payment, which follows without a further question.
    if (!HasGoldOrOffersShop(mPack->GoldPrice)) return;
    IAPShopHandler::PaymentByGold(mPack);
    CloseAlert();
}
