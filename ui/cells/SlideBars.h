#pragma once
// Choose a quantity: a slider between a minus and a plus, and a field to type the number into. One listener is told.

#include "ui/core/UIObject.h"

class InputField;
class Slider;

class SlideBar : public UIItem {
public:
    // It also hears what the code sets, except by SetSilently.
    void SetValueChangeListener(Callback<int32_t> callback) { mOnValueChanged = std::move(callback); }
    virtual void SetSliderRange(int32_t min, int32_t max) = 0;
    virtual void SetValue(int64_t value) = 0;
    void SetSilently(int32_t min, int32_t max, int64_t value);

protected:
    void BindParts(Binder& node, const std::string& inputField);
    void OnInitializeComponent() override;
    void OnDestroy() override;

    virtual int32_t ShownValue() const = 0;
    virtual void OnSlide(double position) = 0;
    virtual void OnStep(int32_t direction) = 0;
    virtual void OnTyped(int64_t number) = 0;
    void ShowNumber(int32_t value);
    void Tell(int32_t value);  // shows it, too

    Ref<Slider> mSlider;
    Ref<InputField> mInput;
    Ref<UIButton> mMinus, mPlus;
    bool mInteractable = true;  // else the buttons and a typed number change nothing

private:
    void OnMinus() { OnStep(-1); }
    void OnPlus() { OnStep(1); }
    void OnEndEdit(const std::string& text);

    Callback<int32_t> mOnValueChanged;
};

// Keeps the number itself: the slider only shows it as a position from 0 to 1.
class SlideBarWithButton : public SlideBar {
public:
    void SetSliderRange(int32_t min, int32_t max) override;  // the value stays until it is set
    int32_t Value() const { return mValue; }
    void SetValue(int64_t value) override;
    std::string Text() const;
    void SetText(const std::string& text);
    void SetSliderInteractable(bool enabled);  // with the buttons; a number can still be typed

protected:
    void OnBind(Binder& node) override { BindParts(node, "InputField"); }
    void OnInitializeComponent() override;
    int32_t ShownValue() const override { return mValue; }
    void OnSlide(double position) override;
    void OnStep(int32_t direction) override;
    void OnTyped(int64_t number) override;

private:
    int64_t GetRange() const { return std::max<int64_t>(static_cast<int64_t>(mMax) - mMin, 1); }
    bool MoveTo(int64_t value);  // takes the value; returns whether the slider moved

    int32_t mMin = 0, mValue = 0, mMax = 0;
    bool mIsMoving = false;  // by MoveTo, not by the player
};

// For rows of lists: the slider itself holds the number. What is shown and told lies on steps, counted down from the
// highest.
class TableViewSlideBarWithButton : public SlideBar {
public:
    void SetSliderRange(int32_t min, int32_t max) override;  // without a choice, disabled until SetInteractable
    void SetSliderRangeNormal(int32_t min, int32_t max);     // the range as given, without the rule above
    void SetStep(int32_t step);
    int32_t Value() const;
    void SetValue(int64_t value) override;
    void SetInteractable(bool isInteractable);

protected:
    void OnBind(Binder& node) override { BindParts(node, "InputBtn/InputField"); }
    void OnInitializeComponent() override;
    int32_t ShownValue() const override { return Value(); }
    void OnSlide(double position) override;
    void OnStep(int32_t direction) override;
    void OnTyped(int64_t number) override;

private:
    int32_t StepAtOrBelow(int32_t value) const;

    int32_t mStep = 1;
};
