/*
 * Holds what the rest of the mail code needs to know about each type of mail and each channel, as
 * two constant tables and the lookups over them. A type leads through KindOf to its row, which
 * names the channel, the model to make, the sender, the icon and the window; the channel leads
 * through ChannelOf to title, icon and the server's own type. Neither lookup fails: a type without
 * a row is treated as a plain system mail, and a channel without one has no texts and no server
 * type. A new type therefore needs a row only where it differs from that, and a new channel needs
 * one to have a title.
 */
#include "social/mail/MailTypes.h"

#include <algorithm>
#include <iterator>

#include "app/localization/Lang.h"
#include "social/mail/MailKinds.h"
#include "social/reports/ReportModels.h"
#include "worldmap/TileType.h"

namespace Mail {

namespace {

// ---- types ----

template <class MODEL>
Ref<MailInfoModel> MakeMail() {
    // The result is turned into a reference to the base class. All instances thus have the same
    // signature, and the table can hold them as one type of function pointer.
    return Make<MODEL>();
}

// One auto for several names demands the same type for each, which holds because every model's
// maker returns a Ref<MailInfoModel>.
constexpr auto plain = &MakeMail<MailInfoModel>, battle = &MakeMail<MailBattleReportInfoModel>,
               monster = &MakeMail<MailMonsterReportInfoModel>, alliance = &MakeMail<MailAllianceReportInfoModel>;

// ownIcon is a null pointer, not a name. Whoever reads the icon of a kind has to check for null
// first, and the same goes for the sender's key, which is nullptr in a number of rows.
constexpr const char *systemIcon = "mail_list_icon_system_other", *scoutIcon = "mail_list_icon_battle_detect",
                     *captureIcon = "mail_list_icon_battle_capture",
                     *victoryIcon = "mail_list_icon_battle_city_victory", *ownIcon = nullptr;
constexpr const char* fromSystem = "101207";  // "System"

using enum EnumMailType;
using enum EnumMailChannelID;
using enum MailWindow;

// KindOf returns this for a type without a row, such as MAIL_SYSTEM or MAIL_ACTIVITY. Its own type
// is NONE, so the type of a mail must be taken from the mail and not from its kind.
constexpr MailKind anyOther{NONE, CHANNELID_SYSTEM, plain, fromSystem, systemIcon, ReadView};

// Mails whose type has no row here are like any other. Those with the window None don't open when he presses them; live
// servers may send them.
constexpr MailKind kinds[] = {
    {MAIL_SELF_SEND, CHANNELID_SYSTEM, plain, fromSystem, systemIcon, None},
    {MAIL_USER, CHANNELID_SYSTEM, plain, fromSystem, systemIcon, None},
    {MAIL_SERVICE, CHANNELID_SYSTEM, plain, fromSystem, ownIcon, ReadView},
    {MAIL_BATTLE_REPORT, CHANNELID_FIGHT, battle, nullptr, victoryIcon, BattleReport},
    {MAIL_RESOURCE, CHANNELID_RESOURCE, &MakeMail<MailResourceCollectionInfoModel>, fromSystem, systemIcon, ReadView},
    {MAIL_DETECTED, CHANNELID_FIGHT, &MakeMail<MailDetectedReportInfoModel>, nullptr, scoutIcon, ReadView},
    {MAIL_GENERAL_TRAIN, CHANNELID_SYSTEM, plain, fromSystem, ownIcon, ReadView},
    {MAIL_DETECT_REPORT, CHANNELID_FIGHT, &MakeMail<MailDetectReportInfoModel>, nullptr, scoutIcon, ReadView},
    {MAIL_OCCUPY_REPORT, CHANNELID_FIGHT, &MakeMail<MailOccupyReportInfoModel>, nullptr, captureIcon, ReadView},
    {MAIL_FRESHER, CHANNELID_SYSTEM, plain, "3000001", systemIcon, ReadView},  // "Nora Swift"
    {MAIL_WOUNDED, CHANNELID_SYSTEM, plain, fromSystem, ownIcon, ReadView},
    {MAIL_DIGONG, CHANNELID_SYSTEM, plain, nullptr, ownIcon, ReadView},
    {ALL_SERVICE, CHANNELID_STUDIO, plain, fromSystem, systemIcon, ReadView},
    {WORLD_NEW_EXPLORE, CHANNELID_FIGHT, plain, nullptr, scoutIcon, None},
    {MAIL_SYSNOTICE, CHANNELID_SYSTEM, plain, "3000001", systemIcon, ReadView},
    {MAIL_SYSUPDATE, CHANNELID_STUDIO, plain, fromSystem, systemIcon, ReadView},
    {MAIL_ALLIANCE_INVITE, CHANNELID_ALLIANCE, alliance, nullptr, ownIcon, ReadView},
    {MAIL_ATTACK_MONSTER, CHANNELID_MONSTER, monster, "103715", victoryIcon, ReadView},  // "Monster Reports"
    {WORLD_MONSTER_SPECIAL, CHANNELID_FIGHT, plain, fromSystem, ownIcon, ReadView},
    {MAIL_Alliance_ALL, CHANNELID_SYSTEM, plain, nullptr, ownIcon, ReadView},
    {MAIL_RESOURCE_HELP, CHANNELID_ALLIANCE, plain, nullptr, systemIcon, ReadView},
    {MAIL_MOD_PERSONAL, CHANNELID_MOD, plain, fromSystem, systemIcon, None},
    {MAIL_MOD_SEND, CHANNELID_MOD, plain, fromSystem, systemIcon, None},
    {MAIL_ALLIANCE_APPLY, CHANNELID_ALLIANCE, plain, nullptr, systemIcon, ReadView},
    {MAIL_ALLIANCE_INVITE_TELEPORT, CHANNELID_ALLIANCE, alliance, nullptr, systemIcon, ReadView},
    {MAIL_ALLIANCE_KICKOUT, CHANNELID_ALLIANCE, alliance, fromSystem, systemIcon, ReadView},
    {MAIL_GIFT, CHANNELID_SYSTEM, plain, nullptr, systemIcon, ReadView},
    {MAIL_WORLD_BOSS, CHANNELID_FIGHT, monster, fromSystem, victoryIcon, ReadView},
    {MAIL_ALLIANCE_REFUSE_APPLY, CHANNELID_ALLIANCE, alliance, nullptr, ownIcon, ReadView},
    {MAIL_HEROCOME_BOSS, CHANNELID_MONSTERCOME, monster, "herocome_mail_title", systemIcon, ReadView},
    {MAIL_NEW_WORLD_BOSS, CHANNELID_WORLD_BOSS, monster, "251071", systemIcon, ReadView},          // "World Boss"
    {MAIL_LARGE_MONSTER_ATTACK, CHANNELID_LARGEMONSTER, monster, "103715", systemIcon, ReadView},  // "Monster Reports"
    {MAIL_ALLIANCE_BOSS_ATTACK, CHANNELID_ALLIANCE_BOSS, monster, "allianceboss_title", systemIcon, ReadView},
    {MAIL_LADDER, CHANNELID_LADDER, battle, fromSystem, systemIcon, BattleReport},
    {MAIL_THIEF, CHANNELID_CHRISTMAS_THIEF, monster, "activity_target_mail_title", systemIcon, ReadView},
    {MAIL_ALLIANCE, CHANNELID_ALLIANCE, plain, fromSystem, systemIcon, ReadView},
    {MAIL_PAY_HISTORY, CHANNELID_PAY_HISTORY, plain, fromSystem, systemIcon, ReadView},
    {MAIL_PEAK_BATTLE, CHANNELID_PEAK_BATTLE, battle, fromSystem, systemIcon, BattleReport},
    {MAIL_BIG_SMASH, CHANNELID_BIG_SMASH, battle, fromSystem, systemIcon, BattleReport},
    {MAIL_WEATHER, CHANNELID_WEATHER, monster, fromSystem, systemIcon, ReadView},
    {MAIL_NEW_YEAR_WISH_BOX, CHANNELID_NEW_YEAR_WISH, monster, fromSystem, systemIcon, ReadView},
    {MAIL_NEW_YEAR_WISH_MONSTER, CHANNELID_NEW_YEAR_WISH_MONSTER, monster, fromSystem, systemIcon, ReadView},
    {MAIL_NEW_YEAR_ACTIVE, CHANNELID_NEW_YEAR_ACTIVE, monster, fromSystem, systemIcon, ReadView},
    // The arena's own page opens its reports, three at once (ShowWorldArenaMailReadView).
    {MAIL_WORLD_ARENA_BATTLE, CHANNELID_WORLD_ARENA, battle, fromSystem, systemIcon, ReadView},
    {MAIL_NATION_WAR, CHANNELID_NATION_WAR, battle, fromSystem, systemIcon, BattleReport},
    {MAIL_NATION_WAR_BOX, CHANNELID_NATION_WAR_BOX, plain, fromSystem, systemIcon, ReadView},
};

// ---- channels ----

struct Channel {
    // The defaults of this struct are also the answer of ChannelOf for an id that has no row.
    EnumMailChannelID id = CHANNELID_NONE;
    // The key of a text, not the text itself. It may be empty but not null, since TextOf reads its
    // first character without a check.
    const char* title = "";
    // Not null either, because GetChannelIcon makes a string of it. Channels without a picture
    // leave it empty.
    const char* icon = "";
    // Stays None for the channels of messages, ladder, peak battle and world arena, whose rows
    // don't name one.
    EnumMailServerType server = EnumMailServerType::None;
};
using Server = EnumMailServerType;

// The order of the rows has no meaning for the lookup, but an id should have one row only: the
// search stops at the first, and a second would never be seen. Members left out at the end of a
// row keep their defaults. CHANNELID_LADDER, for example, has a title but neither icon nor server
// type.
constexpr Channel channels[] = {
    {CHANNELID_MESSAGE, "building_clickbtn_info", "mail_list_main_icon_chat"},
    {CHANNELID_ALLIANCE, "shelves_alliance", "mail_list_main_icon_invite", Server::Alliance},
    {CHANNELID_FIGHT, "105519", "mail_list_main_icon_battle", Server::Fight},            // "Battle Reports"
    {CHANNELID_STUDIO, "103731", "mail_list_main_icon_studio", Server::Studio},          // "News"
    {CHANNELID_SYSTEM, "easter_event_1", "mail_list_main_icon_system", Server::PerSys},  // "System"
    {CHANNELID_MOD, "132000", "mail_list_main_icon_mod", Server::Mod},                   // "Moderators"
    {CHANNELID_RESOURCE, "105516", "mail_list_main_icon_resource", Server::Res},         // "Gathering Reports"
    {CHANNELID_MONSTER, "103715", "mail_list_main_icon_monster", Server::FieldMonster},  // "Monster Reports"
    {CHANNELID_MONSTERCOME, "herocome_mail_title", "mail_list_main_icon_herocomeboss", Server::HeroComing},
    {CHANNELID_WORLD_BOSS, "251071", "mail_list_main_icon_worldboss", Server::Worldboss},     // "World Boss"
    {CHANNELID_LARGEMONSTER, "161017", "mail_list_main_icon_monster", Server::LargeMonster},  // "Giants"
    {CHANNELID_ALLIANCE_BOSS, "allianceboss_title", "mail_list_main_icon_allianceboss", Server::Allianceboss},
    {CHANNELID_LADDER, "ladder_title"},
    {CHANNELID_CHRISTMAS_THIEF, "activity_target_mail_title", "mail_list_main_icon_monster", Server::ThiefBoss},
    {CHANNELID_PAY_HISTORY, "purchase_record_mail_title", "mail_list_main_icon_system", Server::PayHistory},
    {CHANNELID_PEAK_BATTLE, "Dianfengzhizhan_7"},                                           // "Peak Battle"
    {CHANNELID_BIG_SMASH, "pve_event_33", "mail_list_main_icon_battle", Server::BigSmash},  // "Big Smash"
    {CHANNELID_WEATHER, "weather06", "mail_list_main_icon_weather", Server::Weather},       // "Weather"
    {CHANNELID_NEW_YEAR_WISH, "new_year_wish_box", "mail_list_main_icon_monster", Server::NewYearWish},
    {CHANNELID_NEW_YEAR_WISH_MONSTER, "new_year_wish_monster", "mail_list_main_icon_worldboss",
     Server::NewYearWisMonster},
    {CHANNELID_NEW_YEAR_ACTIVE, "166225", "mail_list_main_icon_monster", Server::NewYearActive},  // "New Year's Tent"
    {CHANNELID_WORLD_ARENA, "worldarena_name"},
    // "National War", "National War Chests"
    {CHANNELID_NATION_WAR, "strongest_country_52", "mail_list_main_icon_nationwar", Server::NationWar},
    {CHANNELID_NATION_WAR_BOX, "strongest_country_53", "mail_list_main_icon_nationwarbox", Server::NationWarBox},
};

// Returns a copy, because for an id without a row there is only a temporary to return. The copy is
// small, and its pointers stay valid, as they point to string literals.
Channel ChannelOf(EnumMailChannelID id) {
    const Channel* found = std::ranges::find(channels, id, &Channel::id);
    return found == std::end(channels) ? Channel() : *found;
}

// An empty key gives an empty text without asking for a translation.
std::string TextOf(const char* key) { return *key ? Lang::GetString(key) : ""; }

}  // namespace

// The reference stays valid for the whole run, since both the table and anyOther are constants of
// this file. The search goes through the rows in order and takes the first match.
const MailKind& KindOf(EnumMailType type) {
    const MailKind* found = std::ranges::find(kinds, type, &MailKind::Type);
    return found == std::end(kinds) ? anyOther : *found;
}

// Goes by the channel of the type, so a type added to an arena's channel is covered without a
// change here.
bool IsOfArena(EnumMailType type) { return IsOfArena(KindOf(type).Channel); }

// A type without a row gives CHANNELID_SYSTEM and not CHANNELID_NONE, so its mails still appear in
// a list.
EnumMailChannelID MailTypeDefines::GetChannelIdByMailType(EnumMailType type) { return KindOf(type).Channel; }

std::string MailTypeDefines::GetChannelName(EnumMailChannelID id) { return TextOf(ChannelOf(id).title); }

std::string MailTypeDefines::GetChannelIcon(EnumMailChannelID id) { return ChannelOf(id).icon; }

// None can mean two things here: a channel whose row names no server type, or an id without a row.
EnumMailServerType MailTypeDefines::ConvertChannelIdToServerType(EnumMailChannelID id) { return ChannelOf(id).server; }

// ---- effects, places ----

// "c1" for the first group, "c2" for the next, and "co" for the last one, which has all others.
std::string MailTypeDefines::MailEffect2Key(EnumMailEffectType type) {
    // The groups count from 0 and the keys from 1. A number below zero counts as "co" as well: -1
    // would otherwise become "c0", a key that no group has. The same holds for a number beyond
    // OTHER.
    const auto number = static_cast<int32_t>(type);
    const bool isOther = number < 0 || type >= EnumMailEffectType::OTHER;
    return isOther ? "co" : "c" + std::to_string(number + 1);
}

std::string MailTypeDefines::GetMailEffectTitle(EnumMailEffectType type) {
    using enum EnumMailEffectType;
    // Groups without a case, OTHER among them, share the general title. MailEffect2Key still gives
    // a group its own key by its number, so one that is missing here keeps its key but shows that
    // title.
    switch (type) {
        case HERO_OFFICE: return Lang::GetString("city_office_effect_text2");  // "Officers"
        case AIRFORCE: return Lang::GetString("airforce_tech_train_title_short");
        case SCIENCE: return Lang::GetString("science_effect");
        case HEIGHTEN: return Lang::GetString("strengthen_effect");
        case ROBOT: return Lang::GetString("162523");  // "Boosts"
        case PROFESSION: return Lang::GetString("profession");
        case FLAG: return Lang::GetString("flag");
        case FOUR_KINGDOMS: return Lang::GetString("164917");  // "War of the Camps"
        case HERO_SPECIALIZE: return Lang::GetString("specialskill_no_desc");
        case TROOP_DESIGN: return Lang::GetString("weapon_design_btn_name1");  // "Weapons"
        case BIGBOOK: return Lang::GetString("bigbook_short_title");
        default: return Lang::GetString("other_effect");
    }
}

EnumTileType MailTypeDefines::ConvertMailType2TileType(EnumMailType type) {
    // Both kinds of world boss stand on the same type of tile. The weather and New Year types have
    // the monster model as well but no case here, so they give Empty, and a caller must be ready
    // for that even with a monster report.
    switch (type) {
        case MAIL_ATTACK_MONSTER: return EnumTileType::FieldMonster;
        case MAIL_WORLD_BOSS:
        case MAIL_NEW_WORLD_BOSS: return EnumTileType::WorldBoss;
        case MAIL_HEROCOME_BOSS: return EnumTileType::HeroComeMidBoss;
        case MAIL_LARGE_MONSTER_ATTACK: return EnumTileType::LargeMonster;
        case MAIL_ALLIANCE_BOSS_ATTACK: return EnumTileType::AllianceBigBoss;
        case MAIL_THIEF: return EnumTileType::Thief;
        default: return EnumTileType::Empty;
    }
}

}  // namespace Mail
