/*
 * Shows the rankings of alliances and players under two tabs of one window. Open creates the
 * window and asks for the ranks. Both a change of tab and the arrival of the ranks end in
 * RefreshView, which draws from the activity's RankModel. Changing the tab sends no request, so
 * both lists come from the same answer.
 */
#include "activities/hunts/christmasboss/ActivityChristmasPVERankView.h"

#include "activities/common/ranks/ActivityRankRewardAllianceView.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/christmasboss/ChristmasPveActivity.h"
#include "ui/ViewParts.h"
#include "ui/bars/UIActionProvider.h"
#include "ui/items/ItemCards.h"
#include "worldmap/core/WorldMapSystem.h"

namespace ChristmasPve {

ActivityChristmasPVERankView::ActivityChristmasPVERankView() : mActivity(GetActivity<ChristmasPveActivity>()) {}

void ActivityChristmasPVERankView::Open() {
    const auto view = UIManager::CreateActionBarView<ActivityChristmasPVERankView>(ViewLayer::ActionBarView,
                                                                                   /*isFullScreen=*/true);
    // Asked for at each opening, as the model may still hold the ranks of an earlier visit.
    view->mActivity->SendGetRankCommand();
}

void ActivityChristmasPVERankView::OnCreateProvider() {
    SetActionBar(EProviderType::TITLE_BACK_NORMALBG_MUTEX, Lang::GetString(Lang::Ranking));
}

void ActivityChristmasPVERankView::OnBind(Binder& node) {
    node("FirstTab", mRankTabs)("TitleText", mTitle);
    node("AllianceRank", mAllianceRank)("DamageRank", mDamageRank);
}

void ActivityChristmasPVERankView::OnInitializeComponent() {
    // The base class is set up before the window's own tabs and lists.
    UIActionBarBaseView::OnInitializeComponent();
    // "Alliances", "Players"
    mRankTabs->InitTabs({Lang::GetString("christmas_pve_rank1"), Lang::GetString("christmas_pve_rank2")});
    // RefreshView takes no tab. It reads the selected one from the control, which is why the same
    // method can serve RanksChanged below.
    mRankTabs->onTabChanged.AddListener({this, &ActivityChristmasPVERankView::RefreshView});
    mAllianceRankView = AddSubitemToNode<ActivityRankRewardAllianceView>(mAllianceRank);
    mDamageRankView = AddSubitemToNode<ActivityRankRewardPlayerView>(mDamageRank);
    mActivity->RanksChanged.Subscribe({this, &ActivityChristmasPVERankView::RefreshView}).AddTo(Disposables());
}

void ActivityChristmasPVERankView::RefreshView() {
    const ActivityChristmasPveRankModel& ranks = mActivity->RankModel;
    const bool isOfPlayers = mRankTabs->SelectedIndex() == OfPlayers;
    // "Damage of players", "Damage of alliances"
    mTitle->SetText(Lang::GetString(isOfPlayers ? "christmas_pve_rank6" : "christmas_pve_rank5"));
    // Exactly one of the two lists is visible, whichever tab is selected.
    mAllianceRank->SetActive(!isOfPlayers);
    mDamageRank->SetActive(isOfPlayers);
    // Before the first answer there is no own rank to show. The title and the visible list have
    // been switched by then, so the tabs work while the lists wait. The player's own rank stands
    // for the whole answer here: the alliance's isn't tested.
    if (!ranks.PlayerRanks.SelfModel) return;
    // Both lists are filled, the hidden one too, each with its own rank and the final rewards of
    // its ranking.
    mAllianceRankView->ShowView(ranks.AllianceRanks.SelfModel, ranks.AllianceRanks.FinalRankRewards,
                                Lang::GetString("christmas_pve_rank3"), /*iconVisible=*/false);  // "Alliance damage"
    mDamageRankView->ShowView(ranks.PlayerRanks.SelfModel, ranks.PlayerRanks.FinalRankRewards,
                              Lang::GetString("christmas_pve_rank4"), /*iconVisible=*/false);  // "Damage"
}

}  // namespace ChristmasPve
