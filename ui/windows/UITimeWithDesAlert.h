#pragma once
// A notice with a time that runs down and up to two buttons. The end of the time changes nothing.

#include "engine/ui/text/TextAnchor.h"
#include "ui/core/UIObject.h"

class StyledButton;
class UIRichText;

class UITimeWithDesAlert : public UIItem {
public:
    // An empty text means the usual one. Each button also closes the alert. Cancel is hidden without a callback.
    void SetConfirmButton(const std::string& text, Callback<> callback);
    void SetCancelButton(const std::string& text, Callback<> callback);
    void ShowView(const std::string& content, const std::string& timeDes, int32_t totalSecond);
    void SetContentTextAnchor(TextAnchor alignment);

protected:
    void OnBind(Binder& node) override;

private:
    void OnConfirm();
    void OnCancel();

    Ref<UIRichText> mText;
    Ref<CountdownLabel> mTimeLeft;
    Ref<StyledButton> mConfirmButton, mCancelButton;
    Callback<> mConfirmCallback, mCancelCallback;
};
