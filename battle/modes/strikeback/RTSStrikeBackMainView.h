/*
 * Both classes have a row of tabs above one node that takes the content. The main view removes its
 * page and builds a new one at each refresh, while the ranking window keeps its two lists and
 * hides one of them.
 */
#pragma once
// The strike-backs' page: the fight, lent heroes, members' requests, and the store.

#include "battle/modes/strikeback/StrikeBackModels.h"
#include "ui/bars/UIActionBarBaseView.h"

class ActivityRankRewardAllianceView;
class ActivityRankRewardPlayerView;

class RTSStrikeBackMainView : public UIItem {
public:
    // The values are the tabs' positions in mTabs, whose index is cast to this type, so their
    // order must match that of the titles.
    enum TabType { Target = 0, Request = 1, Assist = 2, Store = 3 };

    void ShowTabView(int32_t tab);

private:
    void OnBind(Binder& node) override;
    void OnInitGuideObjIdentify() override;
    void OnInitializeComponent() override;
    void OnTopTabChange(int32_t index);
    void SendGetMainInfoCmd();
    void RefreshView();
    void ShowTarget();
    void ShowRedPoints();

    Ref<Node> mPagePlace;
    Ref<Node> mGuideTarget, mStoreButton;  // only the tutorial's hand presses them
    Ref<StyledTabView> mTabs;
    TabType mTab = Target;
    // Set by the reply to this view's own request; until then no page is built.
    bool mIsLoaded = false;
};

// The event's rankings.
class RTSStrikeBackRankList : public UIActionBarBaseView {
public:
    static void Open();

private:
    // In the order of the titles given to InitTabs.
    enum Tab { OfPlayers, OfAlliances };
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnRanks(const SFSObject& reply);
    void ShowTab(int32_t index);
    void PullMore();
    void ShowPlayers();
    void ShowAlliances();

    // Holds empty models until the reply, so the lists can be drawn before it.
    StrikeBackRankListData mRanks;
    Ref<Node> mListPlace;
    Ref<StyledTabView> mTabs;
    Ref<CountdownLabel> mTimeLeft;
    // Both lists are null until their tab is first shown.
    Ref<ActivityRankRewardPlayerView> mPlayers;
    Ref<ActivityRankRewardAllianceView> mAlliances;
};
