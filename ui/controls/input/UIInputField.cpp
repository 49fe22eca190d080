#include "ui/controls/input/UIInputField.h"

void UIInputField::OnLateUpdate() {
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
    const EditState state = RichInputField::KeyPressed(press);
    if (state != EditState::Finish || press.key != Key::Return) return state;
    OnKeyboardStatusChanged(KeyboardStatus::Done, GetText());
    return EditState::Continue;
}
