/*
 * Shows a button for each usable platform and turns a press on it into binding, unbinding or
 * switching. InitBindView stores the mode in the page and in the handler before it makes the
 * buttons, because each button reads the handler's mode to choose its label. A press passes
 * through OnClickPlatform, which may ask or warn first, and then SignIn, which starts the sign-in.
 * The platform's answer goes to the handler, not back to this page.
 */
#include "settings/account/AccountBindNextView.h"

#include "app/platform/PublishHelper.h"
#include "assets/sprites/SpriteCollectionManager.h"
#include "login/session/AwayRefusals.h"
#include "settings/SettingSystem.h"
#include "settings/account/GlacierImplV2.h"
#include "ui/ViewParts.h"
#include "ui/effects/AdvancedImage.h"

namespace {

AccountBindHandler& Accounts() { return Systems().Setting()->AccountBindHandler; }

class PlatformBindCellBtn : public UIItem {
public:
    Callback<Ref<AccountBindData>> OnClickedListener;

    // For binding, the label comes from the subscription alone and follows the user id, so it
    // changes while the page is open. ShowBindState reads mAccount, which therefore has to be set
    // first. For switching, the text is set once.
    void Binding(const Ref<AccountBindData>& account) {
        mAccount = account;
        const BindPlatformSpec& spec = BindAccountSpec::SpecOf(account->Platform);
        mPlatformIcon->SetSprite(SpriteCollectionManager::GetSprite(spec.Icon));
        if (Accounts().CurrentOperationType != EnumAccountOperationType::SwitchAccount) {
            account->PlatformUserId.Subscribe({this, &PlatformBindCellBtn::ShowBindState}).AddTo(WhileBound());
            return;
        }
        // "Account"
        mPlatformButton->SetButtonText(spec.SwitchText
                                           ? Lang::GetString(spec.SwitchText)
                                           : BindAccountSpec::TextOf(spec.Name) + " " + Lang::GetString(105253));
    }

private:
    void OnBind(Binder& node) override {
        node("mPlatformLoginBtn", mPlatformButton, [this] { OnClickedListener(mAccount); });
        node("mPlatformLoginBtn/mPlatformIcon", mPlatformIcon);
    }
    void ShowBindState() {
        mPlatformButton->SetButtonText(mAccount->GetBindBtnText());
        mPlatformButton->SetStyle(mAccount->IsBound() ? ButtonStyleEnum::LargeButtonNormalRed
                                                      : ButtonStyleEnum::LargeButtonNormalBlue);
    }

    Ref<AccountBindData> mAccount;
    Ref<StyledButton> mPlatformButton;
    Ref<AdvancedImage> mPlatformIcon;
};

}  // namespace

void AccountBindNextView::Open(EnumAccountOperationType operation) {
    if (!IsRefusedOnOtherServers()) UIManager::CreateActionBarView<AccountBindNextView>()->InitBindView(operation);
}

void AccountBindNextView::InitBindView(Operation operation) {
    const bool isBind = operation == Operation::BindAccount;
    mOperation = operation;
    // Has to precede ShowItems: PlatformBindCellBtn::Binding reads it.
    Accounts().CurrentOperationType = operation;
    ActionProvider->SetTitle(Lang::GetString(isBind ? 105258 : 105282));  // "Bind an account", "Switch account"
    // "Bind an account, and you find your city again...", "Sign in, and go on with the city that belongs..."
    mDescription->SetText(Lang::GetString(isBind ? 105289 : 105252));
    mDescription->SetActive(PublishHelper::CanBindGooglePlay());
    const auto bind = [this](PlatformBindCellBtn& button, const Ref<AccountBindData>& account) {
        button.Binding(account);
        button.OnClickedListener = {this, &AccountBindNextView::OnClickPlatform};
    };
    ShowItems<PlatformBindCellBtn>(mPlatforms, BoundAccounts().GetUsableBindPlatformList(), bind);
}

void AccountBindNextView::OnClickPlatform(Ref<AccountBindData> account) {
    const bool isBind = mOperation == Operation::BindAccount;
    // A bound account can only be freed here, so the press must not go on to a sign-in.
    if (isBind && account->IsBound()) return Accounts().DoUnBindAccount(account);
    if (isBind || BoundAccounts().IsBoundAccount()) return SignIn(account);
    // Only a switch with nothing bound gets here. The sign-in waits in the callback until the
    // player agrees to go on.
    AccountBindHandler::WarnOfNoWayBack({this, [this, account] { SignIn(account); }});
}

void AccountBindNextView::SignIn(const Ref<AccountBindData>& account) {
    constexpr float maxWaitSeconds = 3;  // the phone may never answer
    // The publisher's account has its own windows, so neither IsDoBinding nor the wait interface
    // is touched for it.
    if (account->Platform == EnumBindPlatform::Glacier)
        return Systems().Setting()->Glacier->ShowAccountView(mOperation == Operation::BindAccount
                                                                 ? EnumGAOpenOperation::LoginAccount
                                                                 : EnumGAOpenOperation::SwitchAccount);
    // Set before the call, so that it already holds if the answer comes during LoginPlatform.
    Accounts().IsDoBinding = true;
    Accounts().LoginPlatform(account->Platform, mOperation);
    UIManager::ShowWaitInterface(maxWaitSeconds);
}
