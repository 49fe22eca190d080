#pragma once
// A question in two paragraphs. Each button does what was set for it, and closes the alert.

#include "ui/alerts/UIAlertBody.h"

class TwoTextAlert : public UIAlertBody {
public:
    Ref<StyledText> Text1, Text2;
    Ref<StyledButton> LeftButton, RightButton;
    Ref<Node> Refuse;  // a cross, hidden, for questions without a button that says no
    Callback<> OnClickLeftButton, OnClickRightButton;

private:
    void OnBind(Binder& node) override;
    void OnLeft() { Answer(OnClickLeftButton); }
    void OnRight() { Answer(OnClickRightButton); }
    void Answer(Callback<> action);
};
