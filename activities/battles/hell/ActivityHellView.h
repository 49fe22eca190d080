#pragma once
// The hell event's page: his points and the ranks of the round. When that ends, it asks for the next.

#include "activities/common/ScoreActivityPage.h"

class ActivityRankRewardPlayerView;

namespace Hell {

class HellActivity;

class ActivityHellView : public ScoreActivityPage {
public:
    ActivityHellView();
    ~ActivityHellView() override;

private:
    enum ActivityHellViewType { MyPoints, Rank };

    void OnInitializeComponent() override;
    void ShowView();
    void ShowReadyView();
    void AskForRound(Callback<> then);
    void RefreshView();
    void EnterType();
    void OnUpdate();

    const Ref<HellActivity> mHellActivity;
    Ref<ActivityRankRewardPlayerView> mPlayerRankView;
    int32_t mUpdateInfoTime = 0;  // replies in a row without a running round
    bool mIsLoaded = false;
};

}  // namespace Hell
