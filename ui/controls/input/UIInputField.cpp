#include "ui/controls/input/UIInputField.h"

namespace {

UIInputField::KeyboardStatus EndOf(const TouchKeyboard& keyboard) {
    using enum UIInputField::KeyboardStatus;
    if (keyboard.IsCanceled) return Canceled;
    return keyboard.IsDone ? Done : LostFocus;
}

}  // namespace

void UIInputField::OnLateUpdate() {
    if (!isFocused()) mAfterDone.reset();
    RichInputField::OnLateUpdate();
    if (!mOpen) {
        mOpen = Keyboard();
        if (mOpen) OnKeyboardStatusChanged(KeyboardStatus::Visible, GetText());
        return;
    }
    if (mOpen->IsActive && !mOpen->IsDone) return;
    OnKeyboardStatusChanged(EndOf(*std::exchange(mOpen, nullptr)), GetText());
}

InputField::EditState UIInputField::KeyPressed(const KeyPress& press) {
    if (std::exchange(mWasDone, false)) mAfterDone = GetText();
    if (press.key == Key::Back && mAfterDone) {  // without this, the field would bring back what was sent
        SetText(*mAfterDone);
        return EditState::Finish;
    }
    const EditState state = RichInputField::KeyPressed(press);
    if (state != EditState::Finish || press.key != Key::Return) return state;
    mWasDone = true;
    OnKeyboardStatusChanged(KeyboardStatus::Done, GetText());
    return EditState::Continue;
}
