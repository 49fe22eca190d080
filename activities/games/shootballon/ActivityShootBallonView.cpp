/*
 * Builds the event's page with two tabs, the game and its ranking, and the alert that shows a
 * game's result. The page asks the game panel before it leaves the game tab, then swaps the two
 * contents. The ranking view is made on the first visit to its tab, and its ranks are requested
 * again on later visits. The alert is opened, filled and then kept from closing by a background
 * tap for a short while.
 */
#include "activities/games/shootballon/ActivityShootBallonView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/games/shootballon/ActivityShootBallon.h"
#include "activities/games/shootballon/ActivityShootBallonGamePanel.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/items/ItemCards.h"

namespace ShootBallon {

ActivityShootBallonView::ActivityShootBallonView() : mActivity(GetActivity<ActivityShootBallon>()) {}

void ActivityShootBallonView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("mNodeTabBtn", mTabs)("mContent1", mGame)("mContent2", mRanking);
}

// The tabs get their check and their listener before the panel is requested, so a tab change is
// guarded from the start.
void ActivityShootBallonView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mTabs->InitTabs({Lang::GetString("ertongjie01"), Lang::GetString(Lang::Ranking)});  // "Game"
    // Going to the game tab is never refused. The ranking stays shut while IsPlaying() is true,
    // which lasts until the server has answered the score, so a running game can't be hidden; a
    // refused tap gets a toast.
    const auto canOpenTab = [this](int32_t tab) {
        if (tab == GameTab || !mGame->IsPlaying()) return true;
        ToastOf("finish_running_game");
        return false;
    };
    mTabs->PreToggleOnCheck = {this, canOpenTab};
    mTabs->onTabChanged.AddListener({this, &ActivityShootBallonView::OnTabChanged});
    mActivity->CmdGetPanel();
}

void ActivityShootBallonView::OnTabChanged(int32_t index) {
    mGame->SetActive(index == GameTab);
    mRanking->SetActive(index == RankingTab);
    // What follows concerns the ranking alone, so returning to the game requests nothing. The
    // texts are set before AskRanks(), so they are in place when the rows come.
    if (index != RankingTab) return;
    if (!mRankView) mRankView = AddSubitemToNode<ActivityRankRewardPlayerView>(mRanking);
    mRankView->Look.CellScoreTitle = " ";                            // none; an empty text would keep the row's own
    mRankView->Look.CellScoreDesc = Lang::GetString("ertongjie09");  // "Balloons: {0}"
    mRankView->Look.IsShowScoreIcon = false;
    mRankView->AskRanks(mActivity->Request("shot.balloon.rank").Loading());
}

// ---- what a game has brought ----

// A tap closes it only after a while: the last shots of the game shouldn't.
void ActivityShootBallonGameOverView::Open(int32_t grade, int32_t score, const ItemPresenterInfoList& rewards) {
    constexpr double secondsUntilClosable = 1.5;
    const Ref<ActivityShootBallonGameOverView> view = OpenAlert<ActivityShootBallonGameOverView>();
    view->SetData(grade, score, rewards);
    view->Alert()->SetClickBGClose(false);
    // The lambda captures a raw pointer and so doesn't own the view. The timer goes into the
    // view's Disposables, to end with it if the alert is gone before the 1.5 seconds are over.
    Timer::After(secondsUntilClosable, {view, [view = view.Raw()] { view->Alert()->SetClickBGClose(); }})
        .AddTo(view->Disposables());
}

void ActivityShootBallonGameOverView::OnBind(Binder& node) {
    node("Result/mScore", mScore)("Result/mScoreCount", mScoreCount);
    node("mPlotText", mPlotText)("mRwdList", mRewards)("mNoRwdDesc", mNoRewards);
}

void ActivityShootBallonGameOverView::SetData(int32_t grade, int32_t score, const ItemPresenterInfoList& rewards) {
    constexpr float cardSide = 80;
    constexpr size_t maxCards = 4;
    const std::string icon = ActivityShootBallon::GetScoreIcon(grade);
    mScoreCount->SetText(Lang::GetString("ertongjie09", score));  // "Balloons: {0}"
    // A grade without an icon hides the picture, and no sprite is looked up for an empty name.
    mScore->SetActive(!icon.empty());
    if (!icon.empty()) mScore->SetSprite(SpriteCollectionManager::GetSprite(icon));
    mRewards->SetRewards(rewards, cardSide, maxCards);
    // The reward row and the note for no rewards exclude each other: with an empty list the note
    // and the consoling text appear, with one reward or more the row and the praise.
    mRewards->SetActive(!rewards.empty());
    mNoRewards->SetActive(rewards.empty());
    // "The balloons have won this time. Try once more!", "Well shot! Take these with you."
    mPlotText->SetText(Lang::GetString(rewards.empty() ? "ertongjie17" : "ertongjie08"));
}

}  // namespace ShootBallon
