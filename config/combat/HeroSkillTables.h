#pragma once
// The abilities of heroes: skills, specialisations, offices, and their tasks.

#include "config/ConfigEnums.h"
#include "config/ConfigTable.h"
#include "config/types/GameEffect.h"
#include "config/types/SkillClassType.h"

// A hero skill. Texts and picture are found by the name of its class: "skillname_Aid".
struct Skill_BaseConfigLine {
    int32_t Id = 0;
    SkillClassType Skill_Class = SkillClassType();
    int32_t Area_Id = 0;               // EnumHeroGuradArea
    std::vector<FloatArray> Rank_Exp;  // for each rank level the effect at each of its stages
    float Para1 = 0;                   // the skill's value per unit of rank effect
    SkillAddRuler Desc_Ruler = SkillAddRuler();
    int16_t Icon_Index = 0;  // rarity
    SkillEffectType Type = SkillEffectType();
    int32_t Power = 0;
    float Para1_2 = 0;  // a second value
    SkillAddRuler Desc_Ruler_2 = SkillAddRuler();

    // True if the percentage is shown including the base of 100. Live tables may have these skills, ours don't.
    bool IsNeedConvert2DisplayValue() const { return Id >= 1648 && Id <= 1651; }
};
COLUMNS(Skill_BaseConfig, Skill_BaseConfigLine, Id, Skill_Class, Area_Id, Rank_Exp, Para1, Desc_Ruler, Icon_Index, Type,
        Power, Para1_2, Desc_Ruler_2)
struct Skill_BaseConfig : ConfigTable<Skill_BaseConfigColumns> {};

// The bonus of a skill book for a skill.
struct AwakeskillConfigLine {
    int32_t Id = 0;
    int32_t Skill_Id = 0;  // the skill that awakens
    std::string_view Name;
    std::string_view Icon;
    std::string_view Desc;         // a format with the value
    std::string_view Show_Effect;  // preview: level;effect|level;effect
    std::string_view Upgrade;      // each level in order: level;experience;effect|...
    std::string_view Level_Item;   // experience of an upgrade item: item;experience|item;experience
    int32_t Skill_Book = 0;        // items
    int32_t Skill_Book_Piece = 0;
    std::string_view Power;  // of each level: 10;20
};
COLUMNS(AwakeskillConfig, AwakeskillConfigLine, Id, Skill_Id, Name, Icon, Desc, Show_Effect, Upgrade, Level_Item,
        Skill_Book, Skill_Book_Piece, Power)
struct AwakeskillConfig : ConfigTable<AwakeskillConfigColumns> {};

// A direction in which heroes specialise.
struct Specialized_Skills_DirectionConfigLine {
    EnumSpecializedSkillDirectiion Id = EnumSpecializedSkillDirectiion();
    std::string_view Name;
    std::string_view Desc;
    std::string_view Icon;

    EnumSkillDirectiionGroup GetDirectiionType() const {
        return Id > EnumSpecializedSkillDirectiion::Artillery_Weakening ? EnumSkillDirectiionGroup::BuildDirection
                                                                        : EnumSkillDirectiionGroup::MilitaryDirection;
    }
};
COLUMNS(Specialized_Skills_DirectionConfig, Specialized_Skills_DirectionConfigLine, Id, Name, Desc, Icon)
struct Specialized_Skills_DirectionConfig : ConfigTable<Specialized_Skills_DirectionConfigColumns> {};

// A skill of a direction in which heroes specialise. Its text keys end in the id: "specialized_skill_name_7".
struct Specialized_SkillsConfigLine {
    int32_t Id = 0;
    EnumSpecializedSkillDirectiion Direction = EnumSpecializedSkillDirectiion();
    GameEffect Effect_Id = GameEffect();
    std::vector<int32_t> Effect_Value;                  // of each level
    EnumHeroGuradArea Work_Area = EnumHeroGuradArea();  // the heroes of this area provide the effect
    SkillAddRuler Desc_Ruler = SkillAddRuler();
    int32_t Power = 0;
    std::vector<int32_t> Power_Rate;  // factor of Power at each level
    int32_t Lock_Rank = 0;            // rank that unlocks it
};
COLUMNS(Specialized_SkillsConfig, Specialized_SkillsConfigLine, Id, Direction, Effect_Id, Effect_Value, Work_Area,
        Desc_Ruler, Power, Power_Rate, Lock_Rank)
struct Specialized_SkillsConfig : ConfigTable<Specialized_SkillsConfigColumns> {};

// The specialisation of heroes by quality.
struct Specialized_Skills_QualityConfigLine {
    std::string_view Id;  // Hero_BaseConfigLine::Q
    int32_t Max_Level = 0;
    float Quality_Ratio = 0;  // factor of values and power
};
COLUMNS(Specialized_Skills_QualityConfig, Specialized_Skills_QualityConfigLine, Id, Max_Level, Quality_Ratio)
struct Specialized_Skills_QualityConfig : ConfigTable<Specialized_Skills_QualityConfigColumns> {};

// A group of skill classes.
struct SkillclassifyConfigLine {
    int32_t Id = 0;  // also the place of the group's skills in a filter
    std::vector<SkillClassType> Skill_Class;
};
COLUMNS(SkillclassifyConfig, SkillclassifyConfigLine, Id, Skill_Class)
struct SkillclassifyConfig : ConfigTable<SkillclassifyConfigColumns> {};

// The skills that matter for each task of heroes.
struct BehaviortagsConfigLine {
    EnumBehaviorTagType Id = EnumBehaviorTagType();
    std::vector<int32_t> Classify;           // ids of SkillclassifyConfig
    std::vector<int32_t> Specialized_Skill;  // EnumSpecializedSkillDirectiion, the most important first
};
COLUMNS(BehaviortagsConfig, BehaviortagsConfigLine, Id, Classify, Specialized_Skill)
struct BehaviortagsConfig : ConfigTable<BehaviortagsConfigColumns> {};

// A skill class that the armband doesn't raise.
struct Filter_SkillConfigLine {
    int32_t Id = 0;
    SkillClassType Class = SkillClassType();
};
COLUMNS(Filter_SkillConfig, Filter_SkillConfigLine, Id, Class)
struct Filter_SkillConfig : ConfigTable<Filter_SkillConfigColumns> {};

// An office and the effects of its heroes. All lists have the order of Effect; values are ten-thousandths.
struct Hero_OfficeConfigLine {
    int32_t Id = 0;
    EnumOfficer Type = EnumOfficer();
    int32_t Slot = 0;           // seats
    std::vector<int32_t> Star;  // total stars of the seated heroes that the effect requires
    std::vector<OfficeEffect> Effect;
    std::vector<int32_t> Base_Value;
    std::vector<int32_t> Growth_Value;  // per average level of the heroes
    std::vector<int32_t> Power;
    int32_t Unlock_Level = 0;           // of the lord
    std::vector<int32_t> Level_Growth;  // per level of the office
};
COLUMNS(Hero_OfficeConfig, Hero_OfficeConfigLine, Id, Type, Slot, Star, Effect, Base_Value, Growth_Value, Power,
        Unlock_Level, Level_Growth)
struct Hero_OfficeConfig : ConfigTable<Hero_OfficeConfigColumns> {};

// The cost of an office's level.
struct Hero_Office_LevelConfigLine {
    int32_t Id = 0;
    EnumOfficer Type = EnumOfficer();
    int32_t Level = 0;
    int32_t Level_Up_Need_Grory = 0;  // glory that reaches the level
};
COLUMNS(Hero_Office_LevelConfig, Hero_Office_LevelConfigLine, Id, Type, Level, Level_Up_Need_Grory)
struct Hero_Office_LevelConfig : ConfigTable<Hero_Office_LevelConfigColumns> {};

// Heroes who give an office a bonus when they are there together. The lists are as in Hero_OfficeConfig. The server
// decides which of the three tables is used. Ours leaves it at this one, and the other two are empty.
struct KitsunaConfigLine {
    int32_t Id = 0;
    EnumOfficer Type = EnumOfficer();
    std::vector<IntArray> Hero;  // groups; one of them is enough
    std::vector<int32_t> Star;   // stars of the group that the effect requires
    std::vector<OfficeEffect> Effect;
    std::vector<int32_t> Base_Value;
    std::vector<int32_t> Growth_Value;  // per average level of the heroes
    std::vector<int32_t> Power;
    std::vector<int32_t> Level_Growth;  // per level of the office
};
COLUMNS(KitsunaConfig, KitsunaConfigLine, Id, Type, Hero, Star, Effect, Base_Value, Growth_Value, Power, Level_Growth)
struct KitsunaConfig : ConfigTable<KitsunaConfigColumns> {};

SAME_COLUMNS(Kitsuna_1Config, KitsunaConfig)
struct Kitsuna_1Config : ConfigTable<Kitsuna_1ConfigColumns> {};

SAME_COLUMNS(Kitsuna_2Config, KitsunaConfig)
struct Kitsuna_2Config : ConfigTable<Kitsuna_2ConfigColumns> {};

// A post of the kingdom.
struct OfficeConfigLine {
    int32_t Id = 0;
    int32_t Name = 0;        // localization key
    std::string_view Tips;   // localization keys of its effects: a;b
    std::string_view Param;  // the value in each of Tips: 5;10
    std::string_view Icon;
    std::string_view Para1;  // GameEffect: 1;2
    std::string_view Para2;  // value of each of Para1: 5;10
};
COLUMNS(OfficeConfig, OfficeConfigLine, Id, Name, Tips, Param, Icon, Para1, Para2)
struct OfficeConfig : ConfigTable<OfficeConfigColumns> {};
