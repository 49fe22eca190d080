/*
 * Draws the mentor tasks for one role at a time, reading the shared model afresh on each draw and
 * keeping only the role itself. ShowTasksOf picks the upper part and fills it, then fills the
 * rows. Claims of rows, box and level reward go through GetTaskRwd with AskAgain as the callback.
 * AskAgain redraws the rows, asks for the task list and then draws the whole view again for the
 * same role.
 */
#include "player/friends/mentors/MasterApprenticeTaskView.h"

#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/framework/views/ActivityRewardItem.h"
#include "engine/ui/controls/Selectable.h"
#include "player/friends/mentors/MasterApprenticeCtrl.h"
#include "ui/ViewParts.h"
#include "ui/controls/BarFill.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"

namespace {

using TaskReward = MasterApprenticeCtrl::Reward;

}  // namespace

void MasterApprenticeTaskView::OnBind(Binder& node) {
    node("MasterTaskNode", mMasterPart)("MasterTaskNode/Title/mLblMasterTitle", mMasterName);
    node("MasterTaskNode/Level/mLblMasterLv", mMasterLevel)("MasterTaskNode/Level/mLblMasterExp", mMasterExperience);
    node("MasterTaskNode/mHasReward", mRewardPart)("MasterTaskNode/mHasReward/mMasterRwd", mMasterRewards);
    // There is a single level reward, so 0 stands where the claim of a row passes its task's Id.
    // The box does the same.
    node("MasterTaskNode/mHasReward/mBtnMasterRwd", mClaimButton,
         [this] { Mentors().GetTaskRwd(TaskReward::MasterLevel, 0, {this, &MasterApprenticeTaskView::AskAgain}); });
    node("ApprenticeTaskNode", mApprenticePart)("ApprenticeTaskNode/Box/mShine", mShine);
    node("ApprenticeTaskNode/Box/mSprBox", mBox, &MasterApprenticeTaskView::OnClickBox);
    node("ApprenticeTaskNode/mProgress", mProgress)("ApprenticeTaskNode/mProgress/mLblProgress", mProgressText);
    node("TableView", mTasks);
}

void MasterApprenticeTaskView::ShowTasksOf(bool asMaster) {
    // Must be set before the rows are drawn, as it chooses their list, and later the kind of
    // reward that Claim asks for.
    mIsMaster = asMaster;
    mMasterPart->SetActive(asMaster);
    mApprenticePart->SetActive(!asMaster);
    if (asMaster)
        ShowMasterLevel();
    else
        ShowApprenticeBox();
    ShowRowsOfTasks();
}

// Also called after a refused claim, to enable its row again.
void MasterApprenticeTaskView::AskAgain() {
    // Draws from the model as it stands, without waiting for the list; ShowAgain draws once more
    // when that has come.
    ShowRowsOfTasks();
    Mentors().GetTaskList({this, &MasterApprenticeTaskView::ShowAgain});
}

void MasterApprenticeTaskView::ShowMasterLevel() {
    const MasterBigTaskModel& level = Mentors().MasterApprenticeModel.MasterBigTask;
    mMasterName->SetText(Lang::GetString("master_47", level.MasterName));               // "Master: {0}"
    mMasterLevel->SetText(Lang::GetString("master_35", level.Lv));                      // "Lv.{0}"
    mMasterExperience->SetText(Lang::GetString("master_36", level.Exp, level.MaxExp));  // "Experience: {0:N0}/{1:N0}"
    mRewardPart->SetActive(!level.Rwd.empty() || level.CanReceive());  // without a reward, he still has to claim it
    mMasterRewards->SetRewards(level.Rwd);
    mClaimButton->SetInteractable(level.CanReceive());
}

void MasterApprenticeTaskView::ShowApprenticeBox() {
    // Dereferenced unchecked, so the model must hold the apprentice's big task before this part is
    // shown.
    const MasterApprenticeTaskModel& box = *Mentors().MasterApprenticeModel.ApprenticeBigTask;
    // Grey only while the box is neither claimed nor ready. A claimed box keeps its colours but
    // loses the shine.
    ImageExtension::SetGrayForUI(mBox, !box.GetReward && !box.CanReceive());
    mShine->SetActive(box.CanReceive());
    mProgressText->SetText(box.AdapterProgressValue());
    mProgress->SetValue(BarFill::Share(box.CurNum, box.TargetNum));
}

void MasterApprenticeTaskView::ShowRowsOfTasks() {
    const MasterApprenticeModel& model = Mentors().MasterApprenticeModel;
    const auto bind = [this](ActivityRewardItem& row, const Ref<MasterApprenticeTaskModel>& task) {
        // The handler holds its own reference to the task, so a later click still has it even if
        // the model's list has been replaced.
        row.OnClickActivityRewardItem = {this, [this, task] { Claim(*task); }};
        row.Binding(task);
        // His apprentices do these tasks, so there is nowhere to go.
        if (task->IsMasterTask && !task->CanReceive()) row.SetBtnGetInteractable(false);
    };
    ShowRows<ActivityRewardItem>(mTasks, mIsMaster ? model.MasterTaskList : model.ApprenticeTaskList, bind);
}

void MasterApprenticeTaskView::Claim(const MasterApprenticeTaskModel& task) {
    // Decided at the click, not when the row was drawn: a task that can be claimed is claimed, any
    // other leads to where it is done.
    if (task.CanReceive())
        return Mentors().GetTaskRwd(mIsMaster ? TaskReward::MasterTask : TaskReward::ApprenticeTask, task.Id,
                                    {this, &MasterApprenticeTaskView::AskAgain});
    task.Go();
}

void MasterApprenticeTaskView::OnClickBox() {
    // A reference of its own keeps this task alive through the method, and the label, style and
    // button all describe the same one.
    const Ref<MasterApprenticeTaskModel> box = Mentors().MasterApprenticeModel.ApprenticeBigTask;
    const auto view = ActivityCommonRewardView::Open(Lang::GetString(Lang::Rewards), "",
                                                     EnumActivityRewardViewSize::Small, box->RewardInfoList);
    const auto claim = [this] {
        Mentors().GetTaskRwd(TaskReward::ApprenticeBox, 0, {this, &MasterApprenticeTaskView::AskAgain});
    };
    // "Claimed"
    view->ShowBottomBtn(box->GetReward ? Lang::GetString("L00005") : Lang::GetString(Lang::Claim), {this, claim});
    if (box->CanReceive()) view->SetBottomBtnStyle(ButtonStyleEnum::LargeButtonNormalYellow);
    // The window also opens when nothing can be claimed, to show what is inside; then the button
    // is only a label.
    view->SetButtonEnable(box->CanReceive());
}
