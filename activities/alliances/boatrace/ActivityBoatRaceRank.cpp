/*
 * Shows one ranking list that is filled anew for the chosen tab. The rankings table pairs a tab's
 * title with the kind to request, and its order is the order of the tabs, so a tab's index leads
 * straight to its entry.
 */
#include "activities/alliances/boatrace/ActivityBoatRaceRank.h"

#include "activities/alliances/boatrace/BoatRaceModels.h"
#include "activities/framework/ActivitySystem.h"
#include "player/ranks/RankListTableView.h"
#include "player/ranks/RankSystem.h"
#include "ui/ViewParts.h"

namespace BoatRace {

namespace {

constexpr struct {
    const char* title;
    EnumRankType kind;
} rankings[] = {{"165188", EnumRankType::AllianceBoatRaceHpRanking},     // "Batteries"
                {"165189", EnumRankType::AllianceBoatRaceSpeedRanking},  // "Engines"
                {"165190", EnumRankType::AllianceBoatRaceLuckRanking}};  // "Luck"

}  // namespace

void ActivityBoatRaceRank::Open() {
    UIManager::CreateActionBarView<ActivityBoatRaceRank>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

void ActivityBoatRaceRank::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(Lang::Ranking));
}

void ActivityBoatRaceRank::OnBind(Binder& node) { node("StyledTabView", mTabs)("Content", mRanks); }

void ActivityBoatRaceRank::OnInitializeComponent() {
    std::vector<std::string> titles;
    for (const auto& ranking : rankings) titles.push_back(SkinText(ranking.title));
    mTabs->InitTabs(titles);
    mTabs->onTabChanged.AddListener({this, &ActivityBoatRaceRank::OnTabChanged});
    // Has to follow AddListener, so that OnTabChanged hears it and requests the first ranking. It
    // is forced because tab 0 may count as selected already.
    mTabs->Select(0, /*force=*/true);
}

void ActivityBoatRaceRank::OnTabChanged(int32_t tab) {
    // Keeps the index within the table; with another one the list stays as it is.
    if (tab < 0 || tab >= std::ssize(rankings)) return;
    Systems().Rank()->DataProvider->RequestDetailRanking(rankings[tab].kind, {mRanks, &RankListTableView::SetRankData});
}

}  // namespace BoatRace
