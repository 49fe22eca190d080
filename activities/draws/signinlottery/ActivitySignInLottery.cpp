/*
 * Shows the wheel and makes a draw of a swipe. The disc follows the finger while MayDraw allows
 * it. On release the draw is sent, and the disc makes full turns, looking after each one whether
 * the activity has an answer. With a result it runs on to the prize, lets it shine and books it in
 * EndDraw; without one it goes to Rest. mIsSpinning locks the wheel from the release until Rest,
 * so each way out of a spin must end there.
 */
#include "activities/draws/signinlottery/ActivitySignInLottery.h"

#include "activities/common/AskForNext.h"
#include "activities/draws/signinlottery/ActivitySignInLotteryActivity.h"
#include "activities/framework/ActivitySystem.h"
#include "app/platform/PlatformHelper.h"
#include "app/specs/GameHelpSpec.h"
#include "engine/anim/Tween.h"
#include "engine/time/Timer.h"
#include "heroes/core/HeroCardInfo.h"
#include "heroes/views/HeroPhotoItem.h"
#include "ui/ViewParts.h"
#include "ui/controls/input/UIEventPointer.h"
#include "ui/items/ItemCards.h"

namespace SignInLottery {

namespace {

constexpr size_t places = 12;
// 30 degrees.
constexpr float fullTurn = 360, stepOfAPlace = fullTurn / places;
constexpr double secondsOfATurn = 0.37;
constexpr float scaleOnTablets = 0.8f;                       // as their screens are less high
constexpr const char* glowingQualities[] = {"S", "A", "B"};  // of heroes, each with a glow of its own

}  // namespace

ActivitySignInLottery::ActivitySignInLottery() : mActivity(GetActivity<ActivitySignInLotteryActivity>()) {}

// The places are numbered in the direction in which the wheel turns, their nodes in the opposite one.
void ActivitySignInLottery::OnBind(Binder& node) {
    constexpr size_t stars = 3;
    node("Top/Hero/HotBG", mBackground)("Top/Hero/m_sprHero", mHeroPicture);
    // The glows are in the order of glowingQualities, as ShowHero compares them by index.
    node("Top/Hero/mHeroParticle/guang{0}", mGlows, std::size(glowingQualities));
    node("Top/Stars/Place{0}/Star", mStars, stars)("Top/Stars/Place{0}/Star/Effect", mStarEffects, stars);
    node("Top/m_nodeUltra", mGreatPrizePart)("Top/m_nodeUltra/m_lblUltra", mGreatPrizeCount);
    node("Bottom/m_lblStart", mStartHint);
    node("Wheel/m_nodeRotateRoot", mDisc)("Wheel/m_nodeLight", mLight)("Wheel/mDrawn", mDrawn);
    node("Wheel/m_nodeLight/mShining", mShining);
    node("Wheel/m_nodeRotateRoot/m_nodeItem{0}/mStar", mPlaceStars, places);
    node("Wheel/m_nodeRotateRoot/m_nodeItem{0}/mCard", mPlaceCards, places);
    node("Wheel/eventCatcher", mEventCatcher);
    node("Bottom/mBtnHelp", [] { GameHelpSpec::ShowHelpTips(Lang::GetString(164772)); });  // "Swipe the wheel to..."
}

void ActivitySignInLottery::OnInitializeComponent() {
    if (PlatformHelper::IsTablet()) Root()->SetLocalScale({scaleOnTablets, scaleOnTablets, 1});
    const Ref<UGUIEventDrag> finger = UGUIEvents::GetDrag(mEventCatcher);
    finger->onDrag = {this, &ActivitySignInLottery::OnTouchMoved};
    finger->onEndDrag = {this, &ActivitySignInLottery::OnTouchEnded};
    mPhoto = Make<HeroPhotoItem>(mHeroPicture, /*isFull=*/false);
    mShining->SetActive(false);
    mDrawn->SetActive(false);
    ClearPlaces();
    for (const Ref<Node>& glow : mGlows) glow->SetActive(false);
    mShownStars = mActivity->StarNum;  // those he has had before aren't new
    ShowStars();
    mActivity->LotteryCount.Subscribe({this, [this](int32_t) { ShowDrawsLeft(); }}).AddTo(Disposables());
    // Subscribed before the request below, whose reply fills the wheel.
    mActivity->WheelChanged.Subscribe({this, &ActivitySignInLottery::RefreshView}).AddTo(Disposables());
    AskEachDay(*mActivity, {mActivity, &ActivitySignInLotteryActivity::SendGetDataCmd}).AddTo(Disposables());
    mActivity->SendGetDataCmd();
}

// A draw that the server has answered is booked all the same.
void ActivitySignInLottery::OnDestroy() {
    if (mPhoto) mPhoto->Dispose();
    // Does nothing if EndDraw has taken the result already. A reply that comes after the page has
    // closed is booked by OnDrawn itself.
    mActivity->DoLotteryResult();
    UIAlertBody::OnDestroy();
}

// ---- what it shows ----

void ActivitySignInLottery::RefreshView() {
    // Set before ShowStars, which then finds no new star: fresh data alone makes none shine.
    mShownStars = mActivity->StarNum;
    ShowRewards();
    ShowHero();
    ShowStars();
    ShowDrawsLeft();
}

void ActivitySignInLottery::ClearPlaces() {
    for (size_t i = 0; i < places; ++i) {
        mPlaceStars[i]->SetActive(false);
        mPlaceCards[i]->SetActive(false);
    }
}

void ActivitySignInLottery::ShowRewards() {
    constexpr float cardSide = 72;
    // The list may leave places out, and these must not keep what they showed before.
    ClearPlaces();
    for (const Ref<ActivitySignInLotteryModel>& slot : mActivity->RewardList) {
        // Other positions have no node.
        if (slot->Pos < 1 || slot->Pos > static_cast<int32_t>(places)) continue;
        // Position 1 gives 12 % 12 = node 0, position 2 gives node 11, and position 12 gives node
        // 1.
        const size_t node = (places + 1 - slot->Pos) % places;
        mPlaceStars[node]->SetActive(!slot->Info);
        mPlaceCards[node]->SetActive(bool(slot->Info));
        if (!slot->Info) continue;
        mPlaceCards[node]->SetContext(slot->Info, EnumPresenterStyle::NoBorderIconOnlyStyle);
        mPlaceCards[node]->SetContextScaleSize({cardSide, cardSide});
    }
}

void ActivitySignInLottery::ShowHero() {
    const Ref<HeroCardInfo> hero = mActivity->HeroInfo;
    // Without a hero the background is that of "C", and no glow is lit.
    const std::string quality = hero ? std::string(hero->Config.Q()) : "C";
    for (size_t i = 0; i < mGlows.size(); ++i) mGlows[i]->SetActive(quality == glowingQualities[i]);
    mBackground->SetHotImageId("SignInLotteryBG_" + quality);
    mHeroPicture->SetActive(bool(hero));
    if (hero) mPhoto->Load(hero->Icon(), /*isGray=*/false, hero->Name());
}

// A new star shines.
void ActivitySignInLottery::ShowStars() {
    const int32_t count = mActivity->StarNum;
    for (int32_t i = 0; i < std::ssize(mStars); ++i) {
        mStars[i]->SetActive(i < count);
        // Going from one star to two lights the effect of the second alone. Once the count is
        // stored below, the next call puts it out again.
        mStarEffects[i]->SetActive(i + 1 == count && count != mShownStars);
    }
    mShownStars = count;
    mGreatPrizePart->SetActive(mActivity->Ultra > 0);
    mGreatPrizeCount->SetText(std::to_string(mActivity->Ultra));
}

void ActivitySignInLottery::ShowDrawsLeft() {
    const int32_t count = mActivity->LotteryCount.Value();
    // "You have no draws left today. Come back tomorrow.", "Swipe the wheel"
    mStartHint->SetText(count < 1 ? Lang::GetString(164771)
                                  : Lang::GetString(164770) + "\n" + Lang::GetString(Lang::LeftOver, count));
    // The reply to the last draw can bring the count to 0 while the wheel still turns. mShining
    // lies inside mLight, so hiding the light then would hide the shining too.
    mLight->SetActive(mIsSpinning || count > 0);
}

// ---- a draw ----

// Not before the wheel is known: the server refuses a draw for another round.
bool ActivitySignInLottery::MayDraw() const {
    return !mIsSpinning && mActivity->LotteryCount.Value() >= 1 && mActivity->IsWheelKnown();
}

void ActivitySignInLottery::OnTouchMoved(PointerEvent* event) {
    // One unit of sideways movement is one degree.
    if (MayDraw()) SetAngle(mAngle + event->Movement.x);
}

void ActivitySignInLottery::OnTouchEnded(PointerEvent* event) {
    // A finger lifted at the x where it was pressed hasn't swiped, even if it moved up or down.
    if (!MayDraw() || event->Position.x == event->PressPosition.x) return;
    // Set before sending, so that a count that comes with the reply leaves the light on.
    mIsSpinning = true;
    mActivity->SendLotteryCmd();
    KeepTurning();
}

void ActivitySignInLottery::SetAngle(float angle) {
    // Keeps the sign: 400 becomes 40, and -370 becomes -10.
    mAngle = std::fmod(angle, fullTurn);
    mDisc->SetLocalRotation(Quaternion::Euler(0, 0, mAngle));
}

void ActivitySignInLottery::TurnTo(float angle, double seconds, Callback<> then) {
    const Callback<float> turn{this, &ActivitySignInLottery::SetAngle};
    // Linear, so that one turn runs into the next without slowing down.
    Tween::Value<float>(this, mAngle, angle, seconds, turn)->SetEase(Ease::Linear)->OnComplete(std::move(then));
}

void ActivitySignInLottery::KeepTurning() {
    const auto onTurned = [this] {
        // -360 looks the same as 0. The next turn and the way to the prize are both measured from
        // 0.
        SetAngle(0);
        FollowDraw();
    };
    // The first turn starts where the finger left the disc, so its way may be longer or shorter
    // than a full one.
    TurnTo(-fullTurn, secondsOfATurn, {this, onTurned});
}

// The wheel spins until the server answers. After a refusal or a lost connection it stops.
void ActivitySignInLottery::FollowDraw() {
    // Asked at the end of a turn, so even a quick answer gets at least one.
    if (mActivity->IsDrawing()) return KeepTurning();
    if (mActivity->HasResult())
        StopAtPrize();
    else
        Rest();
}

// Where it stops, the lights go round the wheel before the prize shines.
void ActivitySignInLottery::StopAtPrize() {
    constexpr double secondsOfShining = 3.9;
    // RewardId 4 lies 3 * 30 = 90 degrees on, which takes a quarter of 0.37 seconds, so the speed
    // stays the same. RewardId 1 needs no way at all. The clamp keeps the stop within one turn.
    const float way = stepOfAPlace * static_cast<float>(std::clamp(mActivity->RewardId, 1, int32_t{places}) - 1);
    const auto onStopped = [this] {
        mShining->SetActive(true);
        // The timer ends with the page. If he closes it now, OnDestroy books the result.
        Timer::After(secondsOfShining, {this, &ActivitySignInLottery::ShowPrize}).AddTo(Disposables());
    };
    TurnTo(-way, way / fullTurn * secondsOfATurn, {this, onStopped});
}

void ActivitySignInLottery::ShowPrize() {
    constexpr double secondsOfThePrize = 1.5;
    mShining->SetActive(false);
    mDrawn->SetActive(true);
    Timer::After(secondsOfThePrize, {this, &ActivitySignInLottery::EndDraw}).AddTo(Disposables());
}

void ActivitySignInLottery::EndDraw() {
    mActivity->DoLotteryResult();
    // The new count came with the reply, but is shown only now that the prize has been seen.
    ShowStars();
    Rest();
}

void ActivitySignInLottery::Rest() {
    // Cleared before ShowDrawsLeft, which would otherwise leave the light on with no draws left.
    mIsSpinning = false;
    mDrawn->SetActive(false);
    ShowDrawsLeft();
}

}  // namespace SignInLottery
