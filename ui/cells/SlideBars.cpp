#include "ui/cells/SlideBars.h"

#include "engine/math/Round.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "engine/ui/text/InputField.h"
#include "ui/core/UIButton.h"

// ---- what both do ----

void SlideBar::SetSilently(int32_t min, int32_t max, int64_t value) {
    Callback<int32_t> listener = std::exchange(mOnValueChanged, nullptr);
    SetSliderRange(min, max);
    SetValue(value);
    mOnValueChanged = std::move(listener);
}

void SlideBar::BindParts(Binder& node, const std::string& inputField) {
    node("Bar/Button_L", mMinus, &SlideBar::OnMinus);
    node("Bar/Slider", mSlider);
    node("Bar/Button_R", mPlus, &SlideBar::OnPlus);
    node(inputField, mInput);
}

void SlideBar::OnInitializeComponent() {
    mSlider->Changed.AddListener({this, &SlideBar::OnSlide});
    mInput->onEndEdit.AddListener({this, &SlideBar::OnEndEdit});
}

void SlideBar::OnDestroy() {
    mOnValueChanged = nullptr;  // a field that he was typing into still ends its edit, and would call it
    UIItem::OnDestroy();
}

void SlideBar::ShowNumber(int32_t value) { mInput->SetText(NumberText(value, "N0")); }

void SlideBar::Tell(int32_t value) {
    ShowNumber(value);
    mOnValueChanged(value);
}

// The separators of the shown number are still in it. Nothing, or no number, counts as 0.
void SlideBar::OnEndEdit(const std::string& text) {
    std::string digits = text;
    std::erase(digits, ',');
    if (mInteractable)
        OnTyped(NumberOrZero<int64_t>(digits));
    else
        ShowNumber(ShownValue());
}

// ---- SlideBarWithButton ----

void SlideBarWithButton::OnInitializeComponent() {
    SlideBar::OnInitializeComponent();
    SetSliderRange(0, 100);
    ShowNumber(mValue);
}

void SlideBarWithButton::SetSliderRange(int32_t min, int32_t max) {
    mMin = min;
    mMax = max;
    mInteractable = min == 0 || min != max;  // one number leaves no choice
    mSlider->SetInteractable(mInteractable);
}

bool SlideBarWithButton::MoveTo(int64_t value) {
    // No std::clamp: where nothing can be chosen, the maximum may be below the minimum. It counts then.
    mValue = static_cast<int32_t>(std::min<int64_t>(std::max<int64_t>(value, mMin), mMax));
    const double position = static_cast<double>(static_cast<int64_t>(mValue) - mMin) / GetRange();
    if (position == mSlider->Value()) return false;
    mIsMoving = true;
    mSlider->SetValue(position);
    mIsMoving = false;
    return true;
}

// The slider may stay at its place although the number changes: the range may be another one.
void SlideBarWithButton::SetValue(int64_t value) {
    const int32_t before = mValue;
    if (MoveTo(value) || mValue != before) Tell(mValue);
}

void SlideBarWithButton::OnSlide(double position) {
    if (mIsMoving) return;
    const int32_t before = mValue;
    MoveTo(mMin + Round64(GetRange() * position));
    if (mValue != before) Tell(mValue);
}

void SlideBarWithButton::OnStep(int32_t direction) {
    if (mInteractable) SetValue(static_cast<int64_t>(mValue) + direction);
}

void SlideBarWithButton::OnTyped(int64_t number) {
    MoveTo(number);
    Tell(mValue);
}

std::string SlideBarWithButton::Text() const { return mInput->GetText(); }
void SlideBarWithButton::SetText(const std::string& text) { mInput->SetText(text); }

void SlideBarWithButton::SetSliderInteractable(bool enabled) {
    mSlider->SetInteractable(enabled);
    mMinus->SetEnabled(enabled);
    mPlus->SetEnabled(enabled);
}

// ---- TableViewSlideBarWithButton ----

void TableViewSlideBarWithButton::OnInitializeComponent() {
    SlideBar::OnInitializeComponent();
    SetSliderRange(0, 100);
    ShowNumber(Value());
}

void TableViewSlideBarWithButton::SetSliderRangeNormal(int32_t min, int32_t max) {
    mSlider->SetWhole(true);
    mSlider->SetRange(min, max);
}

void TableViewSlideBarWithButton::SetSliderRange(int32_t min, int32_t max) {
    // 0 to 0 doesn't lock it: its row is used again for others, and nothing would unlock it.
    const bool isFixed = min != 0 && min == max;
    SetSliderRangeNormal(isFixed ? min - mStep : min, max);  // without a choice the bar is full
    if (isFixed) SetInteractable(false);
}

void TableViewSlideBarWithButton::SetStep(int32_t step) {
    if (step > 0) mStep = step;
}

void TableViewSlideBarWithButton::SetInteractable(bool isInteractable) {
    mInteractable = isInteractable;
    mSlider->SetInteractable(isInteractable);
}

int32_t TableViewSlideBarWithButton::Value() const { return Truncate32(mSlider->Value()); }
void TableViewSlideBarWithButton::SetValue(int64_t value) {
    mSlider->SetValue(StepAtOrBelow(static_cast<int32_t>(value)));
    ShowNumber(StepAtOrBelow(Value()));
}

int32_t TableViewSlideBarWithButton::StepAtOrBelow(int32_t value) const {
    if (mStep == 1) return value;
    const int64_t highest = Truncate32(mSlider->MaxValue()), lowest = Truncate32(mSlider->MinValue());
    const int64_t steps = std::max<int64_t>((highest - value + mStep - 1) / mStep, 0);
    return static_cast<int32_t>(std::max(highest - steps * mStep, lowest));
}

// The slider itself may stand between two steps, as after a press on plus: only the number lies on one.
void TableViewSlideBarWithButton::OnSlide(double position) { Tell(StepAtOrBelow(Truncate32(position))); }

void TableViewSlideBarWithButton::OnStep(int32_t direction) {
    if (mInteractable) mSlider->SetValue(mSlider->Value() + static_cast<double>(direction) * mStep);
}

void TableViewSlideBarWithButton::OnTyped(int64_t number) {
    const double inRange = std::clamp(static_cast<double>(number), mSlider->MinValue(), mSlider->MaxValue());
    const int32_t value = StepAtOrBelow(Truncate32(inRange));
    if (value == mSlider->Value())
        Tell(value);
    else
        mSlider->SetValue(value);  // which calls the listener
}
