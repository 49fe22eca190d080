/*
 * The page only shows what its activity holds and keeps no results of its own, while the alert is
 * handed the result of one game.
 */
#pragma once
// The page of the jigsaw: the game, its missions and its ranking; and a game's result.

#include "ui/alerts/UIAlertBody.h"
#include "ui/items/ItemPresenterInfo.h"

class ActivityCommonTimeNode;
class ActivityRankRewardPlayerView;
class ActivityTaskList;
class RewardCardRow;

namespace Jigsaw {

class ActivityQixiPuzzle;
class ActivityQixiPuzzleGameView;

class ActivityQixiPuzzleView : public UIItem {
public:
    ActivityQixiPuzzleView();

private:
    // The values are the indices of the labels given to InitTabs, so both must keep the same
    // order.
    enum Tab { GameTab, MissionsTab, RankingTab };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTabChanged(int32_t index);
    void RefreshRedPoint();
    void ShowMissions();
    void AskRanks();

    const Ref<ActivityQixiPuzzle> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<ActivityQixiPuzzleGameView> mGameView;
    Ref<ActivityTaskList> mTasks;
    Ref<Node> mRankPage;
    // Null until he first opens the ranking's tab.
    Ref<ActivityRankRewardPlayerView> mRankView;
};

class ActivityQixiGameOverAlert : public UIAlertBody {
public:
    // Opens the alert and fills it; seconds is the time played, and isRecord adds the particles.
    static void Open(const ItemPresenterInfoList& rewards, int32_t seconds, bool isRecord);

private:
    void OnBind(Binder& node) override;

    Ref<StyledText> mTitle, mPlayedTime;
    Ref<RewardCardRow> mRewards;
    Ref<Node> mParticles;
};

}  // namespace Jigsaw
