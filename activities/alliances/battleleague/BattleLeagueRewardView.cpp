/*
 * Shows three tabs over two pages: the ranking has its own, while achievements and battle tasks
 * share one list. ShowTab switches the page, draws what the activity already holds and asks the
 * server only for a list that is still empty. RefreshView then redraws the selected tab whenever
 * RewardsChanged fires, so the activity's lists are the state that everything here reads.
 */
#include "activities/alliances/battleleague/BattleLeagueRewardView.h"

#include "activities/alliances/battleleague/ActivityBattleLeague.h"
#include "activities/common/ranks/ActivityRankRewardAllianceView.h"
#include "activities/framework/ActivitySystem.h"
#include "ui/ViewParts.h"

namespace BattleLeagues {

ActivityBattleLeagueRwdView::ActivityBattleLeagueRwdView() : mActivity(GetActivity<ActivityBattleLeague>()) {}

void ActivityBattleLeagueRwdView::OnBind(Binder& node) {
    node("mNodeTabBtn", mTabs)("Content_1", mRanksPage)("Content_1/mLblNoRank", mNoRank)("Content_1/mRanks", mRanks);
    node("Content_2", mTasksPage)("Content_2/mLblTip", mTip)("Content_2/mRwdTableView", mTasks);
}

// An empty list is asked for when its tab opens: so each page asks once for each.
void ActivityBattleLeagueRwdView::OnInitializeComponent() {
    mActivity->BattleRankList.clear();
    mActivity->AchivementList.clear();
    mActivity->SingleTaskList.clear();
    mActivity->RewardsChanged.Subscribe({this, &ActivityBattleLeagueRwdView::RefreshView}).AddTo(Disposables());
    const auto claim = [this](const ActivityTaskList::Task& task) {
        mActivity->GetTaskRwd(Cast<ActivityBattleLeagueTaskModel>(task)->Id);
    };
    // Both kinds of task use the same rows, so the selected tab decides at each binding whether
    // the button goes.
    const auto hideButton = [this](ActivityRewardItem& row, const ActivityTaskList::Task&) {
        if (mTabs->SelectedIndex() == Tasks) row.HideButton();  // they can't be claimed
    };
    mTasks->SetUp(*mActivity, {this, claim});
    mTasks->AfterBinding = {this, hideButton};
    mTabs->InitTabs({Lang::GetString(Lang::Ranking), Lang::GetString("task_entrance_achievement"),
                     Lang::GetString("season_pvp_24")});  // "Each battle"
    mTabs->onTabChanged.AddListener({this, &ActivityBattleLeagueRwdView::ShowTab});
    ShowTab(Ranks);
}

void ActivityBattleLeagueRwdView::ShowTab(int32_t tab) {
    mRanksPage->SetActive(tab == Ranks);
    mTasksPage->SetActive(tab != Ranks);
    mTip->SetActive(tab == Tasks);
    // Drawn before any request, so that the shared list doesn't keep the other tab's tasks while
    // the reply is on its way.
    RefreshView();
    if (tab == Ranks && mActivity->BattleRankList.empty()) mActivity->GetBattleRankData();
    if (tab == Achivements && mActivity->AchivementList.empty()) mActivity->GetTaskList(/*ofAchivements=*/true);
    if (tab == Tasks && mActivity->SingleTaskList.empty()) mActivity->GetTaskList(/*ofAchivements=*/false);
}

void ActivityBattleLeagueRwdView::RefreshView() {
    const int32_t tab = mTabs->SelectedIndex();
    // The dot is left out while its own tab is open.
    mTabs->SetRedPoint(Achivements, tab != Achivements && mActivity->BoolNotify().Value());
    if (tab == Ranks) return ShowRanks();
    mTasks->ShowTasks(tab == Achivements ? mActivity->AchivementList : mActivity->SingleTaskList);
}

void ActivityBattleLeagueRwdView::ShowRanks() {
    // Until places have arrived, the page stays as it is and doesn't claim that his alliance has
    // no rank.
    if (mActivity->BattleRankList.empty()) return;
    RefList<AllianceRankRewardModel> rows;
    Ref<AllianceRankRewardModel> ownRow = AllianceRankRewardModel::OfSelf(mActivity->WinCount);
    for (const auto& place : mActivity->BattleRankList) {
        rows.push_back(place->ToRow());
        // A place without a holder has an empty Uid. It is skipped first, or it would match a
        // player whose own Uid is empty.
        if (place->AllianceUid.empty() || place->AllianceUid != ownRow->Holder()->Uid) continue;
        // A rank of -1 becomes 0 here, which is what the check for mNoRank below looks for.
        ownRow->Rank = std::max(place->Rank, 0);
        ownRow->Rewards = place->Rwd;
    }
    ActivityRankRewardAllianceView::Ranks ranks;
    ranks.Refill(std::move(rows));
    mRanks->ShowView(ownRow, ranks, Lang::GetString("battle_league_wins"), /*iconVisible=*/false);
    mNoRank->SetActive(ownRow->Rank == 0);
    mNoRank->SetText(Lang::GetString("battle_league_no_rank", mActivity->P4));  // battles needed for a place
}

}  // namespace BattleLeagues
