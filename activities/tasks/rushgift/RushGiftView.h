#pragma once
// The page of "Gift Rush": milestones, four at a time, above the days with three tabs of tasks each.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivitySevenDayTrainDayItem;
class ActivityTaskList;
class RewardBar;

namespace RushGift {

class RushGiftActivity;

class RushGiftView : public UIItem {
public:
    RushGiftView();

private:
    static constexpr int32_t Days_Count = 5, Tabs_Count = 3, Rewards_Count = 4;

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void ShowDays();
    void ShowMilestones();
    int32_t FirstPage() const;
    void TurnPage(int32_t pages);
    void OnClickReward(int32_t id);
    void OnClickDayItem(int32_t index);
    void ShowTasksFromTop();
    void ShowTasksOfTab();

    const Ref<RushGiftActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<RewardBar> mRewards;
    Ref<Node> mLeftButton, mRightButton, mDayPart;
    Ref<UIHotImage> mItemIcon;
    Ref<StyledText> mItemCount, mScore;
    Ref<StyledTabView> mTabs;
    Ref<ActivityTaskList> mTasks;
    RefList<ActivitySevenDayTrainDayItem> mDays;
    int32_t mCurrentDay = 0;
    int32_t mShownPage = -1;  // page of the milestones; -1 before they have come
};

}  // namespace RushGift
