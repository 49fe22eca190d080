#include "engine/text/Utf.h"
#include "settings/account/glacier/LoginPages.h"
#include "settings/account/glacier/PageParts.h"
#include "ui/ViewParts.h"

namespace GlacierAccount {

namespace {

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
                                                  AfterCode(this, &GoTo<RegisterStage::ERegisterCodeStage>));
    }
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
        // "We sent a code to {0}", "We sent a code to the email address {0}"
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
        if (IsInputRefused({Utf16Length(mCodeField->GetText()) == length ? nullptr : "glacier_account_46"})) return;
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

}  // namespace

Ref<UIItem> MakeRegisterPage(EnumGARegisterStage stage) {
    switch (stage) {
        case RegisterStage::EWelcomeStage:
            // "Welcome!", "All you need is a phone. We send it a code.", "All you need is an email address. We..."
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
