#pragma once
// What the list of all settings leads to.

#include <string>
#include <vector>

#include "engine/core/Enum.h"

// Kinds without a row in SettingEntries.cpp are old: nothing shows them.
NAMED_ENUM(EnumSettingEntry, Account = 0, Language = 1, Notification = 2, Options = 3, Search = 4, Contacts = 5,
           BlackList = 6, Rating = 7, TermsOfService = 8, PrivateRule = 9, RefreshIM = 10, Certification = 11,
           RoleInfo = 12, RedemptionCode = 13, RegionalSpreadingCode = 14, Developer = 15, GoldInventory = 16,
           PlayerCommunity = 17, Download = 18, RetrieveAccount = 19, SwitchAccount = 20)

struct SettingEntry {
    EnumSettingEntry SettingEntryType;
    std::string Name, Icon;
    void (*ClickCallback)();
};

// Those that this channel and this server offer now.
std::vector<SettingEntry> GetSettingEntries();
