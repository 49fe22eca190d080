#include "settings/account/glacier/LoginPages.h"

#include "engine/device/Screen.h"
#include "engine/text/Utf.h"
#include "settings/account/AccountChecks.h"
#include "settings/account/glacier/AccountMessageHelper.h"
#include "ui/ViewParts.h"

namespace GlacierAccount {

namespace {

using LoginStage = EnumGALoginStage;
using RegisterStage = EnumGARegisterStage;

void GoTo(LoginStage stage) { TempData().CurLoginStage.SetValue(stage); }
void GoTo(RegisterStage stage) { TempData().CurRegisterStage.SetValue(stage); }

// ---- what may be typed ----

bool IsPhoneMode() { return SettingInfo().ShowCnTelephone; }

bool CheckUserAccount(const std::string& text) {
    return IsPhoneMode() ? AccountChecks::CheckIsPhoneNumberFormat(text) : AccountChecks::CheckIsMailFormat(text);
}
bool CheckPassWord(const std::string& text) { return !AccountChecks::WrongWithPassWord(text); }

// These functions return the key of a text that says what is wrong, or none.
const char* WrongWithAccount(const std::string& text) {
    if (text.empty()) return "glacier_account_35";  // "Something is missing."
    if (CheckUserAccount(text)) return nullptr;
    // "This is no phone number.", "This is no mail address."
    return IsPhoneMode() ? "glacier_account_38" : "glacier_account_37";
}

const char* WrongWithNewPassword(const std::string& password, const std::string& again) {
    if (password.empty() || again.empty()) return "glacier_account_35";  // "Something is missing."
    if (!CheckPassWord(password)) return "glacier_account_40";           // "A password has 6 to 14 characters..."
    if (password != again) return "glacier_account_39";                  // "The two passwords differ."
    return nullptr;
}

// Tells the first thing that is wrong.
bool IsRefused(std::initializer_list<const char*> faults) {
    for (const char* fault : faults) {
        if (!fault) continue;
        Ui().ShowAlert(fault);
        return true;
    }
    return false;
}

// "Too many wrong passwords. Close the account's windows, open them again..." Until he does, this refuses new
// accounts and new passwords, too.
const char* TooManyErrors() { return TempData().InputMushError ? "glacier_acccount_error_0010" : nullptr; }

void SetHint(const Ref<InputField>& field, const char* key) {
    Cast<Text>(field->placeholder())->SetText(Lang::GetString(key));
}

void InitAccountField(const Ref<InputField>& field) {
    field->SetContentType(IsPhoneMode() ? InputField::ContentType::IntegerNumber
                                        : InputField::ContentType::EmailAddress);
    SetHint(field, IsPhoneMode() ? "glacier_account_30" : "glacier_account_14");  // "Phone number", "Mail address"
    // Stored at each letter, so that a late answer for the previous account is ignored.
    field->onValueChanged.AddListener([](const std::string& typed) { TempData().AccountStr = typed; });
}

// ---- the pages ----

// High screens have room for a picture.
class Page : public UIItem {
protected:
    void OnBind(Binder& node) override {
        constexpr float highScreen = 1.72f;
        Ref<Node> logo;
        node("gLogoNode", logo);
        logo->SetActive(Screen::Aspect() * highScreen <= 1);
    }
};

// The first and the last page of signing in, or of a new account: a text, and a button that goes on.
class GAWelcomeNodeView : public Page {
public:
    GAWelcomeNodeView(const char* title, const char* content, Callback<> confirm)
        : mTitleKey(title), mTextKey(content), mConfirm(std::move(confirm)) {}

private:
    void OnBind(Binder& node) override {
        Page::OnBind(node);
        node("mTitleLb", mTitle)("mContentLb", mExplanation);
        node("btns/mCancelLoginBtn", [] { Ui().BackBaseView(); })("btns/mConfirmLoginBtn", [this] { mConfirm(); });
    }
    void OnInitializeComponent() override {
        mTitle->SetText(Lang::GetString(mTitleKey));
        mExplanation->SetText(Lang::GetString(mTextKey));
    }

    const char *const mTitleKey, *const mTextKey;
    const Callback<> mConfirm;
    Ref<StyledText> mTitle, mExplanation;
};

class GASuccessNodeView : public Page {
public:
    GASuccessNodeView(const char* content, Callback<> confirm) : mTextKey(content), mConfirm(std::move(confirm)) {}

private:
    void OnBind(Binder& node) override {
        Page::OnBind(node);
        node("mContentLb", mExplanation)("mConfirmLoginBtn", [this] { mConfirm(); });
    }
    void OnInitializeComponent() override { mExplanation->SetText(Lang::GetString(mTextKey)); }

    const char* const mTextKey;
    const Callback<> mConfirm;
    Ref<StyledText> mExplanation;
};

// An account and its password: of one that exists, or of a new one.
class GAIFAccountNodeView : public Page {
protected:
    GAIFAccountNodeView() { SetAsset("glacieraccount/prefab/gaifaccountnodeview.assetbundle"); }

    void OnBind(Binder& node) override {
        Page::OnBind(node);
        node("mTitleLb", mTitle)("mContentLb", mExplanation);
        node("mEmailIF", mAccountField)("mEmailIF/mECorrectImg", mAccountCheckMark);
        node("mPasswordIF", mPasswordField)("mPasswordIF/mPWCorrectImg", mPasswordCheckMark);
        node("mAgainPasswordIF", mRepeatedPasswordField)("mAgainPasswordIF/mAPWCorrectImg", mRepeatedPasswordCheckMark);
        node("mRemember", mRemember)("mRemember/mRemberToggle", mRememberToggle);
        node("mRemember/mRemberToggle/mTipsLb", mRememberText);
        // "This device remembers the account: next time one tap switches to..."
        node("mRemember/mRemTipsBtn", mRememberHelpButton, [] { Ui().ShowAlert("glacier_account_15"); });
        node("btns/mCancelLoginBtn", [] { Ui().BackBaseView(); });
        node("btns/mConfirmLoginBtn", &GAIFAccountNodeView::OnConfirm);
    }

    void OnInitializeComponent() override {
        const Callback<std::string> check(this, [this](const std::string&) { ShowTicks(); });
        for (const Ref<InputField>& field : {mAccountField, mPasswordField, mRepeatedPasswordField})
            field->onValueChanged.AddListener(check);
        InitAccountField(mAccountField);
        for (const Ref<InputField>& field : {mPasswordField, mRepeatedPasswordField})
            field->SetContentType(InputField::ContentType::Password);
        mRememberToggle->Changed.AddListener([](bool isOn) { TempData().IsRememberToggleOn = isOn; });
        TempData().IsRememberToggleOn = false;
        TempData().AccountStr = "";
        TempData().PasswordStr = "";
        ShowTicks();
    }

    void ShowTicks() {
        const std::string &password = mPasswordField->GetText(), &again = mRepeatedPasswordField->GetText();
        mAccountCheckMark->SetActive(CheckUserAccount(mAccountField->GetText()));
        mPasswordCheckMark->SetActive(CheckPassWord(password));
        mRepeatedPasswordCheckMark->SetActive(CheckPassWord(again) && again == password);
    }

    void OnConfirm() {
        const std::string &account = mAccountField->GetText(), &password = mPasswordField->GetText();
        if (IsRefused({WrongWithAccount(account), WrongWithPassword(), TooManyErrors()})) return;
        TempData().PasswordStr = password;
        Submit();
    }
    virtual const char* WrongWithPassword() const = 0;
    virtual void Submit() = 0;

    Ref<StyledText> mTitle, mExplanation, mRememberText;
    Ref<InputField> mAccountField, mPasswordField, mRepeatedPasswordField;
    Ref<Node> mAccountCheckMark, mPasswordCheckMark, mRepeatedPasswordCheckMark, mRemember, mRememberHelpButton;
    Ref<Toggle> mRememberToggle;
};

class GALoginIFAccountNodeView : public GAIFAccountNodeView {
    void OnInitializeComponent() override {
        GAIFAccountNodeView::OnInitializeComponent();
        mTitle->SetText(Lang::GetString("glacier_account_05"));         // "Log in"
        mExplanation->SetText(Lang::GetString("glacier_account_57"));   // "Log in with your account and its password."
        mRememberText->SetText(Lang::GetString("glacier_account_13"));  // "Remember me"
        mRepeatedPasswordField->SetActive(false);
    }
    const char* WrongWithPassword() const override {
        // "A password has 6 to 14 characters, letters and digits among them."
        return CheckPassWord(mPasswordField->GetText()) ? nullptr : "glacier_account_40";
    }
    void Submit() override {
        AccountMessageHelper::SendLoginAccount(TempData().AccountStr, TempData().PasswordStr, /*verification=*/"",
                                               {this, &GALoginIFAccountNodeView::OnLogin});
    }
    void OnLogin(bool isGood, const std::string&) {
        if (!isGood) return;
        if (TempData().IsRememberToggleOn)
            Account().LocalAccountManager.AddLocalAccountData(SettingInfo().AccountUuid, SettingInfo().AccountName);
        GoTo(LoginStage::ELoginSuccessStage);
    }
};

// Opens the next page, which asks for the code. A code that was sent a short time ago still counts, but not one for an
// account whose name he has changed meanwhile.
template <class Stage>
AccountMessageHelper::Answer AfterCode(UIItem* page, Stage next) {
    return {page, [next, account = TempData().AccountStr](bool isGood, const std::string& code) {
                if (account != TempData().AccountStr) return;
                if (isGood) Ui().CreateToast(Lang::GetString("glacier_account_63"));  // "The code is on its way."
                if (isGood || code == AccountMessageHelper::codeIsOnItsWay) GoTo(next);
            }};
}

class GARegisterIFAccountNodeView : public GAIFAccountNodeView {
    void OnInitializeComponent() override {
        GAIFAccountNodeView::OnInitializeComponent();
        mTitle->SetText(Lang::GetString("glacier_account_27"));         // "New account"
        mRememberText->SetText(Lang::GetString("glacier_account_28"));  // "Send me news"
        mExplanation->SetActive(false);
        mRememberHelpButton->SetActive(false);
        mRemember->SetActive(!IsPhoneMode());
    }
    const char* WrongWithPassword() const override {
        return WrongWithNewPassword(mPasswordField->GetText(), mRepeatedPasswordField->GetText());
    }
    void Submit() override {
        AccountMessageHelper::SendGetVerification(TempData().AccountStr, VerificationTypeEnum::CreateAccount,
                                                  AfterCode(this, RegisterStage::ERegisterCodeStage));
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
        // "We send a code to your phone.", "We send a code to your mail address."
        mExplanation->SetText(Lang::GetString(IsPhoneMode() ? "glacier_account_60" : "glacier_account_68"));
    }
    void OnConfirm() {
        if (IsRefused({WrongWithAccount(mAccountField->GetText())})) return;
        AccountMessageHelper::SendGetVerification(TempData().AccountStr, VerificationTypeEnum::ChangePassword,
                                                  AfterCode(this, LoginStage::EChangePwdStage));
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
    const char* WrongWithInput() const {
        const std::string &password = mPasswordField->GetText(), &again = mRepeatedPasswordField->GetText();
        if (mCodeField->GetText().empty()) return "glacier_account_62";      // "Enter the code"
        if (password.empty() || again.empty()) return "glacier_account_35";  // "Something is missing."
        if (password != again) return "glacier_account_39";                  // "The two passwords differ."
        if (!CheckPassWord(password)) return "glacier_account_40";           // "A password has 6 to 14 characters..."
        return nullptr;
    }
    void OnConfirm() {
        if (IsRefused({WrongWithInput(), TooManyErrors()})) return;
        const auto onChanged = [](bool isGood, const std::string&) {
            if (isGood) GoTo(LoginStage::EChangePwdSuccessStage);
        };
        AccountMessageHelper::SendChangePassword(TempData().AccountStr, mPasswordField->GetText(),
                                                 mCodeField->GetText(), {this, onChanged});
    }

    Ref<InputField> mCodeField, mPasswordField, mRepeatedPasswordField;
};

// The code that was sent to a new account, a box for each character. A field behind the boxes takes the typing.
class GACodeNodeView : public Page {
    static constexpr int length = 6;

    void OnBind(Binder& node) override {
        Page::OnBind(node);
        node("mContentLb", mExplanation)("mVerificationNode/mVerification", mCodeField);
        node("mVerificationNode/mCodeLbs/mCodeLb{0}/mCodeLb", mCodeCharacters, length);
        node("btns/mCancelLoginBtn", [] { Ui().BackBaseView(); });
        node("btns/mConfirmLoginBtn", &GACodeNodeView::OnConfirm);
    }
    void OnInitializeComponent() override {
        // "We sent a code to {0}", "We sent a code to the mail address {0}"
        mExplanation->SetText(Lang::GetString(IsPhoneMode() ? "glacier_account_tip5" : "glacier_account_tip4",
                                              AccountInText(TempData().AccountStr)));
        mCodeField->SetCharacterLimit(length);
        // An emoji would take two boxes.
        mCodeField->onValidateInput = [](const std::string&, int, char32_t typed) { return RefuseEmoji(typed); };
        mCodeField->onValueChanged.AddListener({this, &GACodeNodeView::ShowCode});
    }
    void ShowCode(const std::string& code) {
        const std::u16string units = ToUtf16(code);
        for (size_t i = 0; i < mCodeCharacters.size(); ++i)
            mCodeCharacters[i]->SetText(i < units.size() ? ToUtf8(units.substr(i, 1)) : "");
    }
    void OnConfirm() {
        // "The code has six characters."
        if (IsRefused({Utf16Length(mCodeField->GetText()) == length ? nullptr : "glacier_account_46"})) return;
        const auto onCreated = [this](bool isGood, const std::string&) {
            if (isGood) return GoTo(RegisterStage::ERegisterSuccessStage);
            mCodeField->SetText("");
        };
        AccountMessageHelper::SendCreateAccount(TempData().AccountStr, TempData().PasswordStr, mCodeField->GetText(),
                                                IsPhoneMode() || TempData().IsRememberToggleOn, {this, onCreated});
    }

    Ref<StyledText> mExplanation;
    Ref<InputField> mCodeField;
    std::vector<Ref<StyledText>> mCodeCharacters;
};

template <auto Stage>
void GoTo() {
    GoTo(Stage);
}
void GoBackToGame() { Account().GALRBackToGame(); }

}  // namespace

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
        case LoginStage::EChangePwdSuccessStage:
            // "Your password was changed."
            return Make<GASuccessNodeView>("glacier_account_1", &GoTo<LoginStage::ELoginStage>);
        default: return nullptr;
    }
}

Ref<UIItem> MakeRegisterPage(EnumGARegisterStage stage) {
    switch (stage) {
        case RegisterStage::EWelcomeStage:
            // "Welcome!", "All you need is a phone. We send it a code.", "All you need is a mail address. We send..."
            return Make<GAWelcomeNodeView>("glacier_account_26",
                                           IsPhoneMode() ? "glacier_account_47" : "glacier_account_12",
                                           &GoTo<RegisterStage::ERegisterStage>);
        case RegisterStage::ERegisterStage: return Make<GARegisterIFAccountNodeView>();
        case RegisterStage::ERegisterCodeStage: return Make<GACodeNodeView>();
        // "Your account is ready."
        case RegisterStage::ERegisterSuccessStage: return Make<GASuccessNodeView>("glacier_account_43", &GoBackToGame);
        default: return nullptr;
    }
}

}  // namespace GlacierAccount
