/*
 * Draws the offers page from the state of its activity and turns clicks into requests to it.
 * Showing a tab requests that tab's panel; when the activity reports a change, RefreshView redraws
 * packs, tasks, refresh buttons and the item count together. The view keeps no copy of the offers,
 * so a click on refresh changes nothing on screen until the activity reports new data.
 */
#include "activities/stores/responsivehouse/ResponsiveHouseView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/stores/responsivehouse/ActivityMultiLineRewardItem.h"
#include "activities/stores/responsivehouse/ResponsiveHouseActivity.h"
#include "city/items/ItemModel.h"
#include "city/items/bag/BagItemMgr.h"
#include "progression/purchases/IAPSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace ResponsiveHouse {

using enum ResponsiveHouseActivity::Tab;

ResponsiveHouseView::ResponsiveHouseView() : mActivity(GetActivity<ResponsiveHouseActivity>()) {}

void ResponsiveHouseView::OnBind(Binder& node) {
    node("NodeTime", mTime)("TabBtns", mTabs);
    node("NodeTab1Content", mPacksTab)("NodeTab1Content/Top/ItemCount", mItemCount);
    node("NodeTab1Content/Top/ItemHotImage", mItemIcon)("NodeTab1Content/Tab1TableNode", mPacks);
    node("NodeTab1Content/Bottom/RefreshLeftTime", mRefreshesLeft);
    // Both buttons lead to the same handler, which tells a free refresh from a paid one by the
    // price in the activity.
    node("NodeTab1Content/Bottom/BtnRefresh", mRefreshButton, &ResponsiveHouseView::OnClickRefresh);
    node("NodeTab1Content/Bottom/BtnFree", mFreeRefreshButton, &ResponsiveHouseView::OnClickRefresh);
    node("Tab2TableNode", mTasks);
}

void ResponsiveHouseView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mTasks->SetUp(*mActivity,
                  ClaimOrGo<ResponsiveHouseTaskModel>({mActivity, &ResponsiveHouseActivity::SendGetTaskCmd}));
    // The labels must stand in the order of the Tab values, because ShowTab compares the index of
    // the tab with them.
    mTabs->InitTabs({Lang::GetString("rewards_list"), Lang::GetString("season_consum_tasks")});
    mTabs->onTabChanged.AddListener({this, &ResponsiveHouseView::ShowTab});
    // Subscribed before ShowTab below sends the first request, so that its answer is sure to find
    // a listener.
    mActivity->ModelChanged.Subscribe({this, &ResponsiveHouseView::RefreshView}).AddTo(Disposables());
    const auto showDot = [this](bool hasReward) { mTabs->SetRedPoint(TasksTab, hasReward); };
    mActivity->BoolNotify().Subscribe({this, showDot}).AddTo(Disposables());
    ShowTab(PacksTab);
}

void ResponsiveHouseView::SelectTabBtn(int32_t index) { mTabs->Select(index, /*force=*/true); }

void ResponsiveHouseView::ShowTab(int32_t index) {
    mPacksTab->SetActive(index == PacksTab);
    mTasks->Root()->SetActive(index == TasksTab);
    if (index == PacksTab) mActivity->SendRewardPanelCmd();
    if (index == TasksTab) mActivity->SendTaskPanelCmd();
}

void ResponsiveHouseView::RefreshView() {
    // Five rewards still fit in the low row of 276; a pack with six gets the height of 376.
    constexpr float oneLine = 276, twoLines = 376;
    constexpr size_t cardsInALine = 5;
    RowList packs;
    for (const Ref<ResponsiveHouseRewardModel>& pack : mActivity->RewardModels)
        packs.Add<ActivityMultiLineRewardItem>(pack).Height(pack->Rewards.size() > cardsInALine ? twoLines : oneLine);
    ShowRows(mPacks, packs);
    mTasks->ShowTasks(mActivity->TaskModels);
    ShowRefreshes();
    ShowItem();
}

// One of the two buttons is visible at a time: at a price of 0 the free one, at 50 the one with
// the number. When no refreshes are left, the paid button is disabled but the free one isn't, so
// OnClickRefresh has to check the number itself.
void ResponsiveHouseView::ShowRefreshes() {
    const ResponsiveHouseActivity& house = *mActivity;
    const bool isFree = house.RefreshGold == 0;
    // "Changes left"
    mRefreshesLeft->SetText(Format("{0}: {1}", Lang::GetString("season_consum5"), house.RefreshNum));
    mFreeRefreshButton->SetActive(isFree);
    mRefreshButton->SetActive(!isFree);
    mRefreshButton->SetSpriteName("ui_gold");
    mRefreshButton->SetNumberText(std::to_string(house.RefreshGold));
    mRefreshButton->SetInteractable(house.RefreshNum > 0);
}

void ResponsiveHouseView::ShowItem() {
    // If there is no such item, the icon and the count stay as they are.
    const Ptr<ItemInfo> item = Bag().EnsureGetItemById(mActivity->ItemId);
    if (!item) return;
    // Keeps its own copy of the name, because it runs again whenever the count changes, long after
    // this method has returned.
    const auto showCount = [this, name = item->Name()](int64_t count) {
        mItemCount->SetText(Format("{0}: {1}", name, count));
    };
    mItemIcon->SetHotImageId(item->Icon());
    // RefreshView comes here after every change of the model. Assigning to the serial disposable
    // ends the previous subscription, so they don't pile up.
    mWatchingItem = item->Count.Subscribe({this, showCount});
}

void ResponsiveHouseView::OnClickRefresh() {
    // Runs when he confirms, and reads the number and the price from the activity at that moment,
    // not from when the question was opened.
    const auto onConfirm = [this] {
        if (mActivity->RefreshNum < 1) return ToastOf("rts_personal_boss_nocount");
        if (Systems().IAP()->ChecGoldAndShowGoToPay(mActivity->RefreshGold)) mActivity->SendRefreshRewardPanelCmd();
    };
    std::string question = Lang::GetString("season_consum18");  // "Replace all offers by others?"
    // "That costs {0:N0} gold."
    if (mActivity->RefreshGold > 0) question += "\n" + Lang::GetString("season_consum_price", mActivity->RefreshGold);
    UIManager::CreateConfirmAlert(question, {this, onConfirm});
}

}  // namespace ResponsiveHouse
