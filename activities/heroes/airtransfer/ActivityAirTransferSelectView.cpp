/*
 * Lists the planes that fit one place of the exchange and hands the tapped one back to the caller.
 * Open stores the place and the callback, then asks for the player's planes, and OnUpdateList
 * fills the table when they have come. A tap goes through CheckPlane; only a plane that passes
 * reaches the callback and closes the view.
 */
#include "activities/heroes/airtransfer/ActivityAirTransferSelectView.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/heroes/airtransfer/ActivityAirTransferActivity.h"
#include "activities/heroes/airtransfer/ActivityAirTransferSelectCell.h"
#include "airforce/core/AirforceSystem.h"
#include "engine/core/Sort.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace AirTransfer {

ActivityAirTransferSelectView::ActivityAirTransferSelectView()
    : mActivity(GetActivity<ActivityAirTransferActivity>()) {}

void ActivityAirTransferSelectView::Open(Place place, Callback<Ref<AirplaneInfo>> onChosen) {
    const auto view = UIManager::CreateActionBarView<ActivityAirTransferSelectView>(ViewLayer::ActionBarView,
                                                                                    /*isFullScreen=*/true);
    view->mPlace = place;
    view->mOnChosen = std::move(onChosen);
    // Sent after the place and the callback are set, because OnUpdateList reads mPlace to pick the
    // planes.
    Systems().Airforce()->CommandControl.SendGetMyAirplaneListData(
        {view, &ActivityAirTransferSelectView::OnUpdateList});
}

void ActivityAirTransferSelectView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("Plane_exchange_8"));  // "Choose a plane"
}

void ActivityAirTransferSelectView::OnBind(Binder& node) { node("TableView", mPlanes)("mLabelNoNewPlane", mEmptyHint); }

void ActivityAirTransferSelectView::OnUpdateList() {
    RefList<AirplaneInfo> planes = mActivity->GetAirplaneList(mPlace);
    // Sorting by id gives a steady order, with his own planes and those on sale mixed.
    SortByKey(planes, [](const Ref<AirplaneInfo>& plane) { return plane->Config.ID; });
    mEmptyHint->SetActive(planes.empty());
    ShowRows<ActivityAirTransferSelectCell>(
        mPlanes, planes, [this](ActivityAirTransferSelectCell& cell, const Ref<AirplaneInfo>& plane) {
            cell.Binding(plane);
            cell.OnClickCell = {this, &ActivityAirTransferSelectView::OnClickPlane};
        });
}

// A refused plane leaves the view open for another choice. The callback belongs to the view, so it
// is called before Close.
void ActivityAirTransferSelectView::OnClickPlane(const Ref<AirplaneInfo>& plane) {
    if (!CheckPlane(plane)) return;
    mOnChosen(plane);
    Close();
}

// Stops at the first reason, so he sees one message per tap. Growth matters for the Grown place
// only; ownership and state are checked for both.
bool ActivityAirTransferSelectView::CheckPlane(const Ref<AirplaneInfo>& plane) const {
    if (mPlace == Place::Grown && !mActivity->CheckGrown(plane)) return false;
    if (!Systems().Airforce()->AirplaneCtl().IsMyAirplane(*plane)) {
        UIManager::CreateConfirmAlert(Lang::GetString("Plane_exchange_9"), [] {  // "This plane isn't yours yet..."
            Systems().Airforce()->UIController.OpenAirplaneShowView(EnumAirplaneShopTab::AirplaneShop);
        });
        return false;
    }
    // Shows the reason and returns false, so that each check can refuse in a single statement.
    const auto refuse = [](const char* why) {
        ToastOf(why);
        return false;
    };
    if (!plane->IsIdle()) return refuse("Plane_exchange_3");  // "The plane is on a march."
    // Every state but docking is refused, all with the same text.
    if (plane->SyncInfo.State.Value() != EnumAirplaneState::enDocking)
        return refuse("Plane_exchange_5");  // "The plane is on guard."
    return true;
}

}  // namespace AirTransfer
