/*
 * Lists the groups of tasks and, in an alert, the tasks of one group, and lets him claim score,
 * finish tasks with items or go where a task is done. BattlefieldPassTaskView asks the server for
 * the tasks when it is set up and then daily; its rows send a claim or open the alert. Both lists
 * draw models that the activity holds and send commands through it. The alert redraws itself when
 * BattlefieldPassLevelUpdateObserver fires, whereas the list of groups is redrawn by a call of
 * RefreshView.
 */
#include "activities/tasks/battlefieldpass/BattlefieldPassTaskView.h"

#include "activities/common/AskForNext.h"
#include "activities/common/rewards/LevelScoreBar.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/battlefieldpass/BattlefieldPassActivity.h"
#include "activities/tasks/battlefieldpass/BattlefieldPassAlerts.h"
#include "progression/quests/jumps/ActivityTaskTypes.h"
#include "progression/quests/jumps/QuestGoSpec.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/controls/BarFill.h"

namespace BattlefieldPass {

namespace {

void ShowScoreTip() {
    // "Pass Score", "Fills the bar of the Battlefield Pass. Each..."
    UIManager::CreateSimpleCardAlert(Lang::GetString("battlefield_pass_32"), Lang::GetString("battlefield_pass_33"),
                                     "battlefield_pass_score");
}

// Looks for the place first, so that a task without one leaves him where he is, with a toast. The
// return to the main screen comes before the jump; the other way round it would leave the place
// just reached.
void GoToPassTask(int32_t taskType) {
    const QuestGoSpec::Jump jump = QuestGoSpec::DoJump(ActivitySevendayTrainGotoType{taskType});
    if (!jump) return ToastOf("battlefield_pass_42");  // "This task has no place of its own: just go on..."
    UIManager::BackToUIMain();
    jump->Goto();
}

// ---- the tasks of a group ----

class BattlefieldPassTaskDetailCell : public UIItem {
public:
    BattlefieldPassTaskDetailCell() : mActivity(GetActivity<BattlefieldPassActivity>()) {}

    void Binding(const Ref<BattlefieldPassTaskDetailModel>& task) {
        mModel = task;
        // The total fills the placeholder in the task's text, as the 100 in "Train 100 troops".
        mTask->SetText(Lang::GetString(task->NameId, task->TotalProgress));
        mTaskProgress->SetText(Format("{0:N0}/{1:N0}", task->CurProgress, task->TotalProgress));
        mScore->SetText(std::to_string(task->TaskScore));
        // IsHad and IsReached make three states, and exactly one of mark, claim button and go
        // button is visible. With a goal of 2, 0/2 shows the go button, 2/2 the claim button, and
        // a claimed task shows the mark and hides its progress.
        mTaskProgress->SetActive(!task->IsHad);
        mDoneMark->SetActive(task->IsHad);
        mClaimButton->SetActive(!task->IsHad && task->IsReached());
        mGoButton->SetActive(!task->IsHad && !task->IsReached());
    }

private:
    void OnBind(Binder& node) override {
        node("Texts/mTaskDescLb", mTask)("Texts/mTaskProgressLb", mTaskProgress);
        node("mScoreNode/mScoreCountLb", mScore)("mScoreNode/mScoreImg", &ShowScoreTip);
        // Reads mModel at the moment of the press, and so claims the task that the row shows then.
        node("mGetScoreBtn", mClaimButton, [this] { mActivity->SendBattlefieldPassTaskScoreGetCommand(*mModel); });
        node("mGoToBtn", mGoButton, &BattlefieldPassTaskDetailCell::OnClickGoTo)("mFinishedImg", mDoneMark);
    }

    // He chooses between going there and finishing the task with items. At the highest level its score counts no more,
    // so that the items would be spent for nothing.
    void OnClickGoTo() {
        // Without a model his level is unknown, and he gets the choice as if he were below the
        // top.
        const Ptr<BattlefieldPassInfoModel> pass = mActivity->BattlefieldPassInfoModel;
        if (pass && pass->IsAtTop()) return GoToPassTask(mModel->TaskType);
        // Both callbacks copy what they need from the task, so a new Binding while the alert is
        // open can't turn them to another task.
        const auto finish = [activity = mActivity.Raw(), id = mModel->TaskId] {
            activity->SendBattlefieldPassFinishTaskByItemCommand(id);
        };
        // Runs on the cancel button, which here is the second choice and carries the label for
        // going to the task.
        const auto go = [type = mModel->TaskType] { GoToPassTask(type); };
        // "Finish this task at once with {0} Field {0:Order|Orders}, or go..."
        UIManager::CreateConfirmAndCancelAlert(Lang::GetString("battlefield_pass_31", mModel->NeedItemCount),
                                               {mActivity, finish}, go, "", Lang::GetString(Lang::GoToWork));
    }

    const Ref<BattlefieldPassActivity> mActivity;
    // The task bound last. It is null until the first Binding, and the press handlers rely on it.
    Ref<BattlefieldPassTaskDetailModel> mModel;
    Ref<StyledText> mTask, mTaskProgress, mScore;
    Ref<Node> mClaimButton, mGoButton, mDoneMark;
};

// The alert with the tasks of one group. It is opened through Open, as ShowGroup has to name the
// group before there are rows to show.
class BattlefieldPassTaskDetailView : public UIAlertBody {
public:
    BattlefieldPassTaskDetailView() : mActivity(GetActivity<BattlefieldPassActivity>()) {}

    static void Open(const BattlefieldPassTaskModel& group) {
        OpenAlert<BattlefieldPassTaskDetailView>()->ShowGroup(group);
    }

private:
    void OnBind(Binder& node) override {
        node("Title/txt_Title", mTitle)("Content/mLevel", mLevel);
        node("Content/m_listContainer", mTasks)("Content/mTipLb", mScoreTip);
    }

    void OnInitializeComponent() override {
        mScoreTip->SetText(mActivity->Info.GetLangString("battlefield_pass_24"));  // "Each task brings score for..."
        // Keeps the bar and the rows current while the alert is open; Disposables ends the
        // subscription with it.
        mActivity->BattlefieldPassLevelUpdateObserver.Subscribe({this, &BattlefieldPassTaskDetailView::RefreshView})
            .AddTo(Disposables());
    }

    // Keeps the id and not the model, which the next reply replaces. The id has to be set before
    // RefreshView, which finds the group by it.
    void ShowGroup(const BattlefieldPassTaskModel& group) {
        mGroupId = group.G_id;
        mTitle->SetText(Lang::GetString(group.NameId));
        RefreshView();
    }

    // The group is looked up each time, as each reply creates new models.
    void RefreshView() {
        // The bar and the rows are drawn independently: if one model is missing, its part stays as
        // it was and the other is still renewed.
        if (const Ptr<BattlefieldPassInfoModel> pass = mActivity->BattlefieldPassInfoModel)
            ShowProgress(*mLevel, *pass);
        if (const Ptr<BattlefieldPassTaskModel> group = mActivity->Tasks.GetTaskModelByGroupId(mGroupId))
            ShowRows<BattlefieldPassTaskDetailCell>(mTasks, group->TaskDetailList);
    }

    const Ref<BattlefieldPassActivity> mActivity;
    std::string mGroupId;
    Ref<StyledText> mTitle, mScoreTip;
    Ref<LevelScoreBar> mLevel;
    Ref<TableView> mTasks;
};

// ---- the groups ----

class BattlefieldPassTaskCell : public UIItem {
public:
    BattlefieldPassTaskCell() : mActivity(GetActivity<BattlefieldPassActivity>()) {}

    void Binding(const Ref<BattlefieldPassTaskModel>& group, int dataIndex) {
        const int32_t finishedTasks = group->HadFinishCount();
        const auto allTasks = static_cast<int32_t>(group->TaskDetailList.size());
        const Ptr<BattlefieldPassInfoModel> pass = mActivity->BattlefieldPassInfoModel;
        mModel = group;
        // The position in the list picks the picture, not the group itself, so a group that moves
        // gets another one. Index 3 gives battlefield_pass_back_03; the zero is fixed text and no
        // padding.
        mPicture->SetHotImageId(Format("battlefield_pass_back_0{0}", dataIndex));
        mGroupName->SetText(Lang::GetString(group->NameId));
        mScore->SetText(std::to_string(group->Score));
        mProgressText->SetText(Format("{0}/{1}", finishedTasks, allTasks));
        // The bar and the text above use the same two counts: with 2 of 5 tasks finished the text
        // reads 2/5, and the bar gets the share for 2 and 5.
        mProgress->SetValue(static_cast<float>(BarFill::Share(finishedTasks, allTasks)));
        mLock->SetActive(group->IsLock);
        mDonePicture->SetActive(group->IsHad);
        // Set only for a claimed group, since the node is hidden otherwise.
        if (group->IsHad) mDonePicture->SetHotImageId(Format("battlefield_pass_fore_0{0}", dataIndex));
        mClaimableEffect->SetActive(group->CanCollect());
        // At the top level score counts no more, so the dot stays away there, while the effect
        // above doesn't look at his level. Without a model there is no dot either.
        mRedDot->SetActive(group->IsHaveRedPoint() && pass && !pass->IsAtTop());
    }

private:
    void OnBind(Binder& node) override {
        node("mTaskCellBgHImg", mPicture, &BattlefieldPassTaskCell::OnClickTaskDetail);
        node("mTaskTitleLb", mGroupName)("mSprProgress", mProgress)("mSprProgress/mLblScore", mProgressText);
        node("mScoreNode/mScoreCountLb", mScore)("mScoreNode/mScoreImg", &ShowScoreTip);
        node("mScoreNode/mCanGetScoreBuff", mClaimableEffect);
        node("mLockImg", mLock)("mFinishedHImg", mDonePicture)("mRedPoint", mRedDot);
    }

    void OnClickTaskDetail() {
        // The order matters: a locked group only says that it is locked, a group that can be
        // collected sends its claim without opening, and the rest show their tasks.
        if (mModel->IsLock) return ToastOf("battlefield_pass_locked");
        if (mModel->CanCollect())
            mActivity->SendBattlefieldPassTaskScoreGetCommand(*mModel);
        else
            BattlefieldPassTaskDetailView::Open(*mModel);
    }

    const Ref<BattlefieldPassActivity> mActivity;
    Ref<BattlefieldPassTaskModel> mModel;
    Ref<UIHotImage> mPicture, mDonePicture;
    Ref<StyledText> mGroupName, mProgressText, mScore;
    Ref<Slider> mProgress;
    Ref<Node> mLock, mClaimableEffect, mRedDot;
};

}  // namespace

BattlefieldPassTaskView::BattlefieldPassTaskView() : mActivity(GetActivity<BattlefieldPassActivity>()) {}

void BattlefieldPassTaskView::OnBind(Binder& node) { node("mInfoList", mGroups)("m_lblTip", mTip); }

void BattlefieldPassTaskView::OnInitializeComponent() {
    mTip->SetText(mActivity->Info.GetLangString("battlefield_pass_24"));  // "Each task brings score for the..."
    // This request fills the list for the present opening; the daily one serves a view that is
    // still open when the day changes.
    mActivity->SendBattlefieldPassTaskInfoGetCommand();
    AskEachDay(*mActivity, {mActivity, &BattlefieldPassActivity::SendBattlefieldPassTaskInfoGetCommand})
        .AddTo(Disposables());  // the next group opens
}

// Draws what the activity holds now and asks nothing of the server, so new tasks appear only if
// this runs after their arrival.
void BattlefieldPassTaskView::RefreshView() { ShowRows<BattlefieldPassTaskCell>(mGroups, mActivity->Tasks.mTaskDatas); }

}  // namespace BattlefieldPass
