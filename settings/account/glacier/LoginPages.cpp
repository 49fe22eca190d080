/*
 * Builds the pages that sign a player in or give him a new password. A page checks its fields,
 * sends a request and, after a good answer, sets the next stage; the window that watches
 * CurLoginStage then asks MakeLoginPage for the page to show. The pages pass data on through
 * TempData: the account typed for a forgotten password is used again when the new one is sent.
 */
#include "settings/account/glacier/LoginPages.h"

#include "settings/account/glacier/PageParts.h"
#include "ui/ViewParts.h"

namespace GlacierAccount {

namespace {

// The base form checks the input and calls Submit; this page adds its texts, its password rule and
// the request.
class GALoginIFAccountNodeView : public GAIFAccountNodeView {
    void OnInitializeComponent() override {
        GAIFAccountNodeView::OnInitializeComponent();
        mTitle->SetText(Lang::GetString("glacier_account_05"));         // "Log in"
        mExplanation->SetText(Lang::GetString("glacier_account_57"));   // "Log in with your account and its password."
        mRememberText->SetText(Lang::GetString("glacier_account_13"));  // "Remember me"
        mRepeatedPasswordField->SetActive(false);
    }
    // Judges the form of the password alone. The repeated field is hidden on this page and plays
    // no part.
    const char* WrongWithPassword() const override {
        // "A password has 6 to 14 characters, letters and digits among them."
        return CheckPassWord(mPasswordField->GetText()) ? nullptr : "glacier_account_40";
    }
    // Relies on OnConfirm having accepted the input and stored PasswordStr; AccountStr has
    // followed the field since the first letter.
    void Submit() override {
        AccountMessageHelper::SendLoginAccount(TempData().AccountStr, TempData().PasswordStr, /*verification=*/"",
                                               {this, &GALoginIFAccountNodeView::OnLogin});
    }
    // After a failure the stage stays as it is, so the player keeps the page and what he typed.
    // The remembered uuid and name come from SettingInfo, not from the field, so SettingInfo has
    // to hold the account by the time this answer is handled.
    void OnLogin(bool isGood, const std::string&) {
        if (!isGood) return;
        if (TempData().IsRememberToggleOn)
            Account().LocalAccountManager.AddLocalAccountData(SettingInfo().AccountUuid, SettingInfo().AccountName);
        GoTo(LoginStage::ELoginSuccessStage);
    }
};

class GAForgetPwdIFNodeView : public Page {
    void OnBind(Binder& node) override {
        Page::OnBind(node);
        node("mContentLb", mExplanation)("mAccountIF", mAccountField);
        node("mConfirmBtn", &GAForgetPwdIFNodeView::OnConfirm);
    }
    void OnInitializeComponent() override {
        InitAccountField(mAccountField);
        // "We send a code to your phone.", "We send a code to your email address."
        mExplanation->SetText(Lang::GetString(IsPhoneMode() ? "glacier_account_60" : "glacier_account_68"));
    }
    // An empty field is refused here, so an AccountStr left over from the login form isn't sent by
    // mistake. AfterCode notes the account at this moment, which is why it is called together with
    // the request.
    void OnConfirm() {
        if (IsInputRefused({WrongWithAccount(mAccountField->GetText())})) return;
        AccountMessageHelper::SendGetVerification(TempData().AccountStr, VerificationTypeEnum::ChangePassword,
                                                  AfterCode(this, &GoTo<LoginStage::EChangePwdStage>));
    }

    Ref<StyledText> mExplanation;
    Ref<InputField> mAccountField;
};

class GAChangePwdNodeView : public Page {
    void OnBind(Binder& node) override {
        Page::OnBind(node);
        node("mCodeIF", mCodeField)("mPasswordIF", mPasswordField)("mAgainPasswordIF", mRepeatedPasswordField);
        node("mConfirmBtn", &GAChangePwdNodeView::OnConfirm);
    }
    void OnInitializeComponent() override {
        for (const Ref<InputField>& field : {mPasswordField, mRepeatedPasswordField})
            field->SetContentType(InputField::ContentType::Password);
    }
    // Returns the message for the first fault, or null. The comparison comes before the form:
    // "abc" and "abd" give glacier_account_39, though both are too short as well.
    // WrongWithNewPassword has these two checks the other way round.
    const char* WrongWithInput() const {
        const std::string &password = mPasswordField->GetText(), &again = mRepeatedPasswordField->GetText();
        if (mCodeField->GetText().empty()) return "glacier_account_62";      // "Enter the code"
        if (password.empty() || again.empty()) return "glacier_account_35";  // "Something is missing."
        if (password != again) return "glacier_account_39";                  // "The two passwords differ."
        if (!CheckPassWord(password)) return "glacier_account_40";           // "A password has 6 to 14 characters..."
        return nullptr;
    }
    void OnConfirm() {
        // The block after too many wrong passwords stands last, so the player hears of it once his
        // input has no other fault.
        if (IsInputRefused({WrongWithInput(), TooManyErrors()})) return;
        const auto onChanged = [](bool isGood, const std::string&) {
            if (isGood) GoTo(LoginStage::EChangePwdSuccessStage);
        };
        // This page has no field for the account and takes the one typed on the page before. A
        // login form opened in between would have emptied AccountStr.
        AccountMessageHelper::SendChangePassword(TempData().AccountStr, mPasswordField->GetText(),
                                                 mCodeField->GetText(), {this, onChanged});
    }

    Ref<InputField> mCodeField, mPasswordField, mRepeatedPasswordField;
};

}  // namespace

// Makes a new page at each call, so returning to a stage doesn't bring back the fields as they
// were. ENone gives null.
Ref<UIItem> MakeLoginPage(EnumGALoginStage stage) {
    switch (stage) {
        case LoginStage::EWelcomeStage:
            // "Welcome back!", "Log in with your account, and find your city..."
            return Make<GAWelcomeNodeView>("glacier_account_10", "glacier_account_11", &GoTo<LoginStage::ELoginStage>);
        case LoginStage::ELoginStage: return Make<GALoginIFAccountNodeView>();
        // "You are logged in."
        case LoginStage::ELoginSuccessStage: return Make<GASuccessNodeView>("glacier_account_42", &GoBackToGame);
        case LoginStage::EForgetPwdStage: return Make<GAForgetPwdIFNodeView>();
        case LoginStage::EChangePwdStage: return Make<GAChangePwdNodeView>();
        // Leads to the login form and not to the game: the player signs in with his new password,
        // and that form starts with account and password cleared.
        case LoginStage::EChangePwdSuccessStage:
            // "Your password was changed."
            return Make<GASuccessNodeView>("glacier_account_1", &GoTo<LoginStage::ELoginStage>);
        default: return nullptr;
    }
}

}  // namespace GlacierAccount
