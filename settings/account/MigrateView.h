#pragma once
// The code with which a game moves to another device: shown to be noted, or typed there.

#include "ui/alerts/UIAlertBody.h"

class MigrateView : public UIAlertBody {
public:
    static void Open();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    bool TakesCode() const;  // whether the code is to be typed here; else it is shown
    void OnClickBtn();

    Ref<InputField> mInputField;
    Ref<StyledText> mDescription;
    Ref<StyledButton> mButton;
};
