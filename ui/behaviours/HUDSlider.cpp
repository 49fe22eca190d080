/*
 * Drives bars over an engine slider. In the first, the slider takes a new value at once while a
 * second fill glides there by a tween; mProgressTweener is set while one runs, and its end decides
 * whether another must follow. The second keeps a slider, a number, a full mark and an optional
 * animator in step with a score.
 */
#include "ui/behaviours/HUDSlider.h"

#include <cmath>

#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/text/Text.h"

namespace {

constexpr float closeEnough = 0.05f;
constexpr int initialMaxScore = 10;

}  // namespace

// ---- a value and its trail ----

void HUDSlider::OnBind(Binder& node) { node("", mSlider)("Fill Area/Progress", mProgressBar); }

void HUDSlider::SetNumberType(bool wholeNumbers) { mSlider->SetWhole(wholeNumbers); }
void HUDSlider::SetSliderRange(double min, double max) { mSlider->SetRange(min, max); }
double HUDSlider::GetSliderValue() const { return mSlider->Value(); }
void HUDSlider::SetSliderValue(double value) { mSlider->SetValue(value); }

// Of the maximum: the minimum isn't subtracted.
float HUDSlider::PercentOf(double value) const {
    // In a range from 50 to 100 a value of 75 gives 0.75, not 0.5. A maximum of 0 gives 0 instead
    // of a division by zero.
    return mSlider->MaxValue() == 0 ? 0 : static_cast<float>(value / mSlider->MaxValue());
}

void HUDSlider::SetSliderValueWithAnimation(double value, double wholeDuration) {
    if (value == GetSliderValue()) return;
    // Must come before SetSliderValue, as the start of the glide is read from the old value.
    ProgressAnimationTo(CurrentSliderPercent(), PercentOf(value), wholeDuration);
    SetSliderValue(value);
}

// If the value changes during an animation, another one follows at its end.
void HUDSlider::ProgressAnimationTo(float from, float to, double wholeDuration) {
    if (mProgressTweener) return;
    SetProgress(from);
    // The time grows with the distance: from 0.2 to 0.8 with a whole duration of 2 it takes 1.2
    // seconds.
    mProgressTweener =
        Tween::Value<float>(this, from, to, std::abs(to - from) * wholeDuration, {this, &HUDSlider::SetProgress});
    const auto onEnd = [this, wholeDuration] {
        // Cleared first, or the next ProgressAnimationTo would return at once.
        mProgressTweener = nullptr;
        const float target = CurrentSliderPercent(), shown = mProgressBar->FillAmount();
        if (std::abs(target - shown) > closeEnough)
            ProgressAnimationTo(shown, target, wholeDuration);
        else
            SetProgress(target);
    };
    mProgressTweener->OnComplete({this, onEnd});
}

void HUDSlider::KillProgressAnimation() {
    if (Ref<Tween> tween = std::exchange(mProgressTweener, nullptr)) tween->Kill();
}

void HUDSlider::SetProgress(float value) {
    if (mProgressBar->FillAmount() != value) mProgressBar->SetFillAmount(value);
}

void HUDSlider::SetSliderProgressColor(const Color& color) { mProgressBar->SetColor(color); }

Ptr<Image> HUDSlider::GetSliderFill() const {
    Ptr<Node> fill = mSlider->Fill();
    return fill ? fill->Get<Image>() : nullptr;
}

void HUDSlider::SetSliderFillColor(const Color& color) {
    if (Ptr<Image> fill = GetSliderFill()) fill->SetColor(color);
}

// ---- a team's points ----

void TeamScoreSlider::OnBind(Binder& node) {
    node("", mScoreSlider)("FillArea/Full", mScoreFull)("gold/txt_goldcoin", mScore);
    mAnimator = Root()->Get<Animator>();
}

void TeamScoreSlider::OnInitializeComponent() { InitSlider(initialMaxScore); }

void TeamScoreSlider::InitSlider(int maxScore) {
    // The range comes before the score, because SetScore compares with the slider's maximum to
    // tell whether it is full.
    mScoreSlider->SetRange(0, maxScore);
    mScoreSlider->SetWhole(true);
    SetScore(0);
}

void TeamScoreSlider::SetScore(int score) {
    const double old = mScoreSlider->Value();
    mScoreSlider->SetValue(score);
    mScore->SetText(std::to_string(score));
    const bool full = score >= mScoreSlider->MaxValue();
    mScoreFull->SetActive(full);
    // Compares what the slider held before and after, so a score that doesn't move it starts no
    // animation. The text and the full mark are up to date by then.
    if (old == mScoreSlider->Value() || !mAnimator) return;
    mAnimator->SetBool("FullCoin", full);
    if (!full) mAnimator->SetTrigger("GetCoin");
}
