/*
 * Declares a page that keeps no event state of its own, just the activity and the nodes that show
 * it. OnBind fills the node references, so the other methods may use them only after it.
 */
#pragma once
// The event's page: his battery, which the alliance helps to charge, with the day's task, and the achievements.

#include "activities/framework/views/ActivityRewardItem.h"

class ActivityCommonTimeNode;

namespace AllianceInteract {

class ActivityAllianceInteract;

class AllianceInteractView : public UIItem {
public:
    AllianceInteractView();

private:
    // The values are tab indices, 0 and 1, and are compared with the selected index; a new tab
    // needs its title at the same place.
    enum Tab { Battery, Achivements };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void RefreshTask();
    void ShowRedDots();
    void OnTabChanged(int32_t tab);
    void OnClickCharge();
    void OnClickHelp();
    void OnClickAchievement(const ActivityTaskList::Task& row);

    const Ref<ActivityAllianceInteract> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<Node> mBatteryPage, mAchievementsPage;
    Ref<Node> mRechargeEffect, mFullEffect;
    Ref<StyledText> mTaskName, mProgressText;
    Ref<Slider> mProgress;
    Ref<RewardCardRow> mTaskRewards;
    // The claim button is never shown together with the other two.
    Ref<StyledButton> mRechargeButton, mHelpButton, mClaimButton;
    Ref<Node> mRechargeRedDot, mHelpRequests, mNoHelpRequests;
    Ref<CountdownLabel> mTimeToNextTask;
    Ref<ActivityTaskList> mAchievements;
};

}  // namespace AllianceInteract
