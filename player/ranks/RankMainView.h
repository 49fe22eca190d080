/*
 * Declares the window of leaders: a tab decides whether mRankings or the league's view is visible,
 * and ShowTab switches them and requests the data.
 */
#pragma once
// Who leads each ranking, in groups; and the league.

#include "player/ranks/RankSystem.h"
#include "ui/bars/UIActionBarBaseView.h"

class LeagueRankView;

class RankMainView : public UIActionBarBaseView {
    using Leaders = RankDataProvider::Entries;
    // The values serve as indices of the tab bar, so their order is that of the tabs.
    enum Tab : int32_t { League, Daily, Monthly, Kingdom, Global };

    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    bool OffersLeague() const;
    void LeaveLeague();
    void ShowTab(int32_t tab);
    void RequestLeaders(EnumRankScope scope, const std::vector<EnumRankType>& exclude = {});
    void ShowLeague(const Ref<LeagueRankViewModel>& league);
    void ShowLeaders(const Leaders& alliances, const Leaders& players);

    Ref<StyledTabView> mTopTab;
    Ref<TableView> mRankings;
    Ref<Node> mLeagueContent;
    Ref<LeagueRankView> mLeagueRankView;
};
