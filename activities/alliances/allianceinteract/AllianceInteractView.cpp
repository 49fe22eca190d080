/*
 * Draws the battery and the achievements from the activity's ViewModel and turns presses into its
 * requests. It changes no model data itself: replies raise ModelChanged, which redraws both tabs,
 * whichever is open. RefreshViewSubject brings no data, just the word that somebody has charged,
 * so it leads to a new request. What the buttons offer depends on the task's status, the charges
 * left and the achievements still to reach.
 */
#include "activities/alliances/allianceinteract/AllianceInteractView.h"

#include "activities/alliances/allianceinteract/ActivityAllianceInteract.h"
#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/controls/BarFill.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"
#include "ui/richtext/AsTyped.h"

namespace AllianceInteract {

using enum EnumAllianceInteractRwdStatus;

namespace {

class AllianceInteractHelpItem : public UIItem {
public:
    void Binding(const Ref<AllianceInteractHelpModel>& model, int index) {
        // Rows alternate to keep them apart: index 0 gets 0.5, index 1 gets 0.3, index 2 gets 0.5
        // again.
        constexpr float darkRow = 0.5f, lightRow = 0.3f;
        ImageExtension::SetAlpha(Root()->Get<Image>(), index % 2 == 0 ? darkRow : lightRow);
        // "{0}  {1} has charged it, x{2}"
        mName->SetText(
            Lang::GetString("AllianceInteract_14", model->Time, AsTyped(model->PlayerName), model->HelpTimes));
    }

private:
    void OnBind(Binder& node) override { node("LblName", mName); }

    Ref<StyledText> mName;
};

}  // namespace

AllianceInteractView::AllianceInteractView() : mActivity(GetActivity<ActivityAllianceInteract>()) {}

void AllianceInteractView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("FirstTab", mTabs);
    node("mContent1", mBatteryPage)("mContent2", mAchievementsPage)("mContent2/mTaskTableView", mAchievements);
    const std::string page = "mContent1/Viewport/Content/";
    node(page + "mBg/mNodeAni_Recharge", mRechargeEffect)(page + "mBg/mNodeAni_Full", mFullEffect);
    node(page + "NodeProgress/mLblTaskName", mTaskName);
    node(page + "NodeProgress/mProgress", mProgress)(page + "NodeProgress/mProgress/mLblProcess", mProgressText);
    node(page + "NodeProgress/mTaskRwd", mTaskRewards);
    node(page + "NodeProgress/mBtnNode/mRechargeBtn", mRechargeButton, &AllianceInteractView::OnClickCharge);
    node(page + "NodeProgress/mBtnNode/mRechargeBtn/mRechargeTip", mRechargeRedDot);
    node(page + "NodeProgress/mBtnNode/mHelpBtn", mHelpButton, &AllianceInteractView::OnClickHelp);
    node(page + "NodeProgress/mBtnNode/mRwdBtn", mClaimButton, [this] { mActivity->GetTaskRwd(); });
    node(page + "mTaskRefreshTimer", mTimeToNextTask);
    node(page + "mHelpList", mHelpRequests)(page + "mLblNoHelpItem", mNoHelpRequests);
}

void AllianceInteractView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // The titles must stand in the order of the Tab enum, whose values are used as the tabs'
    // indices.
    mTabs->InitTabs({Lang::GetString("rts_name_995237"), Lang::GetString("task_entrance_achievement")});  // "Quests"
    mTabs->onTabChanged.AddListener({this, &AllianceInteractView::OnTabChanged});
    mTimeToNextTask->Pattern = Lang::GetString("alliance_interact_next_day");
    mAchievements->SetUp(*mActivity, {this, &AllianceInteractView::OnClickAchievement});

    const auto effects = AssetBundleLocator::CreateWithFix("Effects_remote/res.assetbundle");
    CreateRemoteEffect(effects, "E_UI_AllianceInteract_dianchichongdian", mRechargeEffect);
    CreateRemoteEffect(effects, "E_UI_AllianceInteract_dianchiman", mFullEffect);

    // The subscription is made before the request below, so that its reply can't be missed.
    mActivity->ModelChanged.Subscribe({this, &AllianceInteractView::RefreshView}).AddTo(Disposables());
    // The request hangs on the page's subscription: with no page open, a push just lights the bulb
    // and asks for nothing.
    mActivity->RefreshViewSubject.Subscribe({mActivity, &ActivityAllianceInteract::GetViewData}).AddTo(Disposables());
    // Shows the state known so far at once; the reply to the request then redraws it.
    RefreshView();
    mActivity->GetViewData();
}

// ---- what it shows ----

void AllianceInteractView::RefreshView() {
    const AllianceInteractModel& model = mActivity->ViewModel;
    ShowRedDots();
    RefreshTask();
    mNoHelpRequests->SetActive(model.HelpList.empty());
    ShowItems<AllianceInteractHelpItem>(mHelpRequests, model.HelpList);
    mAchievements->ShowTasks(model.AchivementList);
    // Each reply may carry a new end of the day, so the countdown is set again with every redraw.
    AskForNext(*mTimeToNextTask, model.TaskRefreshTime, *mActivity,
               {mActivity, &ActivityAllianceInteract::GetViewData});
}

// The open tab gets no dot, as he is already looking at it. The charge button keeps its own, so he
// still sees what to press. It has to run after a change of the tab as well as of the model.
void AllianceInteractView::ShowRedDots() {
    const int32_t tab = mTabs->SelectedIndex();
    mTabs->SetRedPoint(Battery, mActivity->TaskRedPoint && tab != Battery);
    mTabs->SetRedPoint(Achivements, mActivity->AchivementRedPoint && tab != Achivements);
    mRechargeRedDot->SetActive(mActivity->TaskRedPoint);
}

void AllianceInteractView::RefreshTask() {
    constexpr float cardSide = 88;
    constexpr size_t maxCards = 5;
    const AllianceInteractAchivementModel& task = *mActivity->ViewModel.CurTask;
    mTaskName->SetText(Lang::GetString("AllianceInteract_3", task.Target));  // "Charge your battery {0}..."
    mProgressText->SetText(task.AdapterProgressValue());
    // Process is capped at Target when it is parsed, so the bar and the text beside it agree.
    mProgress->SetValue(BarFill::Share(task.Process, task.Target));
    mTaskRewards->SetRewards(task.Rwd, cardSide, maxCards);
    mTaskRewards->SetGot(task.Status == Received);

    // While the task is open, the charging effect runs and he can charge or call for help. When it
    // is reached, the claim button takes the place of both. Once claimed, both come back, as
    // further charges still count for the achievements, but neither effect is shown.
    mRechargeEffect->SetActive(task.Status == CantReceive);
    mFullEffect->SetActive(task.Status == CanReceive);
    mClaimButton->SetActive(task.Status == CanReceive);
    mHelpButton->SetActive(task.Status != CanReceive);
    mRechargeButton->SetActive(task.Status != CanReceive);
    // Until he has the task's reward, he can press it without a charge left, too: then it offers to call for help.
    mRechargeButton->SetInteractable(task.Status != Received || mActivity->ViewModel.CanRecharge());
}

// ---- presses ----

void AllianceInteractView::OnTabChanged(int32_t tab) {
    mBatteryPage->SetActive(tab == Battery);
    mAchievementsPage->SetActive(tab == Achivements);
    ShowRedDots();
}

// A claimed task doesn't end the charging: with an achievement at 15 of 30, RechargeSelf still
// runs. It takes a claimed task and no achievement left to reach to get the alert. RefreshRedDots
// uses the same condition to keep the dot off.
void AllianceInteractView::OnClickCharge() {
    const AllianceInteractModel& model = mActivity->ViewModel;
    if (model.CurTask->Status != Received || model.FirstAchivement(CantReceive)) return mActivity->RechargeSelf();
    UIManager::CreateConfirmAlert(Lang::GetString("AllianceInteract_12"));  // "Your battery has all the charges..."
}

// The check is made here, because SendMsgToAlliance makes none.
void AllianceInteractView::OnClickHelp() {
    if (Me().IsInAlliance()) return mActivity->SendMsgToAlliance();
    // He leaves the page first, so the alert opens over the main screen.
    UIManager::BackToUIMain();
    UIManager::CreateConfirmAlert(Lang::GetString("E100057"));  // "Join an alliance first."
}

void AllianceInteractView::OnClickAchievement(const ActivityTaskList::Task& row) {
    // The rows were filled from AchivementList, so the cast meets the type it expects.
    const Ptr<AllianceInteractAchivementModel> achivement = Cast<AllianceInteractAchivementModel>(row);
    if (achivement->Status == CanReceive) return mActivity->GetAchivementRwd(achivement->Id);
    // An achievement that can't be claimed leads to the tab where he can charge for it.
    mTabs->Select(Battery);
}

}  // namespace AllianceInteract
