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
    if (task.Params.size() < 2) return "";
    const int32_t subject = NumberOrZero(task.Params[1]);
    const std::string now = Lang::GetString("New_accrual_recharg12");  // "Now: "
    switch (ActivitySevendayTrainGotoType{task.JumpType}) {
        case SPEC_SCIENCE_REACH_PERCENT: {
            const auto& classes = Systems().Science()->CommonDataProvider();
            return now + NumberText(classes.CalculateScienceClassProgressPercent(subject), "N1") + "%";
        }
        case LEVEL_UP_BUILDING: {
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

    void Binding(const BreakingLimitsCellModel& task, bool isSelected) {
        // These icons are round plates of their own, and need no frame.
        constexpr const char* largeIcons[] = {"icon_science_class_10", "icon_science_class_12", "icon_science_class_13",
                                              "icon_science_class_17"};
        const bool isLarge = std::ranges::count(largeIcons, task.Icon) > 0;
        mBtnBg->SetActive(!isLarge);
        mBtnLight->SetActive(isSelected);
        mBtnIcon->SetHotImageId(task.Icon);
        mRedPoint->SetActive(task.CanReceiveReward());
        const bool isClaimed = task.Complete() && task.GetReward;
        ImageExtension::SetGrayForUI(mBtnBg, isClaimed);
        ImageExtension::SetGrayForUI(mBtnIcon, isClaimed);
    }

private:
    void OnBind(Binder& node) override {
        node("mBtnBg", mBtnBg)("mBtnLight", mBtnLight)("mRedPoint", mRedPoint);
        node("mBtnIcon", mBtnIcon, [this] { OnSelect(); });
    }

    Ref<AdvancedImage> mBtnBg;
    Ref<UIHotImage> mBtnIcon;
    Ref<Node> mBtnLight, mRedPoint;
};

}  // namespace

BreakingLimitsView::BreakingLimitsView() : mActivity(GetActivity<BreakingLimitsActivity>()) {}

void BreakingLimitsView::OnBind(Binder& node) {
    node("mNodeTime", mNodeTime)("mToggle", mToggle)("mContent1", mGoals)("mContent1/Poster/mPoster", mPoster);
    node("mContent1/mBtns/mLeft", mLeft, [this] { SelectCell(mSelectIndex - 1); });
    node("mContent1/mBtns/mRight", mRight, [this] { SelectCell(mSelectIndex + 1); });
    node("mContent1/mBtns/TableView", mTableView);
    node("mContent1/mLbl1", mLblGoal)("mContent1/mLbl2", mLblState)("mContent1/mRwds", mRwds);
    node("mContent1/mBtn", mBtn, &BreakingLimitsView::OnClickButton);
}

void BreakingLimitsView::OnInitializeComponent() {
    mNodeTime->SetGameActivity(mActivity);
    // The tabs have these names until the reply brings others.
    mToggle->InitTabs({Lang::GetString(162294), Lang::GetString("big_tile_title_9903")});  // "Buildings", "Research"
    mToggle->onTabChanged.AddListener({this, &BreakingLimitsView::ShowTab});
    mActivity->TabsChanged.Subscribe({this, &BreakingLimitsView::RefreshView}).AddTo(Disposables());
    mGoals->SetActive(false);
    mActivity->SendGetData();
}

Ptr<BreakingLimitsTabModel> BreakingLimitsView::Tab() const {
    const auto tab = static_cast<size_t>(mToggle->SelectedIndex());
    return tab < mActivity->TabList.size() ? mActivity->TabList[tab].Raw() : nullptr;
}

Ref<BreakingLimitsCellModel> BreakingLimitsView::SelectedTask() const {
    const Ptr<BreakingLimitsTabModel> tab = Tab();
    const auto index = static_cast<size_t>(mSelectIndex);
    return tab && index < tab->CellList.size() ? tab->CellList[index] : nullptr;
}

void BreakingLimitsView::RefreshView() {
    const auto& tabs = mActivity->TabList;
    mToggle->SetActive(tabs.size() > 1);
    for (int32_t i = 0; i < static_cast<int32_t>(mToggle->TabCount()); ++i) {
        const bool isThere = i < std::ssize(tabs);
        mToggle->SetTab(i, isThere ? Lang::GetString(tabs[i]->Des) : "");
        mToggle->SetRedPoint(i, isThere && tabs[i]->HasCompleteTask());
    }
    mSelectIndex < 0 ? ShowTab() : SelectCell(mSelectIndex);
}

void BreakingLimitsView::ShowTab() {
    const Ptr<BreakingLimitsTabModel> tab = Tab();
    const bool hasTasks = tab && !tab->CellList.empty();
    mGoals->SetActive(hasTasks);
    mSelectIndex = -1;
    if (!hasTasks) return;
    mPoster->SetHotImageId(tab->Poster);
    SelectCell(tab->GetAutoSelectTaskIndex());
}

void BreakingLimitsView::SelectCell(int32_t index) {
    constexpr int32_t MaxCellNum = 5;  // visible at once
    const Ptr<BreakingLimitsTabModel> tab = Tab();
    if (!tab) return;
    const auto count = static_cast<int32_t>(tab->CellList.size());
    const int32_t before = std::exchange(mSelectIndex, std::clamp(index, 0, std::max(count - 1, 0)));
    mLeft->SetActive(count > MaxCellNum && mSelectIndex > 0);
    mRight->SetActive(count > MaxCellNum && mSelectIndex + 1 < count);
    ShowRows<BreakingLimitsCell>(mTableView, tab->CellList,
                                 [this](BreakingLimitsCell& cell, const Ref<BreakingLimitsCellModel>& task, int at) {
                                     cell.OnSelect = {this, [this, at] { SelectCell(at); }};
                                     cell.Binding(*task, at == mSelectIndex);
                                 });
    if (mSelectIndex != before) mTableView->ScrollToCellIndex(mSelectIndex);
    ShowTask();
}

void BreakingLimitsView::ShowTask() {
    constexpr size_t MaxRewardNum = 5;
    constexpr float cardSide = 85;
    const Ref<BreakingLimitsCellModel> task = SelectedTask();
    mBtn->SetActive(bool(task));
    if (!task) return;
    const bool isClaimed = task->Complete() && task->GetReward;
    mRwds->SetRewards(task->RewardInfoList, cardSide, MaxRewardNum);
    mLblGoal->SetText(QuestGoSpec::GetQusetDes(task->Des, task->JumpType, task->Params, task->JumpParam));
    mLblState->SetText(PresentState(*task));
    mBtn->SetStyle(task->CanReceiveReward() ? ButtonStyleEnum::LargeButtonNormalYellow
                                            : ButtonStyleEnum::LargeButtonNormalBlue);
    mBtn->SetButtonText(ActivityRewardItemUtils::DefaultButtonName(task->AdapterStatusType()));
    mBtn->SetInteractable(!isClaimed);
}

void BreakingLimitsView::OnClickButton() {
    const Ref<BreakingLimitsCellModel> task = SelectedTask();
    if (!task) return;
    task->Complete() ? mActivity->SendGetReward(task) : task->Go();
}

}  // namespace BreakingLimits
