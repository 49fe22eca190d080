#pragma once
// Switches of the player: what he wants to hear of while he is away, and whether he wants music.

#include <cstdint>

enum class EnumUserPreference : int32_t {
    None = 0,
    Gift = 5,
    AutoTranslate = 7,  // of what others write
    CastleSkin = 8,
    UpgradeTrain = 9,
    BattleTroop = 10,
    Reward = 17,
    Rts = 19,
    CloseAll = 20,
    ActivityEventDialog = 23,
    DEV_WORLD_MAP_CITY_BADGE_VISIBLE = 1001
};

// Published when one has changed.
struct SettingNotify {
    EnumUserPreference PreferenceType;
};

bool GetPreferValue(EnumUserPreference type);
