/*
 * Runs the quiz page on the client. The page asks the activity to start a game and, once that
 * calls back, swaps the poster for the game view, which walks through the activity's Questions by
 * index. Each tap is judged here, against the answer that came with the question, and also sent on
 * through the activity. The last answer carries the time, and the callback of its request brings
 * the poster back through OnOver. Begin has to run before any tap counts.
 */
#include "activities/games/heroguess/ActivityMidAutumnGuessView.h"

#include "activities/common/ActivityCommonTimeNode.h"
#include "activities/common/ranks/ActivityRankRewardPlayerView.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/views/FragmentActivityViewBase.h"
#include "activities/games/heroguess/ActivityMidAutumnGuess.h"
#include "engine/anim/Tween.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/views/Hero3DView.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"

namespace HeroGuess {

namespace {

// The length of this list also sets how many answer buttons are bound.
constexpr const char* answerLetters[] = {"A", "B", "C", "D"};

// 2 gives "C"; an index outside the list, such as -1 or 4, falls back to "A", so the array is not
// read beyond its ends.
std::string LetterOf(int32_t answer) {
    return answerLetters[answer >= 0 && answer < std::ssize(answerLetters) ? answer : 0];
}

}  // namespace

// ---- a question ----

ActivityMidAutumnGuessGameView::ActivityMidAutumnGuessGameView() : mActivity(GetActivity<ActivityMidAutumnGuess>()) {}

void ActivityMidAutumnGuessGameView::OnBind(Binder& node) {
    node("Stage/HeroBox/m_layerHero3D", mHeroStage)("Stage/HeroBox/m_nodeHero/m_sprHero", mHeroPicture);
    node("Stage/mLianzi", mCurtain)("Head/mTime", mTime)("Head/mCount", mCount);
    // The handler gets the index of the button, from 0, which is compared with CorrectAnswer and
    // used as an index into mAnswers.
    node("mAnswer/mBtn{0}", mAnswers, std::size(answerLetters), &ActivityMidAutumnGuessGameView::OnClickAnswer);
}

void ActivityMidAutumnGuessGameView::OnInitializeComponent() { mHero = Make<Hero3DView>(mHeroStage, mHeroPicture); }

void ActivityMidAutumnGuessGameView::OnDestroy() {
    // The hero view is made in OnInitializeComponent, so it is still null if the item goes before
    // that.
    if (mHero) mHero->Destroy();
    UIItem::OnDestroy();
}

// Drops a question still pending from an earlier game, which would otherwise restart the curtain
// in the middle of this one. The start time must be set before ShowTime, which shows the
// difference to it.
void ActivityMidAutumnGuessGameView::Begin() {
    mNextQuestion.Dispose();
    mQuestionIndex = 0;
    mStartTime = TimeHelper::GetWorldTimestampInMilliSec();
    mClock = Timer::EveryFrame({this, &ActivityMidAutumnGuessGameView::ShowTime});
    ShowTime();
    ShowQuestion();
}

// Ends the game on this side only: no answer is sent and OnOver isn't called. It may be called
// when no game runs, as each change of tabs does.
void ActivityMidAutumnGuessGameView::BreakOff() {
    mClock.Dispose();
    mNextQuestion.Dispose();
    Hide();
}

void ActivityMidAutumnGuessGameView::ShowTime() {
    // The shown time is kept, because the last answer sends this value and not a fresh reading. A
    // start at 1000 and a last frame at 23500 make 22500 milliseconds, just what he saw.
    mShownTime = TimeHelper::GetWorldTimestampInMilliSec();
    mTime->SetText(TimeHelper::GetTimeStringByMilliSeconds(mShownTime - mStartTime));
}

void ActivityMidAutumnGuessGameView::ShowQuestion() {
    const ActivityMidAutumnGuessSingleGameModel& question = *mActivity->Questions[mQuestionIndex];
    // Opens the question for one tap; OnClickAnswer closes it again.
    mCanAnswer = true;
    mCount->SetText(Format("{0}/{1}", mQuestionIndex + 1, mActivity->Questions.size()));
    mHero->Show(*question.Hero, EnumHeroLargeCardLayout::CustomizeBG, "0black", /*isShowHeroEffect=*/false);
    // Buttons beyond the answers are hidden: with three answers, D is gone. The style is set each
    // time, since the last question left its buttons green or red.
    for (size_t i = 0; i < mAnswers.size(); ++i) {
        const bool isOffered = i < question.AnswerList.size();
        mAnswers[i]->SetActive(isOffered);
        mAnswers[i]->SetStyle(ButtonStyleEnum::LargeButtonNormalBlue);
        if (isOffered)
            mAnswers[i]->SetButtonText(LetterOf(static_cast<int32_t>(i)) + " . " +
                                       Lang::GetString(question.AnswerList[i]));
    }
    RaiseCurtain();
}

void ActivityMidAutumnGuessGameView::RaiseCurtain() {
    // Without this, an unfinished rise would go on moving the curtain that is just being lowered
    // again.
    if (mCurtainRise) mCurtainRise->Kill();
    const float height = mCurtain->Size().y;
    mCurtain->SetAnchoredPosition({0, 0});
    // Moves the curtain up by its own height, so a smaller Speed uncovers the hero sooner.
    mCurtainRise = Tween::MoveAnchored(mCurtain, {0, height}, mActivity->Speed);
}

void ActivityMidAutumnGuessGameView::OnClickAnswer(int answer) {
    constexpr double secondsUntilNext = 0.5;
    // Only the first tap on a question counts. Further ones are dropped until ShowQuestion runs
    // again, and after the last question until a new game begins.
    if (!std::exchange(mCanAnswer, false)) return;
    // Taken before the index moves on, as it then points to the next question or past the end.
    const Ref<ActivityMidAutumnGuessSingleGameModel> question = mActivity->Questions[mQuestionIndex];
    ++mQuestionIndex;
    if (mQuestionIndex == mActivity->Questions.size()) {
        // Stopped before sending, so that the time on the screen stays the one that is sent.
        mClock.Dispose();
        mActivity->CmdLastAnswer(question->QuestionId, answer, static_cast<int32_t>(mShownTime - mStartTime),
                                 {this, [this] { OnOver(); }});
    } else {
        mActivity->CmdAnswer(question->QuestionId, answer);
        // The pause leaves the colours on the buttons for half a second, before ShowQuestion
        // resets them.
        mNextQuestion = Timer::After(secondsUntilNext, {this, &ActivityMidAutumnGuessGameView::ShowQuestion});
    }
    TellWhetherRight(answer, *question);
}

// The right answer turns green, a wrong one red. The toast is read over the next question, where the letters mean other
// heroes: so it has the name, too.
void ActivityMidAutumnGuessGameView::TellWhetherRight(int answer,
                                                      const ActivityMidAutumnGuessSingleGameModel& question) {
    const int32_t correct = question.CorrectAnswer;
    // If the index lies outside the answers, no button turns green and the name stays empty. With
    // answer 0 and correct 2, button A turns red, C turns green, and the toast gets "C" and the
    // third name.
    const bool isNamed = correct >= 0 && correct < std::ssize(question.AnswerList);
    if (answer != correct) mAnswers[answer]->SetStyle(ButtonStyleEnum::LargeButtonNormalRed);
    if (isNamed && correct < std::ssize(mAnswers)) mAnswers[correct]->SetStyle(ButtonStyleEnum::LargeButtonNormalGreen);
    if (answer == correct) return ToastOf(165783);  // "Right!"
    const std::string name = isNamed ? Lang::GetString(question.AnswerList[correct]) : "";
    ToastOf(165782, LetterOf(correct), name);  // "No, it was {1}."
}

// ---- the page ----

ActivityMidAutumnGuessView::ActivityMidAutumnGuessView() : mActivity(GetActivity<ActivityMidAutumnGuess>()) {}

void ActivityMidAutumnGuessView::OnBind(Binder& node) {
    // The game appears in the callback of the start, not at the tap, because Begin reads Questions
    // at once.
    const auto start = [this] { mActivity->CmdStartGame({this, [this] { ShowGame(true); }}); };
    node("mTimeNode", mTimeLeft)("mTabNode", mTabs)("mPostView", mPosterPage)("mGameView", mGameView);
    node("mTaskView", mTasks)("mRankNode", mRankPage)("mPostView/mBtnChallenge", start);
}

void ActivityMidAutumnGuessView::OnInitializeComponent() {
    mTimeLeft->SetGameActivity(mActivity);
    // The titles stand in the order of the enum Tab, whose values are compared with the index of
    // the tab.
    mTabs->InitTabs(
        {Lang::GetString(165818), Lang::GetString("task_entrance_achievement"), Lang::GetString(Lang::Ranking)});
    mTabs->onTabChanged.AddListener({this, &ActivityMidAutumnGuessView::OnTabChanged});
    mGameView->OnOver = {this, [this] { ShowGame(false); }};
    mTasks->SetUp(*mActivity,
                  ClaimOrGo<ActivityMidAutumnGuessSingleTaskModel>({mActivity, &ActivityMidAutumnGuess::CmdGetReward}));
    // Subscribed before the missions are requested below, so that the reply finds its listener.
    mActivity->TasksChanged.Subscribe({this, &ActivityMidAutumnGuessView::ShowTasks}).AddTo(Disposables());
    mActivity->GameAsked.Subscribe({this, [this] { mTabs->Select(GameTab); }}).AddTo(Disposables());
    mActivity->CmdGetTask();
}

// A change of tabs ends the game.
void ActivityMidAutumnGuessView::OnTabChanged(int32_t index) {
    mPosterPage->SetActive(index == GameTab);
    // This also hides the game view when he comes back to the game tab, so he finds the poster
    // there and not a stopped game.
    mGameView->BreakOff();
    GuardRunningGame(*mActivity, /*isRunning=*/false);
    mTasks->SetActive(index == MissionsTab);
    mRankPage->SetActive(index == RankingTab);
    if (index == MissionsTab) mActivity->CmdGetTask();
    if (index == RankingTab) AskRanks();
}

void ActivityMidAutumnGuessView::AskRanks() {
    // Made at the first visit to the ranking and used again after that. Its look is set before the
    // ranks are requested.
    if (!mRankView) mRankView = AddSubitemToNode<ActivityRankRewardPlayerView>(mRankPage);
    mRankView->Look.CellScoreTitle = Lang::GetString("7x_15");  // "Time"
    mRankView->Look.CellScoreDesc = "{0}";
    mRankView->Look.CellScoreDesc_zero = Lang::GetString(165785);  // "No perfect game yet"
    mRankView->Look.ScoreHandle = &TimeHelper::GetTimeStringByMilliSeconds;
    mRankView->Look.IsShowScoreIcon = false;
    mRankView->AskRanks(mActivity->Request("hero.guess.rank").Loading());
}

void ActivityMidAutumnGuessView::ShowGame(bool isPlaying) {
    // The start may be answered after he has turned to another tab. Showing the game then would
    // put it over that tab's page and guard a game that he can't see.
    if (mTabs->SelectedIndex() != GameTab) return;
    mPosterPage->SetActive(!isPlaying);
    mGameView->SetActive(isPlaying);
    GuardRunningGame(*mActivity, isPlaying);
    // Begin comes last, so that his time doesn't run before the view is active.
    if (isPlaying) mGameView->Begin();
}

void ActivityMidAutumnGuessView::ShowTasks() {
    mTabs->SetRedPoint(MissionsTab, mActivity->Info.Bulb.Value());
    mTasks->ShowTasks(ClaimableFirst(mActivity->Tasks, &ActivityMidAutumnGuessSingleTaskModel::Number));
}

}  // namespace HeroGuess
