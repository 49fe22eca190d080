#pragma once
// The event's page, with tabs for the boss and the rewards for damage, the rankings, and the store.

#include "activities/common/ScoreActivityPage.h"

class ActivityRankRewardAllianceView;
class ActivityRankRewardPlayerView;
class ActivityWorldBossStoreView;

namespace WorldBosses {

class ActivityWorldBossInfoView;
class WorldBossActivity;

class ActivityWorldBossView : public ScoreActivityPage {
public:
    ActivityWorldBossView();

    void ShowViewInCentralizedShop();  // shows only the store

private:
    enum ActivityWorldBossViewType { MyPoints, Rank, Store };
    enum ActivityWorldBossRankType { Personal, Alliance };

    void OnInitializeComponent() override;
    bool HasFirstTab() const override { return !mIsInShop; }
    bool HasSecondTab() const override;
    void RefreshView();
    void OnFirstTabChanged();
    void ShowTab();
    void ShowPoints();
    void ShowRanks();
    void ShowStore();

    const Ref<WorldBossActivity> mActivity;
    Ref<ActivityWorldBossInfoView> mInfoView;
    Ref<ActivityScoreRewardView> mScoreRewardView;
    Ref<ActivityRankRewardPlayerView> mPlayerRankView;
    Ref<ActivityRankRewardAllianceView> mAllianceRankView;
    Ref<ActivityWorldBossStoreView> mStoreView;
    bool mIsLoaded = false, mIsInShop = false;
};

}  // namespace WorldBosses
