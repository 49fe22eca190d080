#pragma once
// The lines that say what heroes give: a name, a number and its text.

#include "config/types/SkillClassType.h"

struct HeroEffectValue {
    enum class EnumType { Skill = 1, RTS_ArmyType, RTS_Attribute, Officer, LeaderShip };
    static constexpr int32_t ID_RTS_ArmyType = -100, ID_RTS_Normal = -1, ID_Officer = -2;  // nothing uses them

    EnumType Type = EnumType::Skill;
    std::string Name, FormatValue, Icon;
    float fValue = 0;
    int32_t iValue = 0;
    bool IsInt = false;

    bool IsRTSArmyType() const { return Type == EnumType::RTS_ArmyType; }
    bool IsRTSAttr() const { return IsRTSArmyType() || Type == EnumType::RTS_Attribute; }
    bool IsOfficeValue() const { return Type == EnumType::Officer; }
};

// What a hero's skill adds to one effect. The numbers are in percent: 12.5 for 12.5%.
struct HeroOneSkillValue : HeroEffectValue {
    ::SkillAddType SkillAddType = ::SkillAddType::Type_Null;
    // What research, equipment and festivals add, even "0%"; empty where it isn't asked.
    std::string DisplaySkillTechAddValue;

    static HeroOneSkillValue Whole(int32_t value);  // 0 also stands for no value
    static HeroOneSkillValue Percent(float value);
    static HeroOneSkillValue Line(EnumType type, std::string name, std::string formatLabel, float value);
    // From an effect, which is a fraction, and the factor by which those raise it. Its text says 12.5%, but fValue
    // stays 0.125.
    static HeroOneSkillValue CreateSkillValue(::SkillAddType targetType, float value, float skillTechAddValue);
    static HeroOneSkillValue CreateDisplayValue(::SkillAddType targetType, float realValue);
    static std::string PercentText(float value);
};
using SkillValues = std::vector<HeroOneSkillValue>;
