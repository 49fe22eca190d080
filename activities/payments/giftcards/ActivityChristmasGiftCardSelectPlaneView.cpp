#include "activities/payments/giftcards/ActivityChristmasGiftCardSelectPlaneView.h"

#include "activities/heroes/airtransfer/ActivityAirTransferSelectCell.h"
#include "ui/ViewParts.h"

namespace ChristmasGiftCard {

void ActivityChristmasGiftCardSelectPlaneView::Open(const RefList<AirplaneInfo>& planes,
                                                    Callback<Ref<AirplaneInfo>> onSelectConfirm) {
    const auto view = UIManager::CreateActionBarView<ActivityChristmasGiftCardSelectPlaneView>(ViewLayer::ActionBarView,
                                                                                               /*isFullScreen=*/true);
    view->mOnSelectConfirm = std::move(onSelectConfirm);
    view->ShowPlanes(planes);
}

void ActivityChristmasGiftCardSelectPlaneView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("chris_giftcard1"));  // "Choose"
}

void ActivityChristmasGiftCardSelectPlaneView::OnBind(Binder& node) {
    node("TableView", mTableView)("mLabelNoNewPlane", mLabelNoNewPlane);
}

void ActivityChristmasGiftCardSelectPlaneView::ShowPlanes(const RefList<AirplaneInfo>& planes) {
    using Cell = AirTransfer::ActivityAirTransferSelectCell;
    mLabelNoNewPlane->SetActive(planes.empty());
    ShowRows<Cell>(mTableView, planes, [this](Cell& cell, const Ref<AirplaneInfo>& plane) {
        cell.Binding(plane);
        cell.OnClickCell = {this, &ActivityChristmasGiftCardSelectPlaneView::OnClickCell};
    });
}

void ActivityChristmasGiftCardSelectPlaneView::OnClickCell(const Ref<AirplaneInfo>& plane) {
    mOnSelectConfirm(plane);
    Close();
}

}  // namespace ChristmasGiftCard
