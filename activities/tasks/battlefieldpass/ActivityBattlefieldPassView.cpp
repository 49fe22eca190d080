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

namespace {

constexpr int32_t INDEX_TOPTAB_REWARD = 0, INDEX_TOPTAB_TASK = 1;

}  // namespace

ActivityBattlefieldPassView::ActivityBattlefieldPassView() : mActivity(GetActivity<BattlefieldPassActivity>()) {}

void ActivityBattlefieldPassView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("NodeTop/mLevel", mLevel);
    node("NodeTop/mBtnUpLv", mLevelUpButton, &ActivityBattlefieldPassView::OnClickLevelUp);
    node("NodeTop/mBtnBigPrize", [] { BattlefieldPassGrandPrizePreview::Open(); });
    node("mTopTab", mTopTab)("mNodeRewardView", mRewardPlace)("mNodeTaskListView", mTaskPlace);
}

void ActivityBattlefieldPassView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mTopTab->InitTabs({Lang::GetString(Lang::Rewards), Lang::GetString("battlefield_pass_7")});  // "Tasks"
    mTopTab->onTabChanged.AddListener({this, &ActivityBattlefieldPassView::OnTopTabChanged});
    mActivity->BattlefieldPassLevelUpdateObserver.Subscribe({this, &ActivityBattlefieldPassView::RefreshView})
        .AddTo(Disposables());
    mActivity->SendBattlefieldPassPanelInfoGetCommand();
    mTopTab->Select(INDEX_TOPTAB_REWARD, /*force=*/true);
}

void ActivityBattlefieldPassView::OnTopTabChanged(int32_t tab) {
    const bool isTask = tab == INDEX_TOPTAB_TASK;
    mRewardPlace->SetActive(!isTask);
    mTaskPlace->SetActive(isTask);
    mActivity->SetSafeBound(isTask ? EShowSafeBound::enUpSafeBound : EShowSafeBound::enDoubleSafeBound);
    if (isTask && !mTaskView) mTaskView = AddSubitemToNode<BattlefieldPassTaskView>(mTaskPlace);
    if (!isTask && !mRewardView) mRewardView = AddSubitemToNode<BattlefieldPassRewardView>(mRewardPlace);
    // Without a pass and without a request under way, the first request has failed: it is sent again.
    const bool isAsked = mActivity->BattlefieldPassInfoModel || mActivity->RequestsUnderWay.Value() > 0;
    isAsked ? RefreshView() : mActivity->SendBattlefieldPassPanelInfoGetCommand();
}

// A tab's red dot is shown only while another tab is open.
void ActivityBattlefieldPassView::RefreshRedPoints() {
    const int32_t shown = mTopTab->SelectedIndex();
    mTopTab->SetRedPoint(INDEX_TOPTAB_REWARD,
                         shown != INDEX_TOPTAB_REWARD && mActivity->BattlefieldPassInfoModel->CanGetReward());
    mTopTab->SetRedPoint(INDEX_TOPTAB_TASK, shown != INDEX_TOPTAB_TASK && mActivity->Tasks.mShowTaskRedPoint);
}

void ActivityBattlefieldPassView::RefreshView() {
    const Ptr<BattlefieldPassInfoModel> pass = mActivity->BattlefieldPassInfoModel;
    if (!pass) return;
    RefreshRedPoints();
    ShowProgress(*mLevel, *pass);
    mLevelUpButton->SetActive(!pass->IsAtTop());
    const bool isTask = mTopTab->SelectedIndex() == INDEX_TOPTAB_TASK;
    isTask ? mTaskView->RefreshView() : mRewardView->RefreshView();
}

void ActivityBattlefieldPassView::OnClickLevelUp() {
    const Ptr<BattlefieldPassInfoModel> pass = mActivity->BattlefieldPassInfoModel;
    if (!pass) return;  // the first request has failed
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
