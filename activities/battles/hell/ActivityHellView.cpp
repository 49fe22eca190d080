/*
 * Leads the page through the rounds by the clock: a preview before the start, points or ranking
 * while the round runs, and repeated requests once it is over. FindRound chooses the state when
 * the page opens. In a running round it asks for the details, and DataChanged then calls
 * ShowRound, which starts OnSecond. When the time is up, OnSecond goes to AskForRound, whose reply
 * leads back to ShowRound.
 */
#include "activities/battles/hell/ActivityHellView.h"

#include "activities/battles/hell/HellActivity.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/kingdom/history/ActivityHistoryController.h"
#include "ui/ViewParts.h"

namespace Hell {

ActivityHellView::ActivityHellView()
    : ScoreActivityPage(GetActivity<HellActivity>(), EnumActivityHistoryType::ActivityHeil),
      mActivity(GetActivity<HellActivity>()) {}

void ActivityHellView::OnInitializeComponent() {
    ScoreActivityPage::OnInitializeComponent();
    mFirstTab->InitTabs({Lang::GetString("activity_my_points"), Lang::GetString(Lang::Rank)});
    mFirstTab->onTabChanged.AddListener({this, &ActivityHellView::ShowTab});
    mActivity->DataChanged.Subscribe({this, &ActivityHellView::ShowRound}).AddTo(Disposables());
    // Comes last, because it may send requests whose answers arrive through the subscription
    // above.
    FindRound();
}

// ---- finding the round ----

void ActivityHellView::FindRound() {
    const ActivityInfo& info = mActivity->GetInfo();
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    if (now < info.StartTime) return ShowReadyView();
    // FindRound is its own callback here: the round in the reply is judged afresh and may be
    // running, still to come or over as well.
    if (now >= info.EndTime) return AskForRound({this, &ActivityHellView::FindRound});
    // After a reply to AskForRound its ticks are still going and would ask again while the details
    // are on their way.
    StopSeconds();
    ShowWaiting();
    mActivity->SendGetActivityDetailCommand();
    mActivity->SendActivityEventCommand();
}

void ActivityHellView::ShowReadyView() { ShowPreview(Lang::GetString(2000326)); }  // "A short round with rules of..."

// The server may begin the next one a moment later than this page expects.
void ActivityHellView::AskForRound(Callback<> then) {
    const auto ask = [this, then] {
        if (mNextRound.IsDue(/*isOver=*/true)) mActivity->SendUpdateInfoCommand(then);
    };
    // Makes ShowTab ignore taps on the tabs, so that the old round's data doesn't come back during
    // the wait.
    mIsLoaded = false;
    // The first call shows the waiting state. If a reply brought no running round and this is
    // called again, the flag is already set and the preview appears instead.
    if (std::exchange(mHasAskedForRound, true))
        ShowReadyView();
    else
        ShowWaiting();
    EverySecond({this, ask});
}

// ---- showing it ----

void ActivityHellView::ShowRound() {
    mIsLoaded = true;
    // The callback is held back because ShowTab follows anyway; otherwise the content could be
    // drawn twice.
    mFirstTab->SetSelectTab(MyPoints, /*sendCallback=*/false);
    ShowTab();
    mFirstTab->SetTab(Rank, RankCaption(Lang::Rank, mActivity->DetailModel.Rank, mActivity->PhaseModel.IsRanking()));
    EverySecond({this, &ActivityHellView::OnSecond});
}

void ActivityHellView::ShowTab() {
    if (!mIsLoaded) return;
    const ActivityHellDetailModel& detail = mActivity->DetailModel;
    // "Each stage that your points reach in this...", "Do any of these while the event runs. The..."
    if (mFirstTab->SelectedIndex() != Rank)
        return ShowLadder({detail.PointsRewardModels, detail.Score, detail.Event, 119259, 162431});
    ActivityRankRewardPlayerView& ranks = ShowRanking(mPlayerRankView);
    ranks.ShowHelp();
    ranks.ShowView(mActivity->PhaseModel.SelfModel, mActivity->PhaseModel.TotalRankRewardModels);
}

void ActivityHellView::OnSecond() {
    const ActivityInfo& info = mActivity->GetInfo();
    const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
    // The round's times are in seconds and `now` is in milliseconds. With 59,400 ms to go, the
    // division below shows 59 seconds.
    const int64_t toReady = info.ReadyTime * DateTime::Second - now,
                  toEnd = TimeToEnd(info.EndTime * DateTime::Second, now);
    // The reply brings the next round's ladder and ranking, too: nothing else to ask for.
    if (toReady <= 0 && toEnd <= 0) return AskForRound({this, &ActivityHellView::ShowRound});
    // A round is ahead or running again, so the next wait starts anew, with the waiting state and
    // a fresh timer for its requests.
    mHasAskedForRound = false;
    mNextRound = {};
    if (toReady > 0) return ShowTimeLeft(Lang::GetString(Lang::StartsIn), toReady / DateTime::Second);
    ShowTimeLeft(Lang::GetString("challenge_attack_time"), toEnd / DateTime::Second);
}

}  // namespace Hell
