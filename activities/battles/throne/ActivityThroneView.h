/*
 * Declares a page with two rows of tabs: the first picks the kind of content, and the second picks
 * whose ladder or ranks are shown.
 */
#pragma once
// The page of all three throne events: the servers with their buffs, the ladders, the ranks.

#include "activities/common/ScoreActivityPage.h"

class ActivityRankRewardAllianceView;
class ActivityRankRewardPlayerView;

namespace Throne {

class ActivityBuffView;
class ActivityKingScroeGroupView;
class ActivityServerView;
class ThroneActivity;

class ActivityThroneView : public ScoreActivityPage {
public:
    explicit ActivityThroneView(Ptr<ThroneActivity> activity);

private:
    enum FirstTab { Servers, Scores, Ranks };
    // Like FirstTab, these are tab positions and must keep the order of the titles. Groups has to
    // be last: its tab isn't always there, and Player and Alliance keep their positions without
    // it.
    enum SecondTab { Player, Alliance, Groups };

    void OnInitializeComponent() override;
    bool HasSecondTab() const override;
    void ShowPhaseAndTime();
    void OnFirstTabChanged();
    void ShowPage();
    void ShowReadyState();
    void ShowServers();
    void ShowScores();
    void ShowRanks();

    const Ref<ThroneActivity> mActivity;
    Ref<ActivityServerView> mServerView;
    Ref<ActivityBuffView> mBuffView;
    Ref<ActivityRankRewardPlayerView> mPlayerRankView;
    Ref<ActivityRankRewardAllianceView> mAllianceRankView;
    Ref<ActivityKingScroeGroupView> mKingScoreView;
};

}  // namespace Throne
