/*
 * Shows an alliance's score event as a ladder of points and a ranking, or a preview while he can't
 * take part. When the page opens, it subscribes to the activity's data and then sends two
 * requests. Their data leads to RefreshView, which draws the chosen tab and the phase and keeps
 * the time running. Until the first data is there, a waiting state stands and the tabs draw
 * nothing.
 */
#include "activities/alliances/alliancescore/ActivityAllianceView.h"

#include "activities/alliances/alliancescore/AllianceActivity.h"
#include "activities/common/ActivityReadyPreView.h"
#include "activities/common/ranks/ActivityRankRewardAllianceView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/kingdom/history/ActivityHistoryController.h"
#include "alliance/core/AllianceSystem.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"

namespace AllianceScore {

// The base gets the activity for what score pages share. The member keeps its own type, through
// which the alliance's details and ranks are read.
ActivityAllianceView::ActivityAllianceView()
    : ScoreActivityPage(GetActivity<AllianceActivity>(), EnumActivityHistoryType::AllianceLast),
      mAllianceActivity(GetActivity<AllianceActivity>()) {}

void ActivityAllianceView::OnInitializeComponent() {
    ScoreActivityPage::OnInitializeComponent();
    const bool isStarted = mAllianceActivity->GetInfo().StartTime <= TimeHelper::GetWorldTimestampInSec();
    // Two different cases share the preview: the event hasn't begun, or it runs and he has no
    // alliance. A start time equal to the present second counts as begun.
    if (!isStarted || !Me().IsInAlliance()) return ShowReadyView(isStarted);

    mFirstTab->InitTabs({Lang::GetString("activity_my_points"), Lang::GetString(Lang::Rank)});
    mFirstTab->onTabChanged.AddListener({this, &ActivityAllianceView::ShowTab});
    ShowWaiting();
    mAllianceActivity->DataChanged.Subscribe({this, &ActivityAllianceView::RefreshView}).AddTo(Disposables());
    // The phase is requested first: the one known so far may have ended, which would close the page.
    mAllianceActivity->SendActivityEventCommand();
    mAllianceActivity->SendGetActivityDetailCommand();
}

// If the event has started, he is here for lack of an alliance: the title then goes with the time
// to the end, and the button lets him join one. Before the start, the preview stays as ShowPreview
// made it.
void ActivityAllianceView::ShowReadyView(bool isStarted) {
    auto join = [] {
        // The event's page is left first, so the list of alliances opens over the main screen.
        UIManager::BackToUIMain();
        Systems().Alliance()->ShowAllianceListIfNoAlliance(/*needGuide=*/false);
    };
    ActivityReadyPreView& preview = ShowPreview(/*details=*/"", join);
    if (!isStarted) return;
    preview.SetTitleStr(Lang::GetString("privilege_buff_end_time"), "");
    preview.SetJoinButtonText(Lang::GetString("activity_ready_btn_name1"));  // "Join"
    preview.SetButtonVisible(true);
}

void ActivityAllianceView::RefreshView() {
    // Must be set before ShowTab, which otherwise returns without drawing.
    mIsLoaded = true;
    ShowTab();
    ShowPhase(mAllianceActivity->PhaseModel);
    const auto showTime = [this] {
        // The phase is read anew each second instead of being captured, so the countdown follows a
        // phase that has changed meanwhile.
        const PhaseModel& phase = mAllianceActivity->PhaseModel;
        ShowTimeTo(phase.ReadyTime, phase.EndTime);
    };
    EverySecond({this, showTime});
}

void ActivityAllianceView::ShowTab() {
    // He can switch tabs while the first data is still on its way; RefreshView then draws the tab
    // selected by that time.
    if (!mIsLoaded) return;
    const ActivityAllianceDetailModel& detail = mAllianceActivity->DetailModel;
    if (mFirstTab->SelectedIndex() != AllianceRank)
        // "Each stage that your alliance's points reach...", "These earn points in this phase."
        return ShowLadder({detail.PointsRewardModels, detail.AlScore, detail.Event, 119257, 162433});
    ActivityRankRewardAllianceView& ranks = ShowRanking(mAllianceRankView);
    ranks.ShowHelp();
    ranks.ShowView(mAllianceActivity->AllianceModels.SelfModel, mAllianceActivity->AllianceModels.FinalRankRewards);
}

}  // namespace AllianceScore
