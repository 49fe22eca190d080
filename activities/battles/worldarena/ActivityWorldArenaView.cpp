/*
 * Shows one of two tabs and keeps their red points up to date. Choosing the teams tab only sends a
 * request; the reply makes the activity fire TeamsChanged, and ShowTeams then builds or refreshes
 * the view. The rewards tab is built at once. All subscriptions are tied to the page's
 * Disposables.
 */
#include "activities/battles/worldarena/ActivityWorldArenaView.h"

#include "activities/battles/worldarena/ActivityWorldArena.h"
#include "activities/battles/worldarena/WorldArenaRewardView.h"
#include "activities/battles/worldarena/WorldArenaTeamView.h"
#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "ui/ViewParts.h"

namespace WorldArena {

ActivityWorldArenaView::ActivityWorldArenaView() : mActivity(GetActivity<ActivityWorldArena>()) {}

void ActivityWorldArenaView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mTopTab", mTabs)("mLayerContent", mContent);
}

void ActivityWorldArenaView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mTabs->InitTabs({Lang::GetString("worldarena_tab_teams"), Lang::GetString(Lang::Rewards)});
    mTabs->onTabChanged.AddListener({this, &ActivityWorldArenaView::ShowTab});
    mActivity->TeamsChanged.Subscribe({this, &ActivityWorldArenaView::ShowTeams}).AddTo(Disposables());
    // Any of the three flags redraws both points, as each point is computed from the activity's
    // whole state.
    const auto watch = [this](const ReactiveProperty<bool>& flag) {
        flag.Subscribe({this, [this](bool) { ShowRedPoints(); }}).AddTo(Disposables());
    };
    watch(mActivity->Info.ReportRedPoint);
    watch(mActivity->Info.EveryDayRewardRP);
    watch(mActivity->Info.RankLevelRewardRP);
    // A claim can change the lists without changing a flag, so the flags alone aren't enough.
    mActivity->RewardsChanged.Subscribe({this, &ActivityWorldArenaView::ShowRedPoints}).AddTo(Disposables());
    AskEachDay(*mActivity, {mActivity, &ActivityWorldArena::GetBattleEveryDayRewardsPanelData}).AddTo(Disposables());
    ShowTab(TeamsTab);
}

// The teams are shown once they are known.
void ActivityWorldArenaView::ShowTab(int32_t tab) {
    RemoveSubitemsFromNode(mContent);
    // Must go together with the removal above: ShowTeams builds a new view only if this is null,
    // and would otherwise refresh one that is no longer on the page.
    mShown = nullptr;
    if (tab == TeamsTab) return mActivity->SendTeamMainViewCommand(/*showRankUpgradeView=*/false);
    mShown = AddSubitemToNode<WorldArenaRewardView>(mContent);
}

void ActivityWorldArenaView::ShowTeams() {
    // The reply may come after he has changed to the rewards. Without this check the cast below
    // would meet a WorldArenaRewardView.
    if (mTabs->SelectedIndex() != TeamsTab) return;
    if (!mShown) mShown = AddSubitemToNode<WorldArenaTeamView>(mContent);
    Cast<WorldArenaTeamView>(mShown)->RefreshView();
}

void ActivityWorldArenaView::ShowRedPoints() {
    mTabs->SetRedPoint(TeamsTab, mActivity->Info.ReportRedPoint.Value());
    mTabs->SetRedPoint(RewardsTab, mActivity->HasEveryDayReward() || mActivity->HasRankLevelReward());
}

}  // namespace WorldArena
