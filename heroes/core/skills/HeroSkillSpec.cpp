// The cases below look alike, but each rounds in its own precision and order, as the server does.
#include "heroes/core/skills/HeroSkillSpec.h"

#include "app/localization/Lang.h"
#include "battle/units/config/RTSConfigProvider.h"
#include "config/combat/BattleTables.h"
#include "engine/math/Round.h"
#include "engine/text/Format.h"
#include "heroes/core/growth/HeroAwakeSkillDataProvider.h"
#include "heroes/core/rules/HeroDynamicConfig.h"
#include "heroes/core/rules/HeroRankSpec.h"

namespace HeroSkillSpec {

namespace {

using enum SkillAddRuler;
using Value = HeroOneSkillValue;

// Takes a fraction times 10000 and gives percent with two decimals, a half going up for values
// from 0: 1234.56 becomes 1235 and then 12.35.
float RoundedPercent(float tenThousandths) {
    return static_cast<float>(Truncate32(double{tenThousandths} + 0.5)) / 100;
}
// Goes up to the next whole percent: an effect of 0.5 is 33.3 and shows 34.
float DividedPercent(float effect) { return std::ceil(effect / (effect + 1) * 100); }
// A few skills show the whole: 107.5%, where others show that they add 7.5%.
float BasePercentShown(const Skill_BaseConfigLine& row) { return row.IsNeedConvert2DisplayValue() ? 100 : 0; }
// The key is made from the class, so all skills of one class share a text and differ just in the
// numbers put into it.
std::string DescFormatOf(SkillClassType skillClass) { return Lang::GetString("skilldesc_" + EnumText(skillClass)); }

// The rank effect of a battle skill is already the final number, in percent where the rule says
// so; unlike with other skills, no Para1 is applied and nothing is multiplied by 100.
Value GetRTSSkillValue(int32_t skillId, float rankEffect) {
    const auto row = RtsskillstestConfig::GetDataById(skillId);
    if (row && row->Desc_Ruler == SkillAddRuler_Base_Percent) return Value::Percent(rankEffect);
    if (row && row->Desc_Ruler == SkillAddRuler_Base_Value) return Value::Whole(Truncate32(std::floor(rankEffect)));
    return {{.FormatValue = "0", .fValue = rankEffect}};  // no present battle skill has another rule
}

// The second number of a text has its own rule and its own Para1_2, and never gets the 100 of
// BasePercentShown. By base value, an effect of 1.5 and a Para1_2 of 5 give 7.5, shown as 7. A
// rule without a case gives an empty text.
std::string SecondValueText(const Skill_BaseConfigLine& row, float effect) {
    switch (row.Desc_Ruler_2) {
        case SkillAddRuler_Base_Value: return NumberText(Truncate32(effect * row.Para1_2));
        case SkillAddRuler_Base_Percent: return Value::PercentText(RoundedPercent(effect * row.Para1_2 * 10000));
        case SkillAddRuler_Time_Second_To_Minute: return NumberText(Truncate32(effect * (row.Para1_2 / 60)));
        case SKillAddRuler_Divide: return Value::PercentText(DividedPercent(effect * row.Para1_2));
        default: return "";
    }
}

std::string GetOtherSkillDesc(int32_t skillId, float effect) {
    const auto row = Skill_BaseConfig::GetDataById(skillId);
    if (!row) return "";
    const auto textWith = [&](const FormatArgument& first) {
        return Format(DescFormatOf(row->Skill_Class), first, SecondValueText(*row, effect));
    };
    switch (row->Desc_Ruler) {
        // Such a text has no numbers to fill in, so it is returned as it is.
        case SkillAddRuler_As_Condition: return DescFormatOf(row->Skill_Class);
        case SkillAddRuler_Base_Value: return textWith(Truncate32(effect * row->Para1));
        case SkillAddRuler_Base_Percent:
            // Para1 is multiplied by 10000 first, while GetSkillValue multiplies it by the effect
            // first; in floats the last digit can differ, so the two should not be merged. Para1
            // 0.05 with effect 1.5 gives 750 and then 7.5, or 107.5 where the whole is shown.
            return textWith(Value::PercentText(RoundedPercent(effect * (row->Para1 * 10000)) + BasePercentShown(*row)));
        // Divides as a double and cuts off at the end: 300 seconds with effect 1.5 are 7.5
        // minutes, shown as 7.
        case SkillAddRuler_Time_Second_To_Minute: return textWith(Truncate32(double{row->Para1} / 60 * effect));
        case SKillAddRuler_Divide: return textWith(Value::PercentText(DividedPercent(effect * row->Para1)));
        default: return "";
    }
}

std::string GetRTSSkillDesc(int32_t skillId, float rankEffect) {
    const auto row = RtsskillstestConfig::GetDataById(skillId);
    if (!row) return "";
    const std::string format = DescFormatOf(row->Skill_Class);
    switch (row->Desc_Ruler) {
        case SkillAddRuler_As_Condition: return format;
        case SkillAddRuler_Base_Percent: return Format(format, Value::PercentText(rankEffect));
        case SkillAddRuler_Time_Second_To_Minute: return Format(format, Truncate32(double{rankEffect} / 60));
        case SKillAddRuler_Divide:
            return Format(format, DividedPercent(rankEffect));  // no present battle skill has this rule
        // Also takes the base value rule, which has no case of its own here; the fraction is cut
        // off.
        default: return Format(format, Truncate32(rankEffect));
    }
}

}  // namespace

SkillClassType GetSkillClass(int32_t skillId) {
    // The two tables have different row types, hence the generic lambda; an id without a row gives
    // the class Null.
    const auto classOf = [](const auto& row) { return row ? row->Skill_Class : SkillClassType::Null; };
    return IsRTSSkill(skillId) ? classOf(RtsskillstestConfig::GetDataById(skillId))
                               : classOf(Skill_BaseConfig::GetDataById(skillId));
}

SkillAddType SkillId2SkillAddType(int32_t skillId) {
    return HeroDynamicConfig::GetSkillTypeBySkillClass(GetSkillClass(skillId));
}
// The cast needs both enums to keep the same number for the same skill. The way from class to type
// above goes through HeroDynamicConfig instead.
std::string SkillAddType2SkillClass(SkillAddType type) { return EnumText(static_cast<SkillClassType>(type)); }

std::string GetSkillName(int32_t skillId) { return Lang::GetString("skillname_" + EnumText(GetSkillClass(skillId))); }
std::string GetSkillName(SkillAddType type) { return Lang::GetString("skillname_" + SkillAddType2SkillClass(type)); }
std::string GetSkillDetail(SkillAddType type) {
    return Lang::GetString("skilldetail_" + SkillAddType2SkillClass(type));
}
std::string GetSkillAttrName(SkillAddType type) {
    return Lang::GetString("skill_short_label_" + SkillAddType2SkillClass(type));
}

std::string GetSkillDesc(int32_t skillId, float rankEffect) {
    return IsRTSSkill(skillId) ? GetRTSSkillDesc(skillId, rankEffect) : GetOtherSkillDesc(skillId, rankEffect);
}

std::string GetAwakeSkillDesc(int32_t skillId, float effectValue) {
    const auto row = HeroAwakeSkillDataProvider::GetAwakeSkillCfgBySkillId(skillId);
    // The text belongs to the awake skill's own row, not to its class, and takes a single number,
    // formatted by GetAwakeSkillValue.
    return row ? Lang::GetString(row->Desc, GetAwakeSkillValue(skillId, effectValue).FormatValue) : "";
}

float GetSkillRankEffect(int32_t skillId, int32_t rankStage) {
    // Battle skills have their values by stage in another provider, so the checks below don't
    // apply to them.
    if (IsRTSSkill(skillId)) return RTSConfigProvider::GetSkillValueByLevel(std::to_string(skillId), rankStage);
    const auto row = Skill_BaseConfig::GetDataById(skillId);
    const int32_t rankLevel = HeroRankSpec::RankStage2RankLevel(rankStage);
    // Stages count from 1, and the table may have fewer levels than a hero can ask for; outside it
    // the effect is 0 instead of a read past the end.
    if (!row || rankStage < 1 || rankLevel > std::ssize(row->Rank_Exp)) return 0;
    // Levels count from 1 and stages within a level from 0. If a level had 5 stages, stage 7 would
    // ask for (7 - 1) % 5 = 1, the second value of its level.
    return row->Rank_Exp[rankLevel - 1].GetValue((rankStage - 1) % HeroConst::MaxStagePerRankLevel);
}

float GetSkillRankEffect(int32_t skillId, int32_t rankLevel, int32_t rankExp) {
    return GetSkillRankEffect(skillId, HeroRankSpec::RankLevel2RankStage(rankLevel, rankExp));
}

Value GetSkillValue(int32_t skillId, float rankEffect) {
    if (IsRTSSkill(skillId)) return GetRTSSkillValue(skillId, rankEffect);
    const auto row = Skill_BaseConfig::GetDataById(skillId);
    // A skill without a row is treated as one without a value, so the cases that read the row are
    // reached just when there is one.
    switch (row ? row->Desc_Ruler : SkillAddRuler_No_Value) {
        case SkillAddRuler_Base_Value: return Value::Whole(Truncate32(std::floor(rankEffect * row->Para1)));
        case SkillAddRuler_Base_Percent:
            return Value::Percent(RoundedPercent(rankEffect * row->Para1 * 10000) + BasePercentShown(*row));
        // Para1 is turned into minutes before the effect multiplies it: 90 seconds with effect 2
        // give 1.5 * 2 = 3.
        case SkillAddRuler_Time_Second_To_Minute: return Value::Whole(Truncate32(rankEffect * (row->Para1 / 60)));
        case SKillAddRuler_Divide: return Value::Percent(DividedPercent(rankEffect * row->Para1));
        default: return Value::Whole(0);
    }
}

// The effect is taken as it is, without Para1, which matches how
// GetSingleSkillActivatedEffectValue counts awake skills.
Value GetAwakeSkillValue(int32_t skillId, float effect) {
    if (IsRTSSkill(skillId)) return GetRTSSkillValue(skillId, effect);
    const auto row = Skill_BaseConfig::GetDataById(skillId);
    // Both the skill's row and its awake row are needed; if either is null, the value is 0.
    switch (row && HeroAwakeSkillDataProvider::GetAwakeSkillCfgBySkillId(skillId) ? row->Desc_Ruler
                                                                                  : SkillAddRuler_No_Value) {
        case SkillAddRuler_Base_Value: return Value::Whole(Truncate32(std::floor(effect)));
        // Not rounded to two decimals beforehand, unlike in GetSkillValue: 0.075 is passed on as
        // 7.5, or 107.5 where the whole is shown.
        case SkillAddRuler_Base_Percent: return Value::Percent(effect * 100 + BasePercentShown(*row));
        case SkillAddRuler_Time_Second_To_Minute: return Value::Whole(Truncate32(effect / 60));
        case SKillAddRuler_Divide: return Value::Percent(DividedPercent(effect));
        default: return Value::Whole(0);
    }
}

}  // namespace HeroSkillSpec
