#pragma once
// The super lord's page: his points, the day's ranks and the week's.

#include "activities/common/ScoreActivityPage.h"

class ActivityRankRewardAllianceView;
class ActivityRankRewardPlayerView;

namespace SuperLord {

class SuperLordActivity;

class SuperLordView : public ScoreActivityPage {
public:
    SuperLordView();

private:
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
    int64_t mAskedAfter = 0;  // world seconds: the end of the last phase whose successor was asked for
    bool mIsLoaded = false;
};

}  // namespace SuperLord
