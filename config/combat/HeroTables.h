#pragma once
// Heroes: their cards, portraits, levels and stars.

#include "config/ConfigEnums.h"
#include "config/ConfigTable.h"

// A hero card: a hero, an experience card or a rank card. The name's key is "HeroName_" and the id.
struct HeroConfigLine {
    int32_t Id = 0;
    int16_t Max_Star = 0;
    EnumHeroAttrType Type = EnumHeroAttrType();
    int32_t Rts_Mapping = 0;  // unit in real-time battles
    bool Display = false;     // listed in the handbook
    int32_t Piece_Count = 0;  // pieces that make the hero
    int32_t Pieces_Exp = 0;   // rank experience of a piece
    int32_t Power = 0;        // base of the power formula
    std::string_view Isfree;  // "true" if it can be made freely; not used
    int32_t Talent_Id = 0;
    int32_t Use_Rank_Card = 0;  // 0 if it can't
    int32_t Exp = 0;            // of an experience card
    int32_t Hero_Star = 0;      // the star that an exclusive experience card is for
};
COLUMNS(HeroConfig, HeroConfigLine, Id, Max_Star, Type, Rts_Mapping, Display, Piece_Count, Pieces_Exp, Power, Isfree,
        Talent_Id, Use_Rank_Card, Exp, Hero_Star)
struct HeroConfig : ConfigTable<HeroConfigColumns> {};

// The portrait of a hero.
struct Hero_BaseConfigLine {
    int32_t Id = 0;
    int32_t Icon = 0;
    int32_t X = 0;  // the head inside the picture: place and size
    int32_t Y = 0;
    int32_t W = 0;
    int32_t Anchor_X = 0;
    int32_t W1 = 0;  // size of the whole picture
    int32_t H1 = 0;
    int32_t Order = 0;         // the handbook shows the highest first
    std::string_view Name_3D;  // model
    std::string_view mQ;       // quality; read Q

    std::string_view Q() const { return mQ.empty() ? "C" : mQ; }
};
COLUMNS(Hero_BaseConfig, Hero_BaseConfigLine, Id, Icon, X, Y, W, Anchor_X, W1, H1, Order, Name_3D, mQ)
struct Hero_BaseConfig : ConfigTable<Hero_BaseConfigColumns> {};

// The portrait of a hero from the fifth star on.
struct Hero_Base_5_StarConfigLine {
    int32_t Id = 0;
    int32_t Icon = 0;
    int32_t X = 0;
    int32_t Y = 0;
    int32_t W = 0;
    int32_t Anchor_X = 0;
    int32_t W1 = 0;
    int32_t H1 = 0;
    std::string_view Name_3D;
};
COLUMNS(Hero_Base_5_StarConfig, Hero_Base_5_StarConfigLine, Id, Icon, X, Y, W, Anchor_X, W1, H1, Name_3D)
struct Hero_Base_5_StarConfig : ConfigTable<Hero_Base_5_StarConfigColumns> {};

// Portrait and model on Chinese channels; empty columns aren't used.
struct Hero_Base_CnConfigLine {
    int32_t Id = 0;
    std::string_view Icon_Cn;
    std::string_view Name_3D_Cn;
};
COLUMNS(Hero_Base_CnConfig, Hero_Base_CnConfigLine, Id, Icon_Cn, Name_3D_Cn)
struct Hero_Base_CnConfig : ConfigTable<Hero_Base_CnConfigColumns> {};

// The same from the fifth star on.
SAME_COLUMNS(Hero_Base_5_Star_CnConfig, Hero_Base_CnConfig)
struct Hero_Base_5_Star_CnConfig : ConfigTable<Hero_Base_5_Star_CnConfigColumns> {};

// A level, and the experience from the one before it.
struct Hero_LevelConfigLine {
    int32_t Id = 0;  // the level
    int32_t Exp = 0;
    int32_t To_Exp = 0;  // not used for levels
};
COLUMNS(Hero_LevelConfig, Hero_LevelConfigLine, Id, Exp, To_Exp)
struct Hero_LevelConfig : ConfigTable<Hero_LevelConfigColumns> {};

// The same for ranks; To_Exp is the experience that a hero of that rank gives as material.
SAME_COLUMNS(Hero_Rank_LevelConfig, Hero_LevelConfig)
struct Hero_Rank_LevelConfig : ConfigTable<Hero_Rank_LevelConfigColumns> {};

// A star of heroes.
struct Hero_StarConfigLine {
    int32_t Id = 0;               // the star
    int32_t Cd = 0;               // not used
    int32_t Max_Lv = 0;           // highest level at this star, and New_Max_Lv with the level expansion
    int32_t Leadership_Rate = 0;  // per level
    int32_t Leadership = 0;
    int32_t New_Max_Lv = 0;
    int32_t Unlock_Next_Star_Level = 0;  // level required for the next star
};
COLUMNS(Hero_StarConfig, Hero_StarConfigLine, Id, Cd, Max_Lv, Leadership_Rate, Leadership, New_Max_Lv,
        Unlock_Next_Star_Level)
struct Hero_StarConfig : ConfigTable<Hero_StarConfigColumns> {};

// What the next star costs a hero of a type, by the star that he has.
struct Hero_TypeConfigLine {
    int32_t Id = 0;                                 // type * 100 + present star
    std::vector<std::string_view> Evolve_Material;  // material:count
    std::vector<int32_t> Item;                      // goods id, count, goods id, count, ...; no row has any now
};
COLUMNS(Hero_TypeConfig, Hero_TypeConfigLine, Id, Evolve_Material, Item)
struct Hero_TypeConfig : ConfigTable<Hero_TypeConfigColumns> {};

// The skills of a hero at a star, and the troop that he leads in real-time battles.
struct Hero_SkillConfigLine {
    int32_t Id = 0;                     // hero * 100 + star
    std::vector<int32_t> Skill_Id;      // ids of Skill_BaseConfig
    std::vector<int32_t> Rts_Skill_Id;  // ids of RtsskillstestConfig
    int32_t Call_Count = 0;             // leadership of the troop
    int32_t Call_Type = 0;              // unit of the troop
};
COLUMNS(Hero_SkillConfig, Hero_SkillConfigLine, Id, Skill_Id, Rts_Skill_Id, Call_Count, Call_Type)
struct Hero_SkillConfig : ConfigTable<Hero_SkillConfigColumns> {};

// A talent whose effect lasts for a while after its use.
struct Hero_TalentConfigLine {
    int32_t Id = 0;
    int32_t Cd = 0;      // seconds from one use to the next
    int32_t Effect = 0;  // GameEffect
    int32_t Value = 0;
    std::string_view Name;
    std::string_view Desc;  // a format with value and hours
    std::string_view Icon;
    std::string_view Skill_Icon;  // in the skill views, but for that of choosing; so far the same picture
    int32_t Hero = 0;
    int32_t Show = 0;  // 0: the value is a percentage
};
COLUMNS(Hero_TalentConfig, Hero_TalentConfigLine, Id, Cd, Effect, Value, Name, Desc, Icon, Skill_Icon, Hero, Show)
struct Hero_TalentConfig : ConfigTable<Hero_TalentConfigColumns> {};

// Heroes that count as the same one.
struct Hero_LinkConfigLine {
    int32_t Id = 0;
    std::vector<int32_t> Heroes;
};
COLUMNS(Hero_LinkConfig, Hero_LinkConfigLine, Id, Heroes)
struct Hero_LinkConfig : ConfigTable<Hero_LinkConfigColumns> {};

// A level of the armband. The last row is the highest.
struct ArmbandConfigLine {
    int32_t Id = 0;
    int32_t Level = 0;
    int32_t Stage = 0;
    int32_t Ratio = 0;         // thousandths that it adds to attributes and skills
    int32_t Points = 0;        // experience that completes the level
    int32_t Power_Rate = 0;    // percent
    int32_t Unlock_Level = 0;  // of the hero
    std::string_view Icon;
};
COLUMNS(ArmbandConfig, ArmbandConfigLine, Id, Level, Stage, Ratio, Points, Power_Rate, Unlock_Level, Icon)
struct ArmbandConfig : ConfigTable<ArmbandConfigColumns> {};
