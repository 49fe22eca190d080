#pragma once
// The body of a notice: a text, which scrolls when it is long, and perhaps a tip below it.

#include "ui/core/UIObject.h"

class StyledText;
class UIRichText;

class UIAlertNotice : public UIItem {
public:
    void SetContentText(const std::string& text);  // once: a long one has moved into the part that scrolls
    void SetBottomTip(const std::string& tip);
    void SetRatioTip(const std::string& tip, const std::string& faqId);  // a link to an entry of the help

protected:
    void OnBind(Binder& node) override;

private:
    void OpenHelp();

    Ref<StyledText> mText, mBottomTip;
    Ref<UIRichText> mHelpLink;
    std::string mFaqId;
    Ref<Node> mHelpPart, mScrollView, mContent, mBottomTipPlace;
};
