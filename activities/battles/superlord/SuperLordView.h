/*
 * Declares a page that waits until the activity's first data arrives, then redraws the open tab
 * with each change of that data and asks for more once the current phase is over.
 */
#pragma once
// The super lord's page: his points, the day's ranks and the week's.

#include "activities/common/AskForNext.h"
#include "activities/common/ScoreActivityPage.h"

class ActivityRankRewardAllianceView;
class ActivityRankRewardPlayerView;

namespace SuperLord {

class SuperLordActivity;

class SuperLordView : public ScoreActivityPage {
public:
    SuperLordView();

private:
    // These values are the tabs' positions, so they must keep the order of the titles given to
    // InitTabs.
    enum SuperLordViewType { MyPoints, DayRank, WeekRank };
    enum WeekRankType { Personal, Alliance };

    void OnInitializeComponent() override;
    bool HasSecondTab() const override;
    void AskForData();
    void ShowAll();
    void OnFirstTabChanged();
    void ShowTab();
    void ShowWeekRank();
    void ShowPhases();
    void OnSecond();

    const Ref<SuperLordActivity> mActivity;
    Ref<ActivityRankRewardPlayerView> mDayRankView, mWeekPlayerRankView;
    Ref<ActivityRankRewardAllianceView> mWeekAllianceRankView;
    AskWhileOver mNextPhase;
    // Until ShowAll sets this, ShowTab returns at once, so a tab pressed too early draws nothing.
    bool mIsLoaded = false;
};

}  // namespace SuperLord
