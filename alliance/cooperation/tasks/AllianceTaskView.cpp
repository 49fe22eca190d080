// The alliance's tasks, with the bar and its reward boxes that all members fill together.

#include "activities/common/AskForNext.h"
#include "activities/common/rewards/RewardBar.h"
#include "alliance/views/AllianceResourceNode.h"
#include "alliance/views/AllianceViewParts.h"
#include "app/specs/GameHelpSpec.h"
#include "app/specs/SmallSpecs.h"
#include "progression/quests/jumps/QuestGoSpec.h"
#include "progression/tutorial/GuideSystem.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/AllianceTaskBoxInfoView.h"
#include "ui/items/FlyRewardAnimationAlert.h"
#include "ui/items/ItemCards.h"

namespace {

AllianceTaskController& AllianceTasks() { return Alliances::System().AllianceTaskController; }

// Shown only while the task has an end that hasn't passed.
void ShowEndOfTask(const AllianceTaskModel& task, Ptr<Node> place, Ptr<CountdownLabel> label) {
    // A task without an end has EndTime 0, which lies in the past, so one comparison covers both
    // cases. In the very second of the end the label still shows.
    const bool hasEnd = task.EndTime >= TimeHelper::GetWorldTimestampInSec();
    place->SetActive(hasEnd);
    label->Write = &TimeSpec::SecondsToTimeString;
    if (hasEnd)
        label->Until(task.EndTime);
    else
        label->Stop();
}

// ---- a task, with its reward ----

class AllianceTaskInfoView : public UIAlertBody {
public:
    // Runs when the alert opens and again after each change of the task data. Since mTask is
    // replaced here, a click acts on the model that was shown last.
    void ShowView(const Ref<AllianceTaskModel>& task) {
        mTask = task;
        mTitle->SetText(task->GetName());
        mDescription->SetText(Lang::GetString(task->Desc, task->TargetNum));
        // The server may call these two done at a lower count.
        const bool isWhole = task->IsComplete() && (task->isAllianceBOSSTask() || task->isAllianceGVETask());
        // Otherwise the count is capped at the target: 12 of 10 reads as 10 of 10. A boss task
        // that is done at 3 of 5 reads as 5 of 5.
        mProgress->SetText(Lang::GetString(133252,  // "Done: {0} of {1}"
                                           isWhole ? task->TargetNum : std::min(task->CurrentNum, task->TargetNum),
                                           task->TargetNum));
        mGoButton->SetStyle(task->CanGetReward() ? ButtonStyleEnum::LargeButtonNormalYellow
                                                 : ButtonStyleEnum::LargeButtonNormalBlue);
        mGoButton->SetButtonText(NextStepOf(*task));
        mTimeLeft->Pattern = Lang::GetString(Lang::RenewsIn);
        ShowEndOfTask(*task, mTime, mTimeLeft);
        mRewards->SetRewards(task->Rewards);
    }

private:
    // Tests the states in the same order as OnClickGoBtn: claimed closes, done claims, anything
    // else leads to the task. The two must change together, or the button's text would promise
    // something other than what the click does.
    static std::string NextStepOf(const AllianceTaskModel& task) {
        if (task.IsRewarded()) return Lang::GetString(115053);  // "Close"
        if (task.IsComplete()) return Lang::GetString(Lang::ClaimIt);
        return Lang::GetString("newsolidermanual_goto");
    }
    void OnBind(Binder& node) override {
        node("Title/txt_Title", mTitle)("Content/Stocks", mStocks)("Content/m_descripTTF", mDescription);
        node("Content/mWeekTaskNode", mTime)("Content/mWeekTaskNode/mWeekTaskLabel", mTimeLeft);
        node("Content/m_infoTTF11", mProgress)("Content/mNodeReward", mRewards);
        node("Bottom/m_goBtn", mGoButton, &AllianceTaskInfoView::OnClickGoBtn)("Bottom/busyIndicator", mBusy);
    }

    void OnInitializeComponent() override {
        mStocks->ShowView(Alliances::System().AllianceMgr.MyAlliance);
        // Looks up the current model for the held task; passing mTask itself would redraw the old
        // progress.
        auto show = [this] { ShowView(AllianceTasks().Newest(mTask)); };
        AllianceTasks().TaskDataChangeObservable.ObserveChange().Subscribe({this, show}).AddTo(Disposables());
    }

    void OnClickGoBtn() {
        if (mTask->IsRewarded()) return CloseAlert();
        if (mTask->IsComplete()) {
            // The busy sign and the disabled button keep a second claim from going out while the
            // first is pending. Neither is undone, because both callbacks end in closing the
            // alert.
            mBusy->SetActive(true);
            mGoButton->SetInteractable(false);
            return AllianceTasks().SendAllianceTaskGetItemRewardCommand(
                mTask, {this, &AllianceTaskInfoView::OnRewarded}, {this, &AllianceTaskInfoView::CloseAlert});
        }
        // Its jump may have to ask the server where the mine is, and closes these views by itself.
        constexpr int32_t gatherAtItsMine = 6100001;
        // Going back to the main view closes this alert, and mTask may go with it, so a local
        // reference keeps the task alive for the jump below.
        const Ref<AllianceTaskModel> task = mTask;
        if (task->ID != gatherAtItsMine) UIManager::BackToUIMain();
        // A task may have no jumper; the click then only leaves the views.
        if (const auto jump = QuestGoSpec::GetAllianceTaskQuestJumper(*task)) jump->Goto();
    }

    // The alert closes last, because the flights start from the positions of its cards and end at
    // its stock display. Each flight is an alert of its own on the popup layer.
    void OnRewarded() {
        const auto& cards = mRewards->Cards();
        // Cards and rewards are paired by index, and the shorter list sets the limit.
        for (size_t i = 0; i < std::min(cards.size(), mTask->Rewards.size()); ++i) {
            const Ref<ItemPresenterInfo>& reward = mTask->Rewards[i];
            const Vector3 from = cards[i]->Root()->Position(), to = mStocks->GetNodeWorldPosition(*reward);
            UIManager::CreateCustomAutonomy<FlyRewardAnimationAlert>(ViewLayer::Popup)
                ->Content->ShowItem(reward, {from.x, from.y}, {to.x, to.y});
        }
        CloseAlert();
    }

    Ref<AllianceTaskModel> mTask;
    Ref<AllianceResourceNode> mStocks;
    Ref<StyledText> mTitle, mDescription, mProgress;
    Ref<CountdownLabel> mTimeLeft;
    Ref<StyledButton> mGoButton;
    Ref<Node> mTime, mBusy;
    Ref<RewardCardRow> mRewards;
};

// ---- the page ----

class AllianceTaskViewCell : public UIItem {
public:
    // Sets each part for both the open and the locked case, so a cell that is bound again to
    // another task carries nothing over.
    void Binding(const Ref<AllianceTaskModel>& task) {
        mTask = task;
        const bool isOpen = task->UnlockFlag;
        // A done task counts as full whatever its numbers say. Otherwise 3 of 4 gives 0.75, shown
        // as 75%, and anything over the target is held at 1. The divisor is at least 1, so a
        // target of 0 doesn't divide by zero.
        const double progress =
            task->IsComplete() ? 1 : std::min(double(task->CurrentNum) / std::max(task->TargetNum, 1), 1.0);
        const TextStyleEnum locked = TextStyleEnum::KEL_White_W2_Normal_;
        mTitle->SetText(task->GetName());
        mTitle->SetStyle(isOpen ? TextStyleEnum::KEL_White_G2_Normal_ : locked);
        mPoints->SetText(Format("+{0}P", task->Point));
        mPoints->SetStyle(isOpen ? TextStyleEnum::KEL_White_Y2_Normal_ : locked);
        mProgress->SetText(isOpen ? Format("{0:0%}", progress) : "0%");
        mHonor->SetText(std::to_string(task->AllianceHonor));
        Alliances::ShowIcon(mIcon, task->Icon);
        // The second boss task, AttackBOSS2, is not among the tasks for all and gets the ordinary
        // background.
        Alliances::ShowIcon(mBackground,
                            task->isAllianceForAllTask() ? "bg_alliance_task_item2" : "bg_alliance_task_item1");
        ImageExtension::SetGrayForUI(mIcon, !isOpen);
        ImageExtension::SetGrayForUI(mBackground, !isOpen);
        mLock->SetActive(!isOpen);
        // This mark and the next exclude each other, since CanGetReward is false once the reward
        // is claimed. A locked task shows neither.
        mClaimed->SetActive(isOpen && task->IsComplete() && task->IsRewarded());
        mFinished->SetActive(isOpen && task->CanGetReward());
        ShowEndOfTask(*task, mTime, mTimeLeft);
    }

private:
    void OnBind(Binder& node) override {
        // Reads mTask at the time of the click, so the alert opens for the task bound last. Locked
        // tasks open it too.
        node("mSprBG", mBackground, [this] { OpenAlert<AllianceTaskInfoView>()->ShowView(mTask); });
        node("m_titleTTF", mTitle)("m_icon", mIcon)("Numbers/m_numTTF", mProgress)("Numbers/m_levelTTF", mPoints);
        node("mStackPanelAllianceHonor/mLblAllianceHonor", mHonor)("m_lockNode", mLock);
        node("m_completeNode", mClaimed)("mNodeFinish", mFinished);
        node("mWeekTaskNode", mTime)("mWeekTaskNode/mWeekTaskLabel", mTimeLeft);
    }

    Ref<AllianceTaskModel> mTask;
    Ref<AdvancedImage> mBackground, mIcon;
    Ref<StyledText> mTitle, mProgress, mPoints, mHonor;
    Ref<CountdownLabel> mTimeLeft;
    Ref<Node> mLock, mClaimed, mFinished, mTime;
};

// The page keeps no task data of its own. It asks the controller for a new list, and RefreshView
// redraws the stocks, bar and rows from the controller's state whenever a change is announced. The
// two countdowns ask again when their time comes, which starts the same round anew.
class AllianceTaskView : public UIActionBarBaseView {
    void OnCreateProvider() override {
        SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString("alliance_task_title"));
    }

    void OnBind(Binder& node) override {
        node("Stocks", mStocks)("BoxNode/Top/mLblTime2", mBoxTimeLeft);
        node("BoxNode/Top/mBtnDetail", [] { GameHelpSpec::ShowHelpTips(Lang::GetString("alliance_task_detail")); });
        node("BoxNode/mBar", mBar)("BoxNode/mLblPoints", mBoxPoints);
        node("mLblTime", mRefreshTimeLeft)("m_listContainer", mTasks);
    }

    void OnInitializeComponent() override {
        for (const auto& label : {mBoxTimeLeft, mRefreshTimeLeft}) {
            label->Pattern = Lang::GetString(Lang::RenewsIn);
            label->Write = &TimeSpec::SecondsToTimeString;
        }
        // Subscribed before the request below goes out, so the page is already listening when the
        // reply is handled.
        AllianceTasks().TaskDataChangeObservable.Subscribe({this, &AllianceTaskView::RefreshView}).AddTo(Disposables());
        // Changes of the points have their own subscription, so the bar can animate them apart
        // from the full redraw.
        AllianceTasks()
            .AlliancePointCurrent.ObserveChange()
            .Subscribe({mBar, &RewardBar::PlayPointChangeAnim})
            .AddTo(Disposables());
        AllianceTasks().SendGetAllianceTaskDataCommand();
        Alliances::TeachOnce("AllianceTaskGuide_", Section_Index_Enum::Section_Beginner_Alliancetask);
    }

    void RefreshView() {
        mStocks->ShowView(Alliances::System().AllianceMgr.MyAlliance);
        RefreshStages();
        RefList<AllianceTaskModel> tasks = AllianceTasks().GetAllianceTaskTableData();
        // Greater values come first: tasks for all, then rewards that wait, then tasks not yet
        // claimed, then higher ids. Among the members' tasks, a claimable 6100002 therefore stands
        // above an unfinished 6100009, and claimed ones sink to the end of their group.
        std::ranges::stable_sort(tasks, std::greater(), [](const Ref<AllianceTaskModel>& task) {
            return std::tuple(task->isAllianceForAllTask(), task->CanGetReward(), !task->IsRewarded(), task->ID);
        });
        ShowRows<AllianceTaskViewCell>(mTasks, tasks);
        // The refresh time starts as 0, a moment long past, so no countdown may be set from it
        // before data has arrived.
        if (!AllianceTasks().HasData) return;
        const Callback<> ask{&AllianceTasks(), &AllianceTaskController::SendGetAllianceTaskDataCommand};
        // The boxes and the task list renew at different moments, the first at the day's end and
        // the second at the time held by the controller, but one request serves both.
        mBoxTimeLeft->AskAt(EndOfToldDay(), ask);
        mRefreshTimeLeft->AskAt(AllianceTasks().AllianceTaskRefreshTime, ask);
    }

    // With 400 points of 1000, a box at 300 is marked as claimed and one at 500 isn't.
    void RefreshStages() {
        const int32_t total = AllianceTasks().AlliancePointTotal, now = AllianceTasks().AlliancePointCurrent.Value();
        std::vector<RewardBarMark> marks;
        for (const Ref<AllianceTaskStageModel>& stage : AllianceTasks().StageModels) {
            // Captures the stage by value, because the click comes long after the loop has ended.
            const auto open = [stage] {
                AllianceTaskBoxInfoView::Open(Lang::GetString("alliance_task_daily_reward_name", stage->Index),
                                              stage->Rewards);
            };
            marks.push_back({.Goal = stage->NeedPoint,
                             .Icon = "icon_daily_quest_box_0_1",
                             .IsClaimed = now >= stage->NeedPoint,  // everybody gets them at once
                             .OnClick = open,
                             .At = BarFill::Share(stage->NeedPoint, total)});
        }
        // Only this text caps the points: 1200 of 1000 reads as 1000/1000P, while the marks and
        // the bar are given the full 1200.
        mBoxPoints->SetText(Format("{0}/{1}P", std::min(now, total), total));
        mBar->ShowMarks(now, marks, BarFill::Share(now, total));
    }

    Ref<AllianceResourceNode> mStocks;
    Ref<CountdownLabel> mBoxTimeLeft, mRefreshTimeLeft;
    Ref<RewardBar> mBar;
    Ref<StyledText> mBoxPoints;
    Ref<TableView> mTasks;
};

}  // namespace

// The view class is local to this file, so other code reaches the page through this method.
void AllianceSystem::ShowAllianceTaskView() { Alliances::OpenView<AllianceTaskView>(); }
