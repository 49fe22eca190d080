/*
 * Declares the bounties' page, which draws from the state in BountyTaskActivity and sends his
 * presses there.
 */
#pragma once
// The bounties' page: the tasks with their box, and the ranking.

#include "activities/framework/views/ActivityRewardItem.h"

class ActivityCommonTimeNode;
class ActivityRankRewardPlayerMergeView;

namespace Bounty {

class BountyTaskActivity;

class BountyTaskView : public UIItem {
public:
    BountyTaskView();

private:
    // The values are the indices that mTabs reports, so their order is that of the tabs.
    enum Tab { Tasks, Ranks };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowFestivalPictures();
    void ShowModel();
    void ShowBox();
    void ShowRedDots();
    void ShowRanking();
    void OnTabChanged(int32_t index);
    void OnClickBox();
    void OnClickRefresh();
    void OnClickBuffs();

    const Ref<BountyTaskActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<Node> mTasksTab, mRanksTab;
    Ref<UIHotImage> mPoster;
    Ref<Node> mBoxSection, mBoxPlace;
    Ref<AdvancedImage> mBox;
    Ref<Slider> mProgress;
    Ref<StyledText> mProgressText, mBoxLimit;
    Ref<Node> mNoMoreBoxes, mBuffRedDot;
    Ref<ActivityTaskList> mTasks;
    Ref<StyledButton> mFreeRefreshButton;
    Ref<IconNumberButton> mPaidRefreshButton;
    // Null while the box doesn't flash; ShowBox removes the old one before it makes another.
    Ref<UIEffectProperty> mBoxFlash;
    // Null until a ranking is first shown, then used again for later ones.
    Ref<ActivityRankRewardPlayerMergeView> mRankView;
};

}  // namespace Bounty
