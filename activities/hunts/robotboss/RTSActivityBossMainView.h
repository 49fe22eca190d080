#pragma once
// The page of the robot boss: its health, the rewards of attacks, the ranking and the lucky players. Below is the
// button to attack; or, while the boss is away, the one that brings it back sooner.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityRankRewardPlayerView;
class ActivityScoreRewardView;
class CrazyRobot3DView;
class SFSObject;

namespace RobotBoss {

class RTSActivityBossMainView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void OnInitializeComponent() override;
    void OnTopTabChanged(int32_t index);
    void RefreshView();
    void ShowBottonView();
    void ShowRankView();
    void OnClickAttack();
    void OnClickSpeed();

    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTopTab;
    Ref<Node> mNodeContent, mNodeBottom;
    Ref<StyledText> mLblActivityDesc;
    Ref<StyledButton> mBtnBottom;
    Ref<IconNumberButton> mBtnSpeed;
    int32_t mCurrentTopTabIndex = 0;
};

class RTSActivityBossStageView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void RefreshAttackView();
    void RefreshReadyView();

    Ref<Node> mScrollView, mReadyNode, mStages;
    Ref<StyledText> mLblDesc, mLblLevel, mLblHp;
    Ref<Slider> mHpProgress, mLayerProgress;
    Ref<CountdownLabel> mLblProgressValue;
    Ref<CrazyRobot3DView> mCrazyRobot3DView;
    Ref<ActivityScoreRewardView> mActivityScoreRewardView;
};

class RTSActivityBossLuckView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<TableView> mLayerContent;
    Ref<Node> mLblEmpty;
};

}  // namespace RobotBoss
