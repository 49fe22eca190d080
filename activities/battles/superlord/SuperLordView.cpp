#include "activities/battles/superlord/SuperLordView.h"

#include "activities/battles/superlord/SuperLordActivity.h"
#include "activities/common/ranks/ActivityRankRewardAllianceView.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/kingdom/history/ActivityHistoryController.h"
#include "player/config/DataConfigModel.h"
#include "ui/ViewParts.h"

namespace SuperLord {

namespace {

template <class VIEW, class RANKING>
void ShowRanks(VIEW& view, const RANKING& ranking) {
    view.ShowHelp();
    view.ShowView(ranking.SelfModel, ranking.FinalRankRewards);
}

}  // namespace

SuperLordView::SuperLordView()
    : ScoreActivityPage(GetActivity<SuperLordActivity>(), EnumActivityHistoryType::IndividualLast),
      mActivity(GetActivity<SuperLordActivity>()) {}

void SuperLordView::OnInitializeComponent() {
    ScoreActivityPage::OnInitializeComponent();
    if (TimeHelper::GetWorldTimestampInSec() < mActivity->GetInfo().StartTime) {
        // If the event begins while this is open, he opens the page again.
        ShowPreview(Lang::GetString(105809));  // "A week of contests, a new one each day. Earn..."
        return;
    }
    // "Weekly rank"
    mFirstTab->InitTabs({Lang::GetString("activity_my_points"), Lang::GetString(Lang::Rank), Lang::GetString(161600)});
    mSecondTab->InitTabs({Lang::GetString(Lang::Personal), Lang::GetString("shelves_alliance")});
    mFirstTab->onTabChanged.AddListener({this, &SuperLordView::OnFirstTabChanged});
    mSecondTab->onTabChanged.AddListener({this, &SuperLordView::ShowTab});

    ShowWaiting();
    mActivity->DataChanged.Subscribe({this, &SuperLordView::ShowAll}).AddTo(Disposables());
    AskForData();
}

void SuperLordView::AskForData() {
    mActivity->SendActivityEventCommand();
    mActivity->SendGetActivityDetailCommand();
}

void SuperLordView::ShowAll() {
    mIsLoaded = true;
    ShowTab();
    ShowPhases();
    EverySecond({this, &SuperLordView::OnSecond});
}

// ---- below the tabs ----

void SuperLordView::OnFirstTabChanged() {
    mSecondTab->SetSelectTab(Personal, /*sendCallback=*/false);
    ShowTab();
}

void SuperLordView::ShowTab() {
    if (!mIsLoaded) return;
    const PointsModel& points = mActivity->PointsModel;
    switch (mFirstTab->SelectedIndex()) {
        case DayRank: return ShowRanks(ShowRanking(mDayRankView), mActivity->PlayerDayModels);
        case WeekRank: return ShowWeekRank();
        default:
            // "Each stage that your points reach today brings...", "Do any of these while the event runs. The..."
            ShowLadder({points.PointsRewardModels, points.Score, points.Event, 119256, 162431,
                        EnumActivityEventType::kEventTypeSuperLord});
    }
}

void SuperLordView::ShowWeekRank() {
    if (mSecondTab->SelectedIndex() == Alliance)
        ShowRanks(ShowRanking(mWeekAllianceRankView), mActivity->AllianceWeekModels);
    else
        ShowRanks(ShowRanking(mWeekPlayerRankView), mActivity->PlayerWeekModels);
}

// Despite its name, this switch also controls the ranking of alliances.
bool SuperLordView::HasSecondTab() const {
    return mFirstTab->SelectedIndex() == WeekRank && Tuning().Switch.ItemSwitch.AllianceDefend;
}

// ---- above them ----

void SuperLordView::ShowPhases() {
    const PhaseModel& phase = mActivity->PhaseModel;
    const PointsModel& points = mActivity->PointsModel;
    const bool isWeekRanking = phase.CurPhase != 1 || phase.IsRanking();  // since the first phase
    ShowPhase(phase);
    mFirstTab->SetTab(DayRank, RankCaption(Lang::Rank, points.Rank, phase.IsRanking()));
    // "Weekly rank"
    mFirstTab->SetTab(WeekRank, RankCaption(161600, points.TotalRank, isWeekRanking));
}

void SuperLordView::OnSecond() {
    const ActivityInfo& info = mActivity->GetInfo();
    const int64_t now = TimeHelper::GetWorldTimestampInSec(),
                  phaseEnd = mActivity->PhaseModel.EndTime / DateTime::Second;
    const bool isNextPhase = phaseEnd > 0 && now > phaseEnd && now < info.EndTime;
    if (mNextPhase.IsDue(isNextPhase)) AskForData();  // it has points and ranks of its own
    ShowTimeTo(info.StartTime * DateTime::Second, info.EndTime * DateTime::Second);
}

}  // namespace SuperLord
