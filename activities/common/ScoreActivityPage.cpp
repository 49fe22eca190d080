/*
 * The common frame of score event pages: a header with title, time and help, two tabs, and below
 * them one area at a time. Each Show method for an area first calls ShowOnly, which hides
 * everything else, and then brings up the parts it needs. The header's texts and the ticking
 * countdown are set separately, so they outlast a change of area. A derived page decides which of
 * these to call and when.
 */
#include "activities/common/ScoreActivityPage.h"

#include "activities/common/ActivityEventView.h"
#include "activities/common/ActivityReadyPreView.h"
#include "activities/common/ScoreActivity.h"
#include "activities/common/ranks/ActivityScoreRewardView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/GameActivity.h"
#include "app/specs/GameHelpSpec.h"
#include "app/specs/SmallSpecs.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"
#include "ui/bars/UIActionBarBaseView.h"

ScoreActivityPage::ScoreActivityPage(Ptr<IGameActivity> activity, EnumActivityHistoryType history)
    : mHistoryType(history), mEvent(activity) {
    SetName("ScoreActivityPage");  // all these events share its template
    SetAsset("activity/prefab/scoreactivitypage.assetbundle");
}

void ScoreActivityPage::OnBind(Binder& node) {
    node("Header", mHeader);
    node("Header/mLblTitle", mTitle);
    node("Header/mLblTime", mTime);
    // The text is read at the press, so a later ShowHelp also changes what this button shows.
    node("Header/mBtnHelp", mHelpButton, [this] { GameHelpSpec::ShowHelpTips(mHelp); });
    node("mFirstTab", mFirstTab);
    node("mSecondTab", mSecondTab);
    node("Waiting", mWaiting);
    node("Waiting/mBusy", mBusy);
    node("Scroll", mScroll);
    node("Scroll/Viewport/Content", mScrollContent);
    node("mRankContent", mRankArea);
    node("History", mHistory);
    node("History/mBtnHistory",
         [this] { Systems().Activity()->ShowActivityHistoryView(static_cast<int32_t>(mHistoryType)); });
    node("mReadyNode", mReadyArea);
}

void ScoreActivityPage::OnInitializeComponent() {
    // The busy sign follows the event's count of open requests, whatever area is shown, and the
    // subscription ends with the page.
    mEvent->RequestsUnderWay.Subscribe({this, &ScoreActivityPage::ShowRequests}).AddTo(Disposables());
}

// ---- below the tabs ----

void ScoreActivityPage::ShowOnly(Ptr<Node> area) {
    // Exactly one of the five areas stays active. Nodes are compared by address.
    for (const Ref<Node>& each : {mWaiting, mScroll, mRankArea, mHistory, mReadyArea})
        each->SetActive(each.Raw() == area.Raw());
    // These two areas hold several parts, which are kept and hidden. A part must therefore be
    // shown after this call, or it would vanish again.
    for (const Ref<Node>& parent : {mScrollContent, mRankArea})
        for (const Ref<UIItem>& part : ItemsOf(parent)) part->Hide();
    // The preview takes the whole page, without header or tabs. While waiting, the first tab stays
    // and the second one is hidden.
    const bool isPreview = area.Raw() == mReadyArea.Raw(), isWaiting = area.Raw() == mWaiting.Raw();
    mHeader->SetActive(!isPreview);
    mFirstTab->SetActive(!isPreview && HasFirstTab());
    mSecondTab->SetActive(!isPreview && !isWaiting && HasSecondTab());
}

void ScoreActivityPage::ShowWaiting() { ShowOnly(mWaiting); }

void ScoreActivityPage::ShowRequests(int32_t underWay) { mBusy->SetActive(underWay > 0); }

// Before the event begins the page shows only the preview. The page's countdown stops, as the preview has its own.
ActivityReadyPreView& ScoreActivityPage::ShowPreview(const std::string& details, Callback<> onButton) {
    ShowOnly(mReadyArea);
    StopSeconds();
    ActivityReadyPreView& preview = ShowPart(mReadyView, mReadyArea);
    preview.SetData(mEvent->GetInfo(), std::move(onButton));
    preview.SetTitleStr(Lang::GetString(Lang::StartsSoon), "");
    if (!details.empty()) {
        preview.SetDetailText(details);
        // Without details the preview keeps the texts that SetData gave it; with them, its
        // description is emptied.
        preview.SetDescInfoText("");
    }
    // Hidden by default. The preview is returned so that a caller can show the button or change
    // more.
    preview.SetButtonVisible(false);
    return preview;
}

void ScoreActivityPage::ShowScrolling() {
    ShowOnly(mScroll);
    mEvent->SetSafeBound(EShowSafeBound::enUpSafeBound);
}

void ScoreActivityPage::ShowLadder(const Ladder& ladder) {
    // Makes a handler for a help button. The text is looked up at the press, and the number is
    // copied into it, as the ladder may be gone by then.
    auto help = [](int32_t text) { return [text] { GameHelpSpec::ShowHelpTips(Lang::GetString(text)); }; };
    ShowScrolling();
    ShowPart(mLadderView, mScrollContent).InitActivityScoreRewardView(ladder.Stages, ladder.Score);
    ShowPart(mRulesView, mScrollContent).InitActivityEventView(ladder.Rules, ladder.RulesOf);
    // A StagesHelp of 0 means that there is no help for the stages, so their button is hidden.
    mLadderView->SetDetailButtonVisible(ladder.StagesHelp != 0);
    mLadderView->SetDetailButtonCallback(help(ladder.StagesHelp));
    mRulesView->SetDetailButtonCallback(help(ladder.RulesHelp));
}

void ScoreActivityPage::ShowRankContent(bool withHistory) {
    ShowOnly(mRankArea);
    // ShowOnly has just switched the history off, as it is an area of its own; here it is shown
    // together with the ranks.
    mHistory->SetActive(withHistory);
    mEvent->SetSafeBound(EShowSafeBound::enDoubleSafeBound);
}

// ---- above them ----

void ScoreActivityPage::EverySecond(Callback<> tick) {
    // The timer is stored before the first tick, so a tick that stops the countdown finds it
    // there. The direct call fills the label at once and not a second later.
    mSeconds = Timer::Every(1, tick);
    tick();
}

void ScoreActivityPage::ShowTimeLeft(const std::string& format, int64_t seconds) {
    mTime->SetText(Format(format, TimeSpec::SecondsToTimeString(static_cast<int32_t>(seconds))));
}

// Both times are in milliseconds. Before the start it counts to the start, then to the end; 61999
// ms left are shown as 61 seconds. When neither lies ahead, the player is sent back to the main
// screen.
void ScoreActivityPage::ShowTimeTo(int64_t start, int64_t end) {
    const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
    const int64_t toStart = start - now, toEnd = TimeToEnd(end, now);
    if (toStart > 0) return ShowTimeLeft(Lang::GetString(Lang::StartsIn), toStart / 1000);
    if (toEnd > 0) return ShowTimeLeft(Lang::GetString("challenge_attack_time"), toEnd / 1000);
    UIManager::BackToUIMain();
}

void ScoreActivityPage::ShowPhase(const PhaseModel& phase) {
    // The current phase is held at the last one: phase 4 of 3 is shown as 3 of 3.
    mTitle->SetText(Lang::GetString(Lang::Phase, std::min(phase.CurPhase, phase.MaxPhase), phase.MaxPhase));
}

void ScoreActivityPage::ShowHelp(const std::string& text) {
    mHelp = text;
    mHelpButton->SetActive(true);
}

// A rank of 0 means unranked and gives "~", or the limit with a plus if the caller says that such
// players are far down. Ranks above the limit get the same plus form, while the limit itself is
// still written out.
std::string ScoreActivityPage::RankCaption(int32_t title, int64_t rank, bool isUnrankedFarDown) {
    std::string rankText = rank == 0 ? "~" : std::to_string(rank);
    if (rank > MostRanksOfARange || (rank == 0 && isUnrankedFarDown)) rankText = Format("{0}+", MostRanksOfARange);
    return Format("{0}\n{1}", Lang::GetString(title), rankText);
}
