/*
 * Plays short tween shows on a node. Play in the base class stops what runs, lets the subclass
 * build a tween in OnPlay and ties it to the target; when the tween ends, OnDone tidies up and
 * then OnComplete tells the listeners. Each OnPlay first puts the target back to its starting
 * look, which is why a show can be repeated after it was broken off in the middle.
 */
#include "ui/animations/UIAnimations.h"

#include <cmath>

#include "engine/ui/Image.h"
#include "scene/properties/looks/UIEffectProperty.h"
#include "ui/effects/ImageExtension.h"
#include "ui/style/StyledText.h"

namespace {

Ref<Tween> TweenShare(Ptr<Node> target, double seconds, Callback<float> show) {
    return Tween::Value<float>(target, 0, 1, seconds, std::move(show));
}

}  // namespace

void UIAnimation::Play() {
    Stop();
    if (!mTarget) return;
    mTween = OnPlay();
    const auto whenDone = [this] {
        // Cleared before the listeners run, so that a Play from one of them keeps its new tween.
        mTween = nullptr;
        OnDone();
        OnComplete.Invoke();
    };
    mTween->EndWith(mTarget)->OnComplete({this, whenDone});
}

void UIAnimation::Stop() {
    if (Ref<Tween> running = std::exchange(mTween, nullptr)) running->Kill();
}

Ref<Tween> FlyRewardItemAnimat::OnPlay() {
    mTarget->SetAnchoredPosition(mStart);
    mTarget->SetLocalScale({});
    Ref<TweenSequence> steps = Tween::Sequence();
    // With a duration of 1 and a stay of 0.5: pop until 0.5, wait until 1, flight until 1.5.
    steps->Append(Tween::Scale(mTarget, Vector3::One, mDuration / 2)->SetEase(Ease::OutBack));
    steps->AppendInterval(mStayDuration);
    const auto showShare = [this](float share) {
        mTarget->SetAnchoredPosition(mStart + (mEnd - mStart) * share);
        mTarget->SetLocalScale(Vector3::One * (1 - share));
    };
    steps->Append(TweenShare(mTarget, mDuration / 2, {this, showShare}));
    return steps;
}

Ref<Tween> FlyMoveToUiAnimation::OnPlay() {
    mTarget->SetPosition(mBegin);
    mTarget->SetLocalScale({});
    Ref<TweenSequence> steps = Tween::Sequence();
    steps->Append(Tween::Scale(mTarget, Vector3::One, mDuration / 2)->SetEase(Ease::OutBack));
    steps->AppendInterval(mStayDuration);
    const auto showShare = [this](float share) {
        // It flies a little beyond the end and comes back, and isn't seen there.
        mTarget->SetPosition(LerpUnclamped(mBegin, mEnd, share));
        // OutBack takes the share past 1; at 1.1 the scale would be -0.1 and turn the icon over,
        // so it is held at 0.
        mTarget->SetLocalScale(Vector3::One * std::max(1 - share, 0.0f));
    };
    steps->Append(TweenShare(mTarget, mDuration, {this, showShare})->SetEase(Ease::OutBack));
    return steps;
}

AllianceGiftExpAddAnimat::AllianceGiftExpAddAnimat(Ptr<StyledText> text, Vector2 start)
    : UIAnimation(text->GetNode()), mText(text), mStart(start) {}

Ref<Tween> AllianceGiftExpAddAnimat::OnPlay() {
    constexpr double riseSeconds = 2, fadeSeconds = 1;
    // 20 units in 2 seconds and 10 in 1 are the same speed, so the text rises evenly from one step
    // into the next.
    constexpr float heightBeforeFading = 20, heightWhileFading = 10;
    mTarget->SetAnchoredPosition(mStart);
    ImageExtension::SetAlpha(mText, 1);
    Ref<TweenSequence> steps = Tween::Sequence();
    const auto rise = [this](float share) {
        mTarget->SetAnchoredPosition(mStart + Vector2(0, heightBeforeFading * share));
    };
    const auto fade = [this](float share) {
        mTarget->SetAnchoredPosition(mStart + Vector2(0, heightBeforeFading + heightWhileFading * share));
        ImageExtension::SetAlpha(mText, 1 - share);
    };
    steps->Append(TweenShare(mTarget, riseSeconds, {this, rise}));
    steps->Append(TweenShare(mTarget, fadeSeconds, {this, fade}));
    return steps;
}

BagUseItemAnimation::BagUseItemAnimation(Ptr<Node> target, Ptr<Node> effectRoot, const Times& times)
    : UIAnimation(target), mEffectRoot(effectRoot), mTargetImage(target->Get<Image>()), mTimes(times) {}

BagUseItemAnimation::~BagUseItemAnimation() {
    // Has to happen here: the base destructor stops the tween too, but after the members that the
    // fade uses are gone. It also keeps the tween from writing over what Reset restores.
    Stop();
    if (mEffect) mEffect->DestroyTarget();
    Reset();
}

void BagUseItemAnimation::Reset() {
    if (mTarget) mTarget->SetLocalScale({mTimes.commonSize, mTimes.commonSize, 1});
    if (mTargetImage) ImageExtension::SetAlpha(mTargetImage, 1);
}

Ref<Tween> BagUseItemAnimation::OnPlay() {
    Reset();
    Ref<TweenSequence> steps = Tween::Sequence();
    steps->AppendCallback({this, &BagUseItemAnimation::StartEffect});
    steps->AppendInterval(mTimes.stayTime);
    steps->Append(Tween::Scale(mTarget, Vector3::One * mTimes.maxScale, mTimes.enlargeTime));
    steps->AppendInterval(mTimes.stayTime);
    const auto fade = [this](float share) { ImageExtension::SetAlpha(mTargetImage, 1 - share); };
    // Insert counts from the start of the sequence, not from the step before. By default the fade
    // runs from 0.17 to 0.25 and so ends together with the enlarging (0.05 + 0.2); the whole takes
    // 0.3 seconds.
    if (mTargetImage) steps->Insert(mTimes.startFadedTime, TweenShare(mTarget, mTimes.fadedTime, {this, fade}));
    return steps;
}

// The effect is made at the first play and kept for later ones, hence the Stop before Play, which
// lets it begin anew.
void BagUseItemAnimation::StartEffect() {
    if (!mEffect) {
        mEffect = Make<UIEffectProperty>();
        mEffect->Init(AssetBundleLocator::CreateWithFix("UIEffectTemp/Prefab/E_UI_UseProps"), "", mEffectRoot);
    }
    mEffect->Stop();
    mEffect->Play();
}

Ref<Tween> CircleRotateAnimation::OnPlay() {
    mTarget->SetLocalRotation({});
    if (mDuration > 0) {
        const float turnsPerSecond = 360 / mSpeed;
        const float degrees = mDuration * turnsPerSecond * 360;
        Ref<Tween> turn = Tween::TurnLocal(mTarget, {0, 0, mClockwise ? degrees : -degrees}, mDuration);
        turn->SetEase(Ease::Linear);
        return turn;
    }
    // One turn takes 360 / mSpeed seconds, 4 at a speed of 90. The linear ease keeps the speed
    // even where one loop passes into the next.
    Ref<Tween> turn = Tween::TurnLocal(mTarget, {0, 0, 360}, 360 / mSpeed);
    turn->SetEase(Ease::Linear)->SetLoops(Tween::Endless);
    return turn;
}
