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
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t index);
    void RefreshView();

    const Ref<ActivityWorldArena> mActivity;
    Ref<StyledTabView> mTabView;
    Ref<ActivityTaskList> mEveryDayNode;
    Ref<TableView> mRankLevelNode;
    Ref<Node> mRankNode;
    Ref<ActivityRankRewardPlayerView> mRanks;
};

}  // namespace WorldArena
