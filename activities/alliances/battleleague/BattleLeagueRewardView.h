#pragma once
// The league's ranking of alliances, his achievements, and the tasks of each fight.

#include "ui/core/UIObject.h"

class ActivityRankRewardAllianceView;
class ActivityTaskList;

namespace BattleLeagues {

class ActivityBattleLeague;

class ActivityBattleLeagueRwdView : public UIItem {
public:
    ActivityBattleLeagueRwdView();

private:
    enum Tab { Ranks, Achivements, Tasks };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTab(int32_t tab);
    void RefreshView();
    void ShowRanks();

    const Ref<ActivityBattleLeague> mActivity;
    Ref<StyledTabView> mTabs;
    Ref<Node> mRanksPage, mTasksPage, mTip;
    Ref<StyledText> mNoRank;
    Ref<ActivityRankRewardAllianceView> mRanks;
    Ref<ActivityTaskList> mTasks;
};

}  // namespace BattleLeagues
