/*
 * Puts three pages under one row of tabs: the game, the missions and the ranking. The page listens
 * to its activity before it sends its first two requests, so a change that an answer brings can't
 * be missed. The ranking's view is made on the first visit to its tab; the missions and the ranks
 * are requested again on each visit. While a game runs, the tabs refuse to change. The alert with
 * a game's result is opened by a static call and filled at once.
 */
#include "activities/games/jigsaw/ActivityQixiPuzzleView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/games/jigsaw/ActivityQixiPuzzle.h"
#include "activities/games/jigsaw/ActivityQixiPuzzleGameView.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/items/ItemCards.h"

namespace Jigsaw {

ActivityQixiPuzzleView::ActivityQixiPuzzleView() : mActivity(GetActivity<ActivityQixiPuzzle>()) {}

void ActivityQixiPuzzleView::OnBind(Binder& node) {
    node("mTimeNode", mTime)("mTabNode", mTabs)("mGameView", mGameView);
    node("mRewardView", mTasks)("mRankNode", mRankPage);
}

void ActivityQixiPuzzleView::OnInitializeComponent() {
    const auto toGame = [this] { mTabs->Select(GameTab); };
    mTime->SetGameActivity(mActivity);
    mTabs->InitTabs(
        {mActivity->Info.GetLangString("7x_1"), Lang::GetString(Lang::Rewards), Lang::GetString(Lang::Ranking)});
    // The check takes no notice of which tab he wants, so during a game it refuses them all. The
    // toast tells him why nothing happens.
    const auto canOpenTab = [this](int32_t) {
        if (mGameView->IsPlaying()) ToastOf("finish_running_game");
        return !mGameView->IsPlaying();
    };
    mTabs->PreToggleOnCheck = {this, canOpenTab};
    mTabs->onTabChanged.AddListener({this, &ActivityQixiPuzzleView::OnTabChanged});
    mTasks->SetUp(*mActivity, ClaimOrGo<ActivityQixiRewardModel>({mActivity, &ActivityQixiPuzzle::CmdGetReward}));
    mActivity->GameAsked.Subscribe({this, toGame}).AddTo(Disposables());
    mActivity->PanelChanged.Subscribe({this, &ActivityQixiPuzzleView::RefreshRedPoint}).AddTo(Disposables());
    mActivity->MissionsChanged.Subscribe({this, &ActivityQixiPuzzleView::ShowMissions}).AddTo(Disposables());
    mActivity->CmdGetPanel();
    mActivity->CmdGetRewardPanel();
}

// Exactly one of the three pages is active for each index. Index 1, for example, hides the game
// and the ranking, shows the missions and asks for their newest state.
void ActivityQixiPuzzleView::OnTabChanged(int32_t index) {
    mGameView->SetActive(index == GameTab);
    mTasks->SetActive(index == MissionsTab);
    mRankPage->SetActive(index == RankingTab);
    if (index == MissionsTab) mActivity->CmdGetRewardPanel();
    if (index == RankingTab) AskRanks();
}

void ActivityQixiPuzzleView::RefreshRedPoint() {
    mTabs->SetRedPoint(GameTab, mActivity->HasRedPoint_Game());
    mTabs->SetRedPoint(MissionsTab, mActivity->HasRedPoint_Reward());
}

void ActivityQixiPuzzleView::ShowMissions() {
    // Apart from this call only PanelChanged refreshes the red points, so without it the missions'
    // tab could keep an old one after a claim.
    RefreshRedPoint();
    mTasks->ShowTasks(ClaimableFirst(mActivity->Missions, &ActivityQixiRewardModel::Number));
}

void ActivityQixiPuzzleView::AskRanks() {
    // Made once and then reused: a second visit finds the view and only asks for the ranks again.
    if (!mRankView) mRankView = AddSubitemToNode<ActivityRankRewardPlayerView>(mRankPage);
    mRankView->Look.CellScoreTitle = mActivity->Info.GetLangString("7x_15");  // "Time"
    mRankView->Look.CellScoreDesc = "{0}";
    // "Solve all {0} first"
    mRankView->Look.CellScoreDesc_zero = Format(mActivity->Info.GetLangString("7x_14"), ActivityQixiPuzzle::Pictures);
    // The score is a number of seconds, and this turns it into text before it is put into "{0}":
    // 3723 becomes 01:02:03.
    mRankView->Look.ScoreHandle = &WriteTime;
    mRankView->Look.IsShowScoreIcon = false;
    mRankView->AskRanks(mActivity->Request("jigsaw.puzzle.rank").Loading());
}

// ---- how a game has ended ----

void ActivityQixiGameOverAlert::OnBind(Binder& node) {
    node("LblTitle", mTitle)("LblStringValue", mPlayedTime);
    node("mRewardList", mRewards)("ParticalNode", mParticles);
}

void ActivityQixiGameOverAlert::Open(const ItemPresenterInfoList& rewards, int32_t seconds, bool isRecord) {
    constexpr float cardSide = 90;
    constexpr size_t maxCards = 10;
    const Ref<ActivityQixiGameOverAlert> alert = OpenAlert<ActivityQixiGameOverAlert>();
    const SkinActivityInfoV2& info = GetActivity<ActivityQixiPuzzle>()->Info;
    alert->mTitle->SetText(info.GetLangString("7x_5"));                                   // "Solved!"
    alert->mPlayedTime->SetText(Format(info.GetLangString("7x_4"), WriteTime(seconds)));  // "Time: {0}"
    alert->mRewards->SetRewards(rewards, cardSide, maxCards);
    // The particles are for a new record only; any other result looks the same without them.
    alert->mParticles->SetActive(isRecord);
}

}  // namespace Jigsaw
