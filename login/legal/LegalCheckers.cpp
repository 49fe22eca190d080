/*
 * Holds the player back before the game until the account, the terms and the privacy rules that
 * apply to him are settled. A CheckingRoutine is made to be called repeatedly: one call may open a
 * dialog, and later ones return Pending until its callback has set another result. The checks
 * based on DialogChecker keep that result in mResult, which starts as Passed, so a check with
 * nothing to ask lets him through. Some also share the flag behind CanShowPrivateRuleView, by
 * which one consent spares him the next question, so their order matters.
 */
#include "login/legal/LegalCheckers.h"

#include "app/localization/Lang.h"
#include "app/platform/PlatformHelper.h"
#include "app/platform/PublishHelper.h"
#include "app/specs/GameHelpSpec.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "login/LoginAlert.h"
#include "login/LoginSystem.h"
#include "login/channels/ThirdChannelLogin.h"
#include "login/legal/ConsentAlert.h"
#include "login/legal/JpLawSystem.h"
#include "login/legal/JpLawViews.h"
#include "login/session/SessionSystem.h"
#include "net/Command.h"
#include "net/NetSystem.h"
#include "player/PlayerSystem.h"
#include "player/certification/CertificationController.h"
#include "player/config/DataConfigModel.h"
#include "player/models/GlacierAccountUrlModel.h"
#include "settings/PrivateRules.h"
#include "settings/SettingSystem.h"
#include "settings/account/AccountBindDataProvider.h"
#include "settings/account/GlacierImplV2.h"

using Result = EnumPreLoginCheckResult;

namespace {

constexpr const char *miRuleKey = "MiChannelPrivacyRuleKey", *acceptedUpdateKey = "PrivacyUpdateTime_check";

bool IsAccountLeaving() {
    Ptr<PlayerSystem> player = Systems().Player();
    Ptr<SettingSystem> settings = Systems().Setting();
    if (player == nullptr || settings == nullptr) return false;
    const GlacierAccountUrlModel& account = player->GlacierAccountUrlModel;
    return account.IsLogouting && account.Switch && !account.HostUrl.empty() &&
           settings->AccountBindProvider.IsBound(EnumBindPlatform::Glacier);
}

}  // namespace

// The player cancels the deletion in the account's own view. If he closes that without an answer, he is asked again.
Result GlacierAccountLoginChecker::CheckingRoutine() {
    // While the account's view is open the check waits, and only after it closes is the account
    // looked at again. This comes first, or a second question could open over that view.
    if (AccountManager::IsOpen()) return Result::Pending;
    if (!IsAccountLeaving()) return Result::Passed;
    if (std::exchange(mHasShown, true)) return Result::Pending;
    const auto keep = [this] {
        mHasShown = false;
        if (Ref<GlacierImplV2> accounts = Systems().Setting()->Glacier)
            accounts->ShowAccountView(EnumGAOpenOperation::CancelLogoutAccount);
    };
    // "Your account is about to be deleted. Do you want to keep it?"
    LoginAlert(Lang::GetString("glacier_logout_2"), {"glacier_logout_cancel", {this, keep}},
               {"138061", &PlatformHelper::Quit});  // "Cancel"
    return Result::Pending;
}

// Moves on step by step over several calls: the login window, then the view for his name and age,
// then Passed once the status is VALIDATION. That last step clears First_Login_Weixin, so the
// check passes at once from then on.
Result WeiXinLoginChecker::CheckingRoutine() {
    using namespace PublishHelper;
    const Ptr<PlayerSystem> player = Systems().Player();
    const bool isChinese = IsKEL_CN_Channel() && !IsKEL_ThirdChannel_Android_CN();
    if (!isChinese || !player || !player->First_Login_Weixin) return Result::Passed;
    if (!std::exchange(mHasShown, true)) {
        Systems().Login()->ShowSDKLoginUI();
        return Result::Pending;
    }
    if (Systems().Login()->SDKLoginFinished) return Result::Pending;
    CertificationController& certification = player->CertificationController;
    if (certification.Status == EnumIDIdentifyStatus::VALIDATION) {
        player->First_Login_Weixin = false;
        return Result::Passed;
    }
    if (!std::exchange(mHasShownCertification, true)) certification.ShowCertificationView(/*isImposed=*/true);
    return Result::Pending;
}

Ref<PrivateRuleConfirmDialogCN> DialogChecker::ShowPrivateRule(bool isCn, bool isUpdate, const char* reported) {
    // Set before the dialog opens, so that the next CheckingRoutine waits instead of opening a
    // second one. Refusing fails the check by default; the caller still has to set
    // ConfirmCallBack, or agreeing leaves the result Pending.
    mHasShown = true;
    mResult = Result::Pending;
    auto dialog = OpenConsentAlert<PrivateRuleConfirmDialogCN>(ViewLayer::Notice);
    dialog->SetContent(isCn, isUpdate);
    dialog->CancelCallBack = {this, &DialogChecker::OnFailed};
    if (Ptr<NetSystem> net = Systems().Net(); net != nullptr)
        net->SendClientDebugCommand({{"PrivateRuleDialogCN_Show", reported}});
    return dialog;
}

// The other dialogs don't ask again in this run. If the login breaks off before this, they do.
void DialogChecker::OnPassed() {
    mResult = Result::Passed;
    GameHelpSpec::CanShowPrivateRuleView() = false;
}

Result JpLawChecker::CheckingRoutine() {
    if (mHasShown) return mResult;
    // The Japanese terms include the rules about privacy.
    if (PublishHelper::IsJapanChannel()) GameHelpSpec::CanShowPrivateRuleView() = false;
    Ptr<JpLawSystem> law = Systems().JpLaw();
    // With no terms to accept, mResult is still Passed from the start. The flag above is cleared
    // even so, so players on the Japanese channels who accepted long ago aren't asked about
    // privacy either.
    if (law == nullptr || !law->NeedShowJpLawConfirmDialog()) return mResult;
    mHasShown = true;
    mResult = Result::Pending;
    auto dialog = OpenConsentAlert<JpLawConfirmDialog>(ViewLayer::Notice);
    dialog->SetJapanLawView();
    // No handler here leads to OnFailed: the check stays Pending until the terms are accepted.
    dialog->ConfirmCallBack = {this, &JpLawChecker::OnPassed};
    return mResult;
}

namespace {

// The local switch goes to 2 at once, because GDPRChecker asks on 1 and a new checker in this run
// must not ask again; the command tells the server.
void KeepConsent() {
    constexpr int32_t hasAgreed = 2;
    if (Ptr<PlayerSystem> player = Systems().Player(); player != nullptr)
        player->DataConfig.Switch.UnGroupedSwitch.GDPRSwitch = hasAgreed;
    Command("user.gdpr.read").Send();
}

}  // namespace

Result GDPRChecker::CheckingRoutine() {
    Ptr<PlayerSystem> player = Systems().Player();
    if (mHasShown || player == nullptr || player->DataConfig.Switch.UnGroupedSwitch.GDPRSwitch != 1 ||
        !GameHelpSpec::CanShowPrivateRuleView())
        return mResult;
    mHasShown = true;
    mResult = Result::Pending;
    const auto onAgreed = [goOn = Callback<>(this, &GDPRChecker::OnPassed)] {
        KeepConsent();  // also if the login has begun anew meanwhile, with other checkers
        goOn();
    };
    OpenConsentAlert<PrivateRuleConfirmDialog>(ViewLayer::Notice)->ConfirmCallBack = onAgreed;
    return mResult;
}

Result XiaoMiRuleChecker::CheckingRoutine() {
    if (!PublishHelper::IsKEL_Android_XiaoMi_CN()) return Result::Passed;
    auto accept = [] { ThirdChannelLoginHelper::AcceptUserRule(); };
    // A stored yes spares the player the dialog, but accept() still runs, as it does after a fresh
    // yes.
    if (UserDefaultSecured::GetBoolForKey(miRuleKey)) {
        accept();
        mResult = Result::Passed;
        return mResult;
    }
    if (mHasShown) return mResult;
    const auto onAgreed = [this, accept] {
        UserDefaultSecured::SetBoolForKey(miRuleKey, true);
        UserDefaultSecured::Flush();
        OnPassed();
        accept();
    };
    const auto onRefused = [this] {
        OnFailed();
        PlatformHelper::Quit();
    };
    auto dialog = ShowPrivateRule(/*isCn=*/true, /*isUpdate=*/false, "show_from_mi_loading");
    dialog->ConfirmCallBack = {this, onAgreed};
    // Replaces the handler that ShowPrivateRule has set, which is why onRefused calls OnFailed
    // itself before it quits.
    dialog->CancelCallBack = {this, onRefused};
    return mResult;
}

// Say the rules changed at 500. Without a stored answer, a player registered at 800 gets
// FirstConsent, and one registered at 300 gets Updated, since -1 is below 500. After agreeing, 500
// is stored and the result is Settled until the time of the rules moves on.
PrivateRuleChecker::Status PrivateRuleChecker::GetStatus() {
    const int32_t update = Tuning().Switch.ClientSwitches.PrivacyUpdateTime;
    const int32_t accepted = UserDefaultSecured::GetIntForKeyWithUserId(acceptedUpdateKey, -1);
    if (update < User().RegisterTimeInSec && accepted == -1) return Status::FirstConsent;
    return accepted < update ? Status::Updated : Status::Settled;
}

Result PrivateRuleChecker::CheckingRoutine() {
    if (PublishHelper::IsKEL_Android_XiaoMi_CN()) return Result::Passed;
    if (mHasShown || !GameHelpSpec::CanShowPrivateRuleView() || Systems().Player() == nullptr) return mResult;
    const Status status = GetStatus();
    const bool isCn = PublishHelper::IsKEL_CN_Channel();
    const auto& switches = Tuning().Switch.ClientSwitches;
    const bool asks =
        status != Status::Settled && (isCn ? switches.CNPrivateRuleSwitch : switches.GlobePrivateRuleSwitch);
    if (!asks) return Result::Passed;
    const auto onAgreed = [this] {
        OnPassed();
        // GetStatus compares this value, so storing the time of the rules, not that of the click,
        // is what makes it return Settled.
        UserDefaultSecured::SetIntForKeyWithUserId(acceptedUpdateKey, Tuning().Switch.ClientSwitches.PrivacyUpdateTime);
        UserDefaultSecured::Flush();
    };
    ShowPrivateRule(isCn, status == Status::Updated, "show_from_loading")->ConfirmCallBack = {this, onAgreed};
    return mResult;
}
