#pragma once
// The national war's page: how it stands, the player's points and rank, and the rounds with the ranking of the servers.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityEventView;
class ActivityRankRewardPlayerView;
class ActivityScoreRewardView;

namespace NationalWar {

class ActivityNationalWarThrone;

class ActivityNationalWarView : public UIItem {
public:
    ActivityNationalWarView();

private:
    enum FirstTab { War, Players, Countries };
    enum SecondTab { Details, Ranking };  // Details: his points, or the rounds

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowFirstTab();
    void RequestTab();
    void Clear();
    void Rebuild();
    void ShowPoints();

    const Ref<ActivityNationalWarThrone> mActivity;
    Ref<ActivityCommonTimeNode> mTimeLeft;
    Ref<StyledTabView> mFirstTab, mSecondTab;
    Ref<Node> mScrollView, mContent, mRankPage;
};

}  // namespace NationalWar
