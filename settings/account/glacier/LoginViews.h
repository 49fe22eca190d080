#pragma once
// Where a player signs in to the publisher's accounts, or makes one: the start window, and the window that leads him
// through either, a page for each stage.

#include "settings/account/glacier/InternalManager.h"

namespace GlacierAccount {

class GALoginMainView : public UIItem {
    void OnBind(Binder& node) override;
};

class GALoginView : public UIItem {
public:
    void SetLoginListener();
    void SetRegisterListener();

private:
    void OnBind(Binder& node) override;
    void OnLoginStageChanged(EnumGALoginStage stage);
    void OnRegisterStageChanged(EnumGARegisterStage stage);
    void ShowPage(const Ref<UIItem>& page);
    void OnClose();

    bool mMakesAccount = false;
    Ref<Node> mProgress, mVerificationStep, mCenter, mForgotPasswordLink;
    Ref<Slider> mProgressBar;
    Ref<StyledText> mFirstStep;
};

}  // namespace GlacierAccount
