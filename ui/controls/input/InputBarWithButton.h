#pragma once
// Chooses a whole number: a field to type it into, between a minus and a plus.

#include "engine/ui/text/InputField.h"
#include "ui/core/UIObject.h"

class InputBarWithButton : public UIItem {
public:
    int32_t Value() const { return mValue; }
    // The listener hears of it when the value changes; with `forceSendNotify` always.
    void SetValue(int32_t value, bool forceSendNotify = false) { Take(value, forceSendNotify); }
    void SetValueFrozenCallback(int32_t value);    // doesn't call the listener
    void SetValueRange(int32_t min, int32_t max);  // counts from the next change on
    void SetStep(int32_t step) { mStep = step; }
    void AddValue() { Take(static_cast<int64_t>(mValue) + mStep, false); }
    void SubValue() { Take(static_cast<int64_t>(mValue) - mStep, false); }
    void SetValueFrozen(bool frozen) { mFrozen = frozen; }  // the value stays, and the listener is called with it
    // A new listener replaces the old one.
    void SetValueChangedLisenter(Callback<int32_t> listener) { mOnValueChanged = std::move(listener); }

    bool FrozenCallback = false;  // while set, the listener isn't called

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;

private:
    void Take(int64_t value, bool forceSendNotify);
    void OnTyped(const std::string& text);
    void ShowValue() { mInput->SetText(std::to_string(mValue)); }

    Ref<InputField> mInput;
    int32_t mValue = 0, mMinValue = 0, mMaxValue = 10, mStep = 1;
    bool mFrozen = false;
    Callback<int32_t> mOnValueChanged;
};
