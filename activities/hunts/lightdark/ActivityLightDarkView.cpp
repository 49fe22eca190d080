/*
 * Shows one of three sub-views under two tabs: the list of items, the mission of the active item,
 * or the stores. The selected tab and the activity's ActiveItemInfo decide which one, and
 * ShowSubView applies that both when the tab changes and when MissionsChanged is raised. Data and
 * requests go through the shared activity, so the page keeps no event data of its own.
 */
#include "activities/hunts/lightdark/ActivityLightDarkView.h"

#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/lightdark/ActivityLightDark.h"
#include "activities/hunts/lightdark/LightDarkMissionViews.h"
#include "activities/hunts/lightdark/LightDarkStoreView.h"
#include "app/specs/GameHelpSpec.h"
#include "ui/ViewParts.h"

namespace LightDark {

ActivityLightDarkView::ActivityLightDarkView() : mActivity(GetActivity<ActivityLightDark>()) {}

void ActivityLightDarkView::OnBind(Binder& node) {
    node("NodeTime/mLblTime", mRefreshTimeLeft)("mTabBtns", mTabs);
    // "The better a side likes you, the more its...", "Lanterns and masks set you missions on the..."
    node("NodeTime/mBtnTip",
         [this] { GameHelpSpec::ShowHelpTips(Lang::GetString(IsStoreTab() ? "lightdark51" : "lightdark50")); });
    node("mNodeSubView/mMissionView", mMissionView)("mNodeSubView/mMissionDetailView", mMissionDetailView);
    node("mNodeSubView/mStoreView", mStoreView);
}

void ActivityLightDarkView::OnInitializeComponent() {
    mRefreshTimeLeft->Pattern = Lang::GetString("lightdark13");  // "New goods in {0}"
    // The order must match the enum Tab, since IsStoreTab compares the selected index with
    // StoreTab, which is 1.
    mTabs->InitTabs({Lang::GetString("lightdark_missions"), Lang::GetString("lightdark_stores")});
    mTabs->onTabChanged.AddListener({this, &ActivityLightDarkView::OpenTab});
    mActivity->MissionsChanged.Subscribe({this, &ActivityLightDarkView::ShowSubView}).AddTo(Disposables());
    ShowSubView();
    mActivity->SendLightDarkItemInfoCommand();
}

bool ActivityLightDarkView::IsStoreTab() const { return mTabs->SelectedIndex() == StoreTab; }

void ActivityLightDarkView::ShowViewInCentralizedShop() {
    mTabs->Select(StoreTab);
    // With the tabs hidden the index stays at StoreTab, so a later MissionsChanged still leaves
    // the stores in view.
    mTabs->SetActive(false);
}

// The limits of the stores are reset each day, so the event's last data may be of yesterday.
void ActivityLightDarkView::OpenTab() {
    ShowSubView();
    if (!IsStoreTab()) return mRefreshTimeLeft->SetText("");
    // When the day ends OpenTab runs again, which sets the countdown for the next day and asks for
    // the stores anew.
    AskForNext(*mRefreshTimeLeft, TimeHelper::GetTomorrowTimeInSec(), *mActivity,
               {this, &ActivityLightDarkView::OpenTab});
    mActivity->SendLightDarkStoreInfoCommand();
}

void ActivityLightDarkView::ShowSubView() {
    const bool isStore = IsStoreTab(), hasMission = mActivity->ActiveItemInfo != nullptr;
    mStoreView->SetActive(isStore);
    mMissionView->SetActive(!isStore && !hasMission);
    // This must come before ShowMissionView, which returns at once while the detail view is
    // hidden.
    mMissionDetailView->SetActive(!isStore && hasMission);
    if (isStore) return;
    if (hasMission)
        mMissionDetailView->ShowMissionView();
    else
        mMissionView->RefreshView();
}

}  // namespace LightDark
