#include "ui/controls/input/UIInputField.h"

void UIInputField::OnLateUpdate() {
    if (!isFocused()) afterDone.reset();
    RichInputField::OnLateUpdate();
    if (!open) {
        open = Keyboard();
        if (open) OnKeyboardStatusChanged(KeyboardStatus::Visible, GetText());
        return;
    }
    if (open->IsActive && !open->IsDone) return;
    const Ref<TouchKeyboard> ended = std::exchange(open, nullptr);
    OnKeyboardStatusChanged(ended->IsCanceled ? KeyboardStatus::Canceled
                            : ended->IsDone   ? KeyboardStatus::Done
                                              : KeyboardStatus::LostFocus,
                            GetText());
}

InputField::EditState UIInputField::KeyPressed(const KeyPress& press) {
    if (std::exchange(wasDone, false)) afterDone = GetText();
    if (press.key == Key::Back && afterDone) {  // without this, the field would bring back what was sent
        SetText(*afterDone);
        return EditState::Finish;
    }
    const EditState state = RichInputField::KeyPressed(press);
    if (state != EditState::Finish || press.key != Key::Return) return state;
    wasDone = true;
    OnKeyboardStatusChanged(KeyboardStatus::Done, GetText());
    return EditState::Continue;
}
