/*
 * Declares the tabbed page, which holds the game panel and the ranking side by side and switches
 * between them, and the alert for a finished game, which is opened through one static call.
 */
#pragma once
// The page of the balloons: the game and its ranking; and a game's result.

#include "ui/alerts/UIAlertBody.h"
#include "ui/items/ItemPresenterInfo.h"

class ActivityCommonTimeNode;
class ActivityRankRewardPlayerView;
class RewardCardRow;

namespace ShootBallon {

class ActivityShootBallon;
class ActivityShootBallonGamePanel;

class ActivityShootBallonView : public UIItem {
public:
    ActivityShootBallonView();

private:
    // The values are the tab indices, so their order must match the titles given to InitTabs().
    enum Tab { GameTab, RankingTab };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTabChanged(int32_t index);

    const Ref<ActivityShootBallon> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<ActivityShootBallonGamePanel> mGame;
    Ref<Node> mRanking;
    // Null until the ranking tab is first opened, then kept for later visits.
    Ref<ActivityRankRewardPlayerView> mRankView;
};

class ActivityShootBallonGameOverView : public UIAlertBody {
public:
    // The one public way in: it opens the alert, fills it and sets the delay before it can be
    // closed.
    static void Open(int32_t grade, int32_t score, const ItemPresenterInfoList& rewards);

private:
    void OnBind(Binder& node) override;
    void SetData(int32_t grade, int32_t score, const ItemPresenterInfoList& rewards);

    Ref<StyledText> mScoreCount, mPlotText;
    Ref<AdvancedImage> mScore;
    Ref<RewardCardRow> mRewards;
    Ref<Node> mNoRewards;
};

}  // namespace ShootBallon
