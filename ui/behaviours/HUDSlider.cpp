#include "ui/behaviours/HUDSlider.h"

#include <cmath>

#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/text/Text.h"

namespace {

constexpr float closeEnough = 0.05f;
constexpr int firstMaxScore = 10;

}  // namespace

// ---- a value and its trail ----

void HUDSlider::OnBind(Binder& node) { node("", m_Slider)("Fill Area/Progress", m_ProgressBar); }

void HUDSlider::OnDestroy() {
    KillProgressAnimation();
    UIItem::OnDestroy();
}

void HUDSlider::SetNumberType(bool wholeNumbers) { m_Slider->SetWhole(wholeNumbers); }
void HUDSlider::SetSliderRange(double min, double max) { m_Slider->SetRange(min, max); }
double HUDSlider::GetSliderValue() const { return m_Slider->Value(); }
void HUDSlider::SetSliderValue(double value) { m_Slider->SetValue(value); }

float HUDSlider::PercentOf(double value) const {
    return m_Slider->MaxValue() == 0 ? 0 : static_cast<float>(value / m_Slider->MaxValue());
}

void HUDSlider::SetSliderValueWithAnimation(double value, double wholeDuration) {
    if (value == GetSliderValue()) return;
    ProgressAnimationTo(CurrentSliderPercent(), PercentOf(value), wholeDuration);
    SetSliderValue(value);
}

// If the value changes during an animation, another one follows at its end.
void HUDSlider::ProgressAnimationTo(float from, float to, double wholeDuration) {
    if (m_ProgressTweener) return;
    SetProgress(from);
    m_ProgressTweener =
        Tween::Value<float>(this, from, to, std::abs(to - from) * wholeDuration, {this, &HUDSlider::SetProgress});
    m_ProgressTweener->OnComplete(Callback<>(this, [this, wholeDuration] {
        m_ProgressTweener = nullptr;
        const float target = CurrentSliderPercent(), shown = m_ProgressBar->FillAmount();
        if (std::abs(target - shown) > closeEnough)
            ProgressAnimationTo(shown, target, wholeDuration);
        else
            SetProgress(target);
    }));
}

void HUDSlider::KillProgressAnimation() {
    if (Ref<Tween> tween = std::exchange(m_ProgressTweener, nullptr)) tween->Kill();
}

void HUDSlider::SetProgress(float value) {
    if (m_ProgressBar->FillAmount() != value) m_ProgressBar->SetFillAmount(value);
}

void HUDSlider::SetSliderProgressColor(const Color& color) { m_ProgressBar->SetColor(color); }

Ptr<Image> HUDSlider::GetSliderFill() const {
    Ptr<Node> fill = m_Slider->Fill();
    return fill ? fill->Get<Image>() : nullptr;
}

void HUDSlider::SetSliderFillColor(const Color& color) {
    if (Ptr<Image> fill = GetSliderFill()) fill->SetColor(color);
}

// ---- a team's points ----

void TeamScoreSlider::OnBind(Binder& node) {
    node("", m_ScoreSlider)("FillArea/Full", m_ScoreFull)("gold/txt_goldcoin", txt_Score);
    mAnim = Root()->Get<Animator>();
}

void TeamScoreSlider::OnInitializeComponent() { InitSlider(firstMaxScore); }

void TeamScoreSlider::InitSlider(int maxScore) {
    m_ScoreSlider->SetRange(0, maxScore);
    m_ScoreSlider->SetWhole(true);
    SetScore(0);
}

void TeamScoreSlider::SetScore(int score) {
    const double old = m_ScoreSlider->Value();
    m_ScoreSlider->SetValue(score);
    txt_Score->SetText(std::to_string(score));
    const bool full = score >= m_ScoreSlider->MaxValue();
    m_ScoreFull->SetActive(full);
    if (old == m_ScoreSlider->Value() || !mAnim) return;
    mAnim->SetBool("FullCoin", full);
    if (!full) mAnim->SetTrigger("GetCoin");
}
