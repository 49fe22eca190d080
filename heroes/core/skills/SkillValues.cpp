/*
 * Builds the lines that show what a skill gives, each with a number and its text. Both factories
 * for skill effects ask HeroDynamicConfig for the rule of the effect's type and format by it: one
 * starts from the raw effect, the other from a number already in the unit shown. SkillLine then
 * adds the type and its name. A type under none of the four rules yields a nameless zero.
 */
#include "heroes/core/skills/SkillValues.h"

#include "app/localization/Lang.h"
#include "engine/math/Round.h"
#include "engine/text/Format.h"
#include "heroes/core/rules/HeroDynamicConfig.h"
#include "heroes/core/skills/HeroSkillSpec.h"

namespace {

HeroOneSkillValue SkillLine(SkillAddType type, std::string text, float value, std::string extra = "") {
    auto line = HeroOneSkillValue::Line(HeroEffectValue::EnumType::Skill, HeroSkillSpec::GetSkillName(type),
                                        std::move(text), value);
    line.SkillAddType = type;
    line.DisplaySkillTechAddValue = std::move(extra);
    return line;
}

std::string InMinutes(const FormatArgument& number) { return NumberText(number) + Lang::GetString(103033); }  // "min"

}  // namespace

std::string HeroOneSkillValue::PercentText(float value) { return NumberText(value, "0.##") + "%"; }

HeroOneSkillValue HeroOneSkillValue::Line(EnumType type, std::string name, std::string formatLabel, float value) {
    return {{.Type = type, .Name = std::move(name), .FormatValue = std::move(formatLabel), .fValue = value}};
}

// Above 16,777,216 a float can't hold every integer, so fValue may be rounded while iValue and the
// text stay exact.
HeroOneSkillValue HeroOneSkillValue::Whole(int32_t value) {
    return {
        {.FormatValue = std::to_string(value), .fValue = static_cast<float>(value), .iValue = value, .IsInt = true}};
}

HeroOneSkillValue HeroOneSkillValue::Percent(float value) {
    return {{.FormatValue = PercentText(value), .fValue = value}};
}

HeroOneSkillValue HeroOneSkillValue::CreateSkillValue(::SkillAddType targetType, float value, float skillTechAddValue) {
    // The factor is the whole multiplier, not the addition: 0.125 with 1.2 becomes 0.15, which
    // shows "12.5%" and an extra of "2.5%". A factor of 1 gives "0%"; 0 or less leaves the extra
    // empty.
    const float raised = value * skillTechAddValue;
    const auto line = [&](std::string text, float number, const std::string& extra) {
        return SkillLine(targetType, std::move(text), number, skillTechAddValue > 0 ? extra : "");
    };
    switch (HeroDynamicConfig::GetSkillAddRuler(targetType)) {
        case SkillAddRuler::SkillAddRuler_Base_Value:
            return line(NumberText(Truncate32(value)), value, NumberText(Truncate32(raised) - Truncate32(value)));
        case SkillAddRuler::SkillAddRuler_Base_Percent:
            return line(PercentText(value * 100), value, PercentText(raised * 100 - value * 100));
        case SkillAddRuler::SkillAddRuler_Time_Second_To_Minute: {
            const int32_t minutes = Truncate32(value / 60);
            // Both totals are cut to whole minutes before the subtraction, so text and extra add
            // up: 150 s raised by 1.5 to 225 s shows 2 and 1.
            return line(InMinutes(minutes), static_cast<float>(minutes), InMinutes(Truncate32(raised / 60) - minutes));
        }
        case SkillAddRuler::SKillAddRuler_Divide: {
            // An effect of 1 gives a share of 50%; raised to 3 it gives 75%, so the extra is 25%.
            // Here fValue holds the 50, not a fraction.
            const float share = value / (value + 1), percent = std::ceil(share * 100);
            return line(PercentText(percent), percent, PercentText(std::ceil((raised / (raised + 1) - share) * 100)));
        }
        default: return Whole(0);
    }
}

HeroOneSkillValue HeroOneSkillValue::CreateDisplayValue(::SkillAddType targetType, float realValue) {
    switch (HeroDynamicConfig::GetSkillAddRuler(targetType)) {
        case SkillAddRuler::SkillAddRuler_Base_Value:
            return SkillLine(targetType, NumberText(realValue, "N0"), realValue);
        case SkillAddRuler::SkillAddRuler_Base_Percent:
        case SkillAddRuler::SKillAddRuler_Divide: return SkillLine(targetType, PercentText(realValue), realValue);
        case SkillAddRuler::SkillAddRuler_Time_Second_To_Minute:
            return SkillLine(targetType, InMinutes(realValue), realValue);
        default: return Whole(0);
    }
}
