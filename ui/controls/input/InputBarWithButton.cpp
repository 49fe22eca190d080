#include "ui/controls/input/InputBarWithButton.h"

#include <algorithm>

#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "ui/controls/input/UIEventPointer.h"

void InputBarWithButton::OnBind(Binder& node) {
    node("Bar/Button_L", mMinus, [this] { OnClick(-1); });
    node("Bar/InputField", mInput);
    node("Bar/Button_R", mPlus, [this] { OnClick(1); });
}

void InputBarWithButton::OnInitializeComponent() {
    mInput->onEndEdit.AddListener({this, &InputBarWithButton::OnTyped});
    ListenTo(mMinus, -1);
    ListenTo(mPlus, 1);
    ShowValue();
}

void InputBarWithButton::ListenTo(Ptr<Node> button, int32_t direction) {
    const auto onPress = [this, direction](PointerEvent*, bool isDown) {
        constexpr double tick = 0.1;  // seconds
        if (!isDown) return mHolding.Dispose();
        mTicksHeld = 0;
        mHolding = Timer::Every(tick, {this, [this, direction] { OnTick(direction); }});
    };
    UGUIEvents::GetPointer(button)->onPress = {this, onPress};
}

void InputBarWithButton::OnClick(int32_t direction) {
    if (std::exchange(mTicksHeld, 0) < ticksBeforeSteps) Step(direction);
}

void InputBarWithButton::OnTick(int32_t direction) {
    constexpr int32_t ticksUntilFaster = 7;
    if (++mTicksHeld >= ticksBeforeSteps) Step(direction * (1 + (mTicksHeld - ticksBeforeSteps) / ticksUntilFaster));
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
