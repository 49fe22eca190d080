#include "ui/controls/input/InputBarWithButton.h"

#include <algorithm>

#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "ui/controls/input/UIEventPointer.h"

namespace {
constexpr double holdRhythm = 0.08;  // seconds
constexpr int32_t ticksUntilItCounts = 5;
}  // namespace

InputBarWithButton::InputBarWithButton() { SetAsset("customcontrols"); }

void InputBarWithButton::OnBind(Binder& node) {
    node("Bar/Button_L", [this] { OnClickStep(-1); });
    node("Bar/InputField", mInput);
    node("Bar/Button_R", [this] { OnClickStep(1); });
}

void InputBarWithButton::OnInitializeComponent() {
    mInput->onEndEdit.AddListener({this, &InputBarWithButton::OnInputValueChanged});
    for (const auto& [button, direction] : {std::pair{"Bar/Button_L", -1}, {"Bar/Button_R", 1}})
        UGUIEvents::GetPointer(Root()->Find(button))->onPress = {
            this, [this, direction](PointerEvent*, bool begins) { begins ? Hold(direction) : mHolding.Dispose(); }};
    ShowValue();
}

// The longer it is held, the larger the steps.
void InputBarWithButton::Hold(int32_t direction) {
    mHeldTicks = 0;
    const auto count = [this, direction] {
        constexpr int32_t ticksOfOneSize = 10;
        if (!Root()->IsActiveInTree()) return mHolding.Dispose();  // a hidden bar hears no release
        if (++mHeldTicks > ticksUntilItCounts) Step(direction, 1 + (mHeldTicks - ticksUntilItCounts) / ticksOfOneSize);
    };
    mHolding = Timer::Every(holdRhythm, {this, count});
}

// Releasing a button that was held adds no further step.
void InputBarWithButton::OnClickStep(int32_t direction) {
    if (std::exchange(mHeldTicks, 0) <= ticksUntilItCounts) Step(direction);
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
void InputBarWithButton::OnInputValueChanged(const std::string& text) {
    SetValue(ParseNumber<int32_t>(Trim(text)).value_or(0));
    ShowValue();
}

void InputBarWithButton::OnDestroy() {
    mOnValueChanged = nullptr;  // a field that he was typing into still ends its edit, and would call it
    UIItem::OnDestroy();
}
