/*
 * Shows the arena's rules with his score on one tab and the ranking on the other, over one button
 * that serves both. Choosing a tab draws what the activity already holds and then sends that tab's
 * request; the reply comes back through OnReciveData and redraws. The button's meaning depends on
 * the tab, the event's state and the map he is on, and is decided once for its text and again at
 * the tap. A countdown in the header leads from the start to the end of the event.
 */
#include "activities/battles/arcade/ActivityArcadeGameView.h"

#include "activities/battles/arcade/ActivityArcadeGame.h"
#include "activities/common/ActivityEventView.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/kingdom/history/ActivityHistoryController.h"
#include "app/specs/GameHelpSpec.h"
#include "app/specs/SmallSpecs.h"
#include "city/items/ItemSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/core/WorldMapDataRefController.h"
#include "worldmap/core/WorldMapSpec.h"
#include "worldmap/kingdom/WorldMapCrossArenaController.h"
#include "worldmap/kingdom/WorldMapCrossServerController.h"

namespace Arcade {

ActivityArcadeGameView::ActivityArcadeGameView() : mActivity(GetActivity<ActivityArcadeGame>()) {}

void ActivityArcadeGameView::OnBind(Binder& node) {
    node("Header/TitleText", mTimeLeft);
    node("Header/ActivityInfoBtn", [this] {
        // Until his standing has arrived, the notice speaks of 0 points.
        const double points = mActivity->ArcadeScoreModel ? mActivity->ArcadeScoreModel->Am : 0;
        UIManager::ShowNoticeAlert(Lang::GetString("138002", points));  // "You only win points while your..."
    });
    node("FirstTab", mTabs)("ScrollView", mRulesPage)("ScrollView/Viewport/Content", mContent);
    node("RankContent", mRankPage);
    node("Buttons/HittoryRankButton", mButton, &ActivityArcadeGameView::OnButton);
}

void ActivityArcadeGameView::OnInitializeComponent() {
    // Set before ShowTime starts a count, which needs it to turn the seconds into text.
    mTimeLeft->Write = &TimeSpec::SecondsToTimeString;
    mRules = AddSubitemToNode<ActivityReadyView>(mContent);
    mScoreRules = AddSubitemToNode<ActivityEventView>(mContent);
    // "Points count at once. The rewards for your rank come when the..."
    mScoreRules->SetDetailButtonCallback([] { GameHelpSpec::ShowHelpTips(Lang::GetString("162666")); });
    mRanks = AddSubitemToNode<ActivityRankRewardPlayerView>(mRankPage);
    mTabs->InitTabs({Lang::GetString("activity_rules_text"), Lang::GetString("ranking_reward_text")});
    mTabs->onTabChanged.AddListener({this, &ActivityArcadeGameView::ShowTab});
    // Comes before the requests below, so that no reply goes unheard.
    mActivity->OnReciveData.Subscribe({this, &ActivityArcadeGameView::RefreshView}).AddTo(Disposables());
    // Before the start its button shows the rewards.
    if (mActivity->State() == EnumActivityState::PendingStart) mActivity->SendCkfRewardInfoCommand();
    ShowTime();
    ShowTab();
    mActivity->LeftSecondsTillNextState.Subscribe({this, &ActivityArcadeGameView::OnSecond}).AddTo(Disposables());
}

// Once the arena opens, the button leads there.
void ActivityArcadeGameView::OnSecond() {
    // Compares with the second before, so the page is redrawn when the state turns to Open and not
    // at each tick while it stays so.
    const bool wasOpen = mWasOpen;
    mWasOpen = mActivity->State() == EnumActivityState::Open;
    if (mWasOpen && !wasOpen) RefreshView();
}

// Counts down to the event's start, then to its end.
void ActivityArcadeGameView::ShowTime() {
    const ActivityInfo& info = mActivity->Info;
    const int64_t now = TimeHelper::GetWorldTimestampInSec();
    const auto showClosed = [this] { mTimeLeft->SetText(Lang::GetString("162916")); };  // "The arena is closed."
    // Only if a live table lets it run without a schedule: with ours it is closed then, and has no page.
    if (info.StartTime == 0 && info.EndTime == 0)
        return mTimeLeft->SetText(Lang::GetString("161530"));  // "Always open"
    // With a start at 1,000 and an end at 5,000: at 500 it counts to 1,000 and then calls itself,
    // now counts to 5,000, and then says closed. At exactly 1,000 the start counts as past, so the
    // second call doesn't wait for the start again.
    if (info.StartTime <= now && info.EndTime <= now) return showClosed();
    const bool isComing = info.StartTime > now;
    // The pattern goes in first, as Until begins the count that is written with it.
    mTimeLeft->Pattern = Lang::GetString(isComing ? "105804" : "challenge_attack_time");  // "Starts in {0}"
    if (isComing)
        mTimeLeft->Until(info.StartTime, {this, &ActivityArcadeGameView::ShowTime});
    else
        mTimeLeft->Until(info.EndTime, {this, showClosed});
}

void ActivityArcadeGameView::ShowTab() {
    // Draws before asking, so known data appears at once. Replies must lead to RefreshView and not
    // to this method, or each reply would send the next request.
    RefreshView();
    if (mTabs->SelectedIndex() == Rules)
        mActivity->SendCrossServerScoreCommand();
    else
        mActivity->SendCkfRewardInfoCommand();
}

void ActivityArcadeGameView::RefreshView() {
    const bool isRules = mTabs->SelectedIndex() == Rules;
    mRulesPage->SetActive(isRules);
    mRankPage->SetActive(!isRules);
    if (isRules)
        ShowRules();
    else
        ShowRanks();
}

void ActivityArcadeGameView::ShowRules() {
    // The button is set before the standing is looked at, so it already works while the reply is
    // under way.
    const bool isOpen = mActivity->State() == EnumActivityState::Open;
    const bool isThere = Systems().WorldMap()->DataRef().IsCrossArena();
    mButton->SetStyle(isOpen ? ButtonStyleEnum::LargeButtonNormalRed : ButtonStyleEnum::LargeButtonNormalBlue);
    const char* goThereOrHome = isThere ? "arena_go_home" : "138019";            // "To the battlefield"
    mButton->SetButtonText(Lang::GetString(isOpen ? goThereOrHome : "138016"));  // "See the rewards"
    const auto& score = mActivity->ArcadeScoreModel;
    // Without a standing the rules stay blank, and the rows of point-earning actions aren't filled
    // either.
    if (!score) return mRules->InitActivityReadyView("");
    const std::string rules = Lang::GetString("138001");  // "Players of several..."
    mRules->InitActivityReadyView(rules + "\n" + Lang::GetString("crossArenaFix_myCurScore", score->UserScore));
    // The actions that earn points there: rows of ScoreConfig.
    mScoreRules->InitActivityEventView("47281|47282|47296", EnumActivityEventType::kEventTypeNone);
}

void ActivityArcadeGameView::ShowRanks() {
    mButton->SetStyle(ButtonStyleEnum::LargeButtonNormalBlue);
    mButton->SetButtonText(Lang::GetString(Lang::History));
    // Until the ranking is there the list is left as it is; the reply draws it.
    if (const auto& ranks = mActivity->ActivityThroneRankModel)
        mRanks->ShowView(ranks->SelfModel, ranks->FinalRankRewards);
}

void ActivityArcadeGameView::OnButton() {
    // On the ranking tab the button opens the history whatever the state. On the other it shows
    // the rewards before the start and travels while the arena is open; in other states a tap does
    // nothing. The texts set in ShowRules and ShowRanks have to fit this.
    if (mTabs->SelectedIndex() == Ranks) return ShowHistory();
    if (mActivity->State() == EnumActivityState::PendingStart) return ShowRewards();
    if (mActivity->State() == EnumActivityState::Open) GoThereOrHome();
}

void ActivityArcadeGameView::ShowHistory() {
    Systems().Activity()->ShowActivityHistoryView(static_cast<int32_t>(EnumActivityHistoryType::ColosseoLast));
}

void ActivityArcadeGameView::ShowRewards() {
    // A tap before the ranking has arrived has no effect.
    if (const auto& ranks = mActivity->ActivityThroneRankModel)
        Systems().Item()->ShowActivityCommonRewardViewForAracade(ranks->ArcadeFinalRankRewards);
}

void ActivityArcadeGameView::GoThereOrHome() {
    const WorldMapDataRefController& world = Systems().WorldMap()->DataRef();
    // Asked first, so that the way home stays open in the arena whatever IsCrossServer says there.
    // From another kingdom's map he is refused, and only from his own does he go on to EnterArena.
    if (world.IsCrossArena()) return Systems().WorldMap()->CrossServerController().LeaveCsa();
    if (world.IsCrossServer()) return ToastOf("E17003");  // "This works only in your own kingdom."
    EnterArena();
}

void ActivityArcadeGameView::EnterArena() {
    constexpr RapidVector2Int throne{WorldMapSpec::RELIC_CENTER_X, WorldMapSpec::RELIC_CENTER_Y};
    const int32_t server = Systems().WorldMap()->CrossArenaController().GetSelfCrossToServerID();
    // Ids start at 1; anything less means that no arena is set for him. This is checked before
    // leaving the page, so it stays open under the message.
    if (server < 1) return ToastOf("crossArena_error_noArena");
    // From here on only local values are used, as going back to the main screen may close this
    // view.
    UIManager::BackToUIMain();
    Systems().WorldMap()->EnterWorldWithCheck(server, throne.x, throne.y);
}

}  // namespace Arcade
