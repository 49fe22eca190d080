/*
 * Looks at the keyboard in each late update and tells when it appears and how it ends; a return
 * key that would finish the edit is told as Done at once, and the edit goes on.
 */
#include "ui/controls/input/UIInputField.h"

namespace {

UIInputField::KeyboardStatus EndOf(const TouchKeyboard& keyboard) {
    using enum UIInputField::KeyboardStatus;
    if (keyboard.IsCanceled) return Canceled;
    return keyboard.IsDone ? Done : LostFocus;
}

}  // namespace

void UIInputField::OnLateUpdate() {
    if (!isFocused()) mTextAfterReturn.reset();
    RichInputField::OnLateUpdate();
    if (!mOpenKeyboard) {
        mOpenKeyboard = Keyboard();
        if (mOpenKeyboard) OnKeyboardStatusChanged(KeyboardStatus::Visible, GetText());
        return;
    }
    if (mOpenKeyboard->IsActive && !mOpenKeyboard->IsDone) return;
    // mOpenKeyboard is emptied before the listener runs, so that this end is told only once.
    OnKeyboardStatusChanged(EndOf(*std::exchange(mOpenKeyboard, nullptr)), GetText());
}

InputField::EditState UIInputField::KeyPressed(const KeyPress& press) {
    // Read at the next key, not at the return itself, because the listener may have changed the
    // text in between, such as emptied it after sending.
    if (std::exchange(mWasReturnPressed, false)) mTextAfterReturn = GetText();
    if (press.key == Key::Back && mTextAfterReturn) {  // without this, the field would bring back what was sent
        SetText(*mTextAfterReturn);
        return EditState::Finish;
    }
    const EditState state = RichInputField::KeyPressed(press);
    if (state != EditState::Finish || press.key != Key::Return) return state;
    mWasReturnPressed = true;
    OnKeyboardStatusChanged(KeyboardStatus::Done, GetText());
    return EditState::Continue;
}
