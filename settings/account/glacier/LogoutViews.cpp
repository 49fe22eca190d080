/*
 * Leads a player through the deletion of his account, and lets him withdraw one. GALogoutMainView
 * holds one step at a time, in the order agreement, games, identity, last confirmation; a step
 * opens the next through Window(). The identity step has password and code checked and leaves both
 * in the window, where the last step takes them for its own request. GALogoutPopupTipsView stands
 * apart from these steps: it cancels a deletion and closes the account windows.
 */
#include "settings/account/glacier/LogoutViews.h"

#include "app/platform/PlatformHelper.h"
#include "engine/text/Parse.h"
#include "engine/time/Timer.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "foundation/utils/time/TimeHelper.h"
#include "net/NetConfig.h"
#include "settings/account/glacier/AccountMessageHelper.h"
#include "settings/account/glacier/InternalManager.h"
#include "ui/ViewParts.h"
#include "ui/richtext/AsTyped.h"

namespace GlacierAccount {

namespace {

// Base of the four steps. They are written last step first, because each names the class of the
// next one in HandleStep.
class GALogoutStepView : public UIItem {
protected:
    // A step has to sit in a GALogoutMainView, as HandleStep places it; the result of the cast is
    // used directly.
    GALogoutMainView& Window() const { return *Cast<GALogoutMainView>(Container()); }
};

// ---- the last word. After it the game ends ----

class GALogoutLastConfirmView : public GALogoutStepView {
    void OnBind(Binder& node) override {
        node("mBottom/mBtnBack", [this] { Window().Close(); });
        node("mBottom/mBtnEnsure", &GALogoutLastConfirmView::OnConfirm);
    }
    // After a good answer the alert's button quits the game, and a tap beside the alert doesn't
    // close it. After a failure this step stays open.
    void OnConfirm() {
        // Also if he has closed the window meanwhile: the account is gone.
        const auto onDeleted = [](bool isGood, const std::string&) {
            // "Your account will be deleted. Log in soon if you want to keep it."
            if (isGood)
                Ui().CreateAlertView(Lang::GetString("glacier_logout_21"), &PlatformHelper::Quit)
                    ->SetClickBgClose(false);
        };
        // Names the InternalManager as owner of the callback, where the other requests here name
        // the view itself; the answer thus doesn't depend on this step still being there.
        AccountMessageHelper::SendConfirmDeleteAccount(Window().VerificationCode, Window().Password,
                                                       {&Account(), onDeleted});
    }
};

// ---- who he is: his password, and a code that is sent to him ----

class GALogoutVerificationView : public GALogoutStepView {
    static constexpr const char* countdownKey = "VerificationCodeKey_CD";  // when the next code may be sent

    void OnBind(Binder& node) override {
        node("mAccountNode/mAccount", mAccount)("mAccountNode/mBtnGet", mSendCodeButton,
                                                &GALogoutVerificationView::SendCode);
        node("mPassword", mPassword)("mVerificationCode", mVerificationCode);
        node("mBtnEnsure", &GALogoutVerificationView::CheckIdentity);
    }
    void OnInitializeComponent() override {
        mAccount->SetText(AsTyped(SettingInfo().AccountName));
        mPassword->SetContentType(InputField::ContentType::Password);
        // Read from the preferences, so that opening the window again or restarting the game
        // doesn't cut the pause short.
        mNextCodeTime = UserDefaultSecured::GetIntForKey(countdownKey);
        ShowCountdown();
        // ShowCountdown was called once before this, so the button is right without waiting for
        // the first tick.
        Timer::Every(1, {this, &GALogoutVerificationView::ShowCountdown}).AddTo(Disposables());
    }

    // Enables the button and writes its text from the time that is left. With 125 seconds left it
    // is disabled and shows 02:05; at 0 or below it can be pressed again.
    void ShowCountdown() {
        const int32_t left = mNextCodeTime - TimeHelper::GetLocalTimestampInSec();
        mSendCodeButton->SetInteractable(left <= 0);
        // "Again in {0}"
        mSendCodeButton->SetButtonText(
            left <= 0 ? Lang::GetString("glacier_logout_15")  // "Get a code"
                      : Lang::GetString("glacier_logout_22", Format("{0:00}:{1:00}", left / 60, left % 60)));
    }

    void SendCode() {
        constexpr int32_t pauseSeconds = 600;
        // The pause starts before the request goes out and whatever its answer, so a second tap
        // can't send another. Sent at second 1000, the next code is possible at 1600.
        mNextCodeTime = TimeHelper::GetLocalTimestampInSec() + pauseSeconds;
        UserDefaultSecured::SetIntForKey(countdownKey, mNextCodeTime);
        UserDefaultSecured::Flush();
        ShowCountdown();
        const auto onSent = [](bool isGood, const std::string&) {
            if (isGood)  // "We sent a code to {0}"
                Ui().CreateAlertView(Lang::GetString("glacier_account_tip5", AccountInText(SettingInfo().AccountName)));
        };
        AccountMessageHelper::SendGetVerificationByUUid({this, onSent});
    }

    void CheckIdentity() {
        const std::string &password = mPassword->GetText(), &code = mVerificationCode->GetText();
        // Trim only decides whether anything was entered; the text itself is sent as typed, with
        // its spaces.
        if (Trim(password).empty()) return Ui().ShowAlert("glacier_account_31");  // "Enter your password"
        if (Trim(code).empty()) return Ui().ShowAlert("glacier_account_62");      // "Enter the code"
        // Copies both texts, so the window receives the ones that were checked even if the fields
        // change before the answer.
        const auto onChecked = [this, password, code](bool isGood, const std::string&) {
            if (!isGood) return;
            // Stored before HandleStep, which removes this step and opens the one that reads them.
            Window().Password = password;
            Window().VerificationCode = code;
            Window().HandleStep<GALogoutLastConfirmView>();
        };
        // A good answer to this request only opens the last step; the player still has to confirm
        // there, with SendConfirmDeleteAccount.
        AccountMessageHelper::SendDeleteAccount(code, password, {this, onChecked});
    }

    int32_t mNextCodeTime = 0;  // in seconds of this device's clock
    Ref<StyledText> mAccount;
    Ref<StyledButton> mSendCodeButton;
    Ref<InputField> mPassword, mVerificationCode;
};

// ---- the games that are lost with the account ----

class GALogoutGameTipsItem : public UIItem {
public:
    // The name goes through AsTyped, while the note needs its colour tag to work and is therefore
    // added outside that call.
    void Binding(const AccountHasBindInfo& game) {
        const std::string note = " (" + Lang::GetString("glacier_account_66") + ")";  // "Not bound yet"
        mName->SetText(AsTyped(game.Name) + (game.HasBind ? "" : "<color=red>" + note + "</color>"));
    }

private:
    void OnBind(Binder& node) override { node("mName", mName); }

    Ref<StyledText> mName;
};

class GALogoutGameTipsView : public GALogoutStepView {
    void OnBind(Binder& node) override {
        node("Scroll/Viewport/Content", mGames);
        node("mBtnEnsure", [this] { Window().HandleStep<GALogoutVerificationView>(); });
    }
    // Games() leaves out entries that are notes, so each line stands for a game.
    void OnInitializeComponent() override { ShowItems<GALogoutGameTipsItem>(mGames, TempData().Games()); }

    Ref<Node> mGames;
};

// ---- what it means ----

class GALogoutProtocolView : public GALogoutStepView {
    void OnBind(Binder& node) override {
        node("Scroll/Viewport/Content/mTips2", mAgreement);
        node("mBtnEnsure", [this] { Window().HandleStep<GALogoutGameTipsView>(); });
    }
    void OnInitializeComponent() override {
        // Opens the page named in NetConfig whichever link is tapped; the link's own target is
        // ignored.
        mAgreement->OnLinkClick = [](const std::string&) {
            PlatformHelper::OpenURL(NetConfig::Instance().LegalPages.AccountDeletion);
        };
    }

    Ref<UIRichText> mAgreement;
};

}  // namespace

void GALogoutMainView::OnBind(Binder& node) { node("mTop/mBtnClose", &GALogoutMainView::Close)("mContent", mContent); }

// The first step is opened here and not in OnBind, since HandleStep needs mContent to be bound.
void GALogoutMainView::OnInitializeComponent() { HandleStep<GALogoutProtocolView>(); }

void GALogoutPopupTipsView::OnBind(Binder& node) {
    // Both ways of closing send nothing, so they don't withdraw the deletion; mBtnEnsure does.
    const auto close = [] { Account().Destroy(); };
    node("mTop/mBtnClose", close)("mBottom/mBtnBack", close)("mBottom/mBtnEnsure", &GALogoutPopupTipsView::OnConfirm);
}

void GALogoutPopupTipsView::OnConfirm() {
    // After a failure the window stays open, and the player can try again.
    const auto onCanceled = [](bool isGood, const std::string&) {
        if (isGood) Account().Destroy();
    };
    AccountMessageHelper::SendCancelDeleteAccount({this, onCanceled});
}

}  // namespace GlacierAccount
