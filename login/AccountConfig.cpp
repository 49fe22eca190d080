/*
 * Reads the player's id and zone from the device at each call, and gives an empty text for what
 * isn't stored.
 */
#include "login/AccountConfig.h"

#include "engine/core/Slot.h"
#include "foundation/utils/preferences/MiniConfigFile.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"

namespace {

struct AccountFile {
    MiniConfigFile file{"account_prefs"};
};
Slot<AccountFile> account;

// Accounts of older versions lie among the preferences.
std::string Read(const std::string& key) {
    const MiniConfigFile& file = account->file;
    // This one flag decides for every key: while it is unset, entries in the file are ignored.
    return file.GetBoolForKey("account_v2", false) ? file.GetStringForKey(key, "")
                                                   : UserDefaultSecured::GetStringForKey(key, "");
}

}  // namespace

std::string AccountConfig::GameUid() { return Read("game_uid"); }
std::string AccountConfig::GameZone() { return Read("account_zone"); }
