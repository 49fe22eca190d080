/*
 * Runs the event's page, where a first row of tabs chooses between fight, tasks and auctions, and
 * a second row divides the latter two. Views for the chosen tab are built in mContent and thrown
 * away at each change, while the task list is a lasting node that is only shown or hidden. Opening
 * a tab mostly just sends a request; the content follows when the activity reports a change or the
 * ranks arrive, so handlers check which tab is open by then. The fight's view is picked by
 * Model.Status, and WatchPhase asks for fresh data when a phase runs out.
 */
#include "activities/alliances/smileytreasure/SmileyTreasureMainView.h"

#include "activities/alliances/smileytreasure/SmileyTreasureAuctionView.h"
#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/common/ranks/RTSActivityBossRankData.h"
#include "activities/framework/ActivitySystem.h"
#include "app/KelSystemManager.h"
#include "app/specs/SmallSpecs.h"
#include "engine/time/Timer.h"
#include "foundation/utils/time/TimeHelper.h"
#include "player/models/PlayerModel.h"
#include "social/reports/views/CollectingViews.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/controls/CountdownLabel.h"

namespace SmileyTreasure {

// ---- the fight ----

namespace {

void ShowReports() {
    GetActivity<SmileyTreasureActivity>()->SendGetReportCommand(&Mail::MailMonsterReportView::OpenSmileTreasure);
}
void SetTeam() { GetActivity<SmileyTreasureActivity>()->StartSetFormationInfo(); }

class SmileyTreasureReadyView : public UIItem {
    void OnBind(Binder& node) override {
        node("Buttons/btnStart", &SmileyTreasureReadyView::OnClickStart)("Buttons/btnSetting", &SetTeam);
    }
    void OnClickStart() {
        const PlayerModel& player = Me();
        if (!player.IsInAlliance())
            return void(UIManager::CreateConfirmAlert(Lang::GetString("E100057")));  // "Join an alliance first."
        // Rank_3 and below are turned away, so calling the Smiley is left to the ranks above it.
        if (player.AllianceRank <= AllianceRankType::Rank_3)
            return void(UIManager::CreateConfirmAlert(Lang::GetString(161079)));  // "Ask an officer of your..."
        // "Call the Smiley now? It stays for a..."
        UIManager::CreateConfirmAlert(Lang::GetString("joker_12"), &SmileyTreasureReadyView::CallSmiley);
    }
    // Static, because RefreshView may remove this view while the alert is open. It therefore looks
    // the activity up again and does nothing if there is none.
    static void CallSmiley() {
        const auto onCalled = [] {
            ToastOf("joker_11");  // "Your alliance has called the Smiley."
            // The call itself doesn't change the page. This request brings the new status, and
            // RefreshView then puts the fight in the place of this view.
            GetActivity<SmileyTreasureActivity>()->SendMainViewCommand();
        };
        if (const auto event = GetActivity<SmileyTreasureActivity>()) event->SendOpenBossCommand(onCalled);
    }
};

class SmileyTreasureStartView : public UIItem {
public:
    SmileyTreasureStartView() : mActivity(GetActivity<SmileyTreasureActivity>()) {}

private:
    void OnBind(Binder& node) override {
        node("TimeNode/sprProgress", mTimeBar)("TimeNode/Texts/lblLeftTime", mTimeLeft);
        node("TimeNode/Texts/lblHitNum", mHitCount)("lblColdTime", mTimeToNextHit);
        node("Buttons/btnSetting", &SetTeam)("Buttons/btnBattle", &SmileyTreasureStartView::OnClickBattle);
        node("Buttons/btnReport", &ShowReports);
    }
    void OnInitializeComponent() override {
        const SmileyModel& model = mActivity->Model;
        mTimeLeft->Write = mTimeToNextHit->Write = &TimeSpec::SecondsToTimeString;
        // The end of the fight and that of the rest are read once. When new panel data arrives,
        // RefreshView builds another view, which reads them afresh.
        mTimeLeft->UntilMs(model.BossEt);
        mTimeToNextHit->Pattern = Lang::GetString("smiley_next_attack");
        // The label shows only during a rest: it starts hidden if there is none, and the callback
        // of the countdown hides it when the rest ends.
        mTimeToNextHit->Label()->SetActive(IsTired());
        mTimeToNextHit->UntilMs(model.ColdTime, {this, [this] { mTimeToNextHit->Label()->SetActive(false); }});
        Timer::Every(0.5, {this, &SmileyTreasureStartView::ShowProgress}).AddTo(Disposables());
        // Fills in the bar and the hits at once instead of after the timer's first half second.
        ShowProgress();
    }
    // ColdTime is a moment in world milliseconds, not a duration. At that very moment he is
    // rested, and a value of 0 means no rest.
    bool IsTired() const { return TimeHelper::GetWorldTimestampInMilliSec() < mActivity->Model.ColdTime; }

    void ShowProgress() {
        const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
        mTimeBar->SetValue(mActivity->Model.BossTimeLeft(now));
        mHitCount->SetText(Lang::GetString("smiley_hits", mActivity->Model.HitsAt(now)));
    }
    void OnClickBattle() {
        // Both checks use data already here, so a refused attack sends nothing. The rest is tested
        // first and is the reason he sees if both apply.
        if (IsTired()) return ToastOf("joker_22");  // "Your team rests before its next attack."
        if (!mActivity->Model.FormationInfo->IsFormationNotEmpty())
            return ToastOf("joker_21");  // "Set up your team first."
        mActivity->SendStartBattleCommand();
    }

    const Ref<SmileyTreasureActivity> mActivity;
    Ref<Slider> mTimeBar;
    Ref<CountdownLabel> mTimeLeft, mTimeToNextHit;
    Ref<StyledText> mHitCount;
};

class SmileyTreasureBattleOverView : public UIItem {
    void OnBind(Binder& node) override { node("mlblDesc", mDamage)("Buttons/btnReport", &ShowReports); }
    void OnInitializeComponent() override {
        // "The Smiley is gone. You did {0:N0} {0:point|points} of damage."
        mDamage->SetText(Lang::GetString("joker_26", GetActivity<SmileyTreasureActivity>()->Model.AttackTotal));
    }

    Ref<StyledText> mDamage;
};

}  // namespace

// ---- the page ----

SmileyTreasureMainView::SmileyTreasureMainView() : mActivity(GetActivity<SmileyTreasureActivity>()) {}

void SmileyTreasureMainView::OnBind(Binder& node) {
    node("mNodeTime", mTime)("FirstTab", mFirstTab)("SecondTab", mSecondTab)("mContent", mContent);
    node("mTaskNode", mTasks);
}

void SmileyTreasureMainView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    // "Smiley Treasure", "Tasks"
    mFirstTab->InitTabs({Lang::GetString("joker_23"), Lang::GetString(107508), Lang::GetString("smiley_auctions")});
    // The second row needs its own listener, as ShowTab refills its labels but a press there
    // changes only the lower choice.
    mFirstTab->onTabChanged.AddListener({this, &SmileyTreasureMainView::ShowTab});
    mSecondTab->onTabChanged.AddListener({this, &SmileyTreasureMainView::ShowSecondTab});
    mTasks->SetUp(*mActivity, ClaimOrGo<GoalTaskModel>({mActivity, &SmileyTreasureActivity::SendTaskRewardCmd}));
    mActivity->PanelChanged.Subscribe({this, &SmileyTreasureMainView::RefreshView}).AddTo(Disposables());
    mActivity->TasksChanged
        .Subscribe({this, [this] { mTasks->ShowTasks(ClaimableFirst(mActivity->Model.TaskItemDatas)); }})
        .AddTo(Disposables());
    // The callback makes a tab wanted from elsewhere go through ShowTab, just as if he had pressed
    // it; without it the content would stay that of the old tab.
    mActivity->TabWanted.Subscribe({this, [this](PageTab tab) { mFirstTab->SetSelectTab(tab, /*sendCallback=*/true); }})
        .AddTo(Disposables());
    mActivity->Model.Bulb2.Subscribe({this, [this](bool) { RefreshBulb(); }}).AddTo(Disposables());
    Timer::Every(1, {this, &SmileyTreasureMainView::WatchPhase}).AddTo(Disposables());
    // Loads the first tab by hand, and last, so that the subscriptions above are in place when the
    // reply comes.
    ShowTab(BossTab);
}

void SmileyTreasureMainView::ShowTab(int32_t tab) {
    RefreshBulb();
    mSecondTab->SetActive(tab != BossTab);
    if (tab == TaskTab) mSecondTab->InitTabs({Lang::GetString(107508), Lang::GetString(163260)});  // "Tasks", "Ranking"
    if (tab == AuctionTab)
        mSecondTab->InitTabs({Lang::GetString("joker_50"), Lang::GetString("joker_51")});  // "Alliance", "Kingdom"
    // Index 0 is the task list and the alliance's auction alike, so each first tab starts on its
    // first lower one. For the fight the index has no effect.
    ShowSecondTab(/*tab=*/0);
}

// The meaning of the index depends on the first row: 1 is the ranking below the tasks, but the
// kingdom's auction below the auctions. The first row must therefore have its new selection before
// this runs.
void SmileyTreasureMainView::ShowSecondTab(int32_t tab) {
    const int32_t first = mFirstTab->SelectedIndex();
    const bool showsTasks = first == TaskTab && tab == TaskList;
    const auto auction = tab == KingdomAuction ? EnumSmileyAuctionType::Server : EnumSmileyAuctionType::Alliance;
    // Clears the old view before any request goes out, so that nothing of the last tab stays while
    // the reply is awaited.
    RemoveSubitemsFromNode(mContent);
    mContent->SetActive(!showsTasks);
    mTasks->SetActive(showsTasks);
    if (first == BossTab) return mActivity->SendMainViewCommand();
    // This view sends its own request from ShowView, unlike the other tabs, which are requested
    // here.
    if (first == AuctionTab) return AddSubitemToNode<SmileyTreasureAuctionView>(mContent)->ShowView(auction);
    if (showsTasks) return mActivity->SendTaskViewCommand();
    mActivity->RequestRanks({this, &SmileyTreasureMainView::ShowRanks});
}

void SmileyTreasureMainView::RefreshView() {
    // WatchPhase asks for panel data on every tab, so it can arrive while tasks or an auction fill
    // mContent, and must not replace them. Going back to the fight requests it again.
    if (mFirstTab->SelectedIndex() != BossTab) return;
    RemoveSubitemsFromNode(mContent);
    switch (mActivity->Model.Status) {
        case EnumSmileyStatus::None: break;
        case EnumSmileyStatus::ReadyBattle: AddSubitemToNode<SmileyTreasureReadyView>(mContent); break;
        case EnumSmileyStatus::StartBattle: AddSubitemToNode<SmileyTreasureStartView>(mContent); break;
        // Any later status, the auction's included, shows the fight as over.
        default: AddSubitemToNode<SmileyTreasureBattleOverView>(mContent);
    }
}

void SmileyTreasureMainView::ShowRanks(const SFSObject& reply) {
    const Ref<PlayerRankRewardModel> ownRow = PlayerRankRewardModel::OfSelf(0);
    ownRow->ParseFrom(reply.GetSFSObject("mine"));  // none until he has struck
    // The collection outlives a single reply, so the rows of the previous one are removed first.
    mRanks.Clear();
    AddRankedPlayers(reply, mRanks);
    // He may have changed tabs while the reply was on its way; then the ranks are kept but not
    // shown.
    if (mFirstTab->SelectedIndex() != TaskTab || mSecondTab->SelectedIndex() != Ranking) return;
    // Two requests can be open if he leaves the ranking and returns. The second reply replaces the
    // view of the first instead of adding another below it.
    RemoveSubitemsFromNode(mContent);
    const auto view = AddSubitemToNode<ActivityRankRewardPlayerView>(mContent);
    view->Look.ScorePicName = "smile_treasure_score_icon";
    view->ShowView(ownRow, mRanks);
}

void SmileyTreasureMainView::RefreshBulb() {
    // The dot is hidden while the task tab is open, even if Bulb2 is set. That's why it has to be
    // worked out again at each change of tab, and not only when Bulb2 changes.
    mFirstTab->SetRedPoint(TaskTab, mActivity->Model.Bulb2.Value() && mFirstTab->SelectedIndex() != TaskTab);
}

// Each second. When a phase ends, it asks for the next one, and again after ever longer pauses.
void SmileyTreasureMainView::WatchPhase() {
    if (!mActivity->Model.IsPhaseOver(TimeHelper::GetWorldTimestampInMilliSec())) {
        // A phase that still runs resets the waiting, so the next end is again followed by a
        // request at once and a pause of 5.
        mSecondsToAsk = 0;
        mPause = firstPause;
        return;
    }
    if (mSecondsToAsk > 0) {
        --mSecondsToAsk;
        return;
    }
    // The first second after the end asks at once and leaves 5 to wait and 10 for the time after.
    // Five ticks count down and the sixth asks, so the requests go out after 0, 6, 17 and 38
    // seconds, until new data brings a phase that isn't over.
    mSecondsToAsk = mPause;
    mPause *= 2;
    mActivity->SendMainViewCommand();
}

}  // namespace SmileyTreasure
