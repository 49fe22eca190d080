/*
 * Holds what the account pages share: the checks of typed text, the moves between stages and the
 * base pages. A check returns the key of its message, or null if it finds no fault, and
 * IsInputRefused shows the first message and tells the page to stop. In the form, OnConfirm runs
 * the checks, stores the password in TempData and calls the derived page's Submit. The account is
 * in TempData already, because a listener stores it at each letter.
 */
#include "settings/account/glacier/PageParts.h"

#include "engine/device/Screen.h"
#include "settings/account/AccountChecks.h"
#include "ui/ViewParts.h"

namespace GlacierAccount {

namespace {

// The field's placeholder has to be a Text, as its text is set through the cast.
void SetHint(const Ref<InputField>& field, const char* key) {
    Cast<Text>(field->placeholder())->SetText(Lang::GetString(key));
}

}  // namespace

void GoTo(LoginStage stage) { TempData().CurLoginStage.SetValue(stage); }
void GoTo(RegisterStage stage) { TempData().CurRegisterStage.SetValue(stage); }
void GoBackToGame() { Account().GALRBackToGame(); }

// ---- what may be typed ----

bool IsPhoneMode() { return SettingInfo().ShowCnTelephone; }

// Goes by the same setting as the hint, the content type and the messages, so these four have to
// change together.
bool CheckUserAccount(const std::string& text) {
    return IsPhoneMode() ? AccountChecks::CheckIsPhoneNumberFormat(text) : AccountChecks::CheckIsMailFormat(text);
}
bool CheckPassWord(const std::string& text) { return !AccountChecks::WrongWithPassWord(text); }

// Returns null for an acceptable account. Empty input is caught first, to get its own message
// instead of the one for a wrong format.
const char* WrongWithAccount(const std::string& text) {
    if (text.empty()) return "glacier_account_35";  // "Something is missing."
    if (CheckUserAccount(text)) return nullptr;
    // "This isn't a valid phone number.", "This isn't a valid email address."
    return IsPhoneMode() ? "glacier_account_38" : "glacier_account_37";
}

// The form is judged before the comparison: "abc" typed twice gives glacier_account_40, and two
// well-formed but different passwords give glacier_account_39.
const char* WrongWithNewPassword(const std::string& password, const std::string& again) {
    if (password.empty() || again.empty()) return "glacier_account_35";  // "Something is missing."
    if (!CheckPassWord(password)) return "glacier_account_40";           // "A password has 6 to 14 characters..."
    if (password != again) return "glacier_account_39";                  // "The two passwords differ."
    return nullptr;
}

// Shows one alert at most, so callers list the faults in order of importance; null stands for a
// check that was passed. With null, glacier_account_40 and glacier_account_39 the player sees the
// second entry alone.
bool IsInputRefused(std::initializer_list<const char*> faults) {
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

void InitAccountField(const Ref<InputField>& field) {
    field->SetContentType(IsPhoneMode() ? InputField::ContentType::IntegerNumber
                                        : InputField::ContentType::EmailAddress);
    SetHint(field, IsPhoneMode() ? "glacier_account_30" : "glacier_account_14");  // "Phone number", "Email address"
    // Stored at each letter, so that a late answer for the previous account is ignored.
    field->onValueChanged.AddListener([](const std::string& typed) { TempData().AccountStr = typed; });
}

// ---- pages ----

// High screens have room for a picture.
void Page::OnBind(Binder& node) {
    // The logo shows up to an aspect of about 0.58: 0.5625 gives 0.97 and shows it, 0.75 gives
    // 1.29 and hides it. The layout of each page that calls this needs a gLogoNode.
    constexpr float highScreen = 1.72f;
    Ref<Node> logo;
    node("gLogoNode", logo);
    logo->SetActive(Screen::Aspect() * highScreen <= 1);
}

void GAWelcomeNodeView::OnBind(Binder& node) {
    Page::OnBind(node);
    node("mTitleLb", mTitle)("mContentLb", mExplanation);
    // Cancel leaves the whole window and doesn't go back by a stage; confirm runs the callback the
    // page was made with.
    node("btns/mCancelLoginBtn", [] { Ui().BackBaseView(); })("btns/mConfirmLoginBtn", [this] { mConfirm(); });
}

void GAWelcomeNodeView::OnInitializeComponent() {
    mTitle->SetText(Lang::GetString(mTitleKey));
    mExplanation->SetText(Lang::GetString(mTextKey));
}

void GASuccessNodeView::OnBind(Binder& node) {
    Page::OnBind(node);
    node("mContentLb", mExplanation)("mConfirmLoginBtn", [this] { mConfirm(); });
}

void GASuccessNodeView::OnInitializeComponent() { mExplanation->SetText(Lang::GetString(mTextKey)); }

// Binds the parts for all forms, the repeated password included; a page that doesn't need one
// hides it afterwards.
void GAIFAccountNodeView::OnBind(Binder& node) {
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

void GAIFAccountNodeView::OnInitializeComponent() {
    // One callback serves the three fields, since ShowTicks reads them all again: a change of the
    // first password also affects the mark of the repeated one.
    const Callback<std::string> check(this, [this](const std::string&) { ShowTicks(); });
    for (const Ref<InputField>& field : {mAccountField, mPasswordField, mRepeatedPasswordField})
        field->onValueChanged.AddListener(check);
    InitAccountField(mAccountField);
    for (const Ref<InputField>& field : {mPasswordField, mRepeatedPasswordField})
        field->SetContentType(InputField::ContentType::Password);
    mRememberToggle->Changed.AddListener([](bool isOn) { TempData().IsRememberToggleOn = isOn; });
    // TempData outlives the page, so what an earlier form left is cleared here. The toggle reports
    // changes only, so its starting value has to be set by hand.
    TempData().IsRememberToggleOn = false;
    TempData().AccountStr = "";
    TempData().PasswordStr = "";
    // Nothing has been typed yet, so the listeners haven't set the marks.
    ShowTicks();
}

void GAIFAccountNodeView::ShowTicks() {
    const std::string &password = mPasswordField->GetText(), &again = mRepeatedPasswordField->GetText();
    mAccountCheckMark->SetActive(CheckUserAccount(mAccountField->GetText()));
    mPasswordCheckMark->SetActive(CheckPassWord(password));
    // Being equal isn't enough: two identical passwords of a wrong form get no mark.
    mRepeatedPasswordCheckMark->SetActive(CheckPassWord(again) && again == password);
}

// WrongWithPassword and Submit belong to the derived page. PasswordStr is set between them, so it
// holds a password that passed the checks when Submit reads it.
void GAIFAccountNodeView::OnConfirm() {
    const std::string &account = mAccountField->GetText(), &password = mPasswordField->GetText();
    if (IsInputRefused({WrongWithAccount(account), WrongWithPassword(), TooManyErrors()})) return;
    TempData().PasswordStr = password;
    Submit();
}

// Makes the callback for a request that sends a code. It copies the account at once, so it has to
// be called when the request goes out: if the player then types another account, the late answer
// no longer matches and opens nothing.
AccountMessageHelper::Answer AfterCode(UIItem* page, const Callback<>& openNext) {
    const auto onSent = [openNext, account = TempData().AccountStr](bool isGood, const std::string& code) {
        if (account != TempData().AccountStr) return;
        if (isGood) Ui().CreateToast(Lang::GetString("glacier_account_63"));  // "The code is on its way."
        // A failure with codeIsOnItsWay moves on as well, but without the toast, as the player can
        // still enter a code. Other failures leave the page as it is.
        if (isGood || code == AccountMessageHelper::codeIsOnItsWay) openNext();
    };
    return {page, onSent};
}

}  // namespace GlacierAccount
