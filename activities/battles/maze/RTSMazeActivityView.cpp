/*
 * Draws the event's page: one tab for the progress in the maze, one for its tasks. The view keeps
 * no copy of the data: its buttons call RTSMazeActivity, whose replies change RefreshModel,
 * TasksChanged and the bulb, and the subscriptions made at the start redraw from there.
 * RefreshView fills the first tab and ShowTasks the second, while OnTabChanged shows the page that
 * belongs to the chosen tab.
 */
#include "activities/battles/maze/RTSMazeActivityView.h"

#include "activities/battles/maze/RTSMazeActivity.h"
#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "config/combat/BattleTables.h"
#include "progression/quests/jumps/ActivityTaskTypes.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/controls/BarFill.h"

namespace Maze {

RTSMazeActivityView::RTSMazeActivityView() : mActivity(GetActivity<RTSMazeActivity>()) {}

void RTSMazeActivityView::OnBind(Binder& node) {
    // Makes a click handler for each kind of statue. The texts are looked up when he taps, and the
    // captured pointers stay valid because they are string literals.
    const auto explain = [](const char* title, const char* statue) {
        return [title, statue] {
            // "Reach these statues in the maze and break them. Tasks reward you..."
            UIManager::CreateSimpleCardAlert(Lang::GetString(title), Lang::GetString("secret_exploration_6"), statue);
        };
    };
    node("mTimeNode", mTime)("mTopTab", mTabs);
    node("mMazeProgressNode", mMazePage)("mTaskNode", mTaskPage)("mTaskNode/mTasks", mTasks);
    node("mMazeProgressNode/Map/rtsMapName", mMapName)("mMazeProgressNode/Map/rtsMapIcon", mMapIcon);
    node("mMazeProgressNode/Map/rtsMapDesc", mMapDescription);
    node("mMazeProgressNode/Map/mMapTotalPro", mMapBar);
    node("mMazeProgressNode/Map/mMapTotalPro/mMapTotalProLb", mMapPercent);
    node("mMazeProgressNode/mBoxNode/mNormalBox/mNormalBoxPro", mStoneBar);
    node("mMazeProgressNode/mBoxNode/mNormalBox/mNormalBoxPro/mNormalBoxProLb", mStoneCount);
    node("mMazeProgressNode/mBoxNode/mNormalBox/mNormalBoxIcon",
         explain("secret_exploration_4", "rts_maze_build_diaoxiang_1"));  // "Stone statues"
    node("mMazeProgressNode/mBoxNode/mSuperBox/mSuperBoxPro", mGoldBar);
    node("mMazeProgressNode/mBoxNode/mSuperBox/mSuperBoxPro/mSuperBoxProLb", mGoldCount);
    node("mMazeProgressNode/mBoxNode/mSuperBox/mSuperBoxIcon",
         explain("secret_exploration_5", "rts_maze_build_diaoxiang_2"));  // "Golden statues"
    node("mMazeProgressNode/mBottomNode/mResetBtn", mResetButton, &RTSMazeActivityView::OnRestart);
    node("mMazeProgressNode/mBottomNode/mStartBtn", mStartButton, [this] { mActivity->StartOrGoOn(); });
}

void RTSMazeActivityView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // The order must match TheMaze and Tasks, as OnTabChanged compares the index with them.
    mTabs->InitTabs({Lang::GetString("secret_exploration_3"), Lang::GetString(162108)});  // "The maze", "Tasks"
    mTabs->onTabChanged.AddListener({this, &RTSMazeActivityView::OnTabChanged});
    mTasks->SetUp(*mActivity, {this, &RTSMazeActivityView::OnTask});

    // Subscribed before the request below, so that its reply is not missed. The activity outlives
    // the page, which is why each subscription goes into Disposables().
    mActivity->RefreshModel.Subscribe({this, &RTSMazeActivityView::RefreshView}).AddTo(Disposables());
    mActivity->TasksChanged.Subscribe({this, &RTSMazeActivityView::ShowTasks}).AddTo(Disposables());
    // The reply with the tasks sets the bulb, so the red point can change while the other tab is
    // open.
    mActivity->Info.Bulb.Subscribe({this, [this](bool on) { mTabs->SetRedPoint(Tasks, on); }}).AddTo(Disposables());
    AskEachDay(*mActivity, {mActivity, &RTSMazeActivity::GetRTSMazeActivityTaskPanelDataCmd}).AddTo(Disposables());
    mActivity->GetRTSMazeActivityPanelDataCmd();
}

void RTSMazeActivityView::OnTabChanged(int32_t index) {
    mMazePage->SetActive(index == TheMaze);
    mTaskPage->SetActive(index == Tasks);
    // Requested at each visit of the tab, since walking through the maze may have moved the tasks
    // on.
    if (index == Tasks) mActivity->GetRTSMazeActivityTaskPanelDataCmd();
}

// ---- how far he has come ----

void RTSMazeActivityView::RefreshView() {
    const Ref<RTSMazeActivityInfoModel> model = mActivity->RefreshModel.Value();
    // There is no model before the first reply; the page then stays as it is.
    if (!model) return;
    // Only a maze that was started can be started over.
    mResetButton->SetActive(model->IsStartMap);
    // "Continue", "Begin the exploration"
    mStartButton->SetButtonText(Lang::GetString(model->IsStartMap ? "secret_exploration_10" : "secret_exploration_7"));
    // For a map that the tables lack, the icon and texts stay as they were, but the bars below are
    // still filled.
    if (const auto map = Rts_Maze_MapConfig::GetDataById(model->CurMapId)) {
        mMapIcon->SetHotImageId(std::string(map->Icon));
        mMapName->SetText(Lang::GetString(map->Name));
        mMapDescription->SetText(Lang::GetString(map->Desc));
    }
    const auto& [done, all] = model->Map;
    mMapBar->SetValue(BarFill::Share(done, all));
    // Whole percents, rounded down: 3 of 8 give 300 / 8 = 37. The inner max avoids a division by
    // zero when the total is 0, and the min keeps 9 of 8 from showing 112.
    mMapPercent->SetText(Lang::GetString(Lang::Percent, std::min(done * 100 / std::max(all, 1), 100)));
    // The label shows the counts as they came, without the limit that the percents have.
    const auto show = [](Slider& bar, StyledText& label, const RTSMazeActivityInfoModel::Progress& statues) {
        bar.SetValue(BarFill::Share(statues.Cur, statues.Total));
        label.SetText(Format("{0}/{1}", statues.Cur, statues.Total));
    };
    show(*mStoneBar, *mStoneCount, model->NormalBox);
    show(*mGoldBar, *mGoldCount, model->SuperBox);
}

void RTSMazeActivityView::OnRestart() {
    // He is asked first, by the default of asksFirst, and the toast waits for the server's reply.
    // The callback captures nothing, so it does not matter whether the page is still open by then.
    mActivity->SendRTSMazeResetMapCommand([] { ToastOf("secret_exploration_12"); });  // "The maze starts over."
}

// ---- tasks ----

void RTSMazeActivityView::ShowTasks() { mTasks->ShowTasks(mActivity->RTSMazeTasks); }

// Tasks that are done in the maze lead to its tab.
void RTSMazeActivityView::OnTask(const ActivityTaskList::Task& row) {
    // The list is filled from RTSMazeTasks alone, so each row is a GoalTaskModel and the cast is
    // used without a check.
    const Ref<GoalTaskModel> task = Cast<GoalTaskModel>(row);
    // Claiming comes first: a task that is done gives its reward instead of leading him anywhere.
    if (task->CanReceive()) return mActivity->GetRTSMazeActivityTaskRewardCmd(*task);
    if (ActivitySevendayTrainGotoType{task->JumpType} == ActivitySevendayTrainGotoType::SECRET_EXPLORATION_PROGRESS)
        return mTabs->SetSelectTab(TheMaze, /*sendCallback=*/true);
    // Other tasks bring their own jump, out of this page.
    task->Go();
}

}  // namespace Maze
