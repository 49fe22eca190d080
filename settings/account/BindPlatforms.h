#pragma once
// The accounts elsewhere to which a player may bind his game, so that he finds it again on another device.

#include <cstdint>
#include <string>

#include "engine/reactive/ReactiveProperty.h"

enum class EnumBindPlatform : int32_t {
    NonePlatform = 0,
    FaceBook = 1,
    GooglePlay = 2,
    AppStore = 4,
    WeiXin = 6,
    WeiBo = 7,
    VK_RU = 9,
    Twitter = 14,
    Line = 15,
    Glacier = 16,
    AppleAccount = 17
};

enum class EnumAccountOperationType : int32_t {
    BindAccount = 1,
    SwitchAccount = 2,
    CoverAccount = 3,  // nobody asks for it
    RetrieveAccount = 4
};

struct BindPlatformSpec {
    EnumBindPlatform Platform;
    // Key: in what this device stores. ServerKey: in the server's lists; empty for the three oldest, which have their
    // own keys in the player's data.
    const char *Key, *ServerKey;
    const char *Name, *Icon;
    const char *BindText, *UnbindText;  // keys of texts; several with " " between are joined
    const char* SwitchText = nullptr;   // in place of "NAME Account"
    // The phone's class and methods for this platform. Without a LoginMethod, only the phone itself can begin.
    const char *PhoneClass = nullptr, *LoginMethod = nullptr, *LogoutMethod = nullptr;
    const char *CheckMethod = nullptr, *MissingText = nullptr;  // called before a login, and the toast if it says no
};

namespace BindAccountSpec {

const BindPlatformSpec& SpecOf(EnumBindPlatform platform);       // an empty one for platforms that aren't known
EnumBindPlatform GetBindPlatform(const std::string& serverKey);  // NonePlatform likewise
std::string TextOf(const char* keys);                            // each key's text, with a blank between
std::string GetBindPlatformName(EnumBindPlatform platform);
std::string GetBindPlatformFailedMsg(EnumBindPlatform platform);  // the account belongs to another game

}  // namespace BindAccountSpec

// The player's account on one platform.
class AccountBindData : public Counted {
public:
    explicit AccountBindData(EnumBindPlatform platform, std::string userId = "", std::string userName = "",
                             std::string token = "");

    const EnumBindPlatform Platform;
    ReactiveProperty<std::string> PlatformUserId;  // empty: none is bound
    std::string PlatformUserName, PlatformToken;
    bool IsBound() const { return !PlatformUserId.Value().empty(); }
    std::string GetBindBtnText() const;

    // The server tells most names only once: then they are kept on this device.
    void SavePlatformUserName2Local() const;
    std::string GetPlatformUserNameInLocal() const;

private:
    std::string StoreKey() const;
};
