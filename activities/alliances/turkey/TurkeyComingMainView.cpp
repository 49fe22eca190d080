/*
 * Shows the event's page, either as a preview with a start button or, once the alliance has
 * started it, as four tabs. Opening a tab sends a request and at once draws what the activity
 * already holds; the reply changes the activity's models, whose Changed signal leads through
 * Refresh back to ShowTab, which draws from them again. The countdown to the next wave sends
 * requests by itself when it runs out, so the waves' part has to be hidden properly whenever
 * something else is on view.
 */
#include "activities/alliances/turkey/TurkeyComingMainView.h"

#include "activities/alliances/turkey/TurkeyComingActivity.h"
#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/ActivityReadyPreView.h"
#include "activities/common/AskForNext.h"
#include "activities/common/ranks/ActivityRankRewardAllianceView.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/framework/ActivitySystem.h"
#include "app/specs/SmallSpecs.h"
#include "player/models/PlayerModel.h"
#include "progression/quests/jumps/QuestJumpers.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/items/ItemCards.h"
#include "worldmap/core/WorldMapSpec.h"

namespace TurkeyComing {

// ---- its waves ----

class TurkeyComingDetail : public UIItem {
public:
    // Can be called again at any time with newer data, and sets each label anew. IsOver decides
    // between two blocks of which exactly one is shown: the details of the running event, or the
    // closing text.
    void SetData(const ChooseModel& model) {
        const RapidVector2Int place = WorldMapSpec::LocationIdToLogicPosition(model.LocationId);
        mLocation = model.LocationId;
        mNextWave->SetActive(!model.IsOver());
        mDescription->SetActive(model.IsOver());
        mTitle->SetText(Lang::GetString("164255_morvane", model.AttackTimes));  // "Wave {0}": the last one; 0 at first
        mMode->SetText(TurkeyComingSpec::GetModeNameByType(model.DifficultyLevel));
        mPlace->SetText(Format("X:{0}, Y:{1}", place.x, place.y));
        mTimeLeft->Write = &TimeSpec::SecondsToTimeString;
        // After 3 of 10 waves it counts down to the fourth. After the tenth, NextAttackTime holds
        // the end of the event and not another wave, so it must not be counted down to here,
        // though the event's place and difficulty are still shown.
        const int64_t nextWave = model.AttackTimes < model.MaxWave ? model.NextAttackTime : 0;  // 0: none is left
        // The request goes through the free function, which sends nothing while another request is
        // under way or once the event has ended.
        const bool hasNextWave =
            AskForNext(*mTimeLeft, nextWave, *GetActivity<TurkeyComingActivity>(), {this, [] { SendInfoCommand(); }});
        // Replaces the time of an earlier call, which the label would otherwise still hold.
        if (!hasNextWave) mTimeLeft->Until(0);
    }

private:
    void OnBind(Binder& node) override {
        node("mLabelTitle", mTitle)("mLblDesc", mDescription)("mStack1", mNextWave);
        node("mStack1/Name/mLabelNameNum", mMode);
        node("mStack1/Location/mLabelLocationNum", mPlace, &TurkeyComingDetail::GoThere);
        node("mStack1/CountDown/mLabelCountDownNum", mTimeLeft);
    }
    void OnHide() override { mTimeLeft->Stop(); }  // other tabs set no new time: it would ask on and on
    void GoThere() {
        UIManager::BackToUIMain();
        HomeKingdomJumper(mLocation).Goto();
    }

    int64_t mLocation = 0;
    Ref<Node> mNextWave;
    Ref<StyledText> mTitle, mDescription, mMode, mPlace;
    Ref<CountdownLabel> mTimeLeft;
};

// ---- scores ----

namespace {

// One row of the list of stages: what the stage needs, next to the scores reached so far, so that
// a cell can be drawn from this alone.
struct TurkeyComingScoreModel {
    int32_t Stage = 0;
    SelfPointWaveRewardModel Needed;
    int64_t PersonalScore = 0, GroupScore = 0;
};

class TurkeyComingStageCell : public UIItem {
public:
    void Binding(const TurkeyComingScoreModel& stage) {
        constexpr float cardSide = 80;
        constexpr size_t maxCards = 3;
        mStage->SetText(Lang::GetString(Lang::Stage, stage.Stage));
        ShowScore(mPlayerPoints, mPlayerGoal, stage.PersonalScore, stage.Needed.NeedSelfScore);
        ShowScore(mAlliancePoints, mAllianceGoal, stage.GroupScore, stage.Needed.NeedAllianceScore);
        mRewards->SetRewards(stage.Needed.TotalRankRewardModels, cardSide, maxCards);
    }

private:
    void OnBind(Binder& node) override {
        node("Texts/mLabelStage", mStage);
        node("Texts/Person/mLabelPersonPoints", mPlayerPoints);
        node("Texts/Person/mLabelTargetPersonPoints", mPlayerGoal);
        node("Texts/Group/mLabelGroupPoints", mAlliancePoints);
        node("Texts/Group/mLabelTargetGroupPoints", mAllianceGoal);
        node("ItemList", mRewards);
    }
    // With 80 of 100 points it writes "80" in the warning colour and "/100" beside it. Exactly 100
    // is already green, because the stage needs that many and not more.
    static void ShowScore(const Ref<StyledText>& points, const Ref<StyledText>& goal, int64_t score, int32_t needed) {
        points->SetText(std::to_string(score));
        points->SetColorOverride(score < needed ? EnumTextStyleColorOverride::Warning
                                                : EnumTextStyleColorOverride::Green);
        goal->SetText(Format("/{0}", needed));
    }

    Ref<StyledText> mStage, mPlayerPoints, mPlayerGoal, mAlliancePoints, mAllianceGoal;
    Ref<RewardCardRow> mRewards;
};

}  // namespace

class TurkeyComingScore : public UIItem {
public:
    void ShowData(const SelfPointModel& points) {
        mPlayerPoints->SetText(std::to_string(points.SelfScore));
        mAlliancePoints->SetText(std::to_string(points.AllianceScore));
        std::vector<TurkeyComingScoreModel> stages;
        for (const SelfPointWaveRewardModel& needed : points.SelfPointWaveRewardModels)
            stages.push_back({static_cast<int32_t>(stages.size()) + 1, needed, points.SelfScore, points.AllianceScore});
        ShowRows<TurkeyComingStageCell>(mStages, stages);
    }

private:
    void OnBind(Binder& node) override {
        node("ScorePanel/Person/mLabelPersonPoints", mPlayerPoints);
        node("ScorePanel/Group/mLabelGroupPoints", mAlliancePoints);
        node("mStages", mStages);
    }

    Ref<StyledText> mPlayerPoints, mAlliancePoints;
    Ref<TableView> mStages;
};

// ---- the choice of a difficulty ----

namespace {

// A difficulty. Elsewhere it is also called a mode or a type.
struct TurkeyComingChooseModel {
    int32_t Type = 0;
    int32_t Level = 0;  // of the Command Centre, from which on it can be chosen
    // Set for one difficulty at a time: at first for the first in the list, then for the one
    // tapped last.
    bool IsCheck = false;
};

class TurkeyComingChooseCell : public UIItem {
public:
    Callback<int32_t> OnCellClicked;  // called with the difficulty's type

    void Binding(const TurkeyComingChooseModel& mode) {
        // Kept for the tap, which has to report the difficulty shown now, also after the cell has
        // been bound to another one.
        mType = mode.Type;
        mIcon->SetHotImageId(Format("turkey_icon_{0}", mode.Type));
        mName->SetText(TurkeyComingSpec::GetModeNameByType(mode.Type));
        mDescription->SetText(Lang::GetString(164251, mode.Level));  // "Command Centre level {0} or higher"
        mTick->SetActive(mode.IsCheck);
    }

private:
    void OnBind(Binder& node) override {
        node("", [this] { OnCellClicked(mType); });
        node("mNodeIcon", mIcon)("Texts/mLblName", mName)("Texts/mLblDesc", mDescription);
        node("mNodeCheckBox/mSprCheck", mTick);
    }

    int32_t mType = 0;
    Ref<UIHotImage> mIcon;
    Ref<StyledText> mName, mDescription;
    Ref<Node> mTick;
};

// The alert in which an officer picks the difficulty. The ticks live in mModes and not in the
// cells: a tap changes the flags there and has all rows drawn again, and Confirm reads them from
// there.
class TurkeyComingChooseView : public UIAlertBody {
public:
    // Adds to mModes without clearing it, so it is to be called once for each alert, as
    // OnClickStart does.
    void ShowView(const Ref<TurkeyComingActivity>& activity) {
        mActivity = activity;
        for (const auto& [type, level] : activity->Info.TypeList)
            if (!TurkeyComingSpec::GetModeNameByType(type).empty()) mModes.push_back({type, level, mModes.empty()});
        ShowModes();
    }

private:
    void OnBind(Binder& node) override {
        node("Option", mModeRows);
        node("Bottom/mBtnConfirm", &TurkeyComingChooseView::Confirm);
    }
    void ShowModes() {
        const auto bind = [this](TurkeyComingChooseCell& cell, const TurkeyComingChooseModel& mode) {
            cell.Binding(mode);
            cell.OnCellClicked = {this, &TurkeyComingChooseView::Choose};
        };
        ShowRows<TurkeyComingChooseCell>(mModeRows, mModes, bind);
    }
    void Choose(int32_t type) {
        for (TurkeyComingChooseModel& mode : mModes) mode.IsCheck = mode.Type == type;
        ShowModes();
    }
    void Confirm() {
        const auto chosen = std::ranges::find_if(mModes, &TurkeyComingChooseModel::IsCheck);
        // Nothing is sent if the list is empty. The alert closes only when the reply has come; by
        // then Changed has been raised, so the page behind it is already up to date.
        if (chosen != mModes.end()) mActivity->SendOpenCommand(chosen->Type, {this, [this] { CloseAlert(); }});
    }

    Ref<TurkeyComingActivity> mActivity;
    std::vector<TurkeyComingChooseModel> mModes;
    Ref<TableView> mModeRows;
};

}  // namespace

// ---- the page ----

TurkeyComingMainView::TurkeyComingMainView() : mActivity(GetActivity<TurkeyComingActivity>()) {}

void TurkeyComingMainView::OnBind(Binder& node) {
    node("mNodeTime", mTime);
    node("mNodePreView", mPreviewPage);
    node("mNodeEvent", mEventPage);
    node("mNodeEvent/Poster", mPoster);
    node("mNodeEvent/Tab", mTabs);
    node("mNodeEvent/ActivityContent", mContent);
}

void TurkeyComingMainView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mPoster->SetHotImageId("turkeycoming_pic");
    mTabs->InitTabs({Lang::GetString("turkey_tab_waves"), Lang::GetString("activity_my_points"),
                     Lang::GetString(Lang::Ranking), Lang::GetString("alliance_ranking_title")});
    // Added after the tabs have been set up, so that only later changes of the tab send requests
    // from here.
    mTabs->onTabChanged.AddListener({this, &TurkeyComingMainView::OnTabChanged});
    // Neither page is shown until OnAlliance or Refresh has decided which one fits; otherwise the
    // wrong one could flash up first.
    mPreviewPage->SetActive(false);
    mEventPage->SetActive(false);
    mActivity->Changed.Subscribe({this, &TurkeyComingMainView::Refresh}).AddTo(Disposables());
    // An alliance may accept him while the page is open.
    Me().AllianceId.Subscribe({this, &TurkeyComingMainView::OnAlliance}).AddTo(Disposables());
}

void TurkeyComingMainView::OnAlliance() {
    // Nothing is drawn here for a member: whether the event has been started is known when the
    // reply comes, which raises Changed and so leads to Refresh. Without an alliance there is
    // nothing to ask for, and the preview can be shown directly.
    if (Me().IsInAlliance()) return mActivity->SendInfoCommand();
    ShowReady();
}

void TurkeyComingMainView::Refresh() {
    // The alliance is checked as well, because the activity keeps the last choice it was told:
    // after he has left his alliance, that may still say open.
    if (Me().IsInAlliance() && mActivity->ChooseModel.IsOpen) return ShowTab();
    ShowReady();
}

// ---- before it is started ----

void TurkeyComingMainView::ShowReady() {
    mPreviewPage->SetActive(true);
    mEventPage->SetActive(false);
    if (mWaves) mWaves->Hide();  // else it would go on asking for the next wave
    // Created once and then reused, as this runs again with each change while the event hasn't
    // been started.
    if (!mReadyPreview) mReadyPreview = AddSubitemToNode<ActivityReadyPreView>(mPreviewPage);
    mReadyPreview->SetData(mActivity->Info, {this, &TurkeyComingMainView::OnClickStart});
    // Before the event opens the page can be visited already, but then shows the preview without a
    // way to start.
    mReadyPreview->SetButtonVisible(mActivity->State() == EnumActivityState::Open);
    mReadyPreview->SetJoinButtonText(Lang::GetString("turkey_start"));
}

void TurkeyComingMainView::OnClickStart() {
    // Membership comes first, so that a player without an alliance is told to join one and not
    // that he lacks the right. From rank 4 upwards a member may start the event.
    if (!Me().IsInAlliance()) return ToastOf(Lang::JoinAnAllianceFirst);
    if (Me().AllianceRank < AllianceRankType::Rank_4) return ToastOf(Lang::NoRight);
    OpenAlert<TurkeyComingChooseView>()->ShowView(mActivity);
}

// ---- while it runs ----

void TurkeyComingMainView::OnTabChanged(int32_t index) {
    // Each tab asks only for its own data, whenever it is chosen, so scores and rankings are
    // brought up to date by going back to them. The waves' tab is the default case.
    switch (index) {
        case ScoreTab: mActivity->SendSelfPointCommand(); break;
        case PlayerRankTab: mActivity->SendSelfRankCommand(); break;
        case AllianceRankTab: mActivity->SendAlRankCommand(); break;
        default: mActivity->SendInfoCommand();
    }
    ShowTab();
}

// The part of a tab is created when it is first shown. Returns whether it is shown now.
template <class PART>
bool TurkeyComingMainView::ShowPart(Ref<PART>& part, bool isShown) {
    if (isShown && !part) part = AddSubitemToNode<PART>(mContent);
    // Still null if its tab has never been opened: such a part needs no hiding, and isn't created
    // just for that.
    if (part) part->SetActive(isShown);
    return isShown;
}

// Runs for a change of tab as well as for new data, and must therefore bear being repeated. All
// four parts go through ShowPart each time, even after the right one has been found, since that
// call is also what hides the part shown before.
void TurkeyComingMainView::ShowTab() {
    const int32_t tab = mTabs->SelectedIndex();
    const PlayerRankModels& players = mActivity->PlayerDayModels;
    const AllianceRankModels& alliances = mActivity->AllianceWeekModels;
    // Serves both rankings, whose views and models differ in type but are used in the same way.
    const auto showRanks = [](auto& view, const auto& ranks) {
        view.ShowView(ranks.SelfModel, ranks.FinalRankRewards);
        view.ShowHelp();
    };
    mPreviewPage->SetActive(false);
    mEventPage->SetActive(true);
    if (ShowPart(mWaves, tab == WaveTab)) mWaves->SetData(mActivity->ChooseModel);
    if (ShowPart(mScores, tab == ScoreTab)) mScores->ShowData(mActivity->SelfPointModel);
    // Rankings are shown once they have come.
    if (ShowPart(mDayRankView, tab == PlayerRankTab && players.SelfModel)) showRanks(*mDayRankView, players);
    // Until the first reply SelfModel is null, so the content stays empty on this tab. The reply
    // sets it through InitSelf and raises Changed, which brings the control back here to create
    // and fill the view.
    if (ShowPart(mWeekAllianceRankView, tab == AllianceRankTab && alliances.SelfModel))
        showRanks(*mWeekAllianceRankView, alliances);
}

}  // namespace TurkeyComing
