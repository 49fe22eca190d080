#pragma once
// The loading screen from the start until the player is in the game. The login system opens, updates and closes it, and
// handles its buttons.

#include "engine/reactive/ReactiveProperty.h"
#include "ui/core/UIView.h"

class Image;
class Slider;
class StyledButton;
class StyledText;

class LoadingWindow : public UIView {
public:
    // How far the login has come, from 0 to 1. Every loading screen follows it.
    static ReactiveProperty<float>& PresentedProgress();

    void SetVersion(const std::string& version);
    void ShowFeedback();  // a button for help when a login takes long

    // ---- sign-in with the account of an app store ----
    void ShowThirdChannelLoginUI(Callback<> onStartGame);
    // For a Chinese player's first login: as a guest, or with an account.
    void ShowSDKLoginUI(Callback<> onWeChat, Callback<> onGuest, Callback<> onPublisherAccount);
    void ShowYYBSDKLoginUI(Callback<> onQQ, Callback<> onWeChat);
    void DisableQQAndWXBtn(bool enable);  // true enables them

protected:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

private:
    void ShowProgress(float val);
    void ShowBackground(const std::string& assetName);
    void OnStore() { mOnStore(); }
    void OnFirstAccount() { mOnFirstAccount(); }
    void OnSecondAccount() { mOnSecondAccount(); }
    void OnPublisher() { mOnPublisher(); }
    void OnAgreementBox();
    void OnFeedback();

    Ref<Image> mBackground;
    Ref<Slider> mProgress;
    Ref<StyledText> mProgressText, mVersion, mTip, mFeedback;
    Ref<Node> mTipPart, mLoginPart, mStoreLoginPart, mHuaweiIcon, mLegalPart;
    Ref<StyledButton> mFirstAccountButton, mSecondAccountButton;  // as a guest or with QQ; with WeChat
    Ref<StyledButton> mPublisherButton;                           // with the publisher's account
    Ref<StyledButton> mStoreButton;
    Ref<Image> mAgreementBox;  // the box beside the agreement; no button checks it
    Ref<UIRichText> mAgreement;
    Ref<StyledText> mWarning;
    Callback<> mOnStore, mOnFirstAccount, mOnSecondAccount, mOnPublisher;
    bool mIsAgreementChecked = true;
};
