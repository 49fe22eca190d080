/*
 * Runs the balloon game on the page: the marker's sweep, the shots, the clock and the price of the
 * next game. A start is first accepted by the server; OnStarted then begins rounds, each of which
 * ends with a shot, until the clock calls StopGame and the answer to the score leads to OnOver.
 * Two flags carry the state: mIsPlaying holds from the start until OnOver, and mIsReported from
 * the moment the score is sent. Between the two the game takes no more shots, but a new one can't
 * begin yet.
 */
#include "activities/games/shootballon/ActivityShootBallonGamePanel.h"

#include "activities/common/AskForNext.h"
#include "activities/common/PlayShot.h"
#include "activities/framework/ActivitySystem.h"
#include "activities/framework/views/FragmentActivityViewBase.h"
#include "activities/games/shootballon/ActivityShootBallon.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/anim/Tween.h"
#include "engine/core/Random.h"
#include "engine/time/Timer.h"
#include "player/models/PlayerModel.h"
#include "ui/ViewParts.h"
#include "ui/alerts/GoldCheck.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/items/ItemCards.h"

namespace ShootBallon {

// A balloon with two pictures, whole and burst, of which one is shown. The panel reads IsAttacked
// to choose among those that are still whole.
class ActivityShootBallonGameCell : public UIItem {
public:
    bool IsAttacked() const { return mIsAttacked; }
    void SetAttacked(bool isAttacked) {
        constexpr float seconds = 0.5f;
        mIsAttacked = isAttacked;
        mWhole->SetActive(!isAttacked);
        mBurst->SetActive(isAttacked);
        // Only bursting has an effect; when the balloons are made whole again, they just change
        // their pictures.
        if (isAttacked)
            CreateStandaloneEffect(
                AssetBundleLocator::CreateWithFix("uieffects/prefab/e_activitydailyspecialcell_lizi.assetbundle"), "",
                Root(), seconds);
    }
    void RandomColor() {
        constexpr const char* colors[] = {"blue", "green", "pink", "red", "yellow"};
        // One draw serves both pictures, so the burst one matches the whole one. The upper end
        // isn't drawn itself: the index runs from 0 to 4.
        const std::string color = colors[Random::Range(0, static_cast<int32_t>(std::size(colors)))];
        mWhole->SetSprite(SpriteCollectionManager::GetSprite(Format("ballon_{0}_1", color)));
        mBurst->SetSprite(SpriteCollectionManager::GetSprite(Format("ballon_{0}_2", color)));
    }

private:
    void OnBind(Binder& node) override { node("mBallon1", mWhole)("mBallon2", mBurst); }
    void OnInitializeComponent() override { RandomColor(); }

    Ref<AdvancedImage> mWhole, mBurst;
    bool mIsAttacked = false;
};

namespace {

// The rewards of a grade.
class AcitivityShootBallonRwdCell : public UIItem {
public:
    void Binding(const Ref<ActivityShootBallonScoreModel>& grade) {
        constexpr float cardSide = 75;
        constexpr size_t maxCards = 4;
        mScore->SetText(ActivityShootBallon::GetScoreString(grade->Index));
        mScoreRange->SetText(grade->ScoreRange());
        mRewards->SetRewards(grade->RwdList, cardSide, maxCards);
    }

private:
    void OnBind(Binder& node) override { node("Left/mScore", mScore)("Left/mDesc", mScoreRange)("mRwdNode", mRewards); }

    Ref<StyledText> mScore, mScoreRange;
    Ref<RewardCardRow> mRewards;
};

class ActivityShootBallonRwdDisplayView : public UIAlertBody {
    void OnBind(Binder& node) override { node("mRwdList", mGrades); }
    void OnInitializeComponent() override {
        // A copy, because grades without rewards are taken out of it, and the activity's own list
        // must keep them.
        RefList<ActivityShootBallonScoreModel> grades = GetActivity<ActivityShootBallon>()->ScoreModels;
        std::erase_if(grades, [](const auto& grade) { return grade->RwdList.empty(); });
        ShowRows<AcitivityShootBallonRwdCell>(mGrades, grades);
    }

    Ref<TableView> mGrades;
};

constexpr double middleOfBar = 0.5;

}  // namespace

// The window lies around the middle of the bar, half of its share on either side: 0.3 reaches from
// 0.35 to 0.65. Shares outside 0 to 1 are cut, so the window never leaves the bar.
SightField::SightField(double range)
    : From(middleOfBar - std::clamp(range, 0.0, 1.0) / 2), To(middleOfBar + std::clamp(range, 0.0, 1.0) / 2) {}

ActivityShootBallonGamePanel::ActivityShootBallonGamePanel() : mActivity(GetActivity<ActivityShootBallon>()) {}

void ActivityShootBallonGamePanel::OnBind(Binder& node) {
    node("mTopNode/mLeaveTime", mTimeLeft)("mTopNode/mHitCount", mHitCount);
    node("mTopNode/mRewardListBtn", [] { OpenAlert<ActivityShootBallonRwdDisplayView>(); });
    node("Field/m_nodeSoldier", mSoldier)("Field/m_nodeSoldier/m_sprFire", mFire);
    node("Field/mBallonGroundNode{0}", mBalloonRows, 2)("Field/mMissed", mMissed);
    node("mSliderNode/mSightField", mSightField)("mSliderNode/mSightBeat", mSightMark);
    node("mSliderNode/mSightBeat/mBeat1", mMarkInside)("mSliderNode/mSightBeat/mBeat2", mMarkOutside);
    node("Buttons/mStartBtn", mStartButton, &ActivityShootBallonGamePanel::OnClickStart);
    node("Buttons/mAttackBtn", mAttackButton, &ActivityShootBallonGamePanel::OnClickAttack);
    node("Price/mFreeToast", mFreeGamesLeft)("Price/mPayNode", mPricePart)("Price/mPayNode/m_lblCost", mCost);
    node("Price/mPayNode/mFreeTimeNode", mFreeGamePart)("Price/mPayNode/mFreeTimeNode/m_lblTime", mTimeToFreeGame);
}

void ActivityShootBallonGamePanel::OnInitializeComponent() {
    constexpr int32_t balloonsInRow = 5;
    // Noted before any shot, as PlayShot is given this place each time.
    mSoldierPlace = mSoldier->AnchoredPosition();
    for (const Ref<Node>& row : mBalloonRows)
        for (int32_t i = 0; i < balloonsInRow; ++i)
            mBalloons.push_back(AddSubitemToNode<ActivityShootBallonGameCell>(row));
    mFire->SetActive(false);
    mTimeLeft->For(0);
    ShowHits(0);
    mTimeToFreeGame->Pattern = Lang::GetString("shootballon_free_in");
    // Gold is watched as well as the panel, because the price line shows what he owns and warns
    // when that is too little.
    const Callback<> refresh(this, &ActivityShootBallonGamePanel::ShowPrice);
    mActivity->PanelChanged.Subscribe(refresh).AddTo(Disposables());
    Me().Gold.ObserveChange().Subscribe([refresh] { refresh(); }).AddTo(Disposables());
}

// If he leaves in the middle of a game, its score is sent, and he sees the result the next time.
void ActivityShootBallonGamePanel::OnDestroy() {
    // mIsPlaying alone isn't enough: it is still set while StopGame's request is under way, and
    // the score would be sent a second time.
    if (mIsPlaying && !mIsReported) mActivity->CmdGameOver(mHits, /*handleRwd=*/false);
    UIItem::OnDestroy();
}

// Between games either the price or the number of free games is shown; during a game neither is.
// OnStarted and OnOver therefore call this after they have changed mIsPlaying.
void ActivityShootBallonGamePanel::ShowPrice() {
    const int32_t free = mActivity->HasFreeCount();
    const int64_t gold = Me().Gold.Value();
    mPricePart->SetActive(free < 1 && !mIsPlaying);
    mFreeGamesLeft->SetActive(free > 0 && !mIsPlaying);
    mFreeGamesLeft->SetText(Lang::GetString("ertongjie04", free));  // "Free games left: {0}"
    mCost->SetText(Format("{0} / {1}", mActivity->Price, gold));
    mCost->SetColorOverride(WarnIf(gold < mActivity->Price));
    const auto ask = [this] {
        // During a game the panel isn't requested. OnOver calls ShowPrice afterwards, which sets
        // up the countdown again.
        if (!mIsPlaying) mActivity->CmdGetPanel();
    };
    mFreeGamePart->SetActive(AskForNextMs(*mTimeToFreeGame, mActivity->NextFreeRefreshTime, *mActivity, {this, ask}));
}

void ActivityShootBallonGamePanel::ShowHits(int32_t hits) {
    mHits = hits;
    mHitCount->SetText(Lang::GetString("ertongjie09", hits));  // "Balloons: {0}"
}

// ---- a game ----

void ActivityShootBallonGamePanel::OnClickStart() {
    // This game was accepted by the server while the panel was out of sight, so it starts without
    // another request or payment.
    if (mHasBegunUnseen) return OnStarted();
    if (mActivity->HasFreeCount() > 0) return StartGame();
    if (!HasGoldOrOffersShop(mActivity->Price)) return;
    // "Play once more for {0:N0} gold?"
    UIManager::CreateConfirmAlertWithCheckBoxDaily("ActivityShootBallon_Price",
                                                   Lang::GetString("ertongjie03", mActivity->Price),
                                                   {this, &ActivityShootBallonGamePanel::StartGame});
}

void ActivityShootBallonGamePanel::StartGame() {
    if (mIsPlaying) return;  // an earlier start was answered late, while he read the question
    // Without stages there would be no speed or window to play with, so no game is requested, and
    // none is paid for.
    if (!mActivity->DifficultyModels.empty()) mActivity->CmdAttack({this, &ActivityShootBallonGamePanel::OnStarted});
}

// Reached from the server's answer, or from the start button for a game that has been waiting.
// Only here does a game begin on the screen, so the clock never runs before the server has agreed.
void ActivityShootBallonGamePanel::OnStarted() {
    if (mIsPlaying) return;  // the answer is late, and he has begun another game
    // Set if the answer finds the panel hidden, and cleared by the same line once the waiting game
    // is started in view.
    mHasBegunUnseen = !IsVisible();
    if (mHasBegunUnseen) return;  // he plays it when he is back
    mIsPlaying = true;
    mIsReported = false;
    GuardRunningGame(*mActivity, /*isRunning=*/true);
    // The game keeps its own list. A panel reply may replace the activity's list in the middle of
    // a game, and mStageIndex must go on fitting the one in use.
    mStages = mActivity->DifficultyModels;
    mStageIndex = 0;
    ShowHits(0);
    mStartButton->SetActive(false);
    mAttackButton->SetActive(true);
    ShowPrice();
    StartOneRound();
    // For a game of 30 seconds the clock is set to 29. With 1 or less nothing is left to play, and
    // the game is settled at once with no hits.
    const int32_t seconds = mActivity->TimeOnceRound - 1;  // the first one counts as played
    if (seconds < 1) return StopGame();
    mTimeLeft->For(seconds, {this, &ActivityShootBallonGamePanel::StopGame});
}

// Ends the shooting and sends the score. mIsPlaying stays set until OnOver, so no other game can
// begin while the score is on its way.
void ActivityShootBallonGamePanel::StopGame() {
    if (mSweep) mSweep->Kill();
    mAttackButton->SetActive(false);
    mIsReported = true;
    GuardRunningGame(*mActivity, /*isRunning=*/false);
    // OnOver is called however the request ends, so a failed one doesn't leave the panel stuck in
    // a finished game.
    mActivity->CmdGameOver(mHits, /*handleRwd=*/true, {this, &ActivityShootBallonGamePanel::OnOver});
}

// He may still be shooting when the game ends, and the start button has the same place: it returns after the result.
void ActivityShootBallonGamePanel::OnOver() {
    constexpr double secondsUntilNextGame = 3;
    // Must come before ShowPrice, which shows nothing while a game is on.
    mIsPlaying = false;
    Timer::After(secondsUntilNextGame, {this, [this] { mStartButton->SetActive(true); }}).AddTo(Disposables());
    ResetBalloons();
    SetCurPoint(middleOfBar);
    ShowHits(0);
    ShowPrice();
}

// ---- a shot ----

const ActivityShootBallonDifficultyModel& ActivityShootBallonGamePanel::Stage() const { return *mStages[mStageIndex]; }

// The marker begins outside the field, and moves away from it at first.
void ActivityShootBallonGamePanel::StartOneRound() {
    const double range = Stage().Range;
    const SightField field(range);
    const double width = field.To - field.From;
    // Drawn on a bar shortened by the field, then moved past it if needed. With a range of 0.2 the
    // field is 0.4 to 0.6 and the draw 0 to 0.8: 0.3 stays and runs to 0, while 0.5 becomes 0.7
    // and runs to 1. Both sides are equally likely.
    const double start = Random::Range(0.0f, static_cast<float>(1 - width));  // as if the field weren't there
    const bool isLeft = start < field.From;
    const Vector2 bar = mSightField->Parent()->Size();
    mSightField->SetSize({bar.x * static_cast<float>(range), mSightField->Size().y});
    Sweep(isLeft ? start : start + width, isLeft ? 0 : 1);
}

// Keeps the speed the same over any distance: at 2 seconds for the whole bar, the way from 0.3 to
// 0 takes 0.6 seconds. The sweeps that follow go from end to end and take the full 2.
void ActivityShootBallonGamePanel::Sweep(double from, double to) {
    const double acrossTheBar = Stage().Time;
    SetCurPoint(from);
    // Without a time the marker stays where it is; sweeps that take no time would follow each
    // other without end.
    if (acrossTheBar <= 0) return;
    mSweep = Tween::Value<double>(this, from, to, std::abs(to - from) * acrossTheBar,
                                  {this, &ActivityShootBallonGamePanel::SetCurPoint});
    // Here `to` is 0 or 1, so 1 - to is the opposite end, and the marker swings back and forth
    // until a shot or the end of the game kills the sweep.
    mSweep->SetEase(Ease::Linear)->OnComplete({this, [this, to] { Sweep(to, 1 - to); }});
}

// Keeps the point by which a shot is judged and draws the marker there, so what he sees and what
// counts agree.
void ActivityShootBallonGamePanel::SetCurPoint(double point) {
    mPoint = point;
    // Before the first game there are no stages, and Stage() would reach into an empty list.
    const bool isInside = !mStages.empty() && SightField(Stage().Range).Has(point);
    const float width = mSightField->Parent()->Size().x;
    // The marker's place is measured from the middle of the bar: on one 400 wide, point 0.75 lies
    // 100 to the right.
    const auto x = static_cast<float>(point - middleOfBar) * width;
    mSightMark->SetAnchoredPosition({x, mSightMark->AnchoredPosition().y});
    mMarkInside->SetActive(isInside);
    mMarkOutside->SetActive(!isInside);
}

void ActivityShootBallonGamePanel::OnClickAttack() {
    if (!mIsPlaying || mIsReported) return;
    // Stops the marker before the shot is judged. The old sweep would otherwise also go on moving
    // it against the one that StartOneRound begins.
    if (mSweep) mSweep->Kill();
    if (SightField(Stage().Range).Has(mPoint)) {
        ShowHits(mHits + 1);
        // Each hit leads to the next stage and the last one repeats: with three stages the index
        // goes 0, 1, 2, 2.
        mStageIndex = std::min(mStageIndex + 1, mStages.size() - 1);
        BurstRandomBalloon();
    } else {
        // A miss costs only the progress through the stages; the hits so far stay.
        mStageIndex = 0;
        ShowMiss();
    }
    // Comes after the change of stage, since the new round takes its window and speed from
    // Stage().
    StartOneRound();
    PlayShot(mSoldier, mSoldierPlace, mFire);
}

void ActivityShootBallonGamePanel::ShowMiss() {
    constexpr double secondsToSee = 0.6;
    mMissed->SetActive(true);
    mMissTimer = Timer::After(secondsToSee, {this, [this] { mMissed->SetActive(false); }});
}

void ActivityShootBallonGamePanel::BurstRandomBalloon() {
    constexpr double secondsUntilNewOnes = 0.5;
    // A copy that is cut down to the whole balloons, so the draw can't fall on one that has burst
    // already.
    RefList<ActivityShootBallonGameCell> unhitBalloons = mBalloons;
    std::erase_if(unhitBalloons, [](const auto& balloon) { return balloon->IsAttacked(); });
    if (!unhitBalloons.empty())
        unhitBalloons[Random::Range(0, static_cast<int32_t>(unhitBalloons.size()))]->SetAttacked(true);
    // The list was made before this shot, so one entry means that the last whole balloon has just
    // burst. Until the new ones appear it is empty: a hit still counts then, but bursts nothing.
    if (unhitBalloons.size() <= 1)
        Timer::After(secondsUntilNewOnes, {this, &ActivityShootBallonGamePanel::ResetBalloons}).AddTo(Disposables());
}

// Gives all balloons a new colour, including those that were still whole when OnOver calls this at
// the end of a game.
void ActivityShootBallonGamePanel::ResetBalloons() {
    for (const auto& balloon : mBalloons) {
        balloon->SetAttacked(false);
        balloon->RandomColor();
    }
}

}  // namespace ShootBallon
