/*
 * Shows the cards he holds, the presents they buy, and a button to the event that brings more
 * cards. Opening the page requests the list, and RefreshView redraws the cards and the rows
 * whenever ModelChanged fires. A purchase runs from a cell through the exchange callback to the
 * activity, which then asks for the list again.
 */
#include "activities/stores/redemption/RedemptionPresentActView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/redemption/RedemptionPresentActivity.h"
#include "city/items/views/ItemViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace RedemptionPresent {

RedemptionPresentActView::RedemptionPresentActView() : mActivity(GetActivity<RedemptionPresentActivity>()) {}

void RedemptionPresentActView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("Top/CCSprite", mPoster);
    node("Top/Cards/mSprTicket", mTicketIcon)("Top/Cards/mLblNum", mTickets);
    node("Top/mBtnGo", &RedemptionPresentActView::OnClickGo);
    node("mNodeList", mPresents);
}

void RedemptionPresentActView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    ShowFestivalPoster(*mPoster, mActivity->Info);
    // Subscribed before the request goes out, so that its reply finds the page listening.
    mActivity->ModelChanged.Subscribe({this, &RedemptionPresentActView::RefreshView}).AddTo(Disposables());
    mActivity->SendRedemptionPresentInfoCmd();
}

void RedemptionPresentActView::RefreshView() {
    const Ptr<ItemInfo> card = Bag().EnsureGetItemById(mActivity->GoodsId);
    mTicketIcon->SetActive(static_cast<bool>(card));
    mTickets->SetText("");
    // The reply may name another card, or the bag may not know it. Without this, the former card's
    // count would go on writing to the label.
    mCards.Dispose();
    if (card) {
        const auto showHeld = [this, name = card->Name()](int64_t held) {
            mTickets->SetText(Format("{0}: {1}", name, held));
        };
        mTicketIcon->SetHotImageId(card->Icon());
        mCards = card->Count.Subscribe({this, showHeld});
    }
    // Cells know only StoreGoods. The cast back holds because the rows below are made from the
    // activity's own Presents.
    const auto exchange = [event = mActivity.Raw()](const Ref<StoreGoods>& goods, int32_t count,
                                                    Callback<bool> onDone) {
        event->SendRedemptionPresentExchangeCmd(*Cast<RedemptionPresentActModel>(goods), count, onDone);
    };
    ShowRows<StoreGoodsCell>(mPresents, mActivity->Presents, [=, this](StoreGoodsCell& cell, const auto& present) {
        cell.Binding(present, StoreCoin::OfItem(mActivity->GoodsId), {mActivity, exchange});
    });
}

void RedemptionPresentActView::OnClickGo() {
    const auto source = static_cast<EnumActivityEventType>(mActivity->JumpActID);
    if (!IsActivityOpen(source)) return ToastOf(161546);  // "That event isn't running."
    Systems().Activity()->ShowActivityView(source);
}

}  // namespace RedemptionPresent
