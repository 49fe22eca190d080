/*
 * Turns a press into a new state, a new look and a callback, in that order. SetIsOn asks the group
 * and then joins Set, which stores the state before calling back, so listeners already read the
 * new value.
 */
#include "ui/style/StyledToggleButton.h"

void StyledToggleButton::SetIsOn(bool value) {
    // A group component that isn't an IToggleButtonGroup gives null here and can't refuse.
    IToggleButtonGroup* group = mGroup ? dynamic_cast<IToggleButtonGroup*>(mGroup.Raw()) : nullptr;
    if (group && !group->CheckToggleOn(this, value)) return;
    Set(value);
}

void StyledToggleButton::Set(bool value) {
    // An equal value ends here, without a callback.
    if (value != mIsOn) Set(value, /*sendCallback=*/true);
}

void StyledToggleButton::Set(bool value, bool sendCallback) {
    mIsOn = value;
    ShowState();
    if (sendCallback) onValueChanged.Invoke(this);
}

void StyledToggleButton::SetToggleGroup(Ptr<Component> group) { mGroup = group; }

void StyledToggleButton::ShowState() {
    Ptr<const ButtonStyle> style = CurrentStyle();
    if (!style) return;
    if (mIsOn)
        ShowLook(style->DisabledBG, style->DisabledTextStyle);
    else
        ShowLook(nullptr, NoTextStyle);
}

// IsOn() is about the component, isOn() about the button.
void StyledToggleButton::OnPointerClick(PointerEvent* event) {
    if (!IsOn() || !IsInteractable()) return;
    SetIsOn(!mIsOn);
}

void StyledToggleButton::ListFields(Fields& f) {
    StyledButton::ListFields(f);
    f("isOn", mIsOn)("group", mGroup)("valueChanged", onValueChanged);
}
