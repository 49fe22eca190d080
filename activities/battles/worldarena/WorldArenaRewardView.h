#pragma once
// The rewards of the world arena: each day's tasks, the ranks' own, and the ranking.

#include "ui/core/UIObject.h"

class ActivityRankRewardPlayerView;
class ActivityTaskList;

namespace WorldArena {

class ActivityWorldArena;

class WorldArenaRewardView : public UIItem {
public:
    WorldArenaRewardView();

private:
    enum Tab { DailyTab, RankLevelTab, RankingTab };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t index);
    void AskRanks();
    void RefreshView();

    const Ref<ActivityWorldArena> mActivity;
    Ref<StyledTabView> mTabs;
    Ref<ActivityTaskList> mDailyTasks;
    Ref<TableView> mRankLevels;
    Ref<Node> mRankPage;
    Ref<ActivityRankRewardPlayerView> mRanks;
};

}  // namespace WorldArena
