/*
 * Fills the cells of two kinds of shop and starts purchases from them. The template cell has the
 * shared steps for offer, price, discount and sold-out state, and ItemStoreMallCell calls them in
 * that order before it follows the limit. ItemPresenterWithPrice stands apart: a click passes its
 * Condition list and the limit, opens a purchase panel, and reaches ConfirmBuyCallback through
 * TryBuy. Both keep the subscription to the remaining stock in WhileBound() and clear it first
 * when they are given new data.
 */
#include "city/items/cards/ItemStoreCells.h"

#include "app/localization/LocalizationService.h"
#include "app/specs/RewardSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "city/items/shop/ItemBuyAgent.h"
#include "city/items/views/ItemStoreBuy.h"
#include "city/items/views/ItemViewParts.h"
#include "city/resources/ResourceModel.h"
#include "ui/alerts/ToastOf.h"

// ---- an offer ----

void ItemStoreMallTemplateCell::OnBind(Binder& node) {
    node("", mClickButton, [this] { OnClickCell(); });
    node("NameText", mNameText);
    node("ItemRoot/Card", mItemCard);
    node("PriceInfo/PriceRoot/OriginalPriceRoot", mOriginalPricePart);
    node("PriceInfo/PriceRoot/OriginalPriceRoot/OriginalCoinImage", mOriginalCoin);
    node("PriceInfo/PriceRoot/OriginalPriceRoot/OriginalPriceText", mOriginalPriceText);
    node("PriceInfo/PriceRoot/NewPriceRoot/NewCoinImage", mNewCoin);
    node("PriceInfo/PriceRoot/NewPriceRoot/NewPriceText", mNewPriceText);
    node("PriceInfo/BuyInfoText", mLimitText);
    node("DiscountRoot", mDiscountPart);
    node("DiscountRoot/DiscountText", mDiscountText);
    node("LockSpr", mLock);
}

void ItemStoreMallTemplateCell::ShowOffer(const Ref<ItemPresenterInfo>& offer) {
    mItemCard->SetContext(offer);
    // The card's own click is turned off, so that a touch on it counts as a click on the cell
    // instead of opening the item's description.
    mItemCard->ItemPresenter()->SetClickActive(false);
    mNameText->SetText(offer->Name());
    // Cells are reused, so the sold-out look of the last offer is undone here. ShowLimit may set
    // it again and therefore has to run later.
    SetSoldOut(false);
}

void ItemStoreMallTemplateCell::ShowPrice(const std::string& coinSprite, int64_t price, int64_t originalPrice) {
    for (const Ref<AdvancedImage>& coin : {mOriginalCoin, mNewCoin})
        coin->SetSprite(SpriteCollectionManager::GetSprite(coinSprite));
    mNewPriceText->SetText(ItemViews::Grouped(price));
    mOriginalPriceText->SetText(ItemViews::Grouped(originalPrice));
    // The old price appears only if it is higher: 80 instead of 100 shows both, while equal prices
    // show one.
    mOriginalPricePart->SetActive(price < originalPrice);
}

// In Chinese a discount is given as the tenths of the price that remain.
void ItemStoreMallTemplateCell::ShowDiscount(int32_t percentToPay) {
    // 70 percent to pay reads as 7 in Chinese and as "-30%" elsewhere. At 100 the badge is hidden,
    // whatever its text.
    mDiscountPart->SetActive(percentToPay < 100);
    mDiscountText->SetText(LocalizationService::Instance().IsChinese()
                               ? Lang::GetString(Lang::PercentOff, percentToPay / 10)
                               : Format("-{0}%", 100 - percentToPay));
}

void ItemStoreMallTemplateCell::SetSoldOut(bool isSoldOut) {
    mItemCard->ItemPresenter()->SetGot(isSoldOut);
    // A sold-out cell takes no clicks, so its purchase window can't be opened.
    mClickButton->SetEnabled(!isSoldOut);
}

// ---- of the item store ----

void ItemStoreMallCell::InitItemStoreMallCell(const Ref<ItemPresenterInfo>& itemInfo, bool isHotShop,
                                              EnumHotGroup hotGroup) {
    // Ends the subscription to the previous sale, whose changes would otherwise be written into
    // this offer. The three fields below must be set before the new subscription, as ShowLimit
    // reads them.
    WhileBound().Clear();
    mOffer = itemInfo;
    mIsHotShop = isHotShop;
    mHotGroup = hotGroup;
    ShopSaleConfig& sale = *itemInfo->SaleConfig();
    // Only hot offers can cost vouchers; all others are priced in gold.
    const bool inGold = !isHotShop || sale.Currency == ShopSaleConfig::EnumTradeCurrency::Gold;
    ShowOffer(itemInfo);
    ShowPrice(IconSpriteName(inGold ? IconType::Gold : IconType::VoucherCoins), sale.DiscountPrice(), sale.OriginPrice);
    // The page calls no local offer a hot one, so the second condition changes nothing there.
    ShowDiscount(isHotShop && hotGroup != EnumHotGroup::Hot_V1_Local ? sale.GetDiscount() : 100);
    mItemCard->SetNumberVisible(IsForToyPoints());

    // For a hot offer a negative CurLimit means no limit, even if IsLimit is set. Other offers are
    // limited if the item has a daily limit.
    const bool isLimited =
        isHotShop ? sale.IsLimit && sale.CurLimit.Value() >= 0 : ItemViews::HasDailyLimit(itemInfo->Id);
    mLimitText->SetActive(isLimited);
    // OnClickCell passes this text on to the purchase window, so an unlimited offer must not keep
    // the text of the cell's last one.
    mLimitText->SetText("");
    if (isLimited) sale.CurLimit.Subscribe({this, &ItemStoreMallCell::ShowLimit}).AddTo(WhileBound());
}

void ItemStoreMallCell::ShowLimit(int32_t currentLimit) {
    mLimitText->SetText(mIsHotShop || mHotGroup == EnumHotGroup::Hot_V3_ToyPoint
                            ? Lang::GetString(Lang::LeftOver, currentLimit)
                            : ItemViews::LimitText(currentLimit, mOffer->SaleConfig()->MaxLimit.Value()));
    // Runs for each change of the limit, so the cell closes when the last piece is bought and
    // opens again if the limit rises.
    SetSoldOut(currentLimit < 1);
}

void ItemStoreMallCell::OnClickCell() {
    ItemViews::Items().ShowItemStoreBuy(mOffer, mIsHotShop, mItemCard->Root()->Position(), /*onBought=*/nullptr,
                                        mLimitText->GetText(), /*isShowSecondConfirm=*/true);
}

// ---- of an exchange ----

void ItemPresenterWithPrice::OnBind(Binder& node) {
    node("mNodeItem/mNodePic/Card", mItemPresenter);
    node("mNodeItem/mBtnBuy", &ItemPresenterWithPrice::OnBuy);
    node("mNodeItem/mBtnBuy/Widget/mLblCost", mCost);
    node("mNodeItem/mNoLeftCountSpr", mSoldOutMark);
    node("mNodeItem/mNodeLock", mLockPart);
    node("mNodeItem/mNodeLock/mLblUnlockLv", mUnlockText);
}

void ItemPresenterWithPrice::SetData(const Ref<ItemPresenterWithPriceModel>& model) {
    // Without this, the stock of the previous model would still switch the sold-out mark.
    WhileBound().Clear();
    mModel = model;
    mItemPresenter->SetContext(model->Info, EnumPresenterStyle::BorderIconWithBgStyle);
    // Each new model starts unlocked, so SetUnlock has to be called after SetData.
    mLockPart->SetActive(false);
    mCost->SetText(std::to_string(model->Cost));
    // Only exactly 0 is sold out. A negative limit stands for an unlimited offer, as in OnBuy,
    // which announces a limit only above 0.
    model->Limit.Subscribe({this, [this](int32_t left) { mSoldOutMark->SetActive(left == 0); }}).AddTo(WhileBound());
}

void ItemPresenterWithPrice::SetUnlock(const std::string& text) {
    mLockPart->SetActive(true);
    mUnlockText->SetText(text);
}

void ItemPresenterWithPrice::OnBuy() {
    // These run even before the check for sold out, so an action such as a notice about a lock
    // takes precedence over it.
    for (const auto& [holds, action] : Condition)
        if (holds()) return action();
    const int32_t limit = mModel->Limit.Value();
    if (limit == 0) return ToastOf("costore_max_count");

    Ref<ItemStoreBuy> panel = OpenAlert<ItemStoreBuy>();
    // The model is captured because the cell may be given another one while the panel is open. The
    // panel is captured as a raw pointer: it holds this callback itself, and a Ref would make a
    // cycle that keeps it alive. On failure the panel stays open and gets false as its answer.
    auto buy = [this, model = mModel, panel = panel.Raw()](int32_t count, Callback<bool> answer) {
        if (TryBuy(model, count))
            panel->CloseAlert();
        else
            answer(false);
    };
    panel->InitBuyArgs({.Item = mModel->Info,
                        .From = mItemPresenter->Root()->Position(),
                        .Currency = RewardSpec::GetPicByType(EnumRewardType::R_SandCoin, -1),
                        .Price = mModel->Cost,
                        .Held = Resources().GetCurResourceByType(EnumWorldResourceType::SandCoin),
                        .Buy = {this, buy},
                        .MaxCount = limit});
    if (limit > 0) panel->SetInfoText(Lang::GetString("buy_limit_count", limit));
}

bool ItemPresenterWithPrice::TryBuy(const Ref<ItemPresenterWithPriceModel>& model, int32_t count) {
    // Widening the count first makes the product 64-bit: 50,000 pieces at 50,000 coins come to
    // 2,500,000,000, more than 32 bits can hold with a sign. A result of 0 means that he has just
    // enough.
    if (Resources().isEnoughResourceByType(model->CostType, int64_t{count} * model->Cost) >= 0) {
        ConfirmBuyCallback(model, count);
        // True says only that the purchase was handed to the callback, which is enough for OnBuy
        // to close the panel.
        return true;
    }
    ToastOf("daibi_not_enough_tip");  // "You don't have enough coins."
    ToastOf("E100002");               // "Not enough resources."
    return false;
}
