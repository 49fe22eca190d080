// The player's task, and the bar of his alliance: a tab of the page, declared in BuildBoatTabs.h.

#include "activities/alliances/buildboat/ActivityBuildBoat.h"
#include "activities/alliances/buildboat/BuildBoatTabs.h"
#include "activities/common/AskForNext.h"
#include "activities/common/rewards/ActivityCommonRewardView.h"
#include "activities/common/tasks/ActivityTask.h"
#include "activities/framework/ActivitySystem.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "ui/controls/BarFill.h"
#include "ui/items/ItemCards.h"

namespace BuildBoat {

// The activity is looked up once; as the member is const, the tab keeps the same one for its whole
// life.
BuildBoatTaskView::BuildBoatTaskView() : mActivity(GetActivity<ActivityBuildBoat>()) {}

// The paths must match the nodes of the layout. The three buttons lie under mBtnNode, outside the
// scrolled content, so they don't move with it.
void BuildBoatTaskView::OnBind(Binder& node) {
    const std::string page = "Scroll View/Viewport/Content/";
    node(page + "Poster/mBg", mBackground)(page + "Poster/mLblCountdown", mTimeLeft);
    node(page + "Poster/NodeProgress/mProgress", mProgress);
    node(page + "Poster/NodeProgress/mProgress/mLblProcess", mProgressText);
    node(page + "Poster/NodeProgress/mAllianceRwd", mAllianceBox, &BuildBoatTaskView::ShowAllianceRwd);
    node(page + "mTaskTitle/mLblTaskTitle", mTaskCount);
    node(page + "mTaskTitle/mBtnRefresh", mRefreshButton, &BuildBoatTaskView::AskForAnotherTask);
    node(page + "mTask", mTask)(page + "mTaskTitle/mDifficultyNode", mDifficulty);
    node(page + "mTaskTitle/mDifficultyNode/mStar_{0}", mStars, 3);
    node(page + "mTask/mLblTaskName", mTaskName)(page + "mTask/mLblTaskProgress", mTaskProgress);
    node(page + "mTask/mTaskRwd", mTaskRewards)(page + "mTask/mLblTaskScore", mTaskScore);
    node(page + "mLblNoTask", mNoTask)("mBtnNode", mButtons);
    node("mBtnNode/mHelpBtn", mHelpButton, &BuildBoatTaskView::AskForHelp);
    node("mBtnNode/mGoBtn", mGoButton, &BuildBoatTaskView::OnClickGo);
    node("mBtnNode/mRwdBtn", mClaimButton, [this] { mActivity->GetTaskRwd(); });
}

void BuildBoatTaskView::OnInitializeComponent() {
    // Pattern and Write come before the first RefreshView, because ShowTime starts the countdown
    // that uses them.
    mTimeLeft->Pattern = Lang::GetString("buildboat_36");  // "Launch in {0}"
    mTimeLeft->Write = &TimeHelper::GetTimeStringBySeconds;
    // Tied to Disposables(), so that the activity doesn't call a tab that is gone. The event tells
    // only of later changes, hence the call of RefreshView that follows.
    mActivity->RefreshTaskViewEvent.Subscribe({this, &BuildBoatTaskView::RefreshView}).AddTo(Disposables());
    RefreshView();
}

// ---- what it shows ----

void BuildBoatTaskView::RefreshView() {
    RefreshAllianceTaskProgress();
    RefreshTask();
    ShowTime();
}

void BuildBoatTaskView::RefreshAllianceTaskProgress() {
    const BuildBoatDataProvider& data = mActivity->Provider;
    const bool isReached = data.AllianceTaskScore >= data.AllianceTaskTarget;
    // The order is that of EnumBuildBoatAllianceRwdState, whose value is the index: 0 can't
    // receive, 1 can receive, 2 received. A new state needs a box here, or the index runs past the
    // end.
    constexpr const char* boxes[] = {"icon_daily_quest_box_5_1", "icon_daily_quest_box_5_2",
                                     "icon_daily_quest_box_5_3"};
    mBackground->SetHotImageId(isReached ? "BuildBoat_BG3" : "BuildBoat_BG2");
    // The target is 1 before the first reply and at least 1 after it, so the share has no zero
    // divisor. 380 of 500 gives 0.76.
    mProgress->SetValue(
        BarFill::Share(static_cast<double>(data.AllianceTaskScore), static_cast<double>(data.AllianceTaskTarget)));
    mProgressText->SetText(Format("{0:N0}/{1:N0}", data.AllianceTaskScore, data.AllianceTaskTarget));
    mAllianceBox->SetSprite(SpriteCollectionManager::GetSprite(boxes[static_cast<size_t>(data.AllianceTaskState())]));
}

void BuildBoatTaskView::RefreshTask() {
    const BuildBoatDataProvider& data = mActivity->Provider;
    const bool hasTask = data.Task.IsThere();
    // "My task"
    mTaskCount->SetText(Format("{0} ({1}/{2})", Lang::GetString("buildboat_4"), data.TaskCount, data.TaskLimit));
    // The line takes the place of the task's parts: it shows exactly when they are hidden. Its
    // text is set in both cases and tells apart the end of the building from a player who is done
    // early.
    mNoTask->SetActive(!hasTask);
    // "The boat is launched. There are no more tasks...", "You have done all of your tasks."
    mNoTask->SetText(Lang::GetString(mActivity->IsInRwdTime() ? "buildboat_19" : "buildboat_17"));
    for (const Ref<Node>& part : {mTask, mDifficulty, mRefreshButton, mButtons}) part->SetActive(hasTask);
    // An empty task has no name and no rewards to draw, so its details are skipped while its parts
    // are hidden.
    if (hasTask) ShowTaskDetails();
}

void BuildBoatTaskView::ShowTaskDetails() {
    constexpr float cardSide = 88;
    constexpr size_t maxCards = 4;
    const BuildBoatDataProvider& data = mActivity->Provider;
    const BuildBoatTaskModel& task = data.Task;
    // A difficulty of 2 lights the stars 0 and 1 and leaves the third gray. Above 3 all are lit,
    // and at 0 none.
    for (int32_t i = 0; i < std::ssize(mStars); ++i)
        mStars[i]->SetSprite(SpriteCollectionManager::GetSprite(i < task.Diffculty ? "hv_star" : "hv_star_gray"));
    // TaskName is a key, and the target fills the gap in its text, as in "Train 200 soldiers".
    mTaskName->SetText(Lang::GetString(task.TaskName, task.Target));
    mTaskRewards->SetRewards(task.TaskRwd, cardSide, maxCards);
    // "Brings your alliance {0:N0} {0:point|points}"
    mTaskScore->SetText(data.AllianceTaskScore < data.AllianceTaskTarget
                            ? Lang::GetString("buildboat_5", task.AllianceScore)
                            : Lang::GetString("buildboat_18"));  // "The boat is ready. Your rewards stay the same."
    ShowProgress();
    ShowButtons();
}

void BuildBoatTaskView::ShowProgress() {
    const BuildBoatTaskModel& task = mActivity->Provider.Task;
    // Asked before his own progress: with 3 of 3 helps the task is done, even if he has trained 50
    // of 200 soldiers, and a line with 50/200 beside the claim button would confuse him.
    if (task.IsHelped())  // "Your allies have helped"
        return mTaskProgress->SetText(
            Format("{0} ({1}/{2})", Lang::GetString("buildboat_16"), task.CurHelpCount, task.HelpTarget));
    // "Now: "
    mTaskProgress->SetText(
        Format("{0}{1}/{2}", Lang::GetString("New_accrual_recharg12"), task.CurProgress, task.Target));
}

void BuildBoatTaskView::ShowButtons() {
    const BuildBoatTaskModel& task = mActivity->Provider.Task;
    // Help and Go give way to Claim as soon as the task is done, by himself or by his allies. All
    // three ask CanClaim(), so Claim never stands beside the other two.
    mHelpButton->SetActive(!task.CanClaim());
    // "Asked", "Ask for help"
    mHelpButton->SetButtonText(Lang::GetString(task.Requested ? "buildboat_41" : "buildboat_10"));
    // He can ask once for a task. The flag goes when a reply brings a task that isn't in help.
    mHelpButton->SetInteractable(!task.Requested);
    mGoButton->SetActive(!task.CanClaim());
    mClaimButton->SetActive(task.CanClaim());
}

void BuildBoatTaskView::ShowTime() {
    // The launch is over, so an empty text takes the place of the countdown, and no further
    // refresh is set up here.
    if (mActivity->IsInRwdTime()) return mTimeLeft->SetText("");
    // When RwdTime has come, RefreshPage gets the new state, so an open page changes to the
    // launched boat without a press.
    AskSoonAfter(*mTimeLeft, mActivity->Provider.RwdTime, {mActivity, &ActivityBuildBoat::RefreshPage});
}

// ---- presses ----

void BuildBoatTaskView::AskForHelp() {
    // Nothing is sent until he confirms. With a limit of 5 and 2 requests made, the question says
    // that 3 are left.
    const BuildBoatDataProvider& data = mActivity->Provider;
    // "{0} helps complete your task, too. You can ask {1} more..."
    UIManager::CreateConfirmAlert(
        Lang::GetString("buildboat_11", data.Task.HelpTarget, data.RequestHelpLimit - data.RequestHelpCount),
        {mActivity, &ActivityBuildBoat::RequestTaskHelp});
}

void BuildBoatTaskView::AskForAnotherTask() {
    const BuildBoatDataProvider& data = mActivity->Provider;
    // Comes before the limits, since another task would take the place of this one together with
    // its unclaimed reward.
    if (data.Task.CanClaim())
        return void(UIManager::CreateConfirmAlert(Lang::GetString("boat_claim_first")));  // "This task is done..."
    // Either limit ends it: the tasks he has done, or the tasks he has replaced. With 3 of 10 done
    // but 5 of 5 replaced he gets this message.
    if (!data.CanRefreshTask())
        return void(UIManager::CreateConfirmAlert(Lang::GetString("shengdanshangdian_18")));  // "Limit reached"
    // "Take another task in place of this one? You can do so {0} more..."
    UIManager::CreateConfirmAlert(Lang::GetString("buildboat_9", data.RefreshTaskLimit - data.RefreshTaskCount),
                                  {mActivity, &ActivityBuildBoat::RefreshCurTask});
}

// The server's task type decides where he is led, so a new type also has to be known to
// GoToTaskOfType.
void BuildBoatTaskView::OnClickGo() {
    GoToTaskOfType(ActivitySevendayTrainGotoType{mActivity->Provider.Task.TaskType});
}

void BuildBoatTaskView::ShowAllianceRwd() {
    const BuildBoatDataProvider& data = mActivity->Provider;
    // Read once, when the window opens. The window opens in every state, so that he can look at
    // the rewards long before the bar is full.
    const bool canReceive = data.AllianceTaskState() == EnumBuildBoatAllianceRwdState::CanReceive;
    // "Reward of the alliance"
    const auto view = ActivityCommonRewardView::Open(Lang::GetString(160555), "", EnumActivityRewardViewSize::Small,
                                                     data.AllianceRwd);
    // Before the target is reached the button also says "Claim", but it is blue and can't be
    // pressed.
    view->ShowBottomBtn(Lang::GetString(data.ReceivedAllianceTaskRwd ? "L00005" : "buildboat_7"),  // "Claimed", "Claim"
                        {mActivity, &ActivityBuildBoat::GetAllianceTaskRwd});
    view->SetBottomBtnStyle(canReceive ? ButtonStyleEnum::LargeButtonNormalYellow
                                       : ButtonStyleEnum::LargeButtonNormalBlue);
    view->SetButtonEnable(canReceive);
}

}  // namespace BuildBoat
