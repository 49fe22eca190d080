/*
 * Defines what passes between the game and the publisher's account windows. Requests go in as
 * plain structs through the functions of AccountManager, and results come back through the
 * AccountListener that is given to Start.
 */
#pragma once
// The publisher's own accounts: their windows, which stand above all others, and what their service is told.

#include "engine/core/Unbuilt.h"
#include "net/SFSObject.h"

// In the pages, LoginAccount binds, SettingAccount is offered once the publisher's account is
// bound, and SwitchAccount comes from the page for switching.
enum class EnumGAOpenOperation : int32_t {
    LoginAccount = 0,
    SettingAccount = 1,
    SwitchAccount = 2,
    CancelLogoutAccount = 3
};

// None is -1 because 0 is a real game. The structs below start with None, so whoever fills them
// has to name the game.
enum class EnumGlacierGame : int32_t { None = -1, KEL = 0, KEL_PTR = 1, MARSH = 2, COPPER_HILL = 3 };

struct AccountInitializationInfo {
    EnumGlacierGame GameType = EnumGlacierGame::None;
    std::string HostUrl;
    bool ShowCnTelephone = true;  // accounts are Chinese telephone numbers, else mail addresses
    std::string LanguageAbbr = "zh_CN";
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

// The methods have empty bodies, so a listener overrides just those it needs. Failure arrives
// through the same method as success, and only the flag tells them apart.
class AccountListener : public Counted {
public:
    virtual void OnLoginAccount(bool success, const std::string& accountId, const std::string& accountName) {}
    virtual void OnSwitchAccount(bool success, const std::string& accountId, const std::string& accountName) {}
    virtual void OnChangePassword(bool success, const std::string& accountId, const std::string& accountName) {}
    virtual void OnGetVerification(bool success, const std::string& accountId, const std::string& accountName) {}
    virtual void OnDeleteAccount(bool success, const std::string& accountId, const std::string& accountName) {}
    virtual void OnCancelDeleteAccount(bool success, const std::string& accountId, const std::string& accountName) {}
    virtual void OnDestory() {}
};

namespace AccountManager {

inline void SetInitializationInfo(const AccountInitializationInfo& info) { Unbuilt(); }
inline void Start(const AccountOpenData& data, const Ref<AccountListener>& listener) { Unbuilt(); }
inline void LogInformation(const AccountLogInformation& information) { Unbuilt(); }

}  // namespace AccountManager
