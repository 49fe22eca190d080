#pragma once
// The contest's page: the alliance's points and its rank. Players without an alliance are shown how to join one.

#include "activities/common/ScoreActivityPage.h"

class ActivityRankRewardAllianceView;

namespace AllianceScore {

class AllianceActivity;

class ActivityAllianceView : public ScoreActivityPage {
public:
    ActivityAllianceView();

private:
    enum Tab { MyPoints, AllianceRank };

    void OnInitializeComponent() override;
    void ShowReadyView(bool isStarted);
    void RefreshView();
    void ShowTab();

    const Ref<AllianceActivity> mAllianceActivity;
    Ref<ActivityRankRewardAllianceView> mAllianceRankView;
    bool mIsLoaded = false;
};

}  // namespace AllianceScore
