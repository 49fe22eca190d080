#include "activities/battles/worldarena/ActivityWorldArenaView.h"

#include "activities/battles/worldarena/ActivityWorldArena.h"
#include "activities/battles/worldarena/WorldArenaRewardView.h"
#include "activities/battles/worldarena/WorldArenaTeamView.h"
#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/framework/ActivitySystem.h"
#include "ui/ViewParts.h"

namespace WorldArena {

enum ArenaTab { INDEX_TABTYPE_MAIN = 0, INDEX_TABTYPE_Reward = 1 };

ActivityWorldArenaView::ActivityWorldArenaView() : mActivity(GetActivity<ActivityWorldArena>()) {}

void ActivityWorldArenaView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mTopTab", mStyledTab)("mLayerContent", mLayerContent);
}

void ActivityWorldArenaView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mStyledTab->InitTabs({Lang::GetString("worldarena_tab_teams"), Lang::GetString(Lang::Rewards)});
    mStyledTab->onTabChanged.AddListener({this, &ActivityWorldArenaView::StyledTabChanged});
    mActivity->TeamsChanged.Subscribe({this, &ActivityWorldArenaView::RefreshView}).AddTo(Disposables());
    const auto watch = [this](const ReactiveProperty<bool>& flag) {
        flag.Subscribe({this, [this](bool) { ShowRedPoints(); }}).AddTo(Disposables());
    };
    watch(mActivity->Info.ReportRedPoint);
    watch(mActivity->Info.EveryDayRewardRP);
    watch(mActivity->Info.RankLevelRewardRP);
    mActivity->RewardsChanged.Subscribe({this, &ActivityWorldArenaView::ShowRedPoints}).AddTo(Disposables());
    AskEachDay(*mActivity, {mActivity, &ActivityWorldArena::GetBattleEveryDayRewardsPanelData}).AddTo(Disposables());
    StyledTabChanged(INDEX_TABTYPE_MAIN);
}

// The teams are shown once they are known.
void ActivityWorldArenaView::StyledTabChanged(int32_t tab) {
    RemoveSubitemsFromNode(mLayerContent);
    mShown = nullptr;
    if (tab == INDEX_TABTYPE_MAIN) return mActivity->SendTeamMainViewCommand(/*showRankUpgradeView=*/false);
    mShown = AddSubitemToNode<WorldArenaRewardView>(mLayerContent);
}

void ActivityWorldArenaView::RefreshView() {
    if (mStyledTab->SelectedIndex() != INDEX_TABTYPE_MAIN) return;
    if (!mShown) mShown = AddSubitemToNode<WorldArenaTeamView>(mLayerContent);
    Cast<WorldArenaTeamView>(mShown)->RefreshView();
}

void ActivityWorldArenaView::ShowRedPoints() {
    mStyledTab->SetRedPoint(INDEX_TABTYPE_MAIN, mActivity->Info.ReportRedPoint.Value());
    mStyledTab->SetRedPoint(INDEX_TABTYPE_Reward, mActivity->HasEveryDayReward() || mActivity->HasRankLevelReward());
}

}  // namespace WorldArena
