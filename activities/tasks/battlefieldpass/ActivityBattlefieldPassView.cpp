/*
 * Shows the level of the pass and, below it, either the rewards or the tasks, and keeps both in
 * step with the data in the activity. BattlefieldPassLevelUpdateObserver announces new data and
 * leads to RefreshView, which a change of tab runs as well. OnTabChanged creates the view of a tab
 * before RefreshView uses it, so a tab has to be selected before the first reply is shown. Until
 * that reply the activity has no pass, and the methods that read it return early.
 */
#include "activities/tasks/battlefieldpass/ActivityBattlefieldPassView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/rewards/LevelScoreBar.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/battlefieldpass/BattlefieldPassActivity.h"
#include "activities/tasks/battlefieldpass/BattlefieldPassAlerts.h"
#include "activities/tasks/battlefieldpass/BattlefieldPassRewardView.h"
#include "activities/tasks/battlefieldpass/BattlefieldPassTaskView.h"
#include "city/items/views/ToolNumSelectItem.h"
#include "ui/ViewParts.h"
#include "ui/bars/UIActionProvider.h"

namespace BattlefieldPass {

ActivityBattlefieldPassView::ActivityBattlefieldPassView() : mActivity(GetActivity<BattlefieldPassActivity>()) {}

void ActivityBattlefieldPassView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("NodeTop/mLevel", mLevel);
    node("NodeTop/mBtnUpLv", mLevelUpButton, &ActivityBattlefieldPassView::OnClickLevelUp);
    node("NodeTop/mBtnBigPrize", [] { BattlefieldPassGrandPrizePreview::Open(); });
    node("mTopTab", mTabs)("mNodeRewardView", mRewardPlace)("mNodeTaskListView", mTaskPlace);
}

void ActivityBattlefieldPassView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mTabs->InitTabs({Lang::GetString(Lang::Rewards), Lang::GetString("battlefield_pass_7")});  // "Tasks"
    mTabs->onTabChanged.AddListener({this, &ActivityBattlefieldPassView::OnTabChanged});
    mActivity->BattlefieldPassLevelUpdateObserver.Subscribe({this, &ActivityBattlefieldPassView::RefreshView})
        .AddTo(Disposables());
    // The request goes out before the tab is selected, so that OnTabChanged finds it under way and
    // doesn't send a second one. Selecting the tab then creates mRewardView, which RefreshView
    // uses without a null check.
    mActivity->SendBattlefieldPassPanelInfoGetCommand();
    mTabs->Select(RewardsTab, /*force=*/true);
}

void ActivityBattlefieldPassView::OnTabChanged(int32_t tab) {
    const bool isTask = tab == TasksTab;
    mRewardPlace->SetActive(!isTask);
    mTaskPlace->SetActive(isTask);
    mActivity->SetSafeBound(isTask ? EShowSafeBound::enUpSafeBound : EShowSafeBound::enDoubleSafeBound);
    // A view is created once and kept. Later changes of tab only hide or show the node that holds
    // it.
    if (isTask && !mTaskView) mTaskView = AddSubitemToNode<BattlefieldPassTaskView>(mTaskPlace);
    if (!isTask && !mRewardView) mRewardView = AddSubitemToNode<BattlefieldPassRewardView>(mRewardPlace);
    // Without a pass and without a request under way, the first request has failed: it is sent again.
    if (!mActivity->BattlefieldPassInfoModel && mActivity->RequestsUnderWay.Value() == 0)
        return mActivity->SendBattlefieldPassPanelInfoGetCommand();
    RefreshView();
}

// A tab's red dot is shown only while another tab is open.
void ActivityBattlefieldPassView::RefreshRedPoints() {
    // The pass is read here without a null check, so RefreshView calls this only after its own.
    const int32_t openTab = mTabs->SelectedIndex();
    mTabs->SetRedPoint(RewardsTab, openTab != RewardsTab && mActivity->BattlefieldPassInfoModel->CanGetReward());
    mTabs->SetRedPoint(TasksTab, openTab != TasksTab && mActivity->Tasks.mShowTaskRedPoint);
}

void ActivityBattlefieldPassView::RefreshView() {
    const Ptr<BattlefieldPassInfoModel> pass = mActivity->BattlefieldPassInfoModel;
    if (!pass) return;
    RefreshRedPoints();
    ShowProgress(*mLevel, *pass);
    mLevelUpButton->SetActive(!pass->IsAtTop());
    // Only the open tab is refreshed. The other may hold old data while hidden, and catches up
    // when OnTabChanged ends in this method.
    if (mTabs->SelectedIndex() == TasksTab) return mTaskView->RefreshView();
    mRewardView->RefreshView();
}

void ActivityBattlefieldPassView::OnClickLevelUp() {
    const Ptr<BattlefieldPassInfoModel> pass = mActivity->BattlefieldPassInfoModel;
    if (!pass) return;  // the first request has failed
    // The price of one level goes to the chooser, together with 1 and the number of levels still
    // missing: at level 12 of 60 that is 48. At the highest level it would be 0, but RefreshView
    // hides the button there. The activity works out the total and checks his vouchers itself.
    const auto buy = [activity = mActivity.Raw()](int32_t levels) {
        activity->SendBattlefieldPassBuyLevelCommand(levels);
    };
    // "Raise the pass by {0} {0:level|levels}?"
    UIManager::CreateToolNumSelectItem(Lang::GetString("battlefield_pass_29"), Lang::GetString("TradingLine_Buy"),
                                       {mActivity, buy}, pass->LvUpNeedToyPoint, 1,
                                       pass->MaxLevel() - pass->Progress.Level, IconType::VoucherCoins)
        ->SetAutoTipSwitch(/*isOn=*/true, /*multi=*/1);  // the question names the number that he chooses
}

}  // namespace BattlefieldPass
