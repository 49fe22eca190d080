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
    enum Tab { Battery, Achivements };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void RefreshTask();
    void ShowRedDots();
    void OnTabChanged(int32_t tab);
    void OnClickCharge();
    void OnClickHelp();
    void OnClickAchivement(const ActivityTaskList::Task& row);

    const Ref<ActivityAllianceInteract> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mBtnTab;
    int32_t mSelectTab = Battery;
    Ref<Node> mBatteryPage, mAchivementsPage;
    Ref<Node> mNodeAniRecharge, mNodeAniFull;
    Ref<StyledText> mLblTaskName, mLblProcess;
    Ref<Slider> mProgress;
    Ref<RewardCardRow> mTaskRwd;
    Ref<StyledButton> mRechargeBtn, mHelpBtn, mRwdBtn;
    Ref<Node> mRechargeTip, mHelpList, mLblNoHelpItem;
    Ref<CountdownLabel> mTaskRefreshTimer;
    Ref<ActivityTaskList> mTaskTableView;
};

}  // namespace AllianceInteract
