#pragma once
// The player's preferences, such as notifications and music. Those that have a switch are listed in
// settings/preferences/; one without, such as CastleSkin, is always on.

#include <cstdint>

enum class EnumUserPreference : int32_t {
    None = 0,
    BackgroundMusic = 1,
    SoundEffect = 2,
    FullScreen = 3,
    QuestTip = 4,
    Gift = 5,
    DaltonStyle = 6,    // colours for the colour-blind
    AutoTranslate = 7,  // of what others write
    CastleSkin = 8,
    UpgradeTrain = 9,  // a building, a troop or a research is ready
    BattleTroop = 10,
    TroopHelp = 11,
    PersonalMail = 12,
    AllianceMail = 13,
    Activity = 14,
    Resource = 15,
    AllianceChat = 16,
    Reward = 17,
    AllySupport = 18,
    Rts = 19,
    CloseAll = 20,
    DoNotDisturb = 21,
    AllianceMonsterRally = 22,
    ActivityEventDialog = 23,
    DestroyShieldTips = 24,
    CustomAd = 25,
    VisitBuilding = 26,  // who may visit his city
    DEV_WORLD_MAP_CITY_BADGE_VISIBLE = 1001,
    FrameRate = 1002,
    Announce = 1003  // despite its name: on means that no announcements are shown
};

enum class EnumUserPreferGroup : int32_t { None = 0, Normal, UnAlliance, Alliance, Personal, CloseAll };

// Published when one has changed.
struct SettingNotify {
    EnumUserPreference PreferenceType = EnumUserPreference::None;
    int32_t Value = 0;  // 1: a switch is on
};

bool GetPreferValue(EnumUserPreference type);
