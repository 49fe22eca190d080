/*
 * Declares two pages that ask the server once when initialized and draw from the reply; the
 * ranking page keeps what it parsed, so that its tabs can be switched without another request.
 */
#pragma once
// The buildings to fight for on the player's present server, and the rankings of camps and players.

#include "activities/battles/fourking/FourKingModels.h"
#include "ui/core/UIObject.h"

class ActivityRankRewardPlayerView;

namespace FourKings {

class FourKingActivity;

class ActivityFourKingBuildingListView : public UIItem {
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView(const SFSObject& reply);

    Ref<StyledText> mServer;
    Ref<Node> mMines, mResources;
};

class ActivityFourKingRankView : public UIItem {
public:
    ActivityFourKingRankView();

private:
    // In the order of the captions given to InitTabs, since the selected index is compared with
    // these values.
    enum Tab { CampTab, PlayerTab };
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void RefreshView();

    const Ref<FourKingActivity> mActivity;
    Ref<StyledTabView> mTabs;
    Ref<Node> mCampPage, mOwnCamp, mPlayerPage;
    Ref<TableView> mCamps;
    FourKingCmapRankData mCampRanks;
    RTSActivityBossRankData mPlayerRanks;
    // Null until the players' tab is first shown.
    Ref<ActivityRankRewardPlayerView> mPlayerRankView;
};

}  // namespace FourKings
