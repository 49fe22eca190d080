#include "ui/controls/input/InputBarWithButton.h"

#include <algorithm>

#include "engine/text/Parse.h"

void InputBarWithButton::OnBind(Binder& node) {
    node("Bar/Button_L", &InputBarWithButton::SubValue);
    node("Bar/InputField", mInput);
    node("Bar/Button_R", &InputBarWithButton::AddValue);
}

void InputBarWithButton::OnInitializeComponent() {
    mInput->onEndEdit.AddListener({this, &InputBarWithButton::OnTyped});
    ShowValue();
}

void InputBarWithButton::SetValueRange(int32_t min, int32_t max) {
    mMinValue = min;
    mMaxValue = max;
}

void InputBarWithButton::SetValueFrozenCallback(int32_t value) {
    FrozenCallback = true;
    SetValue(value);
    FrozenCallback = false;
}

void InputBarWithButton::Take(int64_t value, bool forceSendNotify) {
    const auto clamped = static_cast<int32_t>(std::min<int64_t>(mMaxValue, std::max<int64_t>(mMinValue, value)));
    if (clamped == mValue && !forceSendNotify) return;
    if (!mFrozen) mValue = clamped;
    ShowValue();
    if (!FrozenCallback) mOnValueChanged(mValue);
}

// Afterwards the field shows the accepted value, whatever he has typed. No number, or a too long one, counts as 0.
void InputBarWithButton::OnTyped(const std::string& text) {
    SetValue(NumberOrZero(Trim(text)));
    ShowValue();
}

void InputBarWithButton::OnDestroy() {
    mOnValueChanged = nullptr;  // a field that he was typing into still ends its edit, and would call it
    UIItem::OnDestroy();
}
