/*
 * Connects the game to the publisher's account windows: it opens them with the player's current
 * account, passes their results to AccountBindHandler, and reports who is playing. Both
 * ShowAccountView and InformationLog set the initialization info before they call AccountManager
 * for anything else. Results come back through a listener, which turns them into the same kind of
 * response for binding and for switching.
 */
#include "settings/account/GlacierImplV2.h"

#include "app/localization/LocalizationService.h"
#include "app/platform/PublishHelper.h"
#include "engine/device/Device.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"
#include "foundation/utils/time/TimeHelper.h"
#include "login/session/DeviceInfoSystem.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "player/models/GlacierAccountUrlModel.h"
#include "player/models/PlayerModel.h"
#include "settings/SettingSystem.h"
#include "settings/account/AccountBindDataProvider.h"
#include "settings/account/AccountBindHandler.h"
#include "ui/alerts/ToastOf.h"

namespace {

// May be null, so callers test it before use. An account that is there can still be unbound.
Ptr<AccountBindData> PublisherAccount() { return BoundAccounts().GetBindData(EnumBindPlatform::Glacier); }

// Handles the results of the publisher's windows.
class KELAccountListener : public AccountListener {
    void OnLoginAccount(bool success, const std::string& accountId, const std::string& accountName) override {
        Answer(EnumAccountOperationType::BindAccount, success, accountId, accountName);
    }
    void OnSwitchAccount(bool success, const std::string& accountId, const std::string& accountName) override {
        Answer(EnumAccountOperationType::SwitchAccount, success, accountId, accountName);
    }
    void OnCancelDeleteAccount(bool success, const std::string&, const std::string&) override {
        // After a failure the IsLogouting flag stays as it was and the player is told nothing
        // here.
        if (!success) return;
        Systems().Player()->GlacierAccountUrlModel.IsLogouting = false;
        ToastOf("glacier_logout_kept");  // "Your account stays."
    }

    // Success and failure take the same way and differ only in the code. The account made here has
    // no token.
    static void Answer(EnumAccountOperationType type, bool success, const std::string& id, const std::string& name) {
        using Code = AccountBindHandler::EnumLoginCode;
        AccountBindHandler& handler = Systems().Setting()->AccountBindHandler;
        // Must be set before the response is handed over, so that the handler finds the operation
        // to which this result belongs.
        handler.CurrentOperationType = type;
        handler.OnResponsedBindPlatform(success ? Code::LoginSucesss : Code::LoginFailed,
                                        Make<AccountBindData>(EnumBindPlatform::Glacier, id, name));
    }
};

// Built anew for each call, so a HostUrl that has changed in the model is used from the next call
// on.
AccountInitializationInfo Initialization() {
    return {.GameType = EnumGlacierGame::KEL,  // for the beta, too: it only chooses the first guide's pictures
            .HostUrl = Systems().Player()->GlacierAccountUrlModel.HostUrl,
            .ShowCnTelephone = PublishHelper::IsKEL_CN_Channel()};
}

}  // namespace

void GlacierImplV2::ShowAccountView(EnumGAOpenOperation operation) {
    AccountManager::SetInitializationInfo(Initialization());
    AccountOpenData data{.OpenOperation = operation};
    // Without an account the window still opens, with the id and name left at their defaults.
    if (const Ptr<AccountBindData> account = PublisherAccount()) {
        data.AccountUuid = account->PlatformUserId.Value();
        data.AccountName = account->PlatformUserName;
    }
    AccountManager::Start(data, Make<KELAccountListener>());
}

void GlacierImplV2::InformationLog(bool forceLog) {
    constexpr const char* lastDayKey = "glacier_info_log_key";
    const Ptr<AccountBindData> account = PublisherAccount();
    // Leaves before the day is stored: a player who binds later today can still be reported today.
    if (!account || !account->IsBound()) return;
    const int32_t today = TimeHelper::GetNowTime().GetDay();
    // The default of -1 stands for "no day stored yet". A forced call skips this test but stores
    // the day below, so an unforced call later on the same day sends nothing.
    if (!forceLog && UserDefaultSecured::GetIntForKeyWithUserId(lastDayKey, -1) == today) return;
    // Stored before the report goes out and not taken back afterwards, so the day counts as done
    // whatever becomes of the report.
    UserDefaultSecured::SetIntForKeyWithUserId(lastDayKey, today);
    UserDefaultSecured::Flush();

    const CurrentPlayerModel& player = Me();
    const DeviceInfoSystem& device = *Systems().DeviceInfo();
    AccountManager::SetInitializationInfo(Initialization());
    // Here the beta does count as a game of its own, KEL_PTR, unlike in Initialization.
    AccountManager::LogInformation(
        {.AccountUuid = account->PlatformUserId.Value(),
         .Game = PublishHelper::IsGooglePlayBeta() ? EnumGlacierGame::KEL_PTR : EnumGlacierGame::KEL,
         .GameUid = player.Uid,
         .GameName = player.Name.Value(),
         .HeadPic = player.HeadPic.Value(),
         .HeadPicVer = player.PicVer.Value(),
         .Country = device.Country,
         .Language = LocalizationServiceSpec::GetDefaultLanguageAbbr(),  // the one he chose, else the phone's
         .DevicedId = device.DeviceID(),
         .DeviceModel = Device::Facts().model,
         .OperatingSystem = Device::Facts().operatingSystem,
         .ChannelId = PublishHelper::ChannelId(),
         .TotalPay = player.PayTotalGoldNumber,
         .RegTime = User().RegisterTimeInSec});
}
