#pragma once
// The screen of the publisher's accounts: base views, of which only the last one is visible, popups above them, and
// tips above those. A view that closes leaves its stack.

#include "ui/core/UIObject.h"

class AlphaGroup;

namespace GlacierAccount {

// A text with up to two answers; without any it only goes away.
class AlertView : public UIItem {
public:
    void InitAlertView(const std::string& content, const std::string& title, const Callback<>& confirm,
                       const Callback<>& cancel);
    void SetClickBgClose(bool close) { mClosesOnOutsideTap = close; }  // the back key always closes it

private:
    void OnBind(Binder& node) override;
    void OnOutsideTap();
    void Answer(const Callback<>& action);

    Ref<StyledText> mTitle, mContent;
    Ref<Node> mCancelButton;
    Callback<> mOnConfirm, mOnCancel;
    bool mClosesOnOutsideTap = true;
};

class GAUIManager : public UIItem {
public:
    template <class T>
    Ref<T> CreateBaseView() {
        if (const Ref<UIItem> top = TopOf(mBaseView)) top->Hide();
        return AddSubitemToNode<T>(mBaseView);
    }
    template <class T>
    Ref<T> CreatePopupView() {
        return AddSubitemToNode<T>(mPopupView);
    }
    void BackBaseView();  // with the last one all is closed

    void CreateToast(const std::string& toast);
    Ref<AlertView> CreateAlertView(const std::string& content, const Callback<>& confirm = nullptr,
                                   const Callback<>& cancel = nullptr, const std::string& title = "");
    void ShowAlert(const char* textKey);
    void ShowWaitInterface();  // takes every touch until it is hidden, and at most 15 seconds
    void HideWaitInterface();

    bool PlayFadeOut(const Callback<>& onEnd);  // false: it has begun before, and onEnd isn't called

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void HandleBackKey();
    Ref<UIItem> TopOf(const Ref<Node>& node) const;

    Ref<Node> mBaseView, mPopupView, mTipView;
    Ref<AlphaGroup> mFade;
    bool mIsFadingOut = false;
};

}  // namespace GlacierAccount
