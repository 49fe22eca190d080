/*
 * Shows the model of the event and sends the player's claims back to it. Opening the page asks for
 * the panel, and each ModelChanged redraws milestones, days and tasks from the model. The view
 * itself keeps just the chosen day, the tab and the page of milestones. Days and tabs are plain
 * indexes from 0, which the event turns into the server's numbers.
 */
#include "activities/tasks/rushgift/RushGiftView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/rewards/RewardBar.h"
#include "activities/common/tasks/ActivitySevenDayTrainDayItem.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/rushgift/RushGiftActivity.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace RushGift {

RushGiftView::RushGiftView() : mActivity(GetActivity<RushGiftActivity>()) {}

void RushGiftView::OnBind(Binder& node) {
    node("TimeNode", mTime)("Top/Points", mRewards);
    node("Top/Left", mLeftButton, [this] { TurnPage(-1); })("Top/Right", mRightButton, [this] { TurnPage(1); });
    node("Text/ItemIcon", mItemIcon)("Text/ItemNum", mItemCount)("Text/ScoreNum", mScore);
    node("DayContent", mDayPart)("Tab", mTabs)("TableView", mTasks);
}

void RushGiftView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // Both arrows wait for ShowMilestones, which knows whether there is a page to turn to.
    mLeftButton->SetActive(false);
    mRightButton->SetActive(false);
    mDays = ShowItems<ActivitySevenDayTrainDayItem>(mDayPart, std::vector{0, 1, 2, 3, 4});
    for (const auto& day : mDays) day->OnClickDayItem = {this, &RushGiftView::OnClickDayItem};
    // Three tabs with empty titles: the titles belong to the chosen day and are filled in by
    // ShowDays.
    mTabs->InitTabs(std::vector<std::string>(Tabs_Count));
    mTabs->onTabChanged.AddListener({this, &RushGiftView::ShowTasksFromTop});
    const auto claim = [this](const RushGiftTaskModel& task) {
        // Day and tab are read when he claims, so they are those of the list on the screen.
        mActivity->SendRushGiftTaskRewardCmd(mCurrentDay, mTabs->SelectedIndex(), task);
    };
    mTasks->SetUp(*mActivity, ClaimOrGo<RushGiftTaskModel>({this, claim}));
    // Subscribed before the request below, so that its reply finds the page listening.
    mActivity->ModelChanged.Subscribe({this, &RushGiftView::RefreshView}).AddTo(Disposables());
    AskEachDay(*mActivity, {mActivity, &RushGiftActivity::SendRushGiftPanelCmd}).AddTo(Disposables());
    mActivity->SendRushGiftPanelCmd();
}

void RushGiftView::RefreshView() {
    const RushGiftModel& model = mActivity->Model;
    if (model.RewardItem) mItemIcon->SetHotImageId(model.RewardItem->Icon());
    mItemCount->SetText(Format("{0}", model.GetCurRewardCount()));
    mScore->SetText(Format("{0}", model.TotalScore));
    // Only the first data choose the page. Later replies leave it alone, so a claim doesn't turn
    // the page under his finger.
    if (mShownPage < 0) mShownPage = FirstPage();
    ShowMilestones();
    ShowDays();
    ShowTasksOfTab();
}

// ---- the milestones ----

// The first page on which something isn't claimed. He can't go back to those before it.
int32_t RushGiftView::FirstPage() const {
    // Whole division: with rows 0 to 4 claimed, the first open one is 5, and 5 / 4 gives page 1.
    // If all are claimed it is page 0, and he can look through every page.
    return static_cast<int32_t>(mActivity->Model.FirstUnclaimed() / Rewards_Count);
}

void RushGiftView::ShowMilestones() {
    const RushGiftModel& model = mActivity->Model;
    const auto& rewards = model.RewardInfoList;
    const size_t first = static_cast<size_t>(mShownPage) * Rewards_Count;
    std::vector<RewardBarMark> marks;
    // Page 1 shows rows 4 to 7. With six rows in all it stops after row 5.
    for (size_t i = first; i < std::min(first + Rewards_Count, rewards.size()); ++i) {
        const RushGiftRewardModel& reward = *rewards[i];
        marks.push_back({.Goal = reward.NeedScore,
                         .Icon = model.RewardItem ? model.RewardItem->Icon() : "",
                         .IsClaimed = reward.GetReward,
                         .OnClick = {this, [this, id = reward.Id] { OnClickReward(id); }},
                         .Amount = std::to_string(reward.Num)});
    }
    // The bar counts marks and ignores the distance between their goals: with goals of 20, 50, 100
    // and 200, a score of 60 reaches two of four.
    const auto reached =
        std::ranges::count_if(marks, [&](const auto& mark) { return mark.IsReached(model.TotalScore); });
    mRewards->ShowMarks(model.TotalScore, marks, BarFill::Share(reached, marks.size()));  // it rises from mark to mark
    mLeftButton->SetActive(mShownPage > FirstPage());
    mRightButton->SetActive(first + Rewards_Count < rewards.size());
}

// Has no bounds check of its own. It relies on ShowMilestones, which leaves an arrow active only
// if there is a page on that side.
void RushGiftView::TurnPage(int32_t pages) {
    mShownPage += pages;
    ShowMilestones();
}

void RushGiftView::OnClickReward(int32_t id) {
    const RefList<RushGiftRewardModel>& rewards = mActivity->Model.RewardInfoList;
    // Searched again by id, because the list may have been replaced since the mark was drawn.
    const auto reward = std::ranges::find(rewards, id, &RushGiftRewardModel::Id);
    if (reward == rewards.end()) return;
    // Comes before the test of the score: a claimed row has usually been reached as well, and
    // would be requested again.
    if ((*reward)->GetReward) return ToastOf("continuousrecharge_desc4");  // "You have claimed this already."
    if (mActivity->Model.TotalScore >= (*reward)->NeedScore) return mActivity->SendRushGiftAllupRewardCmd(id);
    ToastOf("rush_gift_needs", (*reward)->NeedScore);
}

// ---- the tasks ----

void RushGiftView::OnClickDayItem(int32_t index) {
    mCurrentDay = index;
    for (int32_t day = 0; day < Days_Count; ++day) mDays[day]->SetItemSelected(day == index);
    // No callback, because the tasks are shown below anyway, after the titles and dots of the new
    // day are set.
    mTabs->SetSelectTab(0, /*sendCallback=*/false);
    ShowDays();
    ShowTasksFromTop();
}

void RushGiftView::ShowDays() {
    const RushGiftModel& model = mActivity->Model;
    for (size_t day = 0; day < mDays.size(); ++day) {
        // A day is open once the server has sent its tasks: two groups unlock the first two days
        // and leave the other three locked.
        const bool isOpen = day < model.TaskGroupList.size();
        mDays[day]->SetLocked(!isOpen);
        mDays[day]->SetHasReward(isOpen && model.TaskGroupList[day]->HasCompleteTask());
    }
    for (int32_t tab = 0; tab < Tabs_Count; ++tab) {
        // Null for a day that isn't open, which leaves the tab without title and dot.
        const Ptr<RushGiftTaskGroup> tasks = model.GetTaskGroup(mCurrentDay, tab);
        mTabs->SetTab(tab, tasks ? Lang::GetString(tasks->Des) : "");
        mTabs->SetRedPoint(tab, tasks && tasks->HasCompleteTask());
    }
}

// For a change of day or tab. RefreshView calls ShowTasksOfTab directly, so a reply doesn't move
// the list while he reads it.
void RushGiftView::ShowTasksFromTop() {
    ShowTasksOfTab();
    mTasks->ScrollToTop();
}

void RushGiftView::ShowTasksOfTab() {
    const Ptr<RushGiftTaskGroup> tasks = mActivity->Model.GetTaskGroup(mCurrentDay, mTabs->SelectedIndex());
    mTasks->ShowTasks(tasks ? tasks->TaskInfoList : RefList<RushGiftTaskModel>());
}

}  // namespace RushGift
