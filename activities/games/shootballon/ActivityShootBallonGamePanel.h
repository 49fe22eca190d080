#pragma once
// The game. The marker starts outside the window, runs to the end of the bar and goes to and fro until he shoots. A hit
// makes the next shot harder, a miss begins with the first stage again.

#include "ui/core/UIObject.h"

class Tween;

namespace ShootBallon {

class ActivityShootBallon;
class ActivityShootBallonGameCell;
struct ActivityShootBallonDifficultyModel;

// The window in the middle of the bar, which runs from 0 to 1. Both ends belong to it.
struct SightField {
    explicit SightField(double range);
    bool Has(double point) const { return From <= point && point <= To; }
    double From, To;
};

class ActivityShootBallonGamePanel : public UIItem {
public:
    ActivityShootBallonGamePanel();

    bool IsPlaying() const { return mIsPlaying; }  // until the server has answered the score

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;
    void ShowPrice();
    void ShowHits(int32_t hits);

    // ---- a game ----
    void OnClickStart();
    void StartGame();
    void OnStarted();
    void StopGame();
    void OnOver();

    // ---- a shot ----
    const ActivityShootBallonDifficultyModel& Stage() const;
    void StartOneRound();
    void Sweep(double from, double to);
    void SetCurPoint(double point);
    void OnClickAttack();
    void ShowMiss();
    void BurstRandomBalloon();
    void ResetBalloons();

    const Ref<ActivityShootBallon> mActivity;
    Ref<CountdownLabel> mTimeLeft, mTimeToFreeGame;
    Ref<StyledText> mHitCount, mFreeGamesLeft, mCost;
    Ref<Node> mSoldier, mFire, mStartButton, mAttackButton, mSightField, mSightMark, mMarkInside, mMarkOutside,
        mPricePart, mFreeGamePart, mMissed;
    std::vector<Ref<Node>> mBalloonRows;
    RefList<ActivityShootBallonGameCell> mBalloons;
    Ref<Tween> mSweep;
    SerialDisposable mMissTimer;
    Vector2 mSoldierPlace;
    bool mHasBegunUnseen = false;  // the answer came while he looked at the ranking
    bool mIsPlaying = false;
    bool mIsReported = false;  // the game's score was sent
    int32_t mHits = 0;
    RefList<ActivityShootBallonDifficultyModel> mStages;  // of this game
    size_t mStageIndex = 0;
    double mPoint = 0;  // where the marker is, from 0 to 1
};

}  // namespace ShootBallon
