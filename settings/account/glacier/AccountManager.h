#pragma once
// The game's access to the publisher's own accounts. Their windows are above all others; the listener gets the results.

#include <cstdint>
#include <string>

#include "engine/core/Ref.h"

enum class EnumGAOpenOperation : int32_t {
    LoginAccount = 0,
    SettingAccount = 1,
    SwitchAccount = 2,
    CancelLogoutAccount = 3  // keep an account that is being deleted
};

enum class EnumGlacierGame : int32_t { None = -1, KEL = 0, KEL_PTR = 1, MARSH = 2, COPPER_HILL = 3 };

struct AccountInitializationInfo {
    EnumGlacierGame GameType = EnumGlacierGame::None;  // the one that shows the windows
    std::string HostUrl;                               // of the account service
    bool ShowCnTelephone = true;                       // accounts are Chinese telephone numbers, else mail addresses
};

struct AccountOpenData {
    EnumGAOpenOperation OpenOperation = EnumGAOpenOperation::LoginAccount;
    std::string AccountUuid, AccountName;  // of the account that the game knows
};

struct AccountLogInformation {
    std::string AccountUuid;
    EnumGlacierGame Game = EnumGlacierGame::None;
    std::string GameUid, GameName, HeadPic;
    int32_t HeadPicVer = -1;
    std::string Country, Language, DevicedId, DeviceModel, OperatingSystem, ChannelId;
    int64_t TotalPay = 0, RegTime = 0;
};

// Names are passed as they are shown: a telephone number without its end. Only the first two functions get an id.
class AccountListener : public Counted {
public:
    virtual void OnLoginAccount(bool success, const std::string& accountId, const std::string& accountName) {}
    virtual void OnSwitchAccount(bool success, const std::string& accountId, const std::string& accountName) {}
    virtual void OnChangePassword(bool success, const std::string& accountId, const std::string& accountName) {}
    virtual void OnGetVerification(bool success, const std::string& accountId, const std::string& accountName) {}
    virtual void OnDeleteAccount(bool success, const std::string& accountId, const std::string& accountName) {}
    virtual void OnCancelDeleteAccount(bool success, const std::string& accountId, const std::string& accountName) {}
    virtual void OnDestory() {}  // the windows are closed
};

namespace AccountManager {

void SetInitializationInfo(const AccountInitializationInfo& info);  // counts from the next opening on
void Start(const AccountOpenData& data, const Ref<AccountListener>& listener = nullptr);
bool IsOpen();
void Close();  // at once, and nobody hears of it
// Tells the account service as whom and on which device the account plays. Nothing here depends on it.
void LogInformation(const AccountLogInformation& information);

}  // namespace AccountManager
