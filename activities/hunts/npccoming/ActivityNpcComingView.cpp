/*
 * Takes the page through three states: a countdown before the event, a wait for the server, and
 * the running page. RequestPage starts the wait and sends both requests, and DataChanged ends it
 * through RefreshView; until then ShowTab draws nothing. The first three tabs share one rule view
 * that is filled anew for each boss, and the fourth opens a second row of tabs for the ladder and
 * two rankings. One callback a second drives first the countdown and later the time shown on the
 * page.
 */
#include "activities/hunts/npccoming/ActivityNpcComingView.h"

#include "activities/common/ActivityReadyPreView.h"
#include "activities/common/ranks/ActivityRankRewardAllianceView.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/hunts/npccoming/ActivityNpcComingRuleView.h"
#include "activities/kingdom/history/ActivityHistoryController.h"
#include "app/specs/SmallSpecs.h"
#include "engine/time/DateTime.h"
#include "ui/ViewParts.h"

namespace NpcComings {

namespace {

constexpr int64_t late = 2;  // seconds: the server may begin the event a moment later, and refuses until then

}  // namespace

ActivityNpcComingView::ActivityNpcComingView()
    : ScoreActivityPage(GetActivity<NpcComingActivity>(), EnumActivityHistoryType::NpcComingLord),
      mActivity(GetActivity<NpcComingActivity>()) {}

void ActivityNpcComingView::OnInitializeComponent() {
    ScoreActivityPage::OnInitializeComponent();
    mFirstTab->InitTabs({Lang::GetString("npc_coming_1"), Lang::GetString("npc_coming_2"),  // "Raiders", "Baron"
                         Lang::GetString("npc_coming_3"), Lang::GetString("activity_finish_reward")});  // "Marshal"
    mSecondTab->InitTabs(
        {Lang::GetString("activity_my_points"), Lang::GetString(Lang::Personal), Lang::GetString("shelves_alliance")});
    // Both rows of tabs lead to the same method, which reads the two selections itself. They can
    // be tapped before the data has come, hence the check of mIsLoaded there.
    mFirstTab->onTabChanged.AddListener({this, &ActivityNpcComingView::ShowTab});
    mSecondTab->onTabChanged.AddListener({this, &ActivityNpcComingView::ShowTab});
    ShowHelp(Lang::GetString("developers_coming_rules_2"));  // "Three visitors come to the map: raiders, a..."
    mActivity->DataChanged.Subscribe({this, &ActivityNpcComingView::RefreshView}).AddTo(Disposables());
    // The same limit as in the countdown: with a start at 1000, the countdown shows up to 1001 and
    // the page is requested from 1002 on.
    if (mActivity->Info.StartTime + late > TimeHelper::GetWorldTimestampInSec())
        ShowCountdown();
    else
        RequestPage();
}

// Shown before the event; at its start the running page replaces it.
void ActivityNpcComingView::ShowCountdown() {
    // "Three visitors come to the map: raiders, a baron and a marshal..."
    ActivityReadyPreView& preview = ShowPreview(Lang::GetString("developers_coming_rules_2"));
    preview.SetPoster("BG_activity_DevelopersComing_4");
    // The preview is captured by reference, so the callback must not run once the preview is gone;
    // RequestPage therefore stops it before showing anything else.
    const auto showTimeLeft = [this, &preview] {
        const int64_t left = mActivity->Info.StartTime - TimeHelper::GetWorldTimestampInSec();
        // For the two seconds after the start the time left is negative but the request still
        // waits, so the text below is held at zero.
        if (left <= -late) return RequestPage();
        preview.SetTitleStr(Lang::GetString(Lang::StartsSoon),
                            TimeSpec::SecondsToTimeString(static_cast<int32_t>(std::max<int64_t>(left, 0))));
    };
    EverySecond({this, showTimeLeft});
}

void ActivityNpcComingView::RequestPage() {
    StopSeconds();
    ShowWaiting();
    mActivity->SendActivityEventCommand();
    mActivity->SendGetActivityDetailCommand();
}

void ActivityNpcComingView::RefreshView() {
    mIsLoaded = true;
    // Draws the current tab again, which is how the rule view and the rankings get the new data.
    ShowTab();
    EverySecond({this, &ActivityNpcComingView::ShowTime});
}

// The ladder's tab shows the time of the current phase.
void ActivityNpcComingView::ShowTime() {
    const NpcComingDataCom& info = mActivity->Info;
    const bool isLadder =
        HasSecondTab() && mSecondTab->SelectedIndex() == static_cast<int32_t>(ActivityNpcComingRewardType::SelfReward);
    // These times are in milliseconds, while StartTime is in seconds and is multiplied below.
    const int64_t now = TimeHelper::GetWorldTimestampInMilliSec(), end = info.Closes(),
                  phaseEnd = mActivity->InfoModel.Phase.EndTime;
    // A phase that has ended gives way to the end of the event. With now at 5000, a phase until
    // 8000 and a close at 20000, the ladder counts to 8000 and the other tabs to 20000.
    const bool showsPhase = isLadder && now < phaseEnd && now < end;
    ShowTimeTo(info.StartTime * DateTime::Second, showsPhase ? phaseEnd : end);
}

bool ActivityNpcComingView::HasSecondTab() const {
    // The tabs must stand in the order of ActivityNpcComingViewType, since the index is compared
    // with its values and cast to it in ShowTab.
    return mFirstTab->SelectedIndex() == static_cast<int32_t>(ActivityNpcComingViewType::Reward);
}

void ActivityNpcComingView::ShowTab() {
    if (!mIsLoaded) return;
    // A negative index, as when no tab is selected, counts as the first tab.
    const ActivityNpcComingViewType type{std::max(mFirstTab->SelectedIndex(), 0)};
    if (type == ActivityNpcComingViewType::Reward) return ShowRewards();
    ShowScrolling();
    ShowPart(mRuleView, mScrollContent).SetData(type);
    mTitle->SetText("");
}

void ActivityNpcComingView::ShowRewards() {
    const NpcComingInfoModel& points = mActivity->InfoModel;
    const NpcComingRankModel& ranks = mActivity->NpcComingRankModel;
    mTitle->SetText("");
    // No lower limit is needed here: an index that is neither of the two rankings falls to the
    // ladder.
    switch (ActivityNpcComingRewardType{mSecondTab->SelectedIndex()}) {
        case ActivityNpcComingRewardType::LordRank:
            // Set together with the ranking, so that the history belongs to the list on the
            // screen. The ladder leaves the last value in place.
            mHistoryType = EnumActivityHistoryType::NpcComingLord;
            ShowRanking(mPlayerRankView).ShowView(ranks.RankRewards.SelfModel, ranks.RankRewards.FinalRankRewards);
            break;
        case ActivityNpcComingRewardType::AllianceRank:
            mHistoryType = EnumActivityHistoryType::NpcComingAlliance;
            ShowRanking(mAllianceRankView)
                .ShowView(ranks.AlRankRewards.SelfModel, ranks.AlRankRewards.FinalRankRewards);
            break;
        // "Do any of these while the event runs. The..."
        default:
            ShowLadder({points.PointsRewardModels, points.Score, points.Event, /*StagesHelp=*/0, 162431});
            ShowPhase(points.Phase);
    }
}

}  // namespace NpcComings
