/*
 * Runs one page for the different kinds of throne events, with texts and tabs chosen by the
 * activity's kind. On opening, it subscribes to the server list and to the controller, draws what
 * is already known and then sends its requests. Tabs, replies and server changes all lead to
 * ShowPage, which draws the open tab anew from the controller's models. As long as the activity is
 * in its ready state, a preview takes the place of the tabs. The phase and the time left are
 * updated separately, each second.
 */
#include "activities/battles/throne/ActivityThroneView.h"

#include "activities/battles/throne/ActivityServerView.h"
#include "activities/battles/throne/ActivityThroneController.h"
#include "activities/battles/throne/KingScoreGroupViews.h"
#include "activities/battles/throne/ThroneActivities.h"
#include "activities/common/ActivityReadyPreView.h"
#include "activities/common/ranks/ActivityRankRewardAllianceView.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/kingdom/history/ActivityHistoryController.h"
#include "app/specs/GameHelpSpec.h"
#include "ui/ViewParts.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/kingdom/WorldMapServerListController.h"

namespace Throne {

namespace {

// The preview is a text key even where it consists of digits, while the two help texts are numbers
// that go to the ladder.
struct ThroneTexts {
    const char* preview;
    bool hasRulesButton;  // for rules about kingdoms that compete
    int32_t stagesHelp, rulesHelp;
};

// The last set serves every kind not tested above it, so a new kind gets those texts unless it has
// a branch of its own.
ThroneTexts TextsOf(EnumThroneType kind) {
    // "Attack other commanders of your...", "Each stage that you or your...", "Monsters don't count as enemy units."
    if (kind == EnumThroneType::OneKill) return {"162440", false, 162442, 162443};
    // "The borders open: move to another...", "Each stage that you or your...", "Monsters don't count as enemy units."
    if (kind == EnumThroneType::MoreKill) return {"kingdom_kill_content1", true, 162437, 162443};
    // "Kingdoms compete, phase by phase...", "Each stage that you or your...", "These earn points in this phase."
    return {"160144", true, 162432, 162433};
}

ActivityThroneController& ThroneData() { return Systems().Activity()->GetActivityThroneController(); }

}  // namespace

ActivityThroneView::ActivityThroneView(Ptr<ThroneActivity> activity)
    : ScoreActivityPage(activity, EnumActivityHistoryType::KingLast), mActivity(activity) {}

void ActivityThroneView::OnInitializeComponent() {
    ScoreActivityPage::OnInitializeComponent();
    mFirstTab->InitTabs(
        {Lang::GetString("throne_tab_servers"), Lang::GetString("activity_my_points"), Lang::GetString(Lang::Ranking)});
    mFirstTab->onTabChanged.AddListener({this, &ActivityThroneView::OnFirstTabChanged});
    // The second row has no titles yet. It isn't needed while Servers is selected, and
    // OnFirstTabChanged sets the titles when another tab is chosen.
    mSecondTab->onTabChanged.AddListener({this, &ActivityThroneView::ShowPage});
    // The servers' names and icons come from this list and not from the event's own data, so the
    // page has to be drawn again when it changes.
    Systems()
        .WorldMap()
        ->ServerListController()
        .ServersChanged.Subscribe({this, &ActivityThroneView::ShowPage})
        .AddTo(Disposables());
    ThroneData().Changed.Subscribe({this, &ActivityThroneView::ShowPage}).AddTo(Disposables());
    // Draws with the data at hand first, so that the page has content while the replies are on
    // their way.
    ShowPage();
    ThroneData().SendActivityThroneLoginCmd();
    ThroneData().SendActivityThroneInfoCmd();
}

// Runs each second while the event is on. Phases count from zero in the data: a CurPhase of 0 with
// a MaxPhase of 4 is shown as phase 1 of 5.
void ActivityThroneView::ShowPhaseAndTime() {
    const ActivityModel& model = mActivity->Model();
    const int64_t now = TimeHelper::GetWorldTimestampInSec(), left = TimeToEnd(model.EndTime, now);
    // Only after a push about a later phase, until the replies to ThroneActivityUpdate bring the preview.
    if (model.BeginTime > now) return ShowTimeLeft(Lang::GetString(Lang::StartsIn), model.BeginTime - now);
    // Nothing is left to count after the end. The next ShowPage starts the seconds again if the
    // activity isn't in its ready state.
    if (left < 1) return StopSeconds();
    mTitle->SetText(Lang::GetString(Lang::Phase, model.CurPhase + 1, model.MaxPhase + 1));
    ShowTimeLeft(Lang::GetString("challenge_attack_time"), left);
}

// The titles are set anew at each change, because the third one belongs to Ranks alone, and there
// only to MoreKill with the switch on. Otherwise it would remain when the player goes from Ranks
// to Scores.
void ActivityThroneView::OnFirstTabChanged() {
    std::vector<std::string> titles = {Lang::GetString(Lang::Personal), Lang::GetString("shelves_alliance")};
    if (mFirstTab->SelectedIndex() == Ranks && mActivity->Kind == EnumThroneType::MoreKill &&
        ActivityThroneController::CrossDefendSwitch())
        titles.push_back(Lang::GetString("rts_name_99494"));  // "Groups"
    mSecondTab->InitTabs(titles);
    ShowPage();
}

bool ActivityThroneView::HasSecondTab() const { return mFirstTab->SelectedIndex() != Servers; }

// The ready state is tested at each call, so a page that is already open changes between preview
// and tabs as soon as the model does.
void ActivityThroneView::ShowPage() {
    if (mActivity->Model().IsReady()) return ShowReadyState();
    EverySecond({this, &ActivityThroneView::ShowPhaseAndTime});
    switch (mFirstTab->SelectedIndex()) {
        case Servers: return ShowServers();
        case Scores: return ShowScores();
        default: ShowRanks();
    }
}

void ActivityThroneView::ShowReadyState() {
    constexpr int32_t rulesHelpLink = 45241;
    const ThroneTexts texts = TextsOf(mActivity->Kind);
    ActivityReadyPreView& preview =
        ShowPreview(Lang::GetString(texts.preview), [] { GameHelpSpec::ShowSingleFAQByHelpLinkId(rulesHelpLink); });
    preview.SetButtonVisible(texts.hasRulesButton);
    preview.SetJoinButtonText(Lang::GetString("activity_rules_text"));
    // Between two phases the event itself has begun.
    const int64_t begin = mActivity->Model().BeginTime;
    // At the end of the count ShowPage tests the state again. If the activity is still in its
    // ready state, the preview remains, but without a count, as the begin has passed by then.
    if (begin > TimeHelper::GetWorldTimestampInSec()) preview.CountTo(begin, {this, &ActivityThroneView::ShowPage});
}

void ActivityThroneView::ShowServers() {
    const ActivityThroneModel& model = ThroneData().ActivityThroneModel;
    ShowScrolling();
    // The servers and the buffs share one scrolling content, with the servers placed first.
    ShowPart(mServerView, mScrollContent).InitActivityServerView(mActivity->Kind, model);
    ShowPart(mBuffView, mScrollContent).InitActivityBuffView(model.Buffs);
}

// The stages come from the activity's model and the score from the controller, which are filled by
// different replies, so one can be newer than the other. The ladder takes Score or Alscore,
// whereas the ranks use the totals.
void ActivityThroneView::ShowScores() {
    const ActivityModel& model = mActivity->Model();
    const ActivityInfoModel& scores = ThroneData().ActivityThroneInfoModel.Of(mActivity->Kind);
    const ThroneTexts texts = TextsOf(mActivity->Kind);
    const bool isAlliance = mSecondTab->SelectedIndex() == Alliance;
    ShowLadder({isAlliance ? model.AlRewards : model.Rewards, isAlliance ? scores.Alscore : scores.Score, model.Event,
                texts.stagesHelp, texts.rulesHelp});
}

// The ranking has no score for a player outside its list, so his own is filled in here.
void ActivityThroneView::ShowRanks() {
    // This must stay a reference: the two resets write the player's and the alliance's own entries
    // into the controller's model, from which they are shown below.
    ActivityThroneRankModel& ranks = ThroneData().ActivityThroneRankModel;
    const ActivityInfoModel& scores = ThroneData().ActivityThroneInfoModel.Of(mActivity->Kind);
    // Both resets come before ShowView, which receives these entries. They are repeated at each
    // drawing, because the reply with the scores may come after the one with the ranks.
    ranks.ResetSelfModel(ranks.Rank, scores.TotalScore);
    ranks.ResetAlSelfModel(ranks.AlRank, scores.AlTotalScore);

    if (mSecondTab->SelectedIndex() == Alliance)
        ShowRanking(mAllianceRankView).ShowView(ranks.SelfSAllianceModel, ranks.FinalAlRewards);
    else if (mSecondTab->SelectedIndex() == Groups)
        ShowRanking(mKingScoreView, /*withHistory=*/false)
            .InitActivityKingScroeGroupView(ThroneData().ActivityKingScoreAllGroupModel);
    else
        ShowRanking(mPlayerRankView).ShowView(ranks.SelfModel, ranks.FinalRankRewards);
}

}  // namespace Throne
