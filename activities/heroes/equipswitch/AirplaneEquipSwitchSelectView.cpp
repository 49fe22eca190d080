/*
 * Lets the player pick one piece from a given list and hands the choice to a callback. A press on
 * a card sets or clears mChosenPiece, and the grid asks for that same field when it marks the
 * selected card. The confirm button passes the choice on and closes the view.
 */
#include "activities/heroes/equipswitch/AirplaneEquipSwitchSelectView.h"

#include "activities/framework/ActivitySystem.h"
#include "airforce/core/equipment/AirplaneEquipInfo.h"
#include "airforce/equipviews/cards/AfCardGrid.h"
#include "ui/ViewParts.h"

namespace EquipSwitch {

void AirplaneEquipSwitchSelectView::Open(const RefList<AirplaneEquipInfo>& pieces,
                                         Callback<Ref<AirplaneEquipInfo>> onChosen) {
    const auto view = UIManager::CreateActionBarView<AirplaneEquipSwitchSelectView>(ViewLayer::ActionBarView,
                                                                                    /*isFullScreen=*/true);
    view->mOnChosen = std::move(onChosen);
    // The grid is used right after the view's creation, so OnBind must have run by then.
    view->mPieces->SetCards(pieces);
}

void AirplaneEquipSwitchSelectView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(166067));  // "Choose a piece"
}

void AirplaneEquipSwitchSelectView::OnBind(Binder& node) {
    node("CenterNode/GridTableView", mPieces);
    // Nothing has to be chosen: the callback then gets null, so it must be able to take that.
    node("BottomNode/mBtnConfirm", [this] {
        mOnChosen(mChosenPiece);
        Close();
    });
    mPieces->IsSelected = {this, [this](const Ref<ItemPresenterInfo>& piece) { return piece == mChosenPiece; }};
    mPieces->OnClickAction = {this, &AirplaneEquipSwitchSelectView::OnClickPiece};
}

// A second press takes the choice back.
void AirplaneEquipSwitchSelectView::OnClickPiece(Ptr<ItemPresenter> card) {
    const auto piece = Cast<AirplaneEquipInfo>(card->GetContext());
    mChosenPiece = piece == mChosenPiece ? nullptr : piece;
    mPieces->Refresh();
}

}  // namespace EquipSwitch
