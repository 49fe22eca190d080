#include "activities/alliances/boatrace/ActivityBoatRaceRank.h"

#include "activities/alliances/boatrace/BoatRaceModels.h"
#include "activities/framework/ActivitySystem.h"
#include "player/ranks/RankListTableView.h"
#include "player/ranks/RankSystem.h"
#include "ui/ViewParts.h"

namespace BoatRace {

void ActivityBoatRaceRank::Open() {
    UIManager::CreateActionBarView<ActivityBoatRaceRank>(ViewLayer::ActionBarView, /*isFullScreen=*/true);
}

void ActivityBoatRaceRank::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(Lang::Ranking));
}

void ActivityBoatRaceRank::OnBind(Binder& node) {
    node("StyledTabView", mStyledTabView)("Content", mRankListTableView);
}

void ActivityBoatRaceRank::OnInitializeComponent() {
    // "Batteries", "Engines", "Luck"
    mStyledTabView->InitTabs({SkinText("165188"), SkinText("165189"), SkinText("165190")});
    mStyledTabView->onTabChanged.AddListener({this, &ActivityBoatRaceRank::RefreshView});
    mStyledTabView->Select(0, /*force=*/true);
}

void ActivityBoatRaceRank::RefreshView(int32_t tab) {
    using enum EnumRankType;
    constexpr EnumRankType kinds[] = {AllianceBoatRaceHpRanking, AllianceBoatRaceSpeedRanking,
                                      AllianceBoatRaceLuckRanking};
    if (tab < 0 || tab >= std::ssize(kinds)) return;
    Systems().Rank()->DataProvider->RequestDetailRanking(kinds[tab],
                                                         {mRankListTableView, &RankListTableView::SetRankData});
}

}  // namespace BoatRace
