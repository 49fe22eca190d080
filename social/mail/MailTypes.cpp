#include "social/mail/MailTypes.h"

#include <algorithm>
#include <iterator>

#include "app/localization/Lang.h"
#include "social/mail/MailKinds.h"
#include "social/reports/ReportModels.h"
#include "worldmap/TileType.h"

namespace Mail {

// ---- types ----

namespace {

template <class MODEL>
Ref<MailInfoModel> MakeMail() {
    return Make<MODEL>();
}

constexpr auto plain = &MakeMail<MailInfoModel>, battle = &MakeMail<MailBattleReportInfoModel>,
               monster = &MakeMail<MailMonsterReportInfoModel>, alliance = &MakeMail<MailAllianceReportInfoModel>;

constexpr const char *system = "mail_list_icon_system_other", *scout = "mail_list_icon_battle_detect",
                     *capture = "mail_list_icon_battle_capture", *victory = "mail_list_icon_battle_city_victory",
                     *own = nullptr;

using enum EnumMailType;
using enum EnumMailChannelID;
using enum MailWindow;

constexpr MailKind anyOther{NONE, CHANNELID_SYSTEM, plain, "101207", system, ReadView};  // "System"

// Mails whose type has no row here are like any other. Those with the window None don't open when he presses them; live
// servers may send them.
constexpr MailKind kinds[] = {
    {MAIL_SELF_SEND, CHANNELID_SYSTEM, plain, "101207", system, None},  // "System"
    {MAIL_USER, CHANNELID_SYSTEM, plain, "101207", system, None},
    {MAIL_SERVICE, CHANNELID_SYSTEM, plain, "101207", own, ReadView},
    {MAIL_BATTLE_REPORT, CHANNELID_FIGHT, battle, nullptr, victory, BattleReport},
    {MAIL_RESOURCE, CHANNELID_RESOURCE, &MakeMail<MailResourceCollectionInfoModel>, "101207", system, ReadView},
    {MAIL_DETECTED, CHANNELID_FIGHT, &MakeMail<MailDetectedReportInfoModel>, nullptr, scout, ReadView},
    {MAIL_GENERAL_TRAIN, CHANNELID_SYSTEM, plain, "101207", own, ReadView},
    {MAIL_DETECT_REPORT, CHANNELID_FIGHT, &MakeMail<MailDetectReportInfoModel>, nullptr, scout, ReadView},
    {MAIL_OCCUPY_REPORT, CHANNELID_FIGHT, &MakeMail<MailOccupyReportInfoModel>, nullptr, capture, ReadView},
    {MAIL_FRESHER, CHANNELID_SYSTEM, plain, "3000001", system, ReadView},  // "Nora Swift"
    {MAIL_WOUNDED, CHANNELID_SYSTEM, plain, "101207", own, ReadView},
    {MAIL_DIGONG, CHANNELID_SYSTEM, plain, nullptr, own, ReadView},
    {ALL_SERVICE, CHANNELID_STUDIO, plain, "101207", system, ReadView},
    {WORLD_NEW_EXPLORE, CHANNELID_FIGHT, plain, nullptr, scout, None},
    {MAIL_SYSNOTICE, CHANNELID_SYSTEM, plain, "3000001", system, ReadView},
    {MAIL_SYSUPDATE, CHANNELID_STUDIO, plain, "101207", system, ReadView},
    {MAIL_ALLIANCE_INVITE, CHANNELID_ALLIANCE, alliance, nullptr, own, ReadView},
    {MAIL_ATTACK_MONSTER, CHANNELID_MONSTER, monster, "103715", victory, ReadView},  // "Monster Reports"
    {WORLD_MONSTER_SPECIAL, CHANNELID_FIGHT, plain, "101207", own, ReadView},
    {MAIL_Alliance_ALL, CHANNELID_SYSTEM, plain, nullptr, own, ReadView},
    {MAIL_RESOURCE_HELP, CHANNELID_ALLIANCE, plain, nullptr, system, ReadView},
    {MAIL_MOD_PERSONAL, CHANNELID_MOD, plain, "101207", system, None},
    {MAIL_MOD_SEND, CHANNELID_MOD, plain, "101207", system, None},
    {MAIL_ALLIANCE_APPLY, CHANNELID_ALLIANCE, plain, nullptr, system, ReadView},
    {MAIL_ALLIANCE_INVITE_TELEPORT, CHANNELID_ALLIANCE, alliance, nullptr, system, ReadView},
    {MAIL_ALLIANCE_KICKOUT, CHANNELID_ALLIANCE, alliance, "101207", system, ReadView},
    {MAIL_GIFT, CHANNELID_SYSTEM, plain, nullptr, system, ReadView},
    {MAIL_WORLD_BOSS, CHANNELID_FIGHT, monster, "101207", victory, ReadView},
    {MAIL_ALLIANCE_REFUSE_APPLY, CHANNELID_ALLIANCE, alliance, nullptr, own, ReadView},
    {MAIL_HEROCOME_BOSS, CHANNELID_MONSTERCOME, monster, "herocome_mail_title", system, ReadView},
    {MAIL_NEW_WORLD_BOSS, CHANNELID_WORLD_BOSS, monster, "251071", system, ReadView},          // "World Boss"
    {MAIL_LARGE_MONSTER_ATTACK, CHANNELID_LARGEMONSTER, monster, "103715", system, ReadView},  // "Monster Reports"
    {MAIL_ALLIANCE_BOSS_ATTACK, CHANNELID_ALLIANCE_BOSS, monster, "allianceboss_title", system, ReadView},
    {MAIL_LADDER, CHANNELID_LADDER, battle, "101207", system, BattleReport},
    {MAIL_THIEF, CHANNELID_CHRISTMAS_THIEF, monster, "activity_target_mail_title", system, ReadView},
    {MAIL_ALLIANCE, CHANNELID_ALLIANCE, plain, "101207", system, ReadView},
    {MAIL_PAY_HISTORY, CHANNELID_PAY_HISTORY, plain, "101207", system, ReadView},
    {MAIL_PEAK_BATTLE, CHANNELID_PEAK_BATTLE, battle, "101207", system, BattleReport},
    {MAIL_BIG_SMASH, CHANNELID_BIG_SMASH, battle, "101207", system, BattleReport},
    {MAIL_WEATHER, CHANNELID_WEATHER, monster, "101207", system, ReadView},
    {MAIL_NEW_YEAR_WISH_BOX, CHANNELID_NEW_YEAR_WISH, monster, "101207", system, ReadView},
    {MAIL_NEW_YEAR_WISH_MONSTER, CHANNELID_NEW_YEAR_WISH_MONSTER, monster, "101207", system, ReadView},
    {MAIL_NEW_YEAR_ACTIVE, CHANNELID_NEW_YEAR_ACTIVE, monster, "101207", system, ReadView},
    // The arena's own page opens its reports, three at once (ShowWorldArenaMailReadView).
    {MAIL_WORLD_ARENA_BATTLE, CHANNELID_WORLD_ARENA, battle, "101207", system, ReadView},
    {MAIL_NATION_WAR, CHANNELID_NATION_WAR, battle, "101207", system, BattleReport},
    {MAIL_NATION_WAR_BOX, CHANNELID_NATION_WAR_BOX, plain, "101207", system, ReadView},
};

}  // namespace

const MailKind& KindOf(EnumMailType type) {
    const MailKind* found = std::ranges::find(kinds, type, &MailKind::Type);
    return found == std::end(kinds) ? anyOther : *found;
}

// ---- channels ----

namespace {

struct Channel {
    const char* title = "";
    const char* icon = "";
    EnumMailServerType server = EnumMailServerType::None;
};
using Server = EnumMailServerType;

// By number.
constexpr Channel channels[] = {
    {},
    {"building_clickbtn_info", "mail_list_main_icon_chat"},
    {"shelves_alliance", "mail_list_main_icon_invite", Server::Alliance},
    {"105519", "mail_list_main_icon_battle", Server::Fight},           // "Battle Reports"
    {"103731", "mail_list_main_icon_studio", Server::Studio},          // "Studio"
    {"easter_event_1", "mail_list_main_icon_system", Server::PerSys},  // "System"
    {"132000", "mail_list_main_icon_mod", Server::Mod},                // "Moderators"
    {"105516", "mail_list_main_icon_resource", Server::Res},           // "Gathering Reports"
    {"103715", "mail_list_main_icon_monster", Server::FieldMonster},   // "Monster Reports"
    {"herocome_mail_title", "mail_list_main_icon_herocomeboss", Server::HeroComing},
    {"251071", "mail_list_main_icon_worldboss", Server::Worldboss},   // "World Boss"
    {"161017", "mail_list_main_icon_monster", Server::LargeMonster},  // "Giants"
    {"allianceboss_title", "mail_list_main_icon_allianceboss", Server::Allianceboss},
    {"ladder_title"},
    {"activity_target_mail_title", "mail_list_main_icon_monster", Server::ThiefBoss},
    {"purchase_record_mail_title", "mail_list_main_icon_system", Server::PayHistory},
    {"Dianfengzhizhan_7"},                                             // "Peak Battle"
    {"pve_event_33", "mail_list_main_icon_battle", Server::BigSmash},  // "Big Smash"
    {"weather06", "mail_list_main_icon_weather", Server::Weather},     // "Weather"
    {"new_year_wish_box", "mail_list_main_icon_monster", Server::NewYearWish},
    {"new_year_wish_monster", "mail_list_main_icon_worldboss", Server::NewYearWisMonster},
    {"166225", "mail_list_main_icon_monster", Server::NewYearActive},  // "New Year's Tent"
    {"worldarena_name"},
    {"strongest_country_52", "mail_list_main_icon_nationwar", Server::NationWar},        // "National War"
    {"strongest_country_53", "mail_list_main_icon_nationwarbox", Server::NationWarBox},  // "National War Chests"
};

// The entry of an enumeration that begins at 0; or the first one for an unknown value.
template <class T, size_t N, class Enum>
const T& EntryOf(const T (&entries)[N], Enum value) {
    const auto index = static_cast<size_t>(value);
    return entries[index < N ? index : 0];
}

std::string TextOf(const char* key) { return *key ? Lang::GetString(key) : ""; }

}  // namespace

bool IsOfArena(EnumMailType type) {
    return type == MAIL_LADDER || type == MAIL_PEAK_BATTLE || type == MAIL_WORLD_ARENA_BATTLE;
}

EnumMailChannelID MailTypeDefines::GetChannelIdByMailType(EnumMailType type) { return KindOf(type).Channel; }

std::string MailTypeDefines::GetChannelName(EnumMailChannelID id) { return TextOf(EntryOf(channels, id).title); }

std::string MailTypeDefines::GetChannelIcon(EnumMailChannelID id) { return EntryOf(channels, id).icon; }

EnumMailServerType MailTypeDefines::ConvertChannelIdToServerType(EnumMailChannelID id) {
    return EntryOf(channels, id).server;
}

// ---- effects, places ----

std::string MailTypeDefines::MailEffect2Key(EnumMailEffectType type) {
    const auto number = static_cast<int32_t>(type);
    const bool isOther = number < 0 || type >= EnumMailEffectType::OTHER;
    return isOther ? "co" : "c" + std::to_string(number + 1);
}

std::string MailTypeDefines::GetMailEffectTitle(EnumMailEffectType type) {
    static constexpr const char* titles[] = {"city_office_effect_text2",  // "Officers"
                                             "airforce_tech_train_title_short",
                                             "science_effect",
                                             "strengthen_effect",
                                             "162523",  // "Boosts"
                                             "profession",
                                             "flag",
                                             "164917",  // "War of the Camps"
                                             "specialskill_no_desc",
                                             "weapon_design_btn_name1",  // "Weapons"
                                             "bigbook_short_title"};
    const auto index = static_cast<size_t>(type);
    return Lang::GetString(index < std::size(titles) ? titles[index] : "other_effect");
}

EnumTileType MailTypeDefines::ConvertMailType2TileType(EnumMailType type) {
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

// ---- buttons ----

namespace {

struct MenuItem {
    const char *title = "", *icon = "";
};
// The text names the action; the star of the first two shows the current state.
constexpr MenuItem menuItems[] = {
    {},
    {"blog_tab_title_Favorite", "mail_btn_not_favorite"},
    {"163908", "mail_btn_favorite"},  // "Don't keep"
    {"blog_delete_label", "maillist_delete_button"},
    {"105326", "mail_btn_translate"},  // "Translate"
    {"blog_detail_title", "maillist_detail_button"},
    {"blog_share_label", "maillist_share_button"},
    {"105050", "maillist_edit_button"},  // "Copy"
};

constexpr const char* contentButtons[] = {"",
                                          "105572",  // "Collect"
                                          "115495",  // "Donate"
                                          "105506",  // "Reply"
                                          "105263",  // "Restart"
                                          "week_card_privilege",
                                          "month_card_privilege",
                                          "month_card_privilege",
                                          "month_card_privilege",
                                          "",
                                          "108525",  // "Go"
                                          "check_more_text",
                                          "102999",   // "Update"
                                          "108525"};  // "Go"

}  // namespace

std::string MailMenuItemTypeDefine::GetMenuItemTitleByType(EnumMailMenuItemType type) {
    return TextOf(EntryOf(menuItems, type).title);
}

std::string MailMenuItemTypeDefine::GetMenuItemIconByType(EnumMailMenuItemType type) {
    return EntryOf(menuItems, type).icon;
}

std::string MailContentBtnTypeDefine::GetMailContentBtnTitle(EnumMailContentBtnType type) {
    return TextOf(EntryOf(contentButtons, type));
}

}  // namespace Mail
