/*
 * Holds the windows for signing in to a Glacier account, creating one, changing or finding its
 * password, and seeing what is bound to it. ShowGlacierView opens the window for a view type, and
 * the windows lead to each other through GoTo, which closes one before it opens the next. Requests
 * go out through GlacierImpl or AccountBindHandler. Success comes back as a message from
 * MessageBroker, so a window subscribes when it is set up and stays open until its message arrives
 * or the player leaves it.
 */
#include "settings/account/dialogs/GlacierDialogs.h"

#include "app/platform/PlatformHelper.h"
#include "app/specs/GameHelpSpec.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "engine/reactive/MessageBroker.h"
#include "settings/SettingSystem.h"
#include "settings/account/AccountBindDataProvider.h"
#include "settings/account/AccountBindHandler.h"
#include "settings/account/AccountChecks.h"
#include "settings/account/WebPicture.h"
#include "settings/account/dialogs/GlacierImpl.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "ui/alerts/UIAlertBody.h"
#include "ui/effects/AdvancedImage.h"
#include "ui/richtext/AsTyped.h"
#include "ui/richtext/Links.h"
#include "ui/richtext/UIRichText.h"

namespace {

using ViewType = EnumGlacierViewType;

// Looked up anew each time, because the account can change while a window is open. May be null.
Ptr<AccountBindData> GlacierData() { return BoundAccounts().GetBindData(EnumBindPlatform::Glacier); }

void SetPlaceholder(const Ref<InputField>& field, const char* key) {
    // Expects the placeholder to be a Text.
    Cast<Text>(field->placeholder())->SetText(Lang::GetString(key));
}

// What the windows share: the help button, the way to the next window, and the checks with a
// toast. A window that overrides OnBind has to call this one too, or its help button does nothing.
class GlacierDialog : public UIAlertBody {
protected:
    void OnBind(Binder& node) override {
        constexpr int32_t questions = 45247;
        node("Title/btn_Faq", [] { GameHelpSpec::ShowFAQSection(questions); });
    }
    // With None the window closes and no other opens.
    void GoTo(ViewType next) {
        CloseAlert();
        ShowGlacierView(next);
    }
    // When the message comes. None: the window only closes.
    template <class MESSAGE>
    void GoOnAfter(ViewType next = ViewType::None) {
        // The subscription is tied to the window's Disposables, and `next` is copied because the
        // message comes later.
        MessageBroker::Receive<MESSAGE>({this, [this, next](const MESSAGE&) { GoTo(next); }}).AddTo(Disposables());
    }

    // An account is a phone number or an e-mail address, depending on IsShowCn; keyboard type and
    // hint must agree on which.
    void InitAccountField(const Ref<InputField>& field) {
        const bool isPhone = GlacierImpl::IsShowCn();
        field->SetContentType(isPhone ? InputField::ContentType::IntegerNumber : InputField::ContentType::EmailAddress);
        SetPlaceholder(field, isPhone ? "glacier_account_username_cn" : "glacier_account_username");
    }
    // Tells the player what is wrong, if anything is.
    static bool IsRefused(bool isWrong, const char* key) {
        if (isWrong) ToastOf(key);
        return isWrong;
    }
};

// Serves both for binding and for switching. The two differ in the heading, in the test for the
// account already in use, and in the message that ends them.
class GlacierAccount_SignIn : public GlacierDialog {
    void OnBind(Binder& node) override {
        GlacierDialog::OnBind(node);
        node("mLblConent", mContent)("inp_userAccount", mAccount)("inp_TokenAccount", mPassword);
        node("Links/ForgetPassword", [this] { GoTo(ViewType::ChangePassword); });  // which asks for a code instead
        node("Links/CreateAccount", [this] { GoTo(ViewType::CreateNew); });
        node("Bottom/btn_Cancel", [this] { CloseAlert(); })("Bottom/btn_Signni", &GlacierAccount_SignIn::OnSignIn);
    }
    void OnInitializeComponent() override {
        InitAccountField(mAccount);
        mPassword->SetContentType(InputField::ContentType::Password);
        // Read once, at the start. The operation type must therefore be set before the window
        // opens; anything other than BindAccount counts as switching.
        mSwitchesAccount =
            Systems().Setting()->AccountBindHandler.CurrentOperationType != EnumAccountOperationType::BindAccount;
        if (mSwitchesAccount) mContent->SetText(Lang::GetString(105282));  // "Switch account"
        // Both endings are subscribed to, whichever role the window has: after binding it goes on
        // to the list of bound games, after switching it only closes.
        GoOnAfter<GlacierAccountMessage_BindSuccess>(ViewType::HasBind);
        GoOnAfter<GlacierAccountMessage_SwitchSuccess>();
        // Nothing in this window clears the flag again, so from then on OnSignIn refuses before it
        // looks at the input.
        const auto onErrors = [this](const GlacierAccountMessage_PassWordErrorMuch&) { mHadTooManyErrors = true; };
        MessageBroker::Receive<GlacierAccountMessage_PassWordErrorMuch>({this, onErrors}).AddTo(Disposables());
    }
    void OnSignIn() {
        const std::string &account = mAccount->GetText(), &passWord = mPassword->GetText();
        const Ptr<AccountBindData> bound = GlacierData();
        // Matters only when switching. The stored name may be in the form that ChangeAccountName
        // gives, so the input is compared both as typed and in that form.
        const bool isSame = mSwitchesAccount && bound && bound->IsBound() &&
                            (bound->PlatformUserName == account ||
                             bound->PlatformUserName == AccountChecks::ChangeAccountName(account));
        if (IsRefused(mHadTooManyErrors, "glacier_acccount_error_0010") ||  // "Too many wrong..."
            IsRefused(!GlacierImpl::CheckUserAccount(account),
                      "glacier_account_tip1") ||                    // "This isn't a valid..."
            IsRefused(passWord.empty(), "glacier_account_tip2") ||  // "A password has 6 to 14..."
            IsRefused(isSame, "glacier_account_tip6"))              // "This account is in use..."
            return;
        // The window stays open here; one of the messages subscribed to above closes it.
        GlacierImpl::LoginGlacierAccount(account, passWord);
    }

    Ref<StyledText> mContent;
    Ref<InputField> mAccount, mPassword;
    bool mSwitchesAccount = false, mHadTooManyErrors = false;
};

// Used for a new account and, after ShowChangePassWordView, for a new password. Both need the same
// fields: account, password twice, and the code that was sent.
class GlacierAccount_CreateNew : public GlacierDialog {
public:
    // Called on the window that OpenAlert returns, after the fields are bound. It replaces the
    // texts for a new account and hides the rules, which belong only to creating one.
    void ShowChangePassWordView() {
        mChangesPassword = true;
        mContent->SetText(Lang::GetString("glacier_account_change"));
        SetPlaceholder(mPassword, "glacier_account_newpassword");
        SetPlaceholder(mRepeatedPassword, "glacier_account_newpassword2");  // "Repeat the new password"
        mCreateButton->SetButtonText(Lang::GetString("blog_modify_label"));
        mRules->SetActive(false);
    }

private:
    void OnBind(Binder& node) override {
        GlacierDialog::OnBind(node);
        node("mLblConent", mContent)("inp_userAccount", mAccount)("inp_TokenAccount", mPassword);
        node("inp_TokenAccount2", mRepeatedPassword)("Code/inp_verification", mVerification);
        node("Code/btn_Verify", mVerifyButton, &GlacierAccount_CreateNew::OnVerify)("CreateAccount", mRules);
        node("Bottom/btn_Cancel", [this] { GoTo(ViewType::SignNi); });
        node("Bottom/btn_Create", mCreateButton, &GlacierAccount_CreateNew::OnCreate);
    }
    void OnInitializeComponent() override {
        using Page = GameHelpSpec::EnumAgreementAndPrivate;
        InitAccountField(mAccount);
        for (const Ref<InputField>& field : {mPassword, mRepeatedPassword})
            field->SetContentType(InputField::ContentType::Password);
        mRules->SetText(Lang::GetString("glacier_account_rules", AsPlainLink(Lang::GetString(Lang::PrivacyPolicy)),
                                        AsPlainLink(Lang::GetString(4100008))));  // "Terms of Service"
        // The link "0" opens the privacy page and any other link the agreement.
        mRules->OnLinkClick = [](const std::string& link) {
            GameHelpSpec::ShowAgreementAndPrivate(link == "0" ? Page::Private : Page::Agreemnet);
        };
        // The button is locked only when the sending is confirmed, so after a failed request the
        // player can try again.
        const auto onSent = [this](const GlacierAccountMessage_VerifySuccess&) {
            mVerifyButton->SetInteractable(false);
            mVerifyButton->SetButtonText(Lang::GetString("glacier_account_verify3"));  // "Sent"
        };
        MessageBroker::Receive<GlacierAccountMessage_VerifySuccess>({this, onSent}).AddTo(Disposables());
        GoOnAfter<GlacierAccountMessage_BindSuccess>(ViewType::HasBind);
        GoOnAfter<GlacierAccountMessage_ChangeSuccess>();
    }
    void OnVerify() {
        using Type = GlacierImpl::VerificationTypeEnum;
        // The account is checked before a code is asked for. The type of the request follows the
        // window's role at the time of the click.
        const std::string& account = mAccount->GetText();
        // "This isn't a valid account name."
        if (!IsRefused(!GlacierImpl::CheckUserAccount(account), "glacier_account_tip1"))
            GlacierImpl::VerificationGlacierAccount(account, mChangesPassword ? Type::ChangePassWord : Type::Create);
    }
    // The checks run from the account to the code, and the first that fails ends the attempt with
    // the input still in place.
    void OnCreate() {
        const std::string &account = mAccount->GetText(), &passWord = mPassword->GetText();
        const std::string& code = mVerification->GetText();
        // "This isn't a valid account name."
        if (IsRefused(!GlacierImpl::CheckUserAccount(account), "glacier_account_tip1") ||
            !GlacierImpl::CheckPassWord(passWord) ||
            IsRefused(mRepeatedPassword->GetText() != passWord,
                      "glacier_account_tip3") ||                 // "The two passwords differ."
            IsRefused(code.empty(), "glacier_account_verify2"))  // "Enter the code"
            return;
        // Both requests carry the same three values; the repeated password is only compared here
        // and isn't sent.
        if (mChangesPassword)
            GlacierImpl::ChangeGlacierPassword(account, passWord, code);
        else
            GlacierImpl::CreateGlacierAccount(account, passWord, code);
    }

    Ref<StyledText> mContent;
    Ref<InputField> mAccount, mPassword, mRepeatedPassword, mVerification;
    Ref<StyledButton> mVerifyButton, mCreateButton;
    Ref<UIRichText> mRules;
    // Set after the window has been bound, so the handlers read it when they are clicked and not
    // when they are made.
    bool mChangesPassword = false;
};

// What an account is, before one is made or changed.
class GlacierAccount_CreateTips : public GlacierDialog {
public:
    // Changes the heading and the target of the continue button; the note below stays the same for
    // both roles.
    void ShowChangePassWordView() {
        mChangesPassword = true;
        mContent->SetText(Lang::GetString("glacier_account_change"));
    }

private:
    void OnBind(Binder& node) override {
        GlacierDialog::OnBind(node);
        node("mLblConent", mContent)("mLblConent2", mNote);
        node("Bottom/btn_Cancel", [this] { GoTo(ViewType::SignNi); });
        // The lambda holds `this` and not the flag's value, since ShowChangePassWordView sets the
        // flag only after this binding.
        node("Bottom/btn_Continue",
             [this] { GoTo(mChangesPassword ? ViewType::ChangePassword : ViewType::CreateNew); });
    }
    void OnInitializeComponent() override {
        // "Your account is a phone number. We send it a code, which you enter..."
        mNote->SetText(Lang::GetString(GlacierImpl::IsShowCn() ? "glacier_account_createnew_tips2"
                                                               : "glacier_account_createnew_tips"));
    }

    Ref<StyledText> mContent, mNote;
    bool mChangesPassword = false;
};

class GlacierAccount_Forget : public GlacierDialog {
    void OnBind(Binder& node) override {
        GlacierDialog::OnBind(node);
        node("inp_userAccount", mAccount);
        // The name goes out as typed, without the check that the other windows make first.
        node("btn_Find", [this] { GlacierImpl::ForgetGlacierAccount(mAccount->GetText()); });
    }
    void OnInitializeComponent() override {
        InitAccountField(mAccount);
        GoOnAfter<GlacierAccountMessage_ForgetSuccess>();
    }

    Ref<InputField> mAccount;
};

// One row in the list of bound games. A row without a game, of type None, shows only the
// "continue" text.
class GlacierAccount_BindInfo : public UIItem {
public:
    // Sets each part whatever its value, because a row may have shown another game before.
    void Binding(const GlacierBindInfo& info) {
        const bool isGame = info.Type != GlacierGameEnum::None;
        mStoreUrl = info.StoreUrl;
        mBoundMark->SetActive(isGame && info.HasBind);
        mTexts->SetActive(isGame);
        mTextContinue->SetActive(!isGame);
        mState->SetText(Lang::GetString(info.HasBind ? 105295 : 105230));  // "Bound", "Not bound"
        mText->SetText(AsTyped(info.Name));
        mIcon->SetSprite(
            SpriteCollectionManager::GetSprite(info.Type == GlacierGameEnum::KEL ? "icon_kel" : "glac_unknow"));
        // Comes after the local sprite, which remains visible if the address isn't a web address
        // or no picture arrives.
        ShowWebPicture(*this, mIcon, info.PicUrl);
    }

private:
    void OnBind(Binder& node) override {
        // The empty path binds the row itself, so a click anywhere on it opens the store. The
        // address is read at the click, and a row without one does nothing.
        node("", [this] {
            if (!mStoreUrl.empty()) PlatformHelper::OpenURL(mStoreUrl);
        });
        node("Icon", mIcon)("Texts", mTexts)("Texts/Text", mText)("Texts/Desc", mState);
        node("TextContinue", mTextContinue)("BindSpr", mBoundMark);
    }

    Ref<AdvancedImage> mIcon;
    Ref<StyledText> mText, mState;
    Ref<Node> mTexts, mTextContinue, mBoundMark;
    std::string mStoreUrl;
};

// Shows the account that is bound and the games that use it, and offers to unbind it.
class GlacierAccount_HasBind : public GlacierDialog {
    void OnBind(Binder& node) override {
        GlacierDialog::OnBind(node);
        node("mLblAccount", mAccountName)("mInfoList", mBindings);
        node("UnBind", [this] {
            // Closes first; what follows uses the account as it is now and nothing of the window.
            CloseAlert();
            if (const Ptr<AccountBindData> bound = GlacierData())
                Systems().Setting()->AccountBindHandler.DoUnBindAccount(bound);
        });
    }
    void OnInitializeComponent() override {
        const auto onTold = [this](const GlacierAccountMessage_BindInfo& told) {
            ShowRows<GlacierAccount_BindInfo>(mBindings, told.BindInfos);
        };
        // Subscribed before the request below is sent, so that an early answer isn't missed.
        MessageBroker::Receive<GlacierAccountMessage_BindInfo>({this, onTold}).AddTo(Disposables());
        const Ptr<AccountBindData> bound = GlacierData();
        // Without a bound account there is no id to ask with, so the name and the list stay
        // unfilled.
        if (!bound || !bound->IsBound()) return;
        mAccountName->SetText(AsTyped(bound->PlatformUserName));
        GlacierImpl::BindInfoGlacierAccount(bound->PlatformUserId.Value());
    }

    Ref<StyledText> mAccountName;
    Ref<TableView> mBindings;
};

}  // namespace

// The single entry to these windows, also for GoTo. SignNi and Switch share a window, and so do
// creating an account and changing its password.
void ShowGlacierView(EnumGlacierViewType viewType) {
    switch (viewType) {
        case ViewType::SignNi:
        case ViewType::Switch:  // the window asks AccountBindHandler which of the two it is
            OpenAlert<GlacierAccount_SignIn>();
            break;
        case ViewType::Forget: OpenAlert<GlacierAccount_Forget>(); break;
        case ViewType::CreateNew: OpenAlert<GlacierAccount_CreateNew>(); break;
        case ViewType::CreateNewTips: OpenAlert<GlacierAccount_CreateTips>(); break;
        // Opened as for a new account, then turned into the window for a new password. The order
        // matters: the change of texts needs the bound window.
        case ViewType::ChangePassword: OpenAlert<GlacierAccount_CreateNew>()->ShowChangePassWordView(); break;
        case ViewType::ChangePasswordTips: OpenAlert<GlacierAccount_CreateTips>()->ShowChangePassWordView(); break;
        case ViewType::HasBind: OpenAlert<GlacierAccount_HasBind>(); break;
        case ViewType::None: break;
    }
}
