#pragma once
// The arena's page: its rules with his points, and the ranking. Its button leads there and home again, or to past
// rankings.

#include "ui/core/UIObject.h"

class ActivityEventView;
class ActivityRankRewardPlayerView;
class ActivityReadyView;

namespace Arcade {

class ActivityArcadeGame;

class ActivityArcadeGameView : public UIItem {
public:
    ActivityArcadeGameView();

private:
    enum Tab { Rules, Ranks };
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab();
    void RefreshView();
    void ShowRules();
    void ShowRanks();
    void ShowTime();
    void OnSecond();
    void OnButton();
    static void ShowHistory();
    void ShowRewards();
    static void GoThereOrHome();
    static void EnterArena();

    const Ref<ActivityArcadeGame> mActivity;
    bool mWasOpen = false;
    Ref<StyledTabView> mTabs;
    Ref<CountdownLabel> mTimeLeft;
    Ref<Node> mRulesPage, mContent, mRankPage;
    Ref<StyledButton> mButton;
    Ref<ActivityReadyView> mRules;
    Ref<ActivityEventView> mScoreRules;
    Ref<ActivityRankRewardPlayerView> mRanks;
};

}  // namespace Arcade
