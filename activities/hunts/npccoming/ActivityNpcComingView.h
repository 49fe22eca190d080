/*
 * Lays out the page of a score activity with three bosses on top of ScoreActivityPage, whose two
 * hooks it overrides. The activity is fixed at construction, while the views for rules and
 * rankings are held by reference and so need only forward declarations.
 */
#pragma once
// The event's page: a tab for each boss, and one for the ladder and the rankings.

#include "activities/common/ScoreActivityPage.h"

// Declared outside the namespace, since inside it they would name other types.
class ActivityRankRewardAllianceView;
class ActivityRankRewardPlayerView;

namespace NpcComings {

class ActivityNpcComingRuleView;
class NpcComingActivity;

enum class ActivityNpcComingViewType { FirstBoss, SecondBoss, ThirdBoss, Reward };
enum class ActivityNpcComingRewardType { SelfReward, LordRank, AllianceRank };

class ActivityNpcComingView : public ScoreActivityPage {
public:
    ActivityNpcComingView();

private:
    void OnInitializeComponent() override;
    bool HasSecondTab() const override;
    void ShowCountdown();
    void RequestPage();
    void RefreshView();
    void ShowTime();
    void ShowTab();
    void ShowRewards();

    const Ref<NpcComingActivity> mActivity;
    Ref<ActivityNpcComingRuleView> mRuleView;
    Ref<ActivityRankRewardPlayerView> mPlayerRankView;
    Ref<ActivityRankRewardAllianceView> mAllianceRankView;
    bool mIsLoaded = false;
};

}  // namespace NpcComings
