/*
 * Splits the page into two views: the outer one owns the tabs, the start and the guard on a
 * running game, while the inner one plays a single game from Begin until OnOver or BreakOff. Both
 * work on the same activity, which holds the questions and missions.
 */
#pragma once
// The page of the quiz: the game, its missions and its ranking.

#include "ui/core/UIObject.h"

class ActivityCommonTimeNode;
class ActivityRankRewardPlayerView;
class ActivityTaskList;
class Hero3DView;
class Image;
class RawImage;
class Tween;

namespace HeroGuess {

class ActivityMidAutumnGuess;
struct ActivityMidAutumnGuessSingleGameModel;

// A question, and what he answers.
class ActivityMidAutumnGuessGameView : public UIItem {
public:
    ActivityMidAutumnGuessGameView();

    // Called when the request for the last answer has ended. The page sets it once, before any
    // game can start.
    Callback<> OnOver;
    void Begin();
    void BreakOff();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;
    void ShowQuestion();
    void RaiseCurtain();
    void ShowTime();
    void OnClickAnswer(int answer);
    void TellWhetherRight(int answer, const ActivityMidAutumnGuessSingleGameModel& question);

    const Ref<ActivityMidAutumnGuess> mActivity;
    Ref<StyledText> mTime, mCount;
    Ref<Node> mCurtain;
    Ref<RawImage> mHeroStage;
    Ref<Image> mHeroPicture;
    RefList<StyledButton> mAnswers;
    Ref<Hero3DView> mHero;
    Ref<Tween> mCurtainRise;
    SerialDisposable mClock, mNextQuestion;
    // Equals the number of questions after the last answer, so it is no valid index until Begin.
    size_t mQuestionIndex = 0;
    int64_t mStartTime = 0, mShownTime = 0;  // world milliseconds
    // True only between showing a question and the first tap on it.
    bool mCanAnswer = false;
};

class ActivityMidAutumnGuessView : public UIItem {
public:
    ActivityMidAutumnGuessView();

private:
    enum Tab { GameTab, MissionsTab, RankingTab };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTabChanged(int32_t index);
    void ShowGame(bool isPlaying);
    void ShowTasks();
    void AskRanks();

    const Ref<ActivityMidAutumnGuess> mActivity;
    Ref<ActivityCommonTimeNode> mTimeLeft;
    Ref<StyledTabView> mTabs;
    Ref<Node> mPosterPage;
    Ref<ActivityMidAutumnGuessGameView> mGameView;
    Ref<ActivityTaskList> mTasks;
    Ref<Node> mRankPage;
    // Null until the ranking tab is first opened.
    Ref<ActivityRankRewardPlayerView> mRankView;
};

}  // namespace HeroGuess
