#pragma once
// A rich input field that reports the state of the phone's keyboard on the screen. A desktop's return key means Done,
// too, but he can go on typing.

#include "ui/richtext/RichInputField.h"

class UIInputField : public RichInputField {
public:
    enum class KeyboardStatus { Visible, Done, Canceled, LostFocus };
    Callback<KeyboardStatus, std::string> OnKeyboardStatusChanged;  // with the field's text

    void OnLateUpdate() override;

protected:
    EditState KeyPressed(const KeyPress& press) override;

private:
    Ref<TouchKeyboard> mOpenKeyboard;             // until its end was told, which the field doesn't wait for
    bool mWasReturnPressed = false;               // by the return key: the next key begins another edit
    std::optional<std::string> mTextAfterReturn;  // at the beginning of that edit; none before the return key
};
