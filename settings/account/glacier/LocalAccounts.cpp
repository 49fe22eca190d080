/*
 * Keeps the remembered accounts in memory and mirrors them as one JSON text in the secured
 * preferences. Adding or removing an account rewrites the whole stored list, so
 * InitLocalAccountList has to run before the first change; otherwise what was stored is
 * overwritten by a shorter list.
 */
#include "settings/account/glacier/LocalAccounts.h"

#include <algorithm>

#include "engine/data/JsonValue.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"

namespace {

constexpr const char *listKey = "AccountDataListKey", *uuidKey = "AccountUuidKey", *nameKey = "AccountNameKey";

}  // namespace

namespace GlacierAccount {

void GALocalAccountManager::InitLocalAccountList() {
    mAccounts.clear();
    const JsonValue stored = JsonValue::Parse(UserDefaultSecured::GetStringForKey(listKey));
    // An entry without a uuid is skipped, and so it disappears from the preferences at the next
    // Store.
    for (const JsonValue& each : stored.Items())
        if (const std::string uuid = each[uuidKey].ToText(); !uuid.empty())
            mAccounts.push_back({uuid, each[nameKey].ToText()});
}

// An account that is known already keeps its name.
void GALocalAccountManager::AddLocalAccountData(const std::string& accountUuid, const std::string& accountName) {
    const bool isKnown =
        std::ranges::any_of(mAccounts, [&](const auto& each) { return each.AccountUuid == accountUuid; });
    if (accountUuid.empty() || isKnown) return;
    mAccounts.push_back({accountUuid, accountName});
    Store();
}

// An unknown uuid removes nothing, but the list is written again all the same.
void GALocalAccountManager::RemoveLocalAccountData(const std::string& accountUuid) {
    std::erase_if(mAccounts, [&](const LocalAccountModel& each) { return each.AccountUuid == accountUuid; });
    Store();
}

void GALocalAccountManager::Store() const {
    JsonValue list(JsonValue::Kind::List);
    for (const LocalAccountModel& each : mAccounts)
        list.Add(JsonValue().Set(uuidKey, each.AccountUuid).Set(nameKey, each.AccountName));
    // The list replaces the stored text as a whole; nothing is merged with it.
    UserDefaultSecured::SetStringForKey(listKey, list.Text());
    UserDefaultSecured::Flush();
}

}  // namespace GlacierAccount
