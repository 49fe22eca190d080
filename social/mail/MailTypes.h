#pragma once
// The kinds of mails, and the channels into which the mailbox is divided.

#include <cstdint>
#include <string>

#include "engine/core/Enum.h"

enum class EnumTileType : int32_t;

namespace Mail {

// Its names go into requests.
NAMED_ENUM(EnumMailType, NONE = -1, MAIL_SELF_SEND = 0, MAIL_USER = 1, MAIL_SYSTEM = 2, MAIL_SERVICE = 3,
           MAIL_BATTLE_REPORT = 4, MAIL_RESOURCE = 5, MAIL_DETECTED = 6, MAIL_GENERAL_TRAIN = 7, MAIL_DETECT_REPORT = 8,
           MAIL_OCCUPY_REPORT = 9, MAIL_FRESHER = 10, MAIL_WOUNDED = 11, MAIL_DIGONG = 12, ALL_SERVICE = 13,
           WORLD_NEW_EXPLORE = 14, MAIL_SYSNOTICE = 15, MAIL_SYSUPDATE = 16, MAIL_ALLIANCE_INVITE = 17,
           MAIL_ATTACK_MONSTER = 18, WORLD_MONSTER_SPECIAL = 19, MAIL_Alliance_ALL = 20, MAIL_RESOURCE_HELP = 21,
           MAIL_PERSONAL = 22, MAIL_MOD_PERSONAL = 23, MAIL_MOD_SEND = 24, MAIL_ALLIANCE_APPLY = 25,
           MAIL_ALLIANCE_INVITE_TELEPORT = 26, MAIL_ALLIANCE_KICKOUT = 27, MAIL_GIFT = 28, MAIL_DONATE = 29,
           MAIL_WORLD_BOSS = 30, CHAT_ROOM = 31, MAIL_ACTIVITY = 32, MAIL_ALLIANCE_REFUSE_APPLY = 33,
           MAIL_HEROCOME_BOSS = 34, MAIL_HEROCOME_REWARD = 35, MAIL_NEW_WORLD_BOSS = 39,
           MAIL_NEW_WORLD_BOSS_REWARD = 40, MAIL_LARGE_MONSTER_ATTACK = 43, MAIL_ALLIANCE_BOSS_ATTACK = 44,
           MAIL_LADDER = 45, MAIL_THIEF = 46, MAIL_ALLIANCE = 47, MAIL_PAY_HISTORY = 49, MAIL_PEAK_BATTLE = 50,
           MAIL_BIG_SMASH = 51, MAIL_WEATHER = 53, MAIL_NEW_YEAR_WISH_BOX = 54, MAIL_NEW_YEAR_WISH_MONSTER = 55,
           MAIL_NEW_YEAR_ACTIVE = 56, MAIL_WORLD_ARENA_BATTLE = 57, MAIL_NATION_WAR = 58, MAIL_NATION_WAR_BOX = 59,
           MAIL_SMILE_BATTLE = 60)

enum class EnumMailChannelID : int32_t {
    CHANNELID_NONE = 0,
    CHANNELID_MESSAGE = 1,  // no type of mail belongs to it
    CHANNELID_ALLIANCE = 2,
    CHANNELID_FIGHT = 3,
    CHANNELID_STUDIO = 4,
    CHANNELID_SYSTEM = 5,
    CHANNELID_MOD = 6,
    CHANNELID_RESOURCE = 7,
    CHANNELID_MONSTER = 8,
    CHANNELID_MONSTERCOME = 9,
    CHANNELID_WORLD_BOSS = 10,
    CHANNELID_LARGEMONSTER = 11,
    CHANNELID_ALLIANCE_BOSS = 12,
    CHANNELID_LADDER = 13,
    CHANNELID_CHRISTMAS_THIEF = 14,
    CHANNELID_PAY_HISTORY = 15,
    CHANNELID_PEAK_BATTLE = 16,
    CHANNELID_BIG_SMASH = 17,
    CHANNELID_WEATHER = 18,
    CHANNELID_NEW_YEAR_WISH = 19,
    CHANNELID_NEW_YEAR_WISH_MONSTER = 20,
    CHANNELID_NEW_YEAR_ACTIVE = 21,
    CHANNELID_WORLD_ARENA = 22,
    CHANNELID_NATION_WAR = 23,
    CHANNELID_NATION_WAR_BOX = 24,
};

// The server's mailboxes, of which it sends pages. No channel asks for Save, BossReward or AirShip.
enum class EnumMailServerType : int32_t {
    None = -1,
    PerSys = 0,  // CHANNELID_SYSTEM
    Save = 1,
    Studio = 2,
    Fight = 3,
    Mod = 4,
    BossReward = 5,
    AirShip = 6,
    Alliance = 7,
    FieldMonster = 8,
    Res = 9,
    HeroComing = 10,  // CHANNELID_MONSTERCOME
    Worldboss = 11,
    LargeMonster = 12,
    Allianceboss = 13,
    ThiefBoss = 14,
    PayHistory = 15,
    BigSmash = 16,
    Weather = 18,
    NewYearWish = 19,
    NewYearWisMonster = 20,
    NewYearActive = 21,
    NationWar = 22,
    NationWarBox = 23,
};

enum class EnumMailStatus : int32_t { UnRead = 0, Read = 1 };
enum class EnumMailRewardStatus : int32_t { NotGet = 0, AlreadyGet = 1 };

enum class EnumMailMenuItemType : int32_t { None, Save, UnSave, Delete, Translate, Detail, Share, Copy };

enum class EnumMailContentBtnType : int32_t {
    None = 0,
    Reward = 1,
    Donate = 2,
    Reply = 3,
    RestartGame = 4,
    WeekCard = 5,
    MonthCard1 = 6,
    MonthCard2 = 7,
    MonthCard3 = 8,
    ValentineBtn = 10,
    ActivityView = 11,
    UpdateGame = 12,
    GoVote = 13,
};

// What a mail asks its reader to do.
enum class EnumReplyType : int32_t {
    Null = 0,
    Reply = 1,
    RestartGame = 3,
    GoVote = 4,
    Donate = 8,
    JumpActivityView = 1001
};

// Groups of effects in reports.
enum class EnumMailEffectType : int32_t {
    HERO_OFFICE,
    AIRFORCE,
    SCIENCE,
    HEIGHTEN,
    ROBOT,
    PROFESSION,
    FLAG,
    FOUR_KINGDOMS,
    HERO_SPECIALIZE,
    TROOP_DESIGN,
    BIGBOOK,
    OTHER,
    MAX
};

enum class EnumMailBattleType : int32_t {
    PVE = 0,
    PVP = 1,
    MINE = 2,
    CITY = 3,
    CAMP = 4,
    DIGONG = 5,  // an underground palace. Live servers may send it
    TERRITORY = 7,
    STRONGHOLD = 8,
    FIELD_MONSTER_ATK = 9,
    SUPER_WEAPON = 10,
    NPC_COMING = 11,
    TUTORIAL_NPC = 12,
    MILITARY = 13,
    TOY_SOLDIER_HQ = 16,
    NATIONA_WAR = 17,
};
enum class EnumMailBattleResult : int32_t { WIN = 0, DRAW = 1, LOOSE = 2 };
enum class EnumMailMonsterResult : int32_t { None = 0, FirstKil, Failed, Victory, Invalid, End };

// The reports of arenas belong to their events, which keep them.
constexpr bool IsOfArena(EnumMailChannelID channel) {
    using enum EnumMailChannelID;
    return channel == CHANNELID_LADDER || channel == CHANNELID_PEAK_BATTLE || channel == CHANNELID_WORLD_ARENA;
}
bool IsOfArena(EnumMailType type);

namespace MailTypeDefines {
EnumMailChannelID GetChannelIdByMailType(EnumMailType type);  // the system's for unknown types
std::string GetChannelName(EnumMailChannelID channelId);
std::string GetChannelIcon(EnumMailChannelID channelId);  // empty for the arenas', which the mailbox doesn't list
EnumMailServerType ConvertChannelIdToServerType(EnumMailChannelID channelId);
std::string MailEffect2Key(EnumMailEffectType mailEffectType);  // the key of the group's effects in a report
std::string GetMailEffectTitle(EnumMailEffectType mailEffectType);
EnumTileType ConvertMailType2TileType(EnumMailType type);  // the tile that a monster's report leads to, or Empty
}  // namespace MailTypeDefines

namespace MailMenuItemTypeDefine {
std::string GetMenuItemTitleByType(EnumMailMenuItemType type);
std::string GetMenuItemIconByType(EnumMailMenuItemType type);
}  // namespace MailMenuItemTypeDefine

namespace MailContentBtnTypeDefine {
std::string GetMailContentBtnTitle(EnumMailContentBtnType type);
}

}  // namespace Mail
