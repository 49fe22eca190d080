#pragma once
// What the effect engine knows of each attribute: which effects feed it, in the order by which formulas ask for
// them, and its own formula when it has one instead of the general formula.

#include <unordered_map>

#include "config/types/AttributeType.h"
#include "effects/EffectValue.h"

struct CustomizedFormula;

// One entry of an attribute's list: which effect of which kind, and how it merges. Only the fields of its category
// count.
struct EffectContainer {
    EffectCategory category = EffectCategory::kNull;
    GameEffect gameEffect{};
    SkillAddType heroSkillEffect{};
    OfficeEffect officeEffect{};
    BuildLevelEffect buildLevelEffect{};
    FunBuildEffect funBuildEffect{};
    HeroMarchEffect heroMarchEffect{};
    CalculationType calculationType = CalculationType::None;
    EnumHeroGuradArea garrisonArea{};

    EffectContainer() = default;
    EffectContainer(GameEffect effect, CalculationType calculation)
        : category(EffectCategory::kGameEffect), gameEffect(effect), calculationType(calculation) {}
    EffectContainer(OfficeEffect effect, CalculationType calculation)
        : category(EffectCategory::kOfficeEffect), officeEffect(effect), calculationType(calculation) {}
};

class AttributeEffectMapper {
public:
    AttributeEffectMapper();

    const std::vector<EffectContainer>* GetEffectContainerByAttrType(AttributeType type) const;
    const CustomizedFormula* TryGetCustomizedFormula(AttributeType type) const;

private:
    void AddEffects(AttributeType attribute, size_t position, CalculationType calculation, const std::string& effects);

    std::unordered_map<AttributeType, std::vector<EffectContainer>> mAttributes;
    std::unordered_map<AttributeType, const CustomizedFormula*> mFormulas;
};
