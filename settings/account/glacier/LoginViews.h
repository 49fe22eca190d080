#pragma once
// Where a player signs in to the publisher's accounts, or makes one.

#include "settings/account/glacier/InternalManager.h"

namespace GlacierAccount {

// The start window: he chooses between signing in and a new account.
class GALoginMainView : public UIItem {
    void OnBind(Binder& node) override;
};

// The window that leads him through either, a page for each stage.
class GALoginView : public UIItem {
public:
    void SetLoginListener();     // begins to sign in
    void SetRegisterListener();  // begins a new account

private:
    void OnBind(Binder& node) override;
    void OnLoginStageChanged(EnumGALoginStage stage);
    void OnRegisterStageChanged(EnumGARegisterStage stage);
    void ShowPage(const Ref<UIItem>& page);
    void OnClose();

    bool mMakesAccount = false;
    Ref<Node> mProgressPart, mVerificationStep, mPagePlace, mForgotPasswordLink;
    Ref<Slider> mProgressBar;
    Ref<StyledText> mFirstStep;
};

}  // namespace GlacierAccount
