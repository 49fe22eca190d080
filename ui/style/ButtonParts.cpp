/*
 * Fills and shows the buttons of a group in turn, reports presses and releases, and names click
 * sounds. Lookups by order or automatic order end as an index that GetButtonByIndex checks, so a
 * panel with more entries than buttons gets null or false.
 */
#include "ui/style/ButtonParts.h"

#include <algorithm>

// ---- group ----

int32_t StyledButtonGroup::VisibleCount() const {
    return static_cast<int32_t>(std::count_if(
        mButtons.begin(), mButtons.end(), [](const Ref<StyledButton>& each) { return each->GetNode()->IsActive(); }));
}

void StyledButtonGroup::SetVisibleForAll(bool visible) {
    for (const Ref<StyledButton>& button : mButtons) button->SetActive(visible);
    // The next automatic fill then takes button 1 again. Showing all doesn't reset this, so the
    // filling goes on behind the last one.
    if (!visible) mLastOrder = 0;
}

Ptr<StyledButton> StyledButtonGroup::GetButtonByIndex(int32_t index) const {
    return index >= 0 && index < Count() ? Ptr<StyledButton>(mButtons[index]) : nullptr;
}

bool StyledButtonGroup::UpdateButtonByIndex(int32_t index, bool visible, const char* text, Callback<> clickCallback) {
    Ptr<StyledButton> button = GetButtonByIndex(index);
    if (!button) return false;
    button->SetActive(visible);
    if (text) button->SetButtonText(text);
    // Done even without a new callback, so that a reused button doesn't run what its former entry
    // did.
    button->Clicked.Clear();
    if (clickCallback) button->Clicked.AddListener(clickCallback);
    return true;
}

void StyledButtonGroup::ForeachByOrder(const Callback<Ref<StyledButton>, int32_t>& handler) const {
    const RefList<StyledButton> buttons = mButtons;  // the handler may change the group
    for (int32_t order = 1; order <= std::ssize(buttons); ++order) handler(buttons[order - 1], order);
}

// ---- press and release ----

void EnchancedButton::OnPointerDown(PointerEvent* event) {
    Button::OnPointerDown(event);
    OnButtonDown.Invoke();
}

void EnchancedButton::OnPointerUp(PointerEvent* event) {
    Button::OnPointerUp(event);
    OnButtonUp.Invoke();
    // Comes last, so listeners of the release run before those of the toggle. Without toggle mode
    // the call does nothing.
    SetToggleButtonChecked(!mToggleChecked);
}

void EnchancedButton::SetToggleButtonChecked(bool isChecked) {
    if (!mToggle) return;
    mToggleChecked = isChecked;
    OnToggleButtonStateChanged.Invoke(mToggleChecked);
}

void EnchancedButton::RemoveAllListener() {
    OnButtonDown.Clear();
    OnButtonUp.Clear();
    OnToggleButtonStateChanged.Clear();
}

// ---- sound ----

std::string ButtonAudioOverride::GetAudioAssetName() const {
    switch (ButtonOverrideType) {
        case Type::Exit: return "button_quit";
        case Type::Tab: return "click3";
        case Type::Bag: return "bag";
        // Mute ends here, too: an empty name stands for no sound of its own.
        default: return "";
    }
}
