/*
 * Draws the event's page, which has a part for choosing a direction, one for working on a task,
 * one for waiting and one for the paired servers. What it shows comes from the activity's model,
 * and it redraws when a reply has been parsed or the player's direction changes. A timer has the
 * model work out the stage each second. When the stage changes, the page asks the server at once
 * and again five seconds later, as the result may not be counted yet. Choosing a direction and
 * exchanging a task go through a confirmation before their requests are sent.
 */
#include "activities/kingdom/mergeevent/MergeEventView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/kingdom/mergeevent/MergeEventActivity.h"
#include "app/specs/GameHelpSpec.h"
#include "engine/time/Timer.h"
#include "ui/ViewParts.h"
#include "ui/alerts/UIAlertBody.h"

namespace MergeEvent {

namespace {

// A rule; a tap explains it.
class MergeEventAllianceItem : public UIItem {
public:
    void Binding(const std::string& key, int index) {
        mKey = key;
        mText->SetText(Lang::GetString(key));
        // Rows 1, 3, 5 and so on have the background, which gives the table its stripes.
        mBackground->SetActive(index % 2 == 1);
    }

private:
    void OnBind(Binder& node) override {
        node("BgImage", mBackground)("Content/Text", mText);
        // The key is read at the tap, not when the node is bound, so the explanation fits the rule
        // that the row shows then. Its text key is the rule's own with "desc" at the end.
        node("Content", [this] { GameHelpSpec::ShowHelpTips(Lang::GetString(mKey + "desc")); });
    }

    std::string mKey;
    Ref<Node> mBackground;
    Ref<StyledText> mText;
};

class MergeEventStageItem : public UIItem {
public:
    void Binding(const MergeEventStageModel& stage) {
        const auto write = [](int64_t time) { return TimeHelper::GetGameSampleTimeString(static_cast<double>(time)); };
        mNumber->SetText(Format("0{0}", static_cast<int32_t>(stage.Type) + 1));
        mName->SetText(stage.Name());
        mTime->SetText(Format("{0}  --  {1}", write(stage.StageStartTime), write(stage.StageEndTime)));
        mDescription->SetText(stage.Des());
    }

private:
    void OnBind(Binder& node) override {
        node("Head/Text", mNumber)("Head/Name", mName)("Time", mTime)("Des", mDescription);
    }

    Ref<StyledText> mNumber, mName, mTime, mDescription;
};

// The points of all directions, and the times of all stages.
class MergeEventInfoView : public UIAlertBody {
    void OnBind(Binder& node) override {
        // Names and points are bound in the same order as allTrends, so one index serves all three
        // below.
        node("Score/Score{0}/Name", mNames, std::size(allTrends))("Score/Score{0}/Points", mPoints,
                                                                  std::size(allTrends));
        node("Stages", mStages);
    }
    void OnInitializeComponent() override {
        // The points are read once, when the alert opens; it doesn't follow later replies.
        const MergeEventModel& model = GetActivity<MergeEventActivity>()->Info;
        for (size_t i = 0; i < std::size(allTrends); ++i) {
            const MergeEventTrendModel* trend = model.GetTrendModel(allTrends[i]);
            mNames[i]->SetText(trend->Name());
            mPoints[i]->SetText(Format("{0:N0}", trend->Score.Value()));
        }
        std::vector<MergeEventStageModel> stages;
        // The map is sorted by stage, so the list is in order. A stage whose times haven't come
        // has no entry and gets no row.
        for (const auto& [type, stage] : model.StageModels) stages.push_back(stage);
        ShowItems<MergeEventStageItem>(mStages, stages);
    }

    std::vector<Ref<StyledText>> mNames, mPoints;
    Ref<Node> mStages;
};

}  // namespace

MergeEventView::MergeEventView() : mActivity(GetActivity<MergeEventActivity>()) {}

void MergeEventView::OnBind(Binder& node) {
    node("TimeNode", mEventTime)("Title/Stage", mStage)("Title/Time", mTime);
    node("Title/InfoBtn", [] { OpenAlert<MergeEventInfoView>()->Alert()->SetClickBGClose(true); });
    node("Content1", mChoiceContent)("Content1/Select_Poster", mPoster);

    // Style1, Style2 and Style3 share Content1 with the poster; ShowStage makes at most one of
    // them visible.
    node("Content1/Style1", mChoosing)("Content1/Style1/Score1/TrendPoints", mChoicePoints);
    node("Content1/Style1/TrendDes", mTrendDescription);
    // The buttons stand in the order of allTrends, as Select uses the button's index to look up
    // the direction.
    node("Content1/Style1/SelectIcon/Select{0}", mTrendButtons, std::size(allTrends), &MergeEventView::Select);
    node("Content1/Style1/SelectIcon/Select{0}/SelectImage", mChosenMarks, std::size(allTrends));
    node("Content1/Style1/SelectBtn", &MergeEventView::ConfirmSelect);

    node("Content1/Style2", mWorking)("Content1/Style2/Score2/TrendPoints", mOwnPoints);
    node("Content1/Style2/SelfScroeText", mOwnScore)("Content1/Style2/Tast", mTasks);
    node("Content1/Style2/RefreshBtn", mRefreshButton, &MergeEventView::ConfirmRefresh);
    node("Content1/Style3", mWaiting)("Content1/Style3/StageDes", mStageDescription);

    node("Content2", mMergeContent)("Content2/Top/SelfServer", mOwnServer)("Content2/Top/EnemyServer", mEnemyServer);
    node("Content2/TableView", mRules);
}

void MergeEventView::OnInitializeComponent() {
    MergeEventModel& model = mActivity->Info;
    const auto showPrice = [this](int32_t gold) { mRefreshButton->SetNumberText(std::to_string(gold)); };
    const auto showOwnScore = [this](int64_t score) {
        mOwnScore->SetText(Lang::GetString("merge_event_own_points", score));
    };
    mEventTime->SetGameActivity(mActivity);
    // Claiming is handed to the activity, and the page learns of the outcome through the reply
    // like any other change.
    mTasks->SetUp(*mActivity, ClaimOrGo<MergeEventTaskModel>({mActivity, &MergeEventActivity::SendTaskReward}));
    mRefreshButton->SetSpriteName("ui_gold");
    model.RefreshGold.Subscribe({this, showPrice}).AddTo(Disposables());
    model.SelfScore.Subscribe({this, showOwnScore}).AddTo(Disposables());
    model.TaskModelObserver.Subscribe({this, &MergeEventView::ShowTask}).AddTo(Disposables());
    model.SelfTrend.Subscribe({this, [this](EnumMergeEventTrend) { ShowStage(); }}).AddTo(Disposables());
    // Needed besides the subscription to the direction, because a reply can bring a winner, rules
    // or servers while the direction stays the same.
    mActivity->Answered.Subscribe({this, &MergeEventView::ShowStage}).AddTo(Disposables());
    Timer::Every(1, {this, &MergeEventView::ShowStageTime}).AddTo(Disposables());
    // Brings the stage up to date before the subscriptions below. A stage left over from earlier
    // would cause one request now and more as soon as the timer corrected it.
    ShowStageTime();
    // Each stage has new data, the first one when the page opens. At a stage's end, the server may still be counting.
    const auto askAgainSoon = [this] {
        constexpr double secondsToCount = 5;
        mAskAgain = Timer::After(secondsToCount, {mActivity, &MergeEventActivity::SendGetData});
    };
    // Subscribing also reports the present stage, which sends the request of the opening.
    // ObserveChange below reports only real changes, so opening the page doesn't cause a second
    // request.
    model.CurStage.Subscribe({this, [this](EnumMergeEventStage) { mActivity->SendGetData(); }}).AddTo(Disposables());
    model.CurStage.ObserveChange().Subscribe({this, askAgainSoon}).AddTo(Disposables());
}

void MergeEventView::ShowStageTime() {
    // This moves the page from stage to stage while it is open: when an end has passed, CurStage
    // changes and its subscribers ask for the new data.
    mActivity->Info.SetStage();
    const MergeEventStageModel* stage = mActivity->Info.GetCurStageModel();
    if (!stage) return;
    // After the last stage has ended, it stays the current one and its end lies in the past.
    // Without the lower limit the countdown would go below zero.
    const int64_t left = std::max<int64_t>(stage->StageEndTime - TimeHelper::GetWorldTimestampInSec(), 0);
    // "Ends in {0}"
    mTime->SetText(
        Lang::GetString("merge_event_31", TimeHelper::GetFullTimeStringBySeconds(static_cast<int32_t>(left))));
}

// ---- the stages ----

void MergeEventView::ShowStage() {
    using enum EnumMergeEventStage;
    const MergeEventModel& model = mActivity->Info;
    const EnumMergeEventStage stage = model.CurStage.Value();
    // Only the third stage uses the other content, so there the three parts of Content1 are
    // switched off as well.
    mChoiceContent->SetActive(stage != Stage3);
    mMergeContent->SetActive(stage == Stage3);
    mChoosing->SetActive(stage == Stage1 && !model.HasSelectTrend());
    mWorking->SetActive(stage == Stage1 && model.HasSelectTrend());
    mWaiting->SetActive(stage == Stage2 || stage == Stage4);
    const MergeEventStageModel* stageModel = model.GetCurStageModel();
    // The parts above can be chosen without the stage's times, but its texts need the model, which
    // is null until the times have come.
    if (!stageModel) return;
    mStage->SetText(stageModel->Name());
    // Set before the winner is shown, because ShowWinner replaces this text in the second stage.
    mStageDescription->SetText(stageModel->Des());

    if (stage == Stage1 && !model.HasSelectTrend()) return ShowChoice();
    if (stage == Stage1) return ShowWork();
    ShowWinner();
    if (stage == Stage3) ShowPairing();
}

void MergeEventView::ShowWork() {
    // This label shows the points of everybody in his direction. His own are in mOwnScore, which
    // has its own subscription.
    ShowScore(mActivity->Info.GetSelfTrendModel(), mOwnPoints);
    ShowTask();
}

// The stage after the choice also describes the direction that has won.
void MergeEventView::ShowWinner() {
    const MergeEventModel& model = mActivity->Info;
    const MergeEventTrendModel* winner = model.GetTrendModel(model.FinalTrend);
    // Until the result has come, FinalTrend is None and there is no model. The poster and
    // description then stay as they are, and the reply to a later request brings the page back
    // here.
    if (!winner) return;
    mPoster->SetHotImageId(winner->Poster());
    if (model.CurStage.Value() == EnumMergeEventStage::Stage2)
        mStageDescription->SetText(Format("{0}\n{1}", model.GetCurStageModel()->Des(), winner->Des()));
}

void MergeEventView::ShowPairing() {
    const MergeEventModel& model = mActivity->Info;
    ShowRows<MergeEventAllianceItem>(mRules, model.RuleModels);
    // The rules are shown even if the pair isn't known yet. The first server is his own, the
    // second the one it is merged with.
    if (model.Servers.size() < 2) return;
    mOwnServer->SetText(Format("{0}K-{1}", Lang::GetString("merge_event_34"), model.Servers[0]));    // "Yours: "
    mEnemyServer->SetText(Format("{0}K-{1}", Lang::GetString("merge_event_35"), model.Servers[1]));  // "Theirs: "
}

void MergeEventView::ShowScore(const MergeEventTrendModel* trend, Ptr<StyledText> label) {
    if (!trend) return;
    mPoster->SetHotImageId(trend->Poster());
    // The label is held by its own reference, because this function outlives the call and runs at
    // each change of the points.
    const auto show = [label = Ref(label.Raw())](int64_t score) { label->SetText(Format("{0:N0}", score)); };
    // Holds one subscription at a time. If the former one went on, the points of a direction
    // looked at before would still be written into the label.
    mScore = trend->Score.Subscribe({this, show});
}

// ---- the choice ----

void MergeEventView::ShowChoice() {
    // Goes through all three marks, so that the one of the direction marked before goes out.
    for (size_t i = 0; i < std::size(allTrends); ++i) mChosenMarks[i]->SetActive(allTrends[i] == mChosenTrend);
    // The marked direction must be one of the three: its description is read below without a check
    // for null.
    const MergeEventTrendModel* trend = mActivity->Info.GetTrendModel(mChosenTrend);
    ShowScore(trend, mChoicePoints);
    mTrendDescription->SetText(trend->Des());
}

void MergeEventView::Select(int index) {
    // Marks the direction on this page only, index 2 being Trend3. Nothing is sent before
    // ConfirmSelect, so he can look at each one first.
    mChosenTrend = allTrends[index];
    ShowChoice();
}

// The direction is copied into the confirmation, so what is sent is the one that the question has
// named, whatever is marked later. The action uses the activity and nothing of the view.
void MergeEventView::ConfirmSelect() {
    // "Do you choose "{0}"? You can't change it later."
    UIManager::CreateConfirmAlert(
        Lang::GetString("merge_event_6", mActivity->Info.GetTrendModel(mChosenTrend)->Name()),
        {mActivity, [activity = mActivity.Raw(), trend = mChosenTrend] { activity->SendSelect(trend); }});
}

// ---- the task ----

void MergeEventView::ShowTask() { mTasks->ShowTasks(RefList<MergeEventTaskModel>{mActivity->Info.TaskModel}); }

// Asks a second time if he would lose a reward that can be claimed.
void MergeEventView::ConfirmRefresh() {
    // The price is read each time a question is asked, so the second one names the price of that
    // moment.
    const auto ask = [this](const char* key, Callback<> then) {
        UIManager::CreateConfirmAlert(Lang::GetString(key, mActivity->Info.RefreshGold.Value()), then);
    };
    // Without a claimable reward, one OK leads straight to this request. With one, the first OK
    // only opens the second question, whose OK leads here. Which way it goes is decided when the
    // first question opens.
    const Callback<> refresh{mActivity, &MergeEventActivity::SendTaskRefresh};
    // "You can claim this task's rewards now. Do you..."
    const auto askAgain = [=] { ask("merge_event_36", refresh); };
    // "Exchange this task for another one, for {0:N0}..."
    ask("merge_event_20", mActivity->Info.TaskModel->CanReceive() ? Callback<>(this, askAgain) : refresh);
}

}  // namespace MergeEvent
