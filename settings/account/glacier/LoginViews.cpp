/*
 * Shows the start window and the window that leads through a login or a new account, one page at a
 * time. The second window subscribes to CurLoginStage or CurRegisterStage and swaps its page when
 * the stage changes, so a page moves on by setting the stage and needn't know the window.
 * SetLoginListener or SetRegisterListener has to be called once the window exists, since they
 * choose the way and bring up the first page.
 */
#include "settings/account/glacier/LoginViews.h"

#include "engine/ui/controls/Selectable.h"
#include "settings/account/glacier/FaqView.h"
#include "settings/account/glacier/LoginPages.h"
#include "ui/ViewParts.h"

namespace GlacierAccount {

void GALoginMainView::OnBind(Binder& node) {
    node("mLoginBtn", [] { Ui().CreateBaseView<GALoginView>()->SetLoginListener(); });
    node("mGoBtn", [] { Ui().CreateBaseView<GALoginView>()->SetRegisterListener(); });
    node("mFAQBtn", [] { Ui().CreatePopupView<GAFaqView>(); });
    node("mCloseBtn", [] { Account().Destroy(); });
}

void GALoginView::OnBind(Binder& node) {
    node("mLoginStageSlider", mProgressPart)("mLoginStageSlider/Slider", mProgressBar);
    node("mLoginStageSlider/mLoginStageTips/mStartProgressLb", mFirstStep);
    node("mLoginStageSlider/mLoginStageTips/mVertifyProgressLb", mVerificationStep);
    node("mCenterNode", mPagePlace);
    node("mForgetPwLb", mForgotPasswordLink,
         [] { TempData().CurLoginStage.SetValue(EnumGALoginStage::EForgetPwdStage); });
    node("mCloseBtn", &GALoginView::OnClose);
}

void GALoginView::SetLoginListener() {
    mFirstStep->SetText(Lang::GetString("glacier_account_05"));  // "Log in"
    mVerificationStep->SetActive(false);
    // Set before subscribing, so that a stage left by an earlier window isn't shown. The first
    // page then depends on Subscribe reporting the current value.
    TempData().CurLoginStage.SetValue(EnumGALoginStage::EWelcomeStage);
    TempData().CurLoginStage.Subscribe({this, &GALoginView::OnLoginStageChanged}).AddTo(Disposables());
}

void GALoginView::SetRegisterListener() {
    // Tells OnClose which of the two stages to look at; the other may hold an old value.
    mMakesAccount = true;
    mFirstStep->SetText(Lang::GetString("glacier_account_27"));  // "New account"
    TempData().CurRegisterStage.SetValue(EnumGARegisterStage::EWelcomeStage);
    TempData().CurRegisterStage.Subscribe({this, &GALoginView::OnRegisterStageChanged}).AddTo(Disposables());
}

void GALoginView::OnLoginStageChanged(EnumGALoginStage stage) {
    using Stage = EnumGALoginStage;
    mForgotPasswordLink->SetActive(stage == Stage::ELoginStage);
    // Relies on the order of the enum: values up to 3 belong to the login, 4 to 6 to the new
    // password.
    mProgressPart->SetActive(stage <= Stage::ELoginSuccessStage);  // a new password is no step of it
    mProgressBar->SetValue(stage == Stage::ELoginSuccessStage ? 1 : 0);
    ShowPage(MakeLoginPage(stage));
}

void GALoginView::OnRegisterStageChanged(EnumGARegisterStage stage) {
    using Stage = EnumGARegisterStage;
    // The bar stands at 0 for the welcome and the form, at 0.5 for the code and at 1 for success.
    constexpr float half = 0.5f;
    mForgotPasswordLink->SetActive(false);
    mProgressBar->SetValue(0);
    if (stage == Stage::ERegisterCodeStage) mProgressBar->SetValue(half);
    if (stage == Stage::ERegisterSuccessStage) mProgressBar->SetValue(1);
    ShowPage(MakeRegisterPage(stage));
}

// Removes the old page, possibly while its own callback is still running, so a page should do
// nothing more after it has set the stage.
void GALoginView::ShowPage(const Ref<UIItem>& page) {
    RemoveSubitemsFromNode(mPagePlace);
    AddSubItemInstanceToNode(page, mPagePlace);
}

// On the last page the player is signed in, so closing it returns to the game.
void GALoginView::OnClose() {
    const bool isIn = mMakesAccount ? TempData().CurRegisterStage.Value() == EnumGARegisterStage::ERegisterSuccessStage
                                    : TempData().CurLoginStage.Value() == EnumGALoginStage::ELoginSuccessStage;
    if (isIn) return Account().GALRBackToGame();
    Ui().BackBaseView();
}

}  // namespace GlacierAccount
