#pragma once
// Bars over an engine slider. No present view uses them.

#include "ui/core/UIObject.h"

class Animator;
class Image;
class Slider;
class Text;
class Tween;

// A value, and a second fill that follows it gliding.
class HUDSlider : public UIItem {
public:
    void SetNumberType(bool wholeNumbers);
    void SetSliderRange(double min, double max);
    double GetSliderValue() const;
    void SetSliderValue(double value);
    void SetSliderValueWithAnimation(double value, double wholeDuration);  // seconds from empty to full
    void SetSliderFillColor(const Color& color);
    Ptr<Image> GetSliderFill() const;
    void SetSliderProgressColor(const Color& color);
    void SetProgress(float value);
    void SyncProgressValue() { SetProgress(CurrentSliderPercent()); }
    float CurrentSliderPercent() const { return PercentOf(GetSliderValue()); }
    void KillProgressAnimation();

protected:
    void OnBind(Binder& node) override;

private:
    float PercentOf(double value) const;
    void ProgressAnimationTo(float from, float to, double wholeDuration);

    Ref<Slider> mSlider;
    Ref<Image> mProgressBar;
    Ref<Tween> mProgressTweener;
};

// The points of a team; full at its last one.
class TeamScoreSlider : public UIItem {
public:
    void InitSlider(int maxScore);
    void SetScore(int score);

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    Ref<Slider> mScoreSlider;
    Ref<Node> mScoreFull;
    Ref<Text> mScore;
    Ref<Animator> mAnimator;
};
