#pragma once
// What the pages for signing in and for a new account share.

#include "engine/ui/controls/Selectable.h"
#include "settings/account/glacier/AccountMessageHelper.h"
#include "settings/account/glacier/InternalManager.h"

namespace GlacierAccount {

using LoginStage = EnumGALoginStage;
using RegisterStage = EnumGARegisterStage;

void GoTo(LoginStage stage);
void GoTo(RegisterStage stage);
template <auto Stage>
void GoTo() {
    GoTo(Stage);
}
void GoBackToGame();

// ---- what may be typed ----

bool IsPhoneMode();  // accounts are phone numbers, else mail addresses
bool CheckUserAccount(const std::string& text);
bool CheckPassWord(const std::string& text);

// These functions return the key of a text that says what is wrong, or none.
const char* WrongWithAccount(const std::string& text);
const char* WrongWithNewPassword(const std::string& password, const std::string& again);
const char* TooManyErrors();

bool IsInputRefused(std::initializer_list<const char*> faults);  // tells the first thing that is wrong
void InitAccountField(const Ref<InputField>& field);

// ---- pages ----

class Page : public UIItem {
protected:
    void OnBind(Binder& node) override;
};

// The first page of signing in, or of a new account: a text, and a button that goes on.
class GAWelcomeNodeView : public Page {
public:
    GAWelcomeNodeView(const char* title, const char* content, Callback<> confirm)
        : mTitleKey(title), mTextKey(content), mConfirm(std::move(confirm)) {}

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    const char *const mTitleKey, *const mTextKey;
    const Callback<> mConfirm;
    Ref<StyledText> mTitle, mExplanation;
};

// The last page of either.
class GASuccessNodeView : public Page {
public:
    GASuccessNodeView(const char* content, Callback<> confirm) : mTextKey(content), mConfirm(std::move(confirm)) {}

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;

    const char* const mTextKey;
    const Callback<> mConfirm;
    Ref<StyledText> mExplanation;
};

// An account and its password: of one that exists, or of a new one.
class GAIFAccountNodeView : public Page {
protected:
    GAIFAccountNodeView() { SetAsset("glacieraccount/prefab/gaifaccountnodeview.assetbundle"); }

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowTicks();
    void OnConfirm();
    virtual const char* WrongWithPassword() const = 0;
    virtual void Submit() = 0;

    Ref<StyledText> mTitle, mExplanation, mRememberText;
    Ref<InputField> mAccountField, mPasswordField, mRepeatedPasswordField;
    Ref<Node> mAccountCheckMark, mPasswordCheckMark, mRepeatedPasswordCheckMark, mRemember, mRememberHelpButton;
    Ref<Toggle> mRememberToggle;
};

// Opens the next page, which asks for the code. A code that was sent a short time ago still counts, but not one for an
// account whose name he has changed meanwhile.
AccountMessageHelper::Answer AfterCode(UIItem* page, const Callback<>& openNext);

}  // namespace GlacierAccount
