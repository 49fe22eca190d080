/*
 * Shows the tabs of goals, a row of icons for the chosen tab and the details of one goal. Data
 * comes in through TabsChanged: RefreshView updates the tabs, then ShowTab or SelectCell settles
 * mChosenTask, and ShowTask fills in the texts, rewards and button. The view keeps just the index
 * of the goal and looks the model up each time, because a reply can replace the models.
 */
#include "activities/tasks/breakinglimits/BreakingLimitsView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/tasks/breakinglimits/BreakingLimitsActivity.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/buildings/BuildingUtils.h"
#include "city/research/CommonScienceDataProvider.h"
#include "city/research/ScienceSystem.h"
#include "engine/text/Parse.h"
#include "progression/quests/jumps/ActivityTaskTypes.h"
#include "progression/quests/jumps/QuestGoSpec.h"
#include "ui/ViewParts.h"
#include "ui/effects/ImageExtension.h"
#include "ui/items/ItemCards.h"

namespace BreakingLimits {

namespace {

// The current level or percentage, for goals that have one.
std::string PresentState(const BreakingLimitsCellModel& task) {
    using enum ActivitySevendayTrainGotoType;
    // The subject of the goal is the second parameter, so a shorter list has no state to show.
    if (task.Params.size() < 2) return "";
    const int32_t subject = NumberOrZero(task.Params[1]);
    const std::string now = Lang::GetString("New_accrual_recharg12");  // "Now: "
    switch (ActivitySevendayTrainGotoType{task.JumpType}) {
        case SPEC_SCIENCE_REACH_PERCENT: {
            const auto& classes = Systems().Science()->CommonDataProvider();
            return now + NumberText(classes.CalculateScienceClassProgressPercent(subject), "N1") + "%";
        }
        case LEVEL_UP_BUILDING: {
            // The display text differs from the plain number: in the test a building of level 34
            // is shown as "Now: Lv.30 +4".
            const int32_t level = City().GetMaxLvOfBuildByType(EnumBuildingType{subject});
            const std::string height = BuildingUtils::GetEntireBuildLevelDisplayText(level);
            return now + (BuildingUtils::IsBuildingHasExpand(level)
                              ? height  // "Rebuilt 1 +4" needs no "Level" in front
                              : Lang::GetString(Lang::Level, height));
        }
        default: return "";
    }
}

class BreakingLimitsCell : public UIItem {
public:
    Callback<> OnSelect;

    // The dot and the grey can't appear together: one needs GetReward to be false, the other true.
    void Binding(const BreakingLimitsCellModel& task, bool isSelected) {
        // These icons are round plates of their own, and need no frame.
        constexpr const char* largeIcons[] = {"icon_science_class_10", "icon_science_class_12", "icon_science_class_13",
                                              "icon_science_class_17"};
        const bool isLarge = std::ranges::count(largeIcons, task.Icon) > 0;
        mBackground->SetActive(!isLarge);
        mSelectedMark->SetActive(isSelected);
        mIcon->SetHotImageId(task.Icon);
        mRedDot->SetActive(task.CanReceiveReward());
        ImageExtension::SetGrayForUI(mBackground, task.IsClaimed());
        ImageExtension::SetGrayForUI(mIcon, task.IsClaimed());
    }

private:
    void OnBind(Binder& node) override {
        node("mBtnBg", mBackground)("mBtnLight", mSelectedMark)("mRedPoint", mRedDot);
        // OnSelect is looked up at the click, not here, so the cell follows the callback it was
        // given last.
        node("mBtnIcon", mIcon, [this] { OnSelect(); });
    }

    Ref<AdvancedImage> mBackground;
    Ref<UIHotImage> mIcon;
    Ref<Node> mSelectedMark, mRedDot;
};

}  // namespace

BreakingLimitsView::BreakingLimitsView() : mActivity(GetActivity<BreakingLimitsActivity>()) {}

void BreakingLimitsView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mToggle", mTabs)("mContent1", mGoals)("mContent1/Poster/mPoster", mPoster);
    // Both arrows may ask for an index outside the list, which SelectCell clamps.
    node("mContent1/mBtns/mLeft", mLeftButton, [this] { SelectCell(mChosenTask - 1); });
    node("mContent1/mBtns/mRight", mRightButton, [this] { SelectCell(mChosenTask + 1); });
    node("mContent1/mBtns/TableView", mTasks);
    node("mContent1/mLbl1", mGoal)("mContent1/mLbl2", mState)("mContent1/mRwds", mRewards);
    node("mContent1/mBtn", mButton, &BreakingLimitsView::OnClickButton);
}

void BreakingLimitsView::OnInitializeComponent() {
    // The order matters from here on: the tabs and the subscription must be ready before the
    // request, and the goals stay hidden until there is something to show. RefreshView renames the
    // tabs made here but adds none.
    mTime->SetGameActivity(mActivity);
    // The tabs have these names until the reply brings others.
    mTabs->InitTabs({Lang::GetString(162294), Lang::GetString("big_tile_title_9903")});  // "Buildings", "Research"
    mTabs->onTabChanged.AddListener({this, &BreakingLimitsView::ShowTab});
    mActivity->TabsChanged.Subscribe({this, &BreakingLimitsView::RefreshView}).AddTo(Disposables());
    mGoals->SetActive(false);
    mActivity->SendGetData();
}

Ptr<BreakingLimitsTabModel> BreakingLimitsView::Tab() const {
    // A negative index becomes a huge number in the cast, so one comparison covers both "nothing
    // selected" and "no such tab". Before the first reply the list is empty and the result is
    // null.
    const auto tab = static_cast<size_t>(mTabs->SelectedIndex());
    return tab < mActivity->TabList.size() ? mActivity->TabList[tab].Raw() : nullptr;
}

// Null if there is no tab, no chosen goal (-1) or no goal at that index, so callers must check it.
Ref<BreakingLimitsCellModel> BreakingLimitsView::SelectedTask() const {
    const Ptr<BreakingLimitsTabModel> tab = Tab();
    const auto index = static_cast<size_t>(mChosenTask);
    return tab && index < tab->CellList.size() ? tab->CellList[index] : nullptr;
}

// Runs after each panel reply and each claim. Tabs that the reply doesn't have lose their title
// and dot, and the whole tab bar goes if there is just one tab.
void BreakingLimitsView::RefreshView() {
    const auto& tabs = mActivity->TabList;
    mTabs->SetActive(tabs.size() > 1);
    for (int32_t i = 0; i < static_cast<int32_t>(mTabs->TabCount()); ++i) {
        const bool isThere = i < std::ssize(tabs);
        mTabs->SetTab(i, isThere ? Lang::GetString(tabs[i]->Des) : "");
        mTabs->SetRedPoint(i, isThere && tabs[i]->HasCompleteTask());
    }
    // With nothing chosen yet, ShowTab picks a goal. Otherwise the choice stays, so after a claim
    // he still sees the same goal, now as claimed, instead of jumping to the next one.
    if (mChosenTask < 0) return ShowTab();
    SelectCell(mChosenTask);
}

void BreakingLimitsView::ShowTab() {
    const Ptr<BreakingLimitsTabModel> tab = Tab();
    const bool hasTasks = tab && !tab->CellList.empty();
    mGoals->SetActive(hasTasks);
    // Forgetting the old choice makes SelectCell see a change and scroll, even if the new tab
    // picks the same index. For a tab without goals it stays -1, and the next refresh tries
    // ShowTab again.
    mChosenTask = -1;
    if (!hasTasks) return;
    mPoster->SetHotImageId(tab->Poster);
    SelectCell(tab->GetAutoSelectTaskIndex());
}

// The one place that chooses a goal: the arrows, the cells, a new tab and a refresh all come
// through here. It redraws the arrows, the row and the details together, so that they agree.
void BreakingLimitsView::SelectCell(int32_t index) {
    constexpr int32_t visibleTasks = 5;
    const Ptr<BreakingLimitsTabModel> tab = Tab();
    if (!tab) return;
    const auto count = static_cast<int32_t>(tab->CellList.size());
    // With 7 goals, index 7 becomes 6 and -1 becomes 0. The inner max keeps the upper bound from
    // falling below 0 for an empty list, which clamp doesn't allow.
    const int32_t before = std::exchange(mChosenTask, std::clamp(index, 0, std::max(count - 1, 0)));
    // Arrows appear only if the goals don't all fit. With 7 goals the left one is missing at index
    // 0 and the right one at index 6; with 5 goals both are missing.
    mLeftButton->SetActive(count > visibleTasks && mChosenTask > 0);
    mRightButton->SetActive(count > visibleTasks && mChosenTask + 1 < count);
    const auto bind = [this](BreakingLimitsCell& cell, const Ref<BreakingLimitsCellModel>& task, int place) {
        // The place is captured by value, because the callback runs long after this binding. A tap
        // binds the rows again, which moves the mark from the old cell to the new one.
        cell.OnSelect = {this, [this, place] { SelectCell(place); }};
        cell.Binding(*task, place == mChosenTask);
    };
    ShowRows<BreakingLimitsCell>(mTasks, tab->CellList, bind);
    // Scrolls just when the choice changed, so a redraw after a claim leaves the row where he
    // scrolled it.
    if (mChosenTask != before) mTasks->ScrollToCellIndex(mChosenTask);
    ShowTask();
}

void BreakingLimitsView::ShowTask() {
    constexpr size_t maxCards = 5;
    constexpr float cardSide = 85;
    const Ref<BreakingLimitsCellModel> task = SelectedTask();
    // Without a goal the button goes and the rest is left as it was.
    mButton->SetActive(bool(task));
    if (!task) return;
    mRewards->SetRewards(task->RewardInfoList, cardSide, maxCards);
    mGoal->SetText(QuestGoSpec::GetQusetDes(task->Des, task->JumpType, task->Params, task->JumpParam));
    mState->SetText(PresentState(*task));
    mButton->SetStyle(task->CanReceiveReward() ? ButtonStyleEnum::LargeButtonNormalYellow
                                               : ButtonStyleEnum::LargeButtonNormalBlue);
    mButton->SetButtonText(ActivityRewardItemUtils::DefaultButtonName(task->AdapterStatusType()));
    // OnClickButton asks whether the goal is complete, not whether it was claimed. Disabling the
    // button is what stops a second claim from this page.
    mButton->SetInteractable(!task->IsClaimed());
}

void BreakingLimitsView::OnClickButton() {
    const Ref<BreakingLimitsCellModel> task = SelectedTask();
    if (!task) return;
    // A complete goal is claimed, and an unfinished one leads to the place where it can be worked
    // on.
    if (task->Complete()) return mActivity->SendGetReward(task);
    task->Go();
}

}  // namespace BreakingLimits
