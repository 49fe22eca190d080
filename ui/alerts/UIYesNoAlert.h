#pragma once
// The body of most alerts: a text, perhaps a warning and a box to tick, and one or two buttons.
// UIManager::CreateConfirmAlert and its kin open it.
//
// A click runs the caller's callback, then closes the alert. A click beside it or the back key closes it without one.

#include "engine/ui/text/TextAnchor.h"
#include "ui/core/UIObject.h"
#include "ui/style/StyleIds.h"

class StyledButton;
class StyledText;
class Toggle;
class UIAlertView;
class UIRedPointDigital;

class UIYesNoAlert : public UIItem {
public:
    enum class AlertButton { None = 0, Positive = 1, Nagetive = 2 };

    Ptr<UIAlertView> GetView() const;  // the window around it
    void Close();                      // with that window
    Callback<> DestoryCallBack;        // on whichever way it ends; only tests set it

    void SetClickedCallBack(Callback<AlertButton> callBack) { mOnClicked = std::move(callBack); }
    void SetContentText(const std::string& str);  // an empty one hides the whole content
    void ShowContentAsTyped();                    // it is a player's: no markup
    void SetConentAlignment(TextAnchor alignment);
    void SetWarnningTip(const std::string& tip);

    void SetButtonEnable(AlertButton button, bool enable);  // None: hides both
    void SetButtonText(AlertButton type, const std::string& text);
    void SetButtonSupportRichText(AlertButton type, bool support);
    void SetButtonStyle(ButtonStyleEnum confirmStyle, ButtonStyleEnum cancelStyle);
    void SetConfirmBtnRedTipValue(int32_t count);  // a number on the confirm button
    // For a question whose only button says yes: a cross at the corner, unless a press beside the alert doesn't close
    // it.
    void OfferRefusal();

    void SetCheckbox(bool isShow, bool value);
    void SetCheckBoxDesc(const std::string& str);
    bool GetCheckBoxValue() const;

protected:
    void OnBind(Binder& node) override;
    void OnDestroy() override;

private:
    void OnConfirm() { OnClicked(AlertButton::Positive); }
    void OnCancel() { OnClicked(AlertButton::Nagetive); }
    void OnClicked(AlertButton button);
    Ptr<StyledButton> ButtonOf(AlertButton type) const;

    Ref<Node> mContent, mButtons, mRefusalCross;
    Ref<UIRedPointDigital> mConfirmBadge;
    Ref<StyledText> mContentText, mTipText, mCheckBoxText;
    Ref<StyledButton> mConfirmButton, mCancelButton;
    Ref<Toggle> mCheckbox;
    Callback<AlertButton> mOnClicked;
};
