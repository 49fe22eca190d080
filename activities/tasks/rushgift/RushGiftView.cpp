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
    node("TimeNode", mTimeNode)("Top/Points", mRewards);
    node("Top/Left", mLeft, [this] { TurnPage(-1); })("Top/Right", mRight, [this] { TurnPage(1); });
    node("Text/ItemIcon", mItemIcon)("Text/ItemNum", mItemNum)("Text/ScoreNum", mScoreNum);
    node("DayContent", mDayContent)("Tab", mTabView)("TableView", mTasks);
}

void RushGiftView::OnInitializeComponent() {
    mTimeNode->SetGameActivity(mActivity);
    mLeft->SetActive(false);
    mRight->SetActive(false);
    mDaysItemList = ShowItems<ActivitySevenDayTrainDayItem>(mDayContent, std::vector{0, 1, 2, 3, 4});
    for (const auto& day : mDaysItemList) day->OnClickDayItem = {this, &RushGiftView::OnClickDayItem};
    mTabView->InitTabs(std::vector<std::string>(Tabs_Count));
    mTabView->onTabChanged.AddListener({this, &RushGiftView::OnTabChanged});
    const auto claim = [this](const RushGiftTaskModel& task) {
        mActivity->SendRushGiftTaskRewardCmd(mCurrentDay, mTabView->SelectedIndex(), task);
    };
    mTasks->SetUp(*mActivity, ClaimOrGo<RushGiftTaskModel>({this, claim}));
    mActivity->ModelChanged.Subscribe({this, &RushGiftView::SetView}).AddTo(Disposables());
    AskEachDay(*mActivity, {mActivity, &RushGiftActivity::SendRushGiftPanelCmd}).AddTo(Disposables());
    mActivity->SendRushGiftPanelCmd();
}

void RushGiftView::SetView() {
    const RushGiftModel& model = mActivity->Model;
    if (model.RewardItem) mItemIcon->SetHotImageId(model.RewardItem->Icon());
    mItemNum->SetText(Format("{0}", model.GetCurRewardCount()));
    mScoreNum->SetText(Format("{0}", model.TotalScore));
    if (mCurrentPage < 0) mCurrentPage = static_cast<int32_t>(model.FirstUnclaimed() / Rewards_Count);
    RefreshRewardItem();
    ShowDays();
    SetRewardTableInfo();
}

// ---- the milestones ----

void RushGiftView::RefreshRewardItem() {
    const RushGiftModel& model = mActivity->Model;
    const auto& rewards = model.RewardInfoList;
    const size_t first = static_cast<size_t>(mCurrentPage) * Rewards_Count;
    std::vector<RewardBarMark> marks;
    for (size_t i = first; i < std::min(first + Rewards_Count, rewards.size()); ++i) {
        const RushGiftRewardModel& reward = *rewards[i];
        marks.push_back({.Goal = reward.NeedScore,
                         .Icon = model.RewardItem ? model.RewardItem->Icon() : "",
                         .IsClaimed = reward.GetReward,
                         .OnClick = {this, [this, id = reward.Id] { OnClickReward(id); }},
                         .Amount = std::to_string(reward.Num)});
    }
    const auto reached =
        std::ranges::count_if(marks, [&](const auto& mark) { return mark.IsReached(model.TotalScore); });
    mRewards->ShowMarks(model.TotalScore, marks, BarFill::Share(reached, marks.size()));  // it rises from mark to mark
    // He can't go back to pages on which everything is claimed.
    mLeft->SetActive(mCurrentPage > static_cast<int32_t>(model.FirstUnclaimed() / Rewards_Count));
    mRight->SetActive(first + Rewards_Count < rewards.size());
}

void RushGiftView::TurnPage(int32_t pages) {
    mCurrentPage += pages;
    RefreshRewardItem();
}

void RushGiftView::OnClickReward(int32_t id) {
    const RefList<RushGiftRewardModel>& rewards = mActivity->Model.RewardInfoList;
    const auto reward = std::ranges::find(rewards, id, &RushGiftRewardModel::Id);
    if (reward == rewards.end()) return;
    if ((*reward)->GetReward) return ToastOf("continuousrecharge_desc4");  // "You have claimed this already."
    if (mActivity->Model.TotalScore >= (*reward)->NeedScore) return mActivity->SendRushGiftAllupRewardCmd(id);
    ToastOf("rush_gift_needs", (*reward)->NeedScore);
}

// ---- the tasks ----

void RushGiftView::OnClickDayItem(int32_t index) {
    mCurrentDay = index;
    for (int32_t day = 0; day < Days_Count; ++day) mDaysItemList[day]->SetItemSelected(day == index);
    mTabView->SetSelectTab(0, /*sendCallback=*/false);
    ShowDays();
    OnTabChanged();
}

void RushGiftView::ShowDays() {
    const RushGiftModel& model = mActivity->Model;
    for (size_t day = 0; day < mDaysItemList.size(); ++day) {
        const bool isOpen = day < model.TaskGroupList.size();
        mDaysItemList[day]->SetLocked(!isOpen);
        mDaysItemList[day]->SetHasReward(isOpen && model.TaskGroupList[day]->HasCompleteTask());
    }
    for (int32_t tab = 0; tab < Tabs_Count; ++tab) {
        const Ptr<RushGiftTaskGroup> tasks = model.GetTaskGroup(mCurrentDay, tab);
        mTabView->SetTab(tab, tasks ? Lang::GetString(tasks->Des) : "");
        mTabView->SetRedPoint(tab, tasks && tasks->HasCompleteTask());
    }
}

void RushGiftView::OnTabChanged() {
    SetRewardTableInfo();
    mTasks->ScrollToTop();
}

void RushGiftView::SetRewardTableInfo() {
    const Ptr<RushGiftTaskGroup> tasks = mActivity->Model.GetTaskGroup(mCurrentDay, mTabView->SelectedIndex());
    mTasks->ShowTasks(tasks ? tasks->TaskInfoList : RefList<RushGiftTaskModel>());
}

}  // namespace RushGift
