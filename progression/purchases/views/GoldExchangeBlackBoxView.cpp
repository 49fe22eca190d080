/*
 * Shows one pack at a time out of a growing list, with arrows to step through it. SetData appends
 * packs and goes back to the first; ShowPack is the one place that changes the index and fills the
 * widgets from the pack at that index. The buy area reports to OnBuy, which hands over to the
 * owner's action, claims a free pack or requests payment. The alert closes after a free claim, on
 * the shop's purchase signal, or when the discount season's event arrives.
 */
#include "progression/purchases/views/GoldExchangeBlackBoxView.h"

#include "activities/framework/ActivityTypes.h"
#include "engine/reactive/MessageBroker.h"
#include "progression/purchases/GoldExchangeItem.h"
#include "progression/purchases/IAPSystem.h"
#include "progression/purchases/payment/IAPShopHandler.h"
#include "progression/purchases/payment/IPurchaseHandler.h"
#include "progression/purchases/views/PackParts.h"
#include "ui/ViewParts.h"

void GoldExchangeBlackBoxView::OnBind(Binder& node) {
    node("Panel/Title/txt_Title", mTitle)("Panel/Poster/mIAPBGImage", mPoster)("Panel/Poster/Badge", mBadge);
    node("Panel/Poster/Texts/m_IAPText", mSubtitle)("Panel/Poster/Texts/mResourceText", mHighlight);
    node("Panel/Poster/mNodeTime", mTimePart)("Panel/Poster/mNodeTime/m_timeLabel", mTimeLeft);
    // At the ends these ask for an index outside the list, which ShowPack ignores.
    node("Panel/Poster/mArrowLeft", mArrowLeft, [this] { ShowPack(mIndex - 1); });
    node("Panel/Poster/mArrowRight", mArrowRight, [this] { ShowPack(mIndex + 1); });
    node("Panel/Content/GoldNum", mGoldPart)("Panel/Content/GoldNum/m_getGoldNumText", mGoldText);
    node("Panel/Content/mTableView", mContents)("Panel/m_BuyNode", mBuyArea);
}

void GoldExchangeBlackBoxView::OnInitializeComponent() {
    mBuyArea->OnBuy = {this, &GoldExchangeBlackBoxView::OnBuy};
    mBuyArea->IsInPopup = true;
    Systems().IAP()->PurchaseHandler.OnPurchaseListener.AddListener({this, &GoldExchangeBlackBoxView::CloseAlert});
    const auto onEvent = [this](EnumActivityEventType type) {  // the season has ended, and with it its prices
        if (type == EnumActivityEventType::kEventPointDiscountSeason) CloseAlert();
    };
    MessageBroker::Receive<EnumActivityEventType>({this, onEvent}).AddTo(Disposables());
}

void GoldExchangeBlackBoxView::SetData(const RefList<GoldExchangeItem>& packs) {
    // Packs from earlier calls stay in front, so a second call shows the first pack of the first
    // call again, not the first of the new ones.
    mPacks.insert(mPacks.end(), packs.begin(), packs.end());
    ShowPack(0);
}

void GoldExchangeBlackBoxView::ShowPack(int32_t index) {
    // The signed count lets the index be compared with it directly, even when a left arrow asks
    // for -1.
    const auto count = static_cast<int32_t>(mPacks.size());
    // An index out of range leaves the shown pack and mIndex as they were. This also covers an
    // empty list, for which even index 0 is refused.
    if (index < 0 || index >= count) return;
    mIndex = index;
    // With three packs, index 0 has only the right arrow, index 1 has both and index 2 only the
    // left one. A single pack has neither.
    mArrowLeft->SetActive(index > 0);
    mArrowRight->SetActive(index < count - 1);

    GoldExchangeItem& pack = *mPacks[index];
    ShowPoster(mPoster, pack);
    mTitle->SetText(pack.IapName.Name);
    mSubtitle->SetText(pack.IapName.Subname);
    ShowHighlight(mHighlight, pack);
    mGoldPart->SetActive(pack.GoldDoller > 0);
    mGoldText->SetText(NumberText(pack.GoldDoller, "N0"));
    ShowRows<GoldExchangeItemInfoCell>(mContents, pack.ItemList());
    mBadge->SetPack(pack);
    mBuyArea->SetPack(mPacks[index]);
    CountSaleDown(mTimePart, mTimeLeft, pack);
}

void GoldExchangeBlackBoxView::OnBuy() {
    // The owner's action replaces the whole purchase, the free claim included, and the alert is
    // not closed on this path.
    if (BuyClickAction) return BuyClickAction();
    const Ref<GoldExchangeItem> pack = mPacks.at(mIndex);
    if (IAPShopHandler::HandleGetFreeExchange(pack)) return CloseAlert();
    // The payment's callback only refreshes the buy area. Closing after a purchase is left to the
    // listener set up in OnInitializeComponent.
    IAPShopHandler::PaymentRequest(pack, {mBuyArea, &PackBuyArea::Refresh});
}
