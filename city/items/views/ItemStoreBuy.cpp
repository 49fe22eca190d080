/*
 * Sells one offer in a panel with a slider for the count, while the item's card flies in and out.
 * The Init methods all lead to InitBuyArgs, which stores the offer that the rest reads, so one
 * must run before he can buy. A press goes through OnBuy, perhaps a question, and Buy. That either
 * calls mBuyAndClose and closes, or calls the offer's Buy and waits for OnBought.
 */
#include "city/items/views/ItemStoreBuy.h"

#include "airforce/equipviews/cards/EquipCards.h"
#include "city/items/ItemHelper.h"
#include "city/items/views/ItemViewParts.h"
#include "engine/time/Timer.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/cells/SlideBars.h"
#include "ui/items/SimpleCard.h"

void ItemStoreBuy::OnBind(Binder& node) {
    node("m_sprBG", mPanel);
    node("m_sprBG/Title/m_lblTip", mTitle);
    node("m_sprBG/m_lblTitle", mName);
    node("m_sprBG/m_lblInfo", mDescription);
    node("m_sprBG/m_lblDesc", mLimitText);
    node("m_sprBG/m_Slider", mSlider);
    node("m_sprBG/BuyCustomButton", mBuyButton, &ItemStoreBuy::OnBuy);
    node("m_sprBG/Title/btn_Close", &ItemStoreBuy::CloseAlert);
    node("ItemRoot/Card", mCard);
}

// ---- filling ----

void ItemStoreBuy::InitStoreBuy(const Offer& offer) {
    InitBuyArgs(offer);
    if (Cast<ItemInfo>(offer.Item) && (offer.MaxCount != NoLimit || offer.Item->SaleConfig()->IsLimit))
        SetInfoText(offer.LimitText);
}

// The offer is taken by value, as its limit text is filled in here. With a limit of 10 and 3 in
// AllianceShopCurLimit, LimitText gets 7 and 10.
void ItemStoreBuy::InitAllianceShopBuy(Offer offer) {
    const ShopSaleConfig& sale = *offer.Item->SaleConfig();
    const int32_t limit = sale.AllianceShopMaxLimit.Value();
    const bool isLimited = sale.IsAllianceShopLimit && Tuning().Switch.ItemSwitch.SwitchStoreDailyLimit;
    offer.LimitText = isLimited ? ItemViews::LimitText(limit - sale.AllianceShopCurLimit.Value(), limit) : "";
    InitStoreBuy(offer);
    SetNumberVisible(false);
}

void ItemStoreBuy::InitStoreBuyByGold(const Ref<ItemPresenterInfo>& info, Vector3 beginPos, int32_t price,
                                      Callback<int32_t> buy) {
    // Its presence sends Buy down the path that doesn't wait; the offer below has no Buy of its
    // own.
    mBuyAndClose = std::move(buy);
    InitBuyArgs({.Item = info,
                 .From = beginPos,
                 .Currency = IconSpriteName(IconType::Gold),
                 .Price = price,
                 .Held = ItemViews::Gold()});
}

void ItemStoreBuy::InitBuyArgs(const Offer& offer) {
    mOffer = offer;
    const Ref<ItemPresenterInfo>& info = offer.Item;
    // For the bag's own item, Count is his stock and not the size of the offer.
    const bool isItem = static_cast<bool>(Cast<ItemInfo>(info));
    // Compares the objects and not their ids: an offer can have the id of an item in the bag and
    // still state its own number of pieces.
    const bool isStock = isItem && Bag().EnsureGetItemById(info->Id).Raw() == info.Raw();
    mPiecesInOffer = isStock ? 1 : info->Count.Value();
    int32_t maxCount = offer.MaxCount;
    // A limit given by the opener goes before the one in the sale config.
    if (maxCount == NoLimit && isItem && info->SaleConfig()->IsLimit) maxCount = info->SaleConfig()->CurLimit.Value();

    mBuyButton->SetSpriteName(offer.Currency);
    mName->SetText(info->Name());
    mDescription->SetText(info->Desc());
    InitSlider(maxCount);
    ShowCard();
}

void ItemStoreBuy::ShowCard() {
    mCard->SetContextScaleSize({120, 120});
    mCard->SetContext(mOffer.Item, EnumPresenterStyle::BorderIconOnlyStyle);
    mCard->ItemPresenter()->SetClickActive(false);
    if (Ptr<SimpleCard> simple = mCard->ItemPresenter()->GetItemView<SimpleCard>()) simple->HideBG();
    if (Ptr<PresenterAfEquipCell> piece = mCard->ItemPresenter()->GetItemView<PresenterAfEquipCell>())
        piece->SetCardStyle(EnumEquipCardStyle::EquipCellShowType_Normal);
    ItemHelper::BeginMove(mCard->Root(), mOffer.From, mCard->Root()->Position());
    constexpr double secondsBeforeCardArrives = 0.4;
    // The timer is held so that OnBought can stop it.
    mPanelDelay = Timer::After(secondsBeforeCardArrives, {this, [this] { mPanel->SetActive(true); }});
}

void ItemStoreBuy::InitSlider(int32_t maxCount) {
    // With 1000 held and a price of 300 he can pay for 3, and a limit of 2 makes it 2. With 100
    // held the result is still 1, so the panel shows a price that he can't pay. A price of 0 gives
    // 1 and avoids the division.
    const int64_t affordable = mOffer.Price > 0 ? mOffer.Held / mOffer.Price : 1;
    // A limit of 0 doesn't count: what is sold out is refused before this window, or by the server.
    mMaxToBuy = static_cast<int32_t>(std::clamp<int64_t>(affordable, 1, maxCount > 0 ? maxCount : INT32_MAX));
    const bool isLocked = mMaxToBuy == 1 && mMaxCountIsOne;
    mSlider->SetSliderRange(isLocked ? 0 : 1, mMaxToBuy);  // from 0 to 1 the locked bar is full
    mSlider->SetSliderInteractable(!isLocked);
    mSlider->SetValue(mCount);
    mSlider->SetValueChangeListener({this, &ItemStoreBuy::UpdatePrice});
    // The value was set before the listener, so the first price is written by hand.
    UpdatePrice(mSlider->Value());
}

void ItemStoreBuy::UpdatePrice(int32_t count) {
    // The locked bar starts at 0, but at least one is always priced and bought.
    mCount = std::max(count, 1);
    mBuyButton->SetNumberText(ItemViews::Grouped(Total()));
    mBuyButton->SetNumberTextColorOverride(WarnIf(Total() > mOffer.Held));
}

void ItemStoreBuy::SetTitle(const std::string& text) { mTitle->SetText(text); }
void ItemStoreBuy::SetInfoText(const std::string& limitText) { mLimitText->SetText(limitText); }
void ItemStoreBuy::SetNumberVisible(bool visible) { mCard->SetNumberVisible(visible); }
void ItemStoreBuy::SetCommonNumber(int64_t dispCount) { mCard->SetCommonNumber(dispCount); }
void ItemStoreBuy::ShowSlider(bool show) { mSlider->SetActive(show); }

// ---- buying ----

void ItemStoreBuy::OnBuy() {
    // With at most one to buy there is no count to get wrong, so the question is skipped.
    if (!IsShowSecondConfirm || mMaxToBuy < 2) return Buy();
    std::string currency;
    // The offer holds only the icon's name, so the currency is found by comparing icons. For
    // others the name stays empty.
    for (IconType type : {IconType::Gold, IconType::VoucherCoins, IconType::AllianceHonor})
        if (mOffer.Currency == IconSpriteName(type)) currency = IconInfo::GetItemNameByType(type);
    UIManager::CreateConfirmAlert(Lang::GetString("cost", Total(), currency, mOffer.Item->Name(), mCount),
                                  {this, &ItemStoreBuy::Buy});
}

// The button is disabled until the answer, so that a second press doesn't buy again. It is enabled after a while
// anyway, as some callers never answer.
void ItemStoreBuy::Buy() {
    const Ref<ItemStoreBuy> held = this;  // the callbacks may close it
    if (mBuyAndClose) {
        mBuyAndClose(mCount);
        return CloseAlert();
    }
    if (!mOffer.Buy) return;
    constexpr double longestWaitInSeconds = 5;
    mBuyButton->SetInteractable(false);
    // Started before the purchase: an answer given at once must find the timer to stop, or it
    // would enable the button after a success.
    mUnlock = Timer::After(longestWaitInSeconds, {this, [this] { mBuyButton->SetInteractable(true); }});
    mOffer.Buy(mCount, {this, &ItemStoreBuy::OnBought});  // if he has too little, the opener refuses
    if (mOffer.Held >= Total()) return;
    OfferRecharge();
    CloseAlert();
}

void ItemStoreBuy::OfferRecharge() const {
    if (mOffer.Currency == IconSpriteName(IconType::Gold)) return UIManager::ShowGoldRechargeShopView();
    // Other currencies have no recharge to offer; the panel just closes.
    if (mOffer.Currency == IconSpriteName(IconType::VoucherCoins)) OfferVouchers(/*backToMain=*/true);
}

void ItemStoreBuy::OnBought(bool isSuccess) {
    mUnlock.Dispose();
    // After a success the button stays disabled while the card flies away; after a failure he can
    // try again.
    mBuyButton->SetInteractable(!isSuccess);
    if (!isSuccess) return;
    // If the purchase was faster than the card, the timer would otherwise show the panel again.
    mPanelDelay.Dispose();
    mPanel->SetActive(false);
    mCard->ClearDisposable();  // else the new stock would replace the number
    // 3 offers of 5 pieces show 15.
    SetCommonNumber(mCount * mPiecesInOffer);
    ItemHelper::EndMove(mCard->Root(), {this, &ItemStoreBuy::CloseAlert});
}
