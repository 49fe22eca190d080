#pragma once
// Monsters and bosses of the world map and its events. BossConfig, MonsterConfig and Easter_MonsterConfig have no rows
// yet: live servers may name such monsters, ours has none.

#include "config/ConfigTable.h"

// A monster on the world map.
struct Field_Monster_FancyConfigLine {
    int32_t Id = 0;
    int32_t Type = 0;  // its rank, 1 to 7: "monster_type_1"
    int32_t Level = 0;
    std::string_view Name;
    std::string_view Monster;       // model
    std::string_view Monster_Icon;  // in battle reports
    int32_t Usepower = 0;           // stamina
    std::string_view Sound;
    int32_t Armybuff = 0;        // 0 none, 1 to 4: resists vehicles, commandos, helicopters or artillery
    int32_t Condition = 0;       // not used
    int32_t Only_Army_Type = 0;  // the only ArmyType that may march on it
};
COLUMNS(Field_Monster_FancyConfig, Field_Monster_FancyConfigLine, Id, Type, Level, Name, Monster, Monster_Icon,
        Usepower, Sound, Armybuff, Condition, Only_Army_Type)
struct Field_Monster_FancyConfig : ConfigTable<Field_Monster_FancyConfigColumns> {};

// A monster for rallies, or a Christmas goblin.
struct Largemoster_MapmailConfigLine {
    int32_t Id = 0;
    int32_t Level = 0;
    int32_t Name = 0;               // localization key
    std::string_view Monster;       // "christmas_goblin", or the base name of its pictures
    std::string_view Monster_Icon;  // in battle reports
    std::string_view Reward;        // items: 1;2
    int32_t Usepower = 0;           // stamina
    int32_t Needlevel = 0;          // required level of his Embassy
    bool IsGoblin() const { return Monster == "christmas_goblin"; }
};
COLUMNS(Largemoster_MapmailConfig, Largemoster_MapmailConfigLine, Id, Level, Name, Monster, Monster_Icon, Reward,
        Usepower, Needlevel)
struct Largemoster_MapmailConfig : ConfigTable<Largemoster_MapmailConfigColumns> {};

// A world boss.
struct World_BossConfigLine {
    int32_t Id = 0;
    int32_t Level = 0;
    int32_t Usepower = 0;  // stamina
    int32_t Name = 0;      // localization key
};
COLUMNS(World_BossConfig, World_BossConfigLine, Id, Level, Usepower, Name)
struct World_BossConfig : ConfigTable<World_BossConfigColumns> {};

// A boss of the hero-coming event.
struct BossConfigLine {
    int32_t Id = 0;
    int32_t Level = 0;
    std::string_view Name;
    std::string_view Monster;  // base name of its pictures
};
COLUMNS(BossConfig, BossConfigLine, Id, Level, Name, Monster)
struct BossConfig : ConfigTable<BossConfigColumns> {};

// A monster that attacks members of an alliance. Lv, Power, Icon_Reward and Need aren't used.
struct MonsterConfigLine {
    int32_t Id = 0;
    int32_t Lv = 0;
    int32_t Name = 0;  // localization key
    int32_t Power = 0;
    std::string_view Icon_Monster;  // its head
    std::string_view Icon_Reward;
    int32_t Need = 0;
};
COLUMNS(MonsterConfig, MonsterConfigLine, Id, Lv, Name, Power, Icon_Monster, Icon_Reward, Need)
struct MonsterConfig : ConfigTable<MonsterConfigColumns> {};

// A boss that covers several tiles.
struct Alliance_Big_Boss_PlaceConfigLine {
    int32_t Id = 0;
    int32_t Type = 0;  // EnumAllianceBossType
    // id of Alliance_Big_BossConfig: the part at the position chosen by the player
    int32_t Arrowholder = 0;
    int32_t Mainboss = 0;  // the boss is defeated when this part dies
    int32_t Ltx = 0;       // its corners, from the left top one to the right bottom one; not used
    int32_t Lty = 0;
    int32_t Rtx = 0;
    int32_t Rty = 0;
    int32_t Lbx = 0;
    int32_t Lby = 0;
    int32_t Rbx = 0;
    int32_t Rby = 0;
};
COLUMNS(Alliance_Big_Boss_PlaceConfig, Alliance_Big_Boss_PlaceConfigLine, Id, Type, Arrowholder, Mainboss, Ltx, Lty,
        Rtx, Rty, Lbx, Lby, Rbx, Rby)
struct Alliance_Big_Boss_PlaceConfig : ConfigTable<Alliance_Big_Boss_PlaceConfigColumns> {};

// The part of a boss on one tile. Alivelamp and Destory aren't used.
struct Alliance_Big_BossConfigLine {
    int32_t Id = 0;
    int32_t Bossid = 0;     // id of Alliance_Big_Boss_PlaceConfig
    int32_t Monsterid = 0;  // id of Alliance_Big_Boss_MonsterConfig
    int32_t X = 0;          // position inside the boss, in tiles
    int32_t Y = 0;
    std::string_view Alivelamp;
    std::string_view Destory;
};
COLUMNS(Alliance_Big_BossConfig, Alliance_Big_BossConfigLine, Id, Bossid, Monsterid, X, Y, Alivelamp, Destory)
struct Alliance_Big_BossConfig : ConfigTable<Alliance_Big_BossConfigColumns> {};

// The monster or object on a part of a boss. Army and Description aren't used.
struct Alliance_Big_Boss_MonsterConfigLine {
    int32_t Id = 0;
    int32_t Army = 0;
    int32_t Maxhp = 0;        // 0 if it can't be fought
    int32_t Hptype = 0;       // 1 shows a percentage, others a row of points
    std::string_view Reward;  // items: 1,2
    std::string_view Name;
    std::string_view Description;
    std::string_view Sound;
    std::string_view Animationkey;  // names model and picture
    int32_t Level = 0;
    std::string_view Buffid;        // ids of Alliance_Big_Boss_BuffConfig: 1,2
    std::string_view Monster_Icon;  // in battle reports
};
COLUMNS(Alliance_Big_Boss_MonsterConfig, Alliance_Big_Boss_MonsterConfigLine, Id, Army, Maxhp, Hptype, Reward, Name,
        Description, Sound, Animationkey, Level, Buffid, Monster_Icon)
struct Alliance_Big_Boss_MonsterConfig : ConfigTable<Alliance_Big_Boss_MonsterConfigColumns> {};

// A buff of a boss. Effect isn't used.
struct Alliance_Big_Boss_BuffConfigLine {
    int32_t Id = 0;
    std::string_view Effect;
    int32_t Value = 0;  // per stack
    std::string_view Icon;
    std::string_view Name;
    std::string_view Desc;  // a format with the value
    int32_t Active = 0;     // above 0 if it starts unlocked
};
COLUMNS(Alliance_Big_Boss_BuffConfig, Alliance_Big_Boss_BuffConfigLine, Id, Effect, Value, Icon, Name, Desc, Active)
struct Alliance_Big_Boss_BuffConfig : ConfigTable<Alliance_Big_Boss_BuffConfigColumns> {};

// A visitor of the NPC-coming event.
struct Npc_ComingConfigLine {
    int32_t Id = 0;
    int32_t Name = 0;       // localization key
    std::string_view Icon;  // in reports
    std::string_view Head;  // in the chat
    int32_t Type = 0;       // VisitorType in NpcComingTile.cpp
};
COLUMNS(Npc_ComingConfig, Npc_ComingConfigLine, Id, Name, Icon, Head, Type)
struct Npc_ComingConfig : ConfigTable<Npc_ComingConfigColumns> {
    // Unknown ids give a default visitor.
    static Ptr<const Line> EnsureGetMonsterConfigById(int32_t configId);
};

// The power shown for visitors, by level of the main building; the first matching row is used.
struct Npc_Coming_DifficultyConfigLine {
    int32_t Id = 0;
    int32_t Powerlevel = 0;
    int32_t Min = 0;
    int32_t Max = 0;
};
COLUMNS(Npc_Coming_DifficultyConfig, Npc_Coming_DifficultyConfigLine, Id, Powerlevel, Min, Max)
struct Npc_Coming_DifficultyConfig : ConfigTable<Npc_Coming_DifficultyConfigColumns> {};

// A Christmas boss on the world map.
struct Christmas_MonsterConfigLine {
    int32_t Id = 0;
    int32_t Level = 0;
    int32_t Name = 0;             // localization key
    std::vector<int32_t> Reward;  // items
    int32_t Usepower = 0;         // stamina
    std::string_view Monster;     // kind of its model
};
COLUMNS(Christmas_MonsterConfig, Christmas_MonsterConfigLine, Id, Level, Name, Reward, Usepower, Monster)
struct Christmas_MonsterConfig : ConfigTable<Christmas_MonsterConfigColumns> {};

// A monster of the thief mails.
struct Christmas_ThiefConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    int32_t Max_Damage = 0;
};
COLUMNS(Christmas_ThiefConfig, Christmas_ThiefConfigLine, Id, Name, Max_Damage)
struct Christmas_ThiefConfig : ConfigTable<Christmas_ThiefConfigColumns> {};

// An Easter monster of the thief mails. Row 1 is for all monsters except the bosses.
struct Easter_MonsterConfigLine {
    int32_t Id = 0;
    int32_t Name = 0;  // localization key
    std::string_view Img;
};
COLUMNS(Easter_MonsterConfig, Easter_MonsterConfigLine, Id, Name, Img)
struct Easter_MonsterConfig : ConfigTable<Easter_MonsterConfigColumns> {};

// A robot of the crazy-robot event.
struct Crazy_RobotConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    std::string_view Desc;  // a format with its level
    std::string_view Pic;
};
COLUMNS(Crazy_RobotConfig, Crazy_RobotConfigLine, Id, Name, Desc, Pic)
struct Crazy_RobotConfig : ConfigTable<Crazy_RobotConfigColumns> {};
