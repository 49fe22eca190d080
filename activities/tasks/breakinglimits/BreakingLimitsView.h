#pragma once
// The page of the goals: a row of them, and the chosen one with its reward.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class RewardCardRow;

namespace BreakingLimits {

class BreakingLimitsActivity;
struct BreakingLimitsCellModel;
struct BreakingLimitsTabModel;

class BreakingLimitsView : public UIItem {
public:
    BreakingLimitsView();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void ShowTab();
    void SelectCell(int32_t index);
    void ShowTask();
    void OnClickButton();
    Ptr<BreakingLimitsTabModel> Tab() const;
    Ref<BreakingLimitsCellModel> SelectedTask() const;

    const Ref<BreakingLimitsActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<UIHotImage> mPoster;
    Ref<Node> mLeftButton, mRightButton, mGoals;
    Ref<TableView> mTasks;
    Ref<StyledText> mGoal, mState;
    Ref<RewardCardRow> mRewards;
    Ref<StyledButton> mButton;
    int32_t mChosenTask = -1;  // none until a tab is shown
};

}  // namespace BreakingLimits
