#pragma once
// The lord: professions with their skills, gems and qualifications, and talents.

#include "config/ConfigEnums.h"
#include "config/ConfigTable.h"

// A profession of the lord.
struct Agent_ConfigConfigLine {
    int32_t Id = 0;
    EnumPlayerAgentType Profession = EnumPlayerAgentType();
    std::vector<int32_t> Show_Skills;  // ids of Agent_SkillConfig, also in Skills
    std::string_view Name;
    std::string_view Desc;
    std::string_view Poster;
    std::vector<int32_t> Skills;
    int32_t Default_Special_Skill = 0;  // id of Agent_Special_SkillConfig, before those in Special_Skills
    std::vector<int32_t> Special_Skills;
};
COLUMNS(Agent_ConfigConfig, Agent_ConfigConfigLine, Id, Profession, Show_Skills, Name, Desc, Poster, Skills,
        Default_Special_Skill, Special_Skills)
struct Agent_ConfigConfig : ConfigTable<Agent_ConfigConfigColumns> {};

// A skill of a profession.
struct Agent_SkillConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    std::string_view Desc;   // a format with the value
    std::string_view Desc2;  // short, for recommended skills
    std::string_view Icon;
    Information Upgradeinfotitle;
    int32_t Unlock_Lv = 0;                // of the lord
    std::vector<FloatArray> Show_Effect;  // for each level from 0; index 1 has the value
    std::vector<int32_t> Unlock_Item;     // item, count
};
COLUMNS(Agent_SkillConfig, Agent_SkillConfigLine, Id, Name, Desc, Desc2, Icon, Upgradeinfotitle, Unlock_Lv, Show_Effect,
        Unlock_Item)
struct Agent_SkillConfig : ConfigTable<Agent_SkillConfigColumns> {};

// A skill whose level is the average of others.
struct Agent_Special_SkillConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    std::string_view Desc;  // a format with the value
    std::string_view Icon;
    std::vector<int32_t> Skills;
    std::vector<FloatArray> Show_Effect;  // as in Agent_SkillConfig
};
COLUMNS(Agent_Special_SkillConfig, Agent_Special_SkillConfigLine, Id, Name, Desc, Icon, Skills, Show_Effect)
struct Agent_Special_SkillConfig : ConfigTable<Agent_Special_SkillConfigColumns> {};

// A gem slot in a piece of equipment.
struct Agent_SlotConfigLine {
    int32_t Id = 0;
    int32_t Profession = 0;  // EnumPlayerAgentType
    int32_t Equip_Id = 0;    // 1 to 3
    int32_t Unlock_Lv = 0;   // of the lord
    std::string_view Types;  // gem types that fit: 1|2
};
COLUMNS(Agent_SlotConfig, Agent_SlotConfigLine, Id, Profession, Equip_Id, Unlock_Lv, Types)
struct Agent_SlotConfig : ConfigTable<Agent_SlotConfigColumns> {};

// A gem for the equipment of a profession.
struct Agent_GemConfigLine {
    int32_t Id = 0;
    int32_t Level = 0;
    std::string_view Effect;  // effect;value
    int32_t Upgrade_Num = 0;  // how many gems merge into one of the next level, or 0
    int32_t Power = 0;        // not used
    int32_t Type = 0;         // matched with a slot's Types
    std::string_view Icon;
    std::string_view Name;
    std::string_view Desc;
    int32_t Color = 0;
    std::string_view Show_Link;  // ids of Agent_Gem_LinkConfig: 1|2
};
COLUMNS(Agent_GemConfig, Agent_GemConfigLine, Id, Level, Effect, Upgrade_Num, Power, Type, Icon, Name, Desc, Color,
        Show_Link)
struct Agent_GemConfig : ConfigTable<Agent_GemConfigColumns> {};

// A bonus of a piece full of gems. All those up to the lowest level among the gems add up.
struct Agent_Gem_LinkConfigLine {
    int32_t Id = 0;
    int32_t Level = 0;
    std::string_view Effect;  // effect;value|effect;value
    int32_t Profession = 0;   // EnumPlayerAgentType
    int32_t Equip_Id = 0;     // 1 to 3
    int32_t Power = 0;        // not used
};
COLUMNS(Agent_Gem_LinkConfig, Agent_Gem_LinkConfigLine, Id, Level, Effect, Profession, Equip_Id, Power)
struct Agent_Gem_LinkConfig : ConfigTable<Agent_Gem_LinkConfigColumns> {};

// A slot for an effect of a profession.
struct Agent_QualificationConfigLine {
    int32_t Id = 0;
    int32_t Unlock_Lv = 0;   // of the lord
    int32_t Profession = 0;  // EnumPlayerAgentType
};
COLUMNS(Agent_QualificationConfig, Agent_QualificationConfigLine, Id, Unlock_Lv, Profession)
struct Agent_QualificationConfig : ConfigTable<Agent_QualificationConfigColumns> {};

// An effect that can be rolled for a qualification.
struct Agent_Qualification_EffectConfigLine {
    int32_t Id = 0;
    int32_t Effectid = 0;  // GameEffect
    int32_t Min = 0;       // percent
    int32_t Max = 0;
    int32_t Profession = 0;  // EnumPlayerAgentType
};
COLUMNS(Agent_Qualification_EffectConfig, Agent_Qualification_EffectConfigLine, Id, Effectid, Min, Max, Profession)
struct Agent_Qualification_EffectConfig : ConfigTable<Agent_Qualification_EffectConfigColumns> {};

// A tree of lord talents.
struct Lord_TalentConfigLine {
    int32_t Id = 0;
    int32_t Name = 0;            // localization key
    std::vector<int32_t> Medal;  // ids of Lord_Talent_MedalConfig
    EnumLordTalentType Type = EnumLordTalentType();
};
COLUMNS(Lord_TalentConfig, Lord_TalentConfigLine, Id, Name, Medal, Type)
struct Lord_TalentConfig : ConfigTable<Lord_TalentConfigColumns> {};

// A medal with its talents.
struct Lord_Talent_MedalConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    std::vector<int32_t> Small;  // ids of Lord_Talent_SmallConfig at level 0
    int32_t Unlock_Lv = 0;       // of the lord
    std::vector<int32_t> Big;    // ids of Lord_Talent_BigConfig; one at a time is active
};
COLUMNS(Lord_Talent_MedalConfig, Lord_Talent_MedalConfigLine, Id, Name, Small, Unlock_Lv, Big)
struct Lord_Talent_MedalConfig : ConfigTable<Lord_Talent_MedalConfigColumns> {};

// A big talent.
struct Lord_Talent_BigConfigLine {
    int32_t Id = 0;
    std::string_view Name;
    std::string_view Icon;
    std::string_view Desc;
    std::vector<int32_t> Cost;    // [0, item], [1, build points] or [2, crusade points]
    std::vector<int32_t> Effect;  // GameEffect, value
};
COLUMNS(Lord_Talent_BigConfig, Lord_Talent_BigConfigLine, Id, Name, Icon, Desc, Cost, Effect)
struct Lord_Talent_BigConfig : ConfigTable<Lord_Talent_BigConfigColumns> {};

// A small talent at a level. Texts, Next and Condition are only in the row for level 0.
struct Lord_Talent_SmallConfigLine {
    int32_t Id = 0;  // talent + level; talents are multiples of 10
    std::string_view Name;
    std::string_view Icon;
    std::string_view Desc;
    Information Upgradeinfotitle;  // a line for each level
    std::vector<int32_t> Cost;     // for the next level, as in Lord_Talent_BigConfig; empty: the cost doesn't change
    std::vector<int32_t> Next;     // the talents after it
    std::vector<int32_t> Effect;   // GameEffect, value
    std::vector<std::string_view> Condition;  // required talent + level; for "62|73" one of them is enough
};
COLUMNS(Lord_Talent_SmallConfig, Lord_Talent_SmallConfigLine, Id, Name, Icon, Desc, Upgradeinfotitle, Cost, Next,
        Effect, Condition)
struct Lord_Talent_SmallConfig : ConfigTable<Lord_Talent_SmallConfigColumns> {};
