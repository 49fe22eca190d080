#pragma once
// Chooses a whole number: a field to type it into, between a minus and a plus, which go on counting while they are held.

#include "engine/core/Disposable.h"
#include "engine/ui/text/InputField.h"
#include "ui/core/UIObject.h"

class InputBarWithButton : public UIItem {
public:
    InputBarWithButton();

    int32_t Value() const { return mValue; }
    // Listeners hear of it when the value changes; with `forceSendNotify` always.
    void SetValue(int32_t value, bool forceSendNotify = false) { Take(value, forceSendNotify); }
    void SetValueFrozenCallback(int32_t value);    // doesn't call listeners
    void SetValueRange(int32_t min, int32_t max);  // counts from the next change on
    void SetStep(int32_t step) { mStep = step; }
    void AddValue() { Step(1); }
    void SubValue() { Step(-1); }
    void SetValueFrozen(bool frozen) { mFrozen = frozen; }  // the value stays, and listeners are called with it
    void SetValueChangedLisenter(Callback<int32_t> listener) { mOnValueChanged = std::move(listener); }

    bool FrozenCallback = false;  // while set, listeners aren't called

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;

private:
    void Take(int64_t value, bool forceSendNotify);
    void Step(int32_t direction, int32_t steps = 1) { Take(mValue + int64_t(mStep) * steps * direction, false); }
    void Hold(int32_t direction);
    void OnClickStep(int32_t direction);
    void OnInputValueChanged(const std::string& text);
    void ShowValue() { mInput->SetText(std::to_string(mValue)); }

    Ref<InputField> mInput;
    int32_t mValue = 0, mMinValue = 0, mMaxValue = 10, mStep = 1;
    int32_t mHeldTicks = 0;
    bool mFrozen = false;
    SerialDisposable mHolding;
    Callback<int32_t> mOnValueChanged;
};
