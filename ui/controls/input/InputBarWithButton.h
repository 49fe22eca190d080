#pragma once
// Chooses a whole number: a field to type it into, between a minus and a plus. Held, these go on, ever faster: such a
// number has no slider.

#include "engine/core/Disposable.h"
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
    void AddValue() { Step(1); }
    void SubValue() { Step(-1); }
    void SetValueFrozen(bool frozen) { mFrozen = frozen; }  // the value stays, and the listener is called with it
    // A new listener replaces the old one.
    void SetValueChangedLisenter(Callback<int32_t> listener) { mOnValueChanged = std::move(listener); }

    bool FrozenCallback = false;  // while set, the listener isn't called

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnDestroy() override;

private:
    static constexpr int32_t ticksBeforeSteps = 5;

    void Take(int64_t value, bool forceSendNotify);
    void Step(int32_t steps) { Take(mValue + static_cast<int64_t>(mStep) * steps, false); }
    void ListenTo(Ptr<Node> button, int32_t direction);
    void OnClick(int32_t direction);
    void OnTick(int32_t direction);
    void OnTyped(const std::string& text);
    void ShowValue() { mInput->SetText(std::to_string(mValue)); }

    Ref<InputField> mInput;
    Ref<Node> mMinus, mPlus;
    SerialDisposable mHolding;
    int32_t mTicksHeld = 0;  // of the latest press
    int32_t mValue = 0, mMinValue = 0, mMaxValue = 10, mStep = 1;
    bool mFrozen = false;
    Callback<int32_t> mOnValueChanged;
};
