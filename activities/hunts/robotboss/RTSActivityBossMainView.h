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
    enum Tab { StageTab, RankTab, LuckTab };

    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void OnInitializeComponent() override;
    void ShowTab();
    void RefreshView();
    void ShowBottomButtons();
    void ShowRankView();
    void OnClickAttack();
    void OnClickSpeed();

    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<Node> mContent, mBottom;
    Ref<StyledText> mSpeedUpTerms;
    Ref<StyledButton> mAttackButton;
    Ref<IconNumberButton> mSpeedUpButton;
};

class RTSActivityBossStageView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void RefreshAttackView();
    void RefreshReadyView();  // while the boss is away

    Ref<Node> mScrollView, mAwayPart, mStages;
    Ref<StyledText> mDescription, mLevel, mHp;
    Ref<Slider> mHpProgress, mReturnProgress;
    Ref<CountdownLabel> mReturnTimeLeft;
    Ref<CrazyRobot3DView> mRobot;
    Ref<ActivityScoreRewardView> mScoreRewardView;
};

class RTSActivityBossLuckView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    Ref<TableView> mLuckyPlayers;
    Ref<Node> mEmptyHint;
};

}  // namespace RobotBoss
