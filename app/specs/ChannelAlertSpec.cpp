#include "app/specs/ChannelAlertSpec.h"

#include "app/platform/PublishHelper.h"
#include "login/legal/ConsentAlert.h"
#include "login/legal/JpLawViews.h"
#include "player/PlayerSystem.h"
#include "player/certification/CertificationController.h"
#include "settings/SettingSystem.h"
#include "ui/core/UIManager.h"

namespace {

using Status = EnumIDIdentifyStatus;

bool ChecksPlayers() { return PublishHelper::IsKEL_IOS_CN() || PublishHelper::IsKEL_Android_CN(); }

// While the server doesn't ask for certification, everybody counts as a certified adult.
Status CertificationStatus() {
    const CertificationController& certification = Systems().Player()->CertificationController;
    return certification.CertificationSwitch ? certification.Status : Status::VALIDATION;
}

}  // namespace

bool ChannelAlertSpec::IsKEL_CN_LEGAL_GUEST_CANTDO() {
    if (!ChecksPlayers()) return false;
    Ptr<PlayerSystem> player = Systems().Player();
    // Bind_Weixin: the server lets him bind an account.
    if (Ptr<SettingSystem> settings = Systems().Setting();
        settings && player->Bind_Weixin.Value() && !settings->HasBoundAccount()) {
        // "You play as a guest and can't do this. Please bind your account first."
        UIManager::CreateCustomConfirmAlert("当前为游客模式，无法进行该操作。请先绑定您的账号",
                                            {settings.Raw(), &SettingSystem::ShowAccountBindView})
            ->SetClickBGClose(false);
        return true;
    }
    if (CertificationStatus() != Status::NO_VALIDATION) return false;
    // "You haven't proved who you are, and can't do this!", "OK", "Prove it now"
    UIManager::CreateConfirmAndCancelAlert(
        "您尚未进行实名认证，无法进行该操作!", nullptr,
        {&player->CertificationController, [] { Systems().Player()->CertificationController.ShowCertificationView(); }},
        "确定", "前往认证");
    return true;
}

bool ChannelAlertSpec::IsKEL_CN_UnAdult_CANDO() {
    if (!ChecksPlayers()) return false;
    const Status status = CertificationStatus();
    if (status != Status::VALIDATION_LOW_18 && status != Status::VALIDATION_LOW_14) return false;
    // "Commander, you are under age and can't pay in the game. Thank you for understanding.", "OK"
    UIManager::CreateConfirmAlert("\n长官阁下，由于您是未成年人，无法在游戏内充值，感谢您的配合", nullptr, "确定");
    return true;
}

bool ChannelAlertSpec::HandleOppoRuleDialog(GameHelpSpec::EnumAgreementAndPrivate type) {
    if (!PublishHelper::IsKEL_Android_OPPO_CN()) return false;
    OpenConsentAlert<JpLawConfirmDialog>(ViewLayer::Notice)->SetOppoChannelLawView(type);
    return true;
}
