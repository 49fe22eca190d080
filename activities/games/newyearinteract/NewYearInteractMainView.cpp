/*
 * Shows the event's tasks and its two rankings, one for snowballs and one for cards. The tasks
 * come from the activity's model and are drawn again each time DataChanged fires, for which the
 * page subscribes before its first request. The rankings are requested by the page when their tab
 * opens, and are then kept, so that changing between the two needs no new request.
 */
#include "activities/games/newyearinteract/NewYearInteractMainView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/common/ranks/RTSActivityBossRankData.h"
#include "activities/framework/ActivitySystem.h"
#include "ui/ViewParts.h"

namespace NewYearInteract {

NewYearInteractMainView::NewYearInteractMainView() : mActivity(GetActivity<NewYearInteractActivity>()) {}

// Defined here, where the type of the elements in mRanks is complete, as destroying the vector
// requires.
NewYearInteractMainView::~NewYearInteractMainView() = default;

void NewYearInteractMainView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("TopTab", mTabs)("mNodeTask", mTaskPage)("mNodeTask/mTableView", mRows);
    node("mNodeTask/Widget/mLblReset", mTimeToReset);
    node("mNodeTask/Widget/mBtnHistory", [this] { mActivity->ShowHistory(); });
    node("mNodeRank", mRankPage)("mNodeRank/RankTab", mRankTabs)("mNodeRank/mNodeRankList", mRankParent);
}

void NewYearInteractMainView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mRows->SetUp(*mActivity, ClaimOrGo<NewYearInteractTaskModel>({mActivity, &NewYearInteractActivity::GetTaskRwd}));
    mTimeToReset->Pattern = Lang::GetString("NewYearInteract_5");  // "New free greetings in {0}"
    mTabs->InitTabs({Lang::GetString("NewYearInteract_2"), Lang::GetString(Lang::Ranking)});  // "Tasks"
    mTabs->onTabChanged.AddListener({this, &NewYearInteractMainView::OnTabChanged});
    // "Snowballs", "Cards"
    mRankTabs->InitTabs({Lang::GetString("NewYearInteract_34"), Lang::GetString("new_year_goods_name3")});
    mRankTabs->onTabChanged.AddListener({this, &NewYearInteractMainView::ShowRanks});
    mPlayerRankView = AddSubitemToNode<ActivityRankRewardPlayerView>(mRankParent);
    mActivity->DataChanged.Subscribe({this, &NewYearInteractMainView::RefreshView}).AddTo(Disposables());
    mActivity->GetViewData();
}

void NewYearInteractMainView::RefreshView() {
    // At the end of the day the panel is requested again; its answer leads back here and starts
    // the next countdown.
    AskForNext(*mTimeToReset, EndOfToldDay(), *mActivity, {mActivity, &NewYearInteractActivity::GetViewData});
    mRows->ShowTasks(mActivity->Model.Tasks);
    // The tasks' tab has a red point only while he is on the other one, since on the tasks' page
    // he sees the claimable rows themselves.
    mTabs->SetRedPoint(TasksTab, mTabs->SelectedIndex() != TasksTab && mActivity->Info.Bulb.Value());
}

void NewYearInteractMainView::OnTabChanged(int32_t index) {
    mTaskPage->SetActive(index == TasksTab);
    mRankPage->SetActive(index == RankingTab);
    // Repeated here because changing the tab doesn't fire DataChanged.
    mTabs->SetRedPoint(TasksTab, index != TasksTab && mActivity->Info.Bulb.Value());
    if (index != RankingTab) return;
    // Forced, so that ShowRanks also runs when the snowballs were already selected. Before the
    // first answer it shows nothing yet.
    mRankTabs->Select(Snowballs, /*force=*/true);
    // The test for an empty vector must come first, as mRanks[Cards] doesn't exist before an
    // answer has arrived.
    if (mRanks.empty() || mRanks[Cards].FinalPlayerRewards.Items().empty()) AskRanks();
}

void NewYearInteractMainView::AskRanks() {
    const auto onRanks = [this](const SFSObject& reply) {
        mRanks = std::vector<RTSActivityBossRankData>(RankingCount);
        mRanks[Snowballs].ParseFrom(reply.GetSFSObject("s"));
        mRanks[Cards].ParseFrom(reply.GetSFSObject("c"));
        // Shows the ranking that is selected now; he may have changed it while the request was
        // under way.
        ShowRanks(mRankTabs->SelectedIndex());
    };
    mActivity->RequestRanks({this, onRanks});
}

void NewYearInteractMainView::ShowRanks(int32_t index) {
    // Before the first answer the size is 0, so even index 0 is turned away here. An index of -1,
    // for no selection, is too.
    if (index < 0 || index >= std::ssize(mRanks)) return;
    constexpr float pictureScale = 0.6f;
    ActivityRankRowLook& look = mPlayerRankView->Look;
    look.ScorePicName = index == Snowballs ? "icon_newyearsnowball" : "icon_newyearcard";
    look.ScorePicScale = {pictureScale, pictureScale};
    look.CellScoreDesc = "{0}";
    look.CellScoreDesc_zero = Lang::GetString("NewYearInteract_none");
    mPlayerRankView->ShowView(mRanks[index].SelfModel, mRanks[index].FinalPlayerRewards,
                              /*titleName=*/" ");  // an empty one would keep the row's own
}

}  // namespace NewYearInteract
