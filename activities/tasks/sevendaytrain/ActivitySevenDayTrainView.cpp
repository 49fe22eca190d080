/*
 * Draws the event's page from the activity's Info and Model and passes presses on to the activity.
 * Opening the page asks for the data; the reply replaces Model and raises ModelChanged, which runs
 * ShowModel, then ShowDay for the chosen day, then ShowTasks for the chosen tab. Choosing a day or
 * a tab sends nothing and redraws from the same Model. Until the first reply Model is null, so
 * whatever can run earlier has to check it.
 */
#include "activities/tasks/sevendaytrain/ActivitySevenDayTrainView.h"

#include "activities/common/AskForNext.h"
#include "activities/common/tasks/ActivitySevenDayTrainDayItem.h"
#include "activities/framework/ActivitySkins.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/sevendaytrain/ActivitySevenDayTrainBoxDetail.h"
#include "activities/tasks/sevendaytrain/SevenDayTrainActivity.h"
#include "app/specs/GameHelpSpec.h"
#include "config/general/GoodsTables.h"
#include "ui/ViewParts.h"
#include "ui/controls/BarFill.h"
#include "ui/effects/ImageExtension.h"

namespace SevenDayTrain {

ActivitySevenDayTrainView::ActivitySevenDayTrainView() : mActivity(GetActivity<SevenDayTrainActivity>()) {}

void ActivitySevenDayTrainView::OnBind(Binder& node) {
    node("Time/mLblTime", mTimeLeft)("Time/mBtnTip", &ActivitySevenDayTrainView::OnClickHelp);
    node("top_part/hotimg", mPoster)("top_part/m_lblTip2", mSkinTip);
    node("top_part/m_sprPro", mBoxBar)("top_part/m_sprPro/m_lblPro", mBoxesHeld);
    node("top_part/reward_box/m_btnBox", mBoxButton, &ActivitySevenDayTrainView::OnClickFinalRewardBtn);
    node("top_part/reward_box/m_lblBoxNum", mBoxCount)("top_part/m_lblBox", mBoxState);
    node("day_part", mDaysPlace)("reward_tab", mTabs)("m_tableNode1", mTasks);
}

void ActivitySevenDayTrainView::OnInitializeComponent() {
    ShowPoster();
    // Only five of the days have tasks.
    mDays = ShowItems<ActivitySevenDayTrainDayItem>(mDaysPlace, std::vector{0, 1, 2, 3, 4});
    // The index counts from 0 and is also the position of the day in the model's lists.
    for (const auto& day : mDays) day->OnClickDayItem = {this, &ActivitySevenDayTrainView::OnClickDayItem};
    mTabs->InitTabs(std::vector<std::string>(TaskDisplayInfo::Tabs));
    mTabs->onTabChanged.AddListener({this, &ActivitySevenDayTrainView::OnTabChanged});
    mTasks->SetUp(*mActivity,
                  ClaimOrGo<TaskRewardInfo>({mActivity, &SevenDayTrainActivity::SendActivitySevendayTrainRwdCommand}));
    // The subscription is made before the request at the end, so that the reply finds the page
    // listening.
    mActivity->ModelChanged.Subscribe({this, &ActivitySevenDayTrainView::ShowModel}).AddTo(Disposables());
    // Each day has new tasks, and the last one the box.
    AskEachDay(*mActivity, {mActivity, &SevenDayTrainActivity::SendActivitySevendayTrainInfoCommand})
        .AddTo(Disposables());
    // The times come from Info, so they can be shown before the first reply.
    ShowTimeLeft();
    mActivity->SendActivitySevendayTrainInfoCommand();
}

// ---- the page ----

void ActivitySevenDayTrainView::ShowPoster() {
    const ActivitySevenDayTrainDataCom& info = mActivity->Info;
    const auto box = GoodsConfig::GetDataById(info.BoxId);
    // The large picture is named after the item's icon; a box without a row gets a fixed one.
    mBoxButton->SetHotImageId(box ? std::string(box->mIcon) + "_big" : "sevenday_box");
    if (info.Skin != info.HasSkin) return;
    ShowFestivalPoster(*mPoster, info);
    mSkinTip->SetActive(true);
    // "Boxes of this season: {0}"
    mSkinTip->SetText(Lang::GetString("holiday_163649", box ? Lang::GetString(box->Name) : ""));
}

// Runs on ModelChanged, which the activity raises only when it has a Model, so no check is needed
// here. Besides replies, the start of the claim period leads here too.
void ActivitySevenDayTrainView::ShowModel() {
    const ActivitySevenDayTrainModel& model = *mActivity->Model;
    mBoxesHeld->SetText(Format("{0}{1}/{2}", Lang::GetString(Lang::Held), model.CurBoxNum, model.MaxBoxNum));
    mBoxBar->SetValue(BarFill::Share(model.CurBoxNum, model.MaxBoxNum));
    mBoxCount->SetText(Format("x{0}", model.CurBoxNum));
    ImageExtension::SetGrayForUI(mBoxButton, model.CanReward == model.BoxClaimed);
    for (size_t day = 0; day < mDays.size(); ++day) {
        // The model lists the days that have begun. With three of them, the items 0 to 2 are open
        // and 3 and 4 locked.
        mDays[day]->SetLocked(day >= model.TaskDayRewardInfoList.size());
        mDays[day]->SetHasReward(model.HasReward(day));
    }
    ShowDay();
    ShowTimeLeft();
}

// Callers must make sure that Model is there. A day without a group, such as index 4 when four
// groups were sent, gets empty titles and no red points.
void ActivitySevenDayTrainView::ShowDay() {
    const ActivitySevenDayTrainModel& model = *mActivity->Model;
    const auto& groups = model.TaskDisplayeInfoList;
    for (int32_t tab = 0; tab < static_cast<int32_t>(TaskDisplayInfo::Tabs); ++tab) {
        const std::string title = mCurrentDay < std::ssize(groups) ? groups[mCurrentDay]->Titles[tab] : "";
        mTabs->SetTab(tab, title.empty() ? "" : Lang::GetString(title));
        mTabs->SetRedPoint(tab, model.HasReward(mCurrentDay, tab));
    }
    ShowTasks();
}

void ActivitySevenDayTrainView::ShowTasks() {
    // The tabs can report a change before the first reply, and a negative index means that no tab
    // is selected.
    if (!mActivity->Model || mTabs->SelectedIndex() < 0) return;
    static constexpr std::array<int32_t, 3> order{TaskRewardInfo::Claimable, TaskRewardInfo::Running,
                                                  TaskRewardInfo::Claimed};  // expired tasks come last
    // TasksOf returns a list of its own, so removing and sorting here leave the model's order
    // alone. The tasks in it are shared with the model.
    RefList<TaskRewardInfo> tasks = mActivity->Model->TasksOf(mCurrentDay, mTabs->SelectedIndex());
    std::erase_if(tasks, [](const auto& task) { return task->Status > TaskRewardInfo::Claimed; });  // unknown states
    // The key is the position in the order above: claimable 0, running 1, claimed 2. Both expired
    // states, -1 and -2, are not found and get 3.
    SortByKey(tasks, [](const auto& task) { return std::ranges::find(order, task->Status) - order.begin(); });
    mTasks->ShowTasks(tasks);
}

// Both labels count to the same moment, and one callback is enough. At zero it calls TellChanged,
// which expires the tasks and comes back through ShowModel, where the claim period is then found
// to have begun. Without it the page would stay in the task phase until the next reply.
void ActivitySevenDayTrainView::ShowTimeLeft() {
    if (mActivity->IsClaimPeriod()) return ShowClaimPeriod();
    mTimeLeft->Pattern = Lang::GetString(163647);  // "Tasks end in {0}"
    mBoxState->Pattern = Lang::GetString(163651);  // "Opens in {0}"
    mTimeLeft->Until(mActivity->ClaimPeriodStart(), {mActivity, &SevenDayTrainActivity::TellChanged});
    mBoxState->Until(mActivity->ClaimPeriodStart());
}

void ActivitySevenDayTrainView::ShowClaimPeriod() {
    // Without a Model the state counts as 0, which is neither claimable nor claimed, and the label
    // stays empty.
    const int32_t box = mActivity->Model ? mActivity->Model->CanReward : 0;
    mTimeLeft->Pattern = Lang::GetString(163648);  // "Claim within {0}"
    mTimeLeft->Until(mActivity->Info.EndTime);
    mBoxState->SetText("");
    if (box == ActivitySevenDayTrainModel::BoxClaimable) mBoxState->SetText(Lang::GetString(161990));  // "Claim now"
    if (box == ActivitySevenDayTrainModel::BoxClaimed) mBoxState->SetText(Lang::GetString("L00005"));  // "Claimed"
}

// ---- presses ----

void ActivitySevenDayTrainView::OnClickDayItem(int32_t index) {
    // ShowDay reads Model unchecked, so a press before the first reply is dropped.
    if (!mActivity->Model) return;
    mCurrentDay = index;
    for (int32_t day = 0; day < std::ssize(mDays); ++day) mDays[day]->SetItemSelected(day == index);
    // The tab is reset before ShowDay, because ShowTasks reads the selected index. The callback is
    // held back since ShowDay draws the tasks anyway; with it they would be drawn twice.
    mTabs->SetSelectTab(0, /*sendCallback=*/false);
    ShowDay();
    mTasks->ScrollToTop();
}

void ActivitySevenDayTrainView::OnTabChanged() {
    ShowTasks();
    // Scrolling belongs to the presses on days and tabs. ShowTasks does not do it, because it also
    // runs after each reply, when he may be in the middle of the list.
    mTasks->ScrollToTop();
}

// Before the claim period the button opens the contents, even if the box is already marked as
// claimable. Within it the button claims, and does nothing for a box that is not claimable or is
// already claimed.
void ActivitySevenDayTrainView::OnClickFinalRewardBtn() {
    if (!mActivity->Model) return;
    if (!mActivity->IsClaimPeriod()) return ActivitySevenDayTrainBoxDetail::Open();
    if (mActivity->Model->CanReward == ActivitySevenDayTrainModel::BoxClaimable)
        mActivity->SendActivitySevendayTrainFinalRwdCommand();
}

void ActivitySevenDayTrainView::OnClickHelp() {
    const auto box = GoodsConfig::GetDataById(mActivity->Info.BoxId);
    const std::string name = box ? Lang::GetString(box->Name) : Lang::GetString("163713s");  // "box"
    const std::string crate = Lang::GetString(162673);                                       // "a box"
    // The text may name the crate up to three times: "Each task that you claim adds {0}. New tasks begin with each..."
    GameHelpSpec::ShowHelpTips(Lang::GetString(163706, crate, crate, crate, name));
}

}  // namespace SevenDayTrain
