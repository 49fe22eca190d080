/*
 * Declares two parts of the interface that each keep their own reference to the activity: a page
 * with two tabs, and an alert body for a single pass. The page has one node for each tab and a
 * method that asks for the ranking apart from the refresh.
 */
#pragma once
// The Brick tower's page: its passes with their stars, and the ranking.

#include "ui/alerts/UIAlertBody.h"

class ActivityCommonTimeNode;
class ActivityRankRewardPlayerView;
class RewardCardRow;

namespace BrickTower {

class RTSActivityBrickTower;
struct BrickTowerPassModel;

class RTSActivityBrickTowerView : public UIItem {
public:
    RTSActivityBrickTowerView();

private:
    enum Tab { Tower, Ranking };
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void SelectTabs(int32_t index);
    void RefreshView();
    void AskRanking();

    const Ref<RTSActivityBrickTower> mActivity;
    Ref<ActivityCommonTimeNode> mTime;
    Ref<StyledTabView> mTabs;
    Ref<Node> mTowerPage, mRankPage, mPasses;
    Ref<StyledText> mTotalTime;
    Ref<ActivityRankRewardPlayerView> mRankView;
};

// A pass, before he attacks it.
class RTSActivityBrickTowerPassItem : public UIAlertBody {
public:
    RTSActivityBrickTowerPassItem();
    // The constructor takes no model and SetContext is private, so other code can hand over a pass
    // only through here.
    static void Open(const Ref<BrickTowerPassModel>& model);

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void SetContext(const Ref<BrickTowerPassModel>& model);
    void OnClickChallenge();

    const Ref<RTSActivityBrickTower> mActivity;
    Ref<BrickTowerPassModel> mModel;
    Ref<StyledText> mTitle, mPassTime, mStrategy;
    Ref<Node> mEnemies, mChallengeButton;
    RefList<RewardCardRow> mStars;
};

}  // namespace BrickTower
