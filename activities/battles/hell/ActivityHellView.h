#pragma once
// The hell event's page: his points and the ranks of the round. When that ends, it asks for the next.

#include "activities/common/AskForNext.h"
#include "activities/common/ScoreActivityPage.h"

class ActivityRankRewardPlayerView;

namespace Hell {

class HellActivity;

class ActivityHellView : public ScoreActivityPage {
public:
    ActivityHellView();

private:
    enum ActivityHellViewType { MyPoints, Rank };

    void OnInitializeComponent() override;
    void FindRound();
    void ShowReadyView();
    void AskForRound(Callback<> then);
    void ShowRound();
    void ShowTab();
    void OnSecond();

    const Ref<HellActivity> mActivity;
    Ref<ActivityRankRewardPlayerView> mPlayerRankView;
    AskWhileOver mNextRound;
    bool mHasAskedForRound = false;  // since one last ran
    bool mIsLoaded = false;
};

}  // namespace Hell
