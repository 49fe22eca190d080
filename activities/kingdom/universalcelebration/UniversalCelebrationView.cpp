/*
 * Runs a page with three tabs: a timed question or the wait for the next one, a task list and a
 * ranking. The view asks the activity for data and redraws when the activity signals DataChanged
 * or RanksChanged. An open question leads to ShowQuestion, otherwise to ShowWaiting, and either
 * one stops the other's countdown, so that an old clock cannot disturb the part now shown. When
 * the time for an answer is up, the page turns to waiting by itself and asks for new data, whose
 * arrival redraws it.
 */
#include "activities/kingdom/universalcelebration/UniversalCelebrationView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/AskForNext.h"
#include "activities/common/ranks/ActivityRankRewardAllianceView.h"
#include "activities/framework/ActivitySystem.h"
#include "ui/ViewParts.h"
#include "ui/controls/BarFill.h"
#include "ui/items/ItemCards.h"

namespace UniversalCelebration {

namespace {

// One answer as a button. The label shows the display text, while a press hands the stored answer
// to the activity.
class UniversalCelebrationAnswer : public UIItem {
public:
    void Binding(const UniversalCelebrationAnswerModel& answer) {
        mAnswer = answer.Answer;
        mAnswerText->SetText(answer.GetAnswerDisplayStr());
    }

private:
    void OnBind(Binder& node) override {
        // The handler reads mAnswer at the moment of the press, so an item that is bound again
        // sends its new answer, not the one it had when the node was bound.
        node("", [this] { GetActivity<ActivityUniversalCelebration>()->AnswerQuestion(mAnswer); });
        node("mLblAnswer", mAnswerText);
    }

    std::string mAnswer;
    Ref<StyledText> mAnswerText;
};

}  // namespace

// mActivity is const and so must be fetched here; the other methods use it without checking it for
// null.
UniversalCelebrationView::UniversalCelebrationView() : mActivity(GetActivity<ActivityUniversalCelebration>()) {}

void UniversalCelebrationView::OnBind(Binder& node) {
    // The paths below count from 1, the Tab values from 0: Questions (0) has its parts under
    // mContent1, Achievements (1) under mContent2.
    node("mNodeTime", mTime)("mNodeTabBtn", mTabs)("mContent{0}", mContents, TabCount);
    node("mContent1/mWait/Post", mPoster)("mContent1/mWait", mWaitPart)("mContent1/mWait/mWaitTip1", mNextTip);
    node("mContent1/mWait/mWaitTime", mWaitTimeLeft);
    node("mContent1/mWait/mWaitTip2", mPacketsToday)("mContent1/mWait/mWaitTip3", mPacketsInAll);
    node("mContent1/mQuestion", mQuestionPart)("mContent1/mQuestion/mQuestionTip3", mQuestion);
    node("mContent1/mQuestion/NodeProgress/mQuestionTip2", mAnswerTimeLeft);
    node("mContent1/mQuestion/NodeProgress/mProgress", mProgress);
    node("mContent1/mQuestion/NodeProgress/mProgress/Area/Fill/Late", mLateFill);
    node("mContent1/mQuestion/mAnswers/Viewport/Content/mAnswerContent", mAnswers);
    node("mContent1/mQuestion/Bottom/mRwdList", mRewards)("mContent2/mAchievementContent", mAchievements);
}

// The first request stands at the end on purpose: by then the tick handlers and both subscriptions
// are in place, so its reply finds somebody listening.
void UniversalCelebrationView::OnInitializeComponent() {
    mTime->SetGameActivity(mActivity);
    mPoster->SetHotImageId(mActivity->Info.GetString("UniversalCelebration_BG1"));
    // "Questions", "Achievements"
    mTabs->InitTabs(
        {Lang::GetString("welfare_event_2"), Lang::GetString("welfare_event_12"), Lang::GetString(Lang::Ranking)});
    mTabs->onTabChanged.AddListener({this, &UniversalCelebrationView::OnTabChanged});
    mAchievements->SetUp(*mActivity, ClaimOrGo<UniversalCelebrationAchievementModel>(
                                         {mActivity, &ActivityUniversalCelebration::GetTaskRwd}));
    mAnswerTimeLeft->Write = &TimeHelper::GetTimeStringBySeconds;
    // The bar has no timer of its own. It moves with the ticks of this countdown and stands still
    // when that is stopped.
    mAnswerTimeLeft->OnTick = {this, &UniversalCelebrationView::ShowBarLeft};
    // Both callbacks point to this view, so they are tied to Disposables() and end with it.
    mActivity->DataChanged.Subscribe({this, &UniversalCelebrationView::RefreshView}).AddTo(Disposables());
    mActivity->RanksChanged.Subscribe({this, &UniversalCelebrationView::RefreshRankTab}).AddTo(Disposables());
    AskEachDay(*mActivity, {mActivity, &ActivityUniversalCelebration::GetViewData}).AddTo(Disposables());
    mActivity->GetViewData();
}

// Runs on DataChanged. The ranking has a signal and a refresh of its own, so new questions or
// tasks do not rebuild it.
void UniversalCelebrationView::RefreshView() {
    RefreshQuestionTab();
    mAchievements->ShowTasks(mActivity->Tasks);
    ShowRedPoints();
}

void UniversalCelebrationView::OnTabChanged(int32_t index) {
    for (int32_t i = 0; i < std::ssize(mContents); ++i) mContents[i]->SetActive(i == index);
    ShowRedPoints();
    // The flag is set when the ranks arrive, not when they are asked for. After a failed request,
    // opening the tab again therefore asks once more.
    if (index == Ranks && !mHasRanks) mActivity->GetRankData();
}

// The tab he is looking at gets no red point. With a question open and Achievements selected,
// Questions is marked; once he goes there, the mark disappears. This is why OnTabChanged calls
// this method as well as RefreshView.
void UniversalCelebrationView::ShowRedPoints() {
    const int32_t tab = mTabs->SelectedIndex();
    mTabs->SetRedPoint(Questions, tab != Questions && mActivity->HasOpenQuestion());
    mTabs->SetRedPoint(Achievements, tab != Achievements && mActivity->CanReceive());
}

void UniversalCelebrationView::RefreshRankTab() {
    mHasRanks = true;
    // Created with the first ranks and used again for later ones, otherwise every RanksChanged
    // would lay another view over the last.
    if (!mRankView) mRankView = AddSubitemToNode<ActivityRankRewardAllianceView>(mContents[Ranks]);
    mRankView->ShowView(mActivity->AllianceRanks.SelfModel, mActivity->AllianceRanks.FinalRankRewards, "",
                        /*iconVisible=*/true, /*isShowDetailScore=*/true);
}

// ---- the question ----

void UniversalCelebrationView::RefreshQuestionTab() {
    if (mActivity->HasOpenQuestion())
        ShowQuestion();
    else
        ShowWaiting();
}

void UniversalCelebrationView::ShowWaiting() {
    mQuestionPart->SetActive(false);
    mWaitPart->SetActive(true);
    const UniversalCelebrationModel& model = mActivity->QuestionModel;
    // The state Max is taken as the end of the day's questions. The start time is then replaced by
    // 0, so that a time left in the model is not counted down to.
    const bool isDone = model.CurQuestionState() == EnumQuestionState::Max;
    const int64_t next = isDone ? 0 : model.AnswerStartTime;
    const bool hasNext =
        AskForNext(*mWaitTimeLeft, next, *mActivity, {mActivity, &ActivityUniversalCelebration::GetViewData});
    // A refresh can lead here while this clock still runs. Left alone, it would go on moving the
    // hidden bar.
    mAnswerTimeLeft->Stop();
    mNextTip->SetActive(hasNext);
    mWaitTimeLeft->SetActive(hasNext);
    // Two cases: while questions remain, 2 packets from 5 questions read "2/5"; when all is done,
    // one sentence takes their place and the total below is blanked.
    mPacketsToday->SetText(
        isDone
            // "You have won all of today's red packets. Each..."
            ? Lang::GetString("welfare_event_9")
            // "Red packets won today: {0}/{1}"
            : Lang::GetString("welfare_event_10", model.TodayGetRedPacketCount, model.TodayQuestionCount));
    // "Red packets won in all: {0}"
    mPacketsInAll->SetText(isDone ? "" : Lang::GetString("welfare_event_11", model.TotalGetRedPacketCount));
}

void UniversalCelebrationView::ShowQuestion() {
    constexpr float cardSide = 80;
    constexpr size_t maxCards = 3;
    mWaitPart->SetActive(false);
    mQuestionPart->SetActive(true);
    const UniversalCelebrationModel& model = mActivity->QuestionModel;
    mWaitTimeLeft->Stop();
    // "Question {0}: {1}"
    mQuestion->SetText(
        Lang::GetString("welfare_event_5", model.DisplayQuestionIdx, Lang::GetString(model.QuestionStr)));
    ShowItems<UniversalCelebrationAnswer>(mAnswers, model.Answers);
    mRewards->SetRewards(model.QuestionRwd, cardSide, maxCards);
    // AskForNext returns false if it has nothing to wait for. The countdown must run to this
    // question's end all the same, because the bar depends on its ticks.
    if (!AskForNext(*mAnswerTimeLeft, model.AnswerEndTime, *mActivity, {this, &UniversalCelebrationView::EndQuestion}))
        mAnswerTimeLeft->Until(model.AnswerEndTime);  // the event ends before the next question
}

// Its answers are gone at once, also if the server's reply with the next question's time comes late or not at all.
void UniversalCelebrationView::EndQuestion() {
    // Called directly and not through RefreshQuestionTab, so that the change does not depend on
    // what HasOpenQuestion says before the reply is there.
    ShowWaiting();
    mActivity->GetViewData();
}

// AnswerTime is in minutes, the tick in seconds. With AnswerTime 2 the whole is 120: 60 seconds
// left fill half the bar, and 39 left give 0.325, which is below a third and turns on the late
// fill.
void UniversalCelebrationView::ShowBarLeft(int32_t seconds) {
    constexpr double third = 0.333, secondsPerMinute = 60;
    const double share = BarFill::Share(seconds, mActivity->QuestionModel.AnswerTime * secondsPerMinute);
    mProgress->SetValue(static_cast<float>(share));
    mLateFill->SetActive(share < third);
}

}  // namespace UniversalCelebration
