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
    view->mSelectCallBack = std::move(onChosen);
    view->mGrid->SetCards(pieces);
}

void AirplaneEquipSwitchSelectView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(166067));  // "Choose a piece"
}

void AirplaneEquipSwitchSelectView::OnBind(Binder& node) {
    node("CenterNode/GridTableView", mGrid);
    node("BottomNode/mBtnConfirm", [this] {
        mSelectCallBack(mSelectInfo);
        Close();
    });
    mGrid->IsSelected = {this, [this](const Ref<ItemPresenterInfo>& piece) { return piece == mSelectInfo; }};
    mGrid->OnClickAction = {this, [this](Ptr<ItemPresenter> card) {
                                const auto piece = Cast<AirplaneEquipInfo>(card->GetContext());
                                mSelectInfo = piece == mSelectInfo ? nullptr : piece;
                                mGrid->Refresh();
                            }};
}

}  // namespace EquipSwitch
