#pragma once
// All that is done with the accounts to which a game is bound: bind and free it, go to the game of another account,
// begin a new one. The player signs in on the platform first. Its answer comes later, from the phone or a window.

#include <set>

#include "app/KelBaseSystem.h"
#include "login/GameServerInfo.h"
#include "net/data/SFSObject.h"
#include "settings/account/BindPlatforms.h"

class SettingSystem;

class AccountBindHandler : public KelSystemController<SettingSystem> {
public:
    enum class EnumLoginCode : int32_t { LoginSucesss = 0, LoginFailed = 1, UserCanceled = 2, LogoutSucess = 3 };
    using KelSystemController::KelSystemController;

    EnumAccountOperationType CurrentOperationType = EnumAccountOperationType::BindAccount;  // of the next answer
    bool IsDoBinding = false;  // the player has begun something: nothing binds by itself meanwhile

    void LoginPlatform(EnumBindPlatform platform, EnumAccountOperationType operationType);
    void LogoutPlatform(EnumBindPlatform platform);
    void OnResponsedBindPlatform(const std::string& jsonStr);  // from the phone
    void OnResponsedBindPlatform(EnumLoginCode loginCode, const Ref<AccountBindData>& account);
    // For developers: as if the player had signed in there to find another game. For bindings it does nothing, and
    // CurrentOperationType stays as it is.
    void TestingLoginSucess(EnumBindPlatform platform, EnumAccountOperationType operationType,
                            const std::string& platformUid);

    // Asks him first; onResponse hears whether the account was unbound.
    void DoUnBindAccount(const Ref<AccountBindData>& account, const Callback<bool>& onResponse = nullptr);
    static void WarnOfNoWayBack(const Callback<>& goOn);  // for who leaves his game and has bound no account
    void DoStartWithNewAccount();
    void DoAccountMigrate(const std::string& code);
    void GetMigrateCode(Callback<std::string> onDone);

protected:
    void OnLoaded() override;

private:
    bool IsLogined(EnumBindPlatform platform) const;
    void Login(EnumBindPlatform platform);
    void Bind(const Ref<AccountBindData>& account);
    void OnBound(const AccountBindData& account, const SFSObject& reply);
    void Unbind(const Ref<AccountBindData>& account, const Callback<bool>& onResponse);
    void Lookup(const Ref<AccountBindData>& account);
    void OnSwitchReply(const Ref<AccountBindData>& account, const SFSObject& reply);
    void ConfirmSwitch(int32_t status, const Ref<AccountBindData>& account, const Ref<GameServerInfo>& target);
    void Switch(const GameServerInfo& target);
    void OnRetrieveReply(const SFSObject& reply);
    void Retrieve(const std::string& deviceId);
    void WarnOfNewAccount(bool isLast);
    void CreateNewAccount();
    void BindByItself();

    std::set<EnumBindPlatform> mLoggedIn;
    SerialDisposable mDelay;
    bool mHasBeenHome = false;
};
