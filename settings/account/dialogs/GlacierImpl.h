#pragma once
// The requests of the small windows to the publisher's account service. The windows get the results as messages.

#include <cstdint>
#include <string>
#include <vector>

// These numbers aren't those of EnumGlacierGame, which the service uses. Only None and KEL have the same in both, and
// the windows ask for no others.
enum class GlacierGameEnum : int32_t { None = -1, KEL = 0, MARSH = 1, COPPER_HILL = 2 };

// One of the publisher's games.
struct GlacierBindInfo {
    bool HasBind = false;  // the account has a city there
    GlacierGameEnum Type = GlacierGameEnum::None;
    std::string Name, PicUrl, StoreUrl, StoreUrlIOS;
};

struct GlacierAccountMessage_BindSuccess {};    // this game is bound to the account
struct GlacierAccountMessage_SwitchSuccess {};  // the account's own game was looked for
struct GlacierAccountMessage_PassWordErrorMuch {};
struct GlacierAccountMessage_VerifySuccess {};  // a code is on its way
struct GlacierAccountMessage_ChangeSuccess {};
struct GlacierAccountMessage_ForgetSuccess {};
struct GlacierAccountMessage_BindInfo {
    std::vector<GlacierBindInfo> BindInfos;
};

namespace GlacierImpl {

enum class VerificationTypeEnum : int32_t { Create = 0, ChangePassWord = 1 };

bool IsShowCn();  // accounts are Chinese telephone numbers, else mail addresses
bool CheckUserAccount(const std::string& text);
bool CheckPassWord(const std::string& passWord);  // says what is wrong with it, unless it is empty

// After signing in, the player goes on with the current operation of AccountBindHandler.
void LoginGlacierAccount(const std::string& account, const std::string& passWord);
void CreateGlacierAccount(const std::string& account, const std::string& passWord, const std::string& verification);
void ChangeGlacierPassword(const std::string& account, const std::string& passWord, const std::string& verification);
void VerificationGlacierAccount(const std::string& account, VerificationTypeEnum type);  // sends a code
void ForgetGlacierAccount(const std::string& account);  // sends a code for a new password
void BindInfoGlacierAccount(const std::string& uuid);   // requests the games, and whether it has a city there

}  // namespace GlacierImpl
