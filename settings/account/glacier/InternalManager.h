#pragma once
// Exists while the publisher's accounts are open, and holds the data that all their windows share. Late answers of the
// service are dropped when it ends.

#include "engine/reactive/ReactiveProperty.h"
#include "settings/account/glacier/AccountManager.h"
#include "settings/account/glacier/GAUIManager.h"
#include "settings/account/glacier/LocalAccounts.h"

namespace GlacierAccount {

// How far the player is with signing in, or with a new account.
enum class EnumGALoginStage : int32_t {
    ENone = 0,
    EWelcomeStage = 1,
    ELoginStage = 2,
    ELoginSuccessStage = 3,
    EForgetPwdStage = 4,
    EChangePwdStage = 5,
    EChangePwdSuccessStage = 6
};
enum class EnumGARegisterStage : int32_t {
    ENone = 0,
    EWelcomeStage = 1,
    ERegisterStage = 2,
    ERegisterCodeStage = 3,
    ERegisterSuccessStage = 4
};

// One of the publisher's games.
struct AccountHasBindInfo {
    int32_t GameType = -1;  // an EnumGlacierGame; None for a note among them, such as "More games soon"
    std::string Name, PicUrl, StoreUrl, StoreUrlIOS;
    bool HasBind = false, MsgReceive = false;  // the account has a city there; wants its news

    bool IsGame() const { return GameType != static_cast<int32_t>(EnumGlacierGame::None); }
};

struct AccountSettingInfo : AccountInitializationInfo, AccountOpenData {};

struct AccountTempData {
    bool InputMushError = false;  // too many wrong passwords: no more are taken until the windows are opened again
    ReactiveProperty<EnumGALoginStage> CurLoginStage;
    ReactiveProperty<EnumGARegisterStage> CurRegisterStage;
    std::vector<AccountHasBindInfo> AccountHasBindInfos;
    std::vector<AccountHasBindInfo> Games() const;  // those without the note
    std::string AccountStr, PasswordStr;            // as they were typed
    bool IsRememberToggleOn = false;  // at a login: to remember the account; of a new one: that it wants news
    bool NewsSwitchToggle = false;    // the account that is in use wants news
};

class InternalManager : public Counted {
public:
    static Ptr<InternalManager> Instance();  // none while nothing is open
    static void Open(const AccountInitializationInfo& info, const AccountOpenData& data,
                     const Ref<AccountListener>& listener);

    AccountSettingInfo SettingInfo;
    AccountTempData TempData;
    GALocalAccountManager LocalAccountManager;
    Ref<GAUIManager> UIManager;
    Ref<AccountListener> Listener;

    void GALRBackToGame();  // with the account in SettingInfo, if the game asked for one
    void Destroy();         // fades out first; a second call doesn't wait for that
    void Clear();

private:
    void InitOpenView();

    bool mIsHandedOver = false;
};

// What nearly every window asks for.
inline InternalManager& Account() { return *InternalManager::Instance(); }
inline GAUIManager& Ui() { return *Account().UIManager; }
inline AccountSettingInfo& SettingInfo() { return Account().SettingInfo; }
inline AccountTempData& TempData() { return Account().TempData; }

std::string AccountInText(const std::string& account);  // coloured, to stand in a sentence

constexpr const char* firstLoginKey = "FirstLoginKey";  // the guide was passed on this device

}  // namespace GlacierAccount
