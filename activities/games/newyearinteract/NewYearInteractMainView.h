/*
 * Declares the event page as a view with two tabs, tasks and rankings, where the rankings have two
 * tabs of their own. The view holds the activity and redraws from its model, while it keeps the
 * ranking replies itself.
 */
#pragma once
// The page of the snowballs and cards.

#include "activities/games/newyearinteract/NewYearInteractActivity.h"
#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityRankRewardPlayerView;
struct RTSActivityBossRankData;

namespace NewYearInteract {

class NewYearInteractMainView : public UIItem {
public:
    NewYearInteractMainView();
    // Defined in the .cpp because destroying the members, above all the vector of rank data, needs
    // the types that are just declared here.
    ~NewYearInteractMainView() override;

private:
    enum Tab { TasksTab, RankingTab };
    enum Ranking { Snowballs, Cards, RankingCount };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();
    void OnTabChanged(int32_t index);
    void AskRanks();
    void ShowRanks(int32_t index);

    const Ref<NewYearInteractActivity> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs, mRankTabs;
    Ref<Node> mTaskPage, mRankPage, mRankParent;
    Ref<CountdownLabel> mTimeToReset;
    Ref<ActivityTaskList> mRows;
    Ref<ActivityRankRewardPlayerView> mPlayerRankView;
    std::vector<RTSActivityBossRankData> mRanks;  // by Ranking; none until the server has sent them
};

}  // namespace NewYearInteract
