/*
 * Opens a full-screen list of planes and hands the tapped one to the caller's callback. Open
 * creates the window, stores the callback and fills the rows; OnClickCell answers and closes.
 * Leaving by other means calls nothing, so a caller can't count on an answer.
 */
#include "activities/payments/giftcards/ActivityChristmasGiftCardSelectPlaneView.h"

#include "activities/heroes/airtransfer/ActivityAirTransferSelectCell.h"
#include "ui/ViewParts.h"

namespace ChristmasGiftCard {

void ActivityChristmasGiftCardSelectPlaneView::Open(const RefList<AirplaneInfo>& planes,
                                                    Callback<Ref<AirplaneInfo>> onSelectConfirm) {
    const auto view = UIManager::CreateActionBarView<ActivityChristmasGiftCardSelectPlaneView>(ViewLayer::ActionBarView,
                                                                                               /*isFullScreen=*/true);
    view->mOnChosen = std::move(onSelectConfirm);
    // Comes after the creation, since it uses the nodes that OnBind fills.
    view->ShowPlanes(planes);
}

void ActivityChristmasGiftCardSelectPlaneView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("chris_giftcard1"));  // "Choose"
}

void ActivityChristmasGiftCardSelectPlaneView::OnBind(Binder& node) {
    node("TableView", mPlanes)("mLabelNoNewPlane", mEmptyHint);
}

void ActivityChristmasGiftCardSelectPlaneView::ShowPlanes(const RefList<AirplaneInfo>& planes) {
    using Cell = AirTransfer::ActivityAirTransferSelectCell;
    // With no planes the window still opens, and shows this hint in place of rows.
    mEmptyHint->SetActive(planes.empty());
    ShowRows<Cell>(mPlanes, planes, [this](Cell& cell, const Ref<AirplaneInfo>& plane) {
        cell.Binding(plane);
        cell.OnClickCell = {this, &ActivityChristmasGiftCardSelectPlaneView::OnClickCell};
    });
}

void ActivityChristmasGiftCardSelectPlaneView::OnClickCell(const Ref<AirplaneInfo>& plane) {
    // Called before Close, while the window that owns the callback still stands.
    mOnChosen(plane);
    Close();
}

}  // namespace ChristmasGiftCard
