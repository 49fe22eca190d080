#pragma once
// The body of a notice: a text, which scrolls when it is long, and perhaps a tip below it.

#include "ui/core/UIObject.h"

class StyledText;

class UIAlertNotice : public UIItem {
public:
    UIAlertNotice();
    void SetContentText(const std::string& text);
    void SetBottomTip(const std::string& tip);

protected:
    void OnBind(Binder& node) override;

private:
    Ref<StyledText> mTextStyledText, mBottomTipLabelStyledText;
    Ref<Node> _ScrollView, _Content, _BottomTipPlaceHolder;
};
