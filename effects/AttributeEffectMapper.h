#pragma once
// What the effect engine knows of each attribute: which effects feed it, in a binding order, and its own formula when it
// has one instead of the general formula.

#include <unordered_map>

#include "effects/EffectValue.h"

class BuffComputationSystem;

// One entry of an attribute's list: which effect of which kind, and how it merges.
struct EffectContainer {
    EffectCategory category = EffectCategory::kNull;
    int32_t effect = 0;        // an id of the category's enumeration
    int32_t garrisonArea = 0;  // for skills of heroes who guard an area
    CalculationType calculationType = CalculationType::None;
};

struct CustomizedFormula {
    AttributeType attribute;
    float (*compute)(const struct FormulaInput& input);
    const char* text;  // for readers; {n} stands for the n-th effect
};

class AttributeEffectMapper {
public:
    AttributeEffectMapper();

    const std::vector<EffectContainer>* GetEffectContainerByAttrType(AttributeType type) const;
    const CustomizedFormula* TryGetCustomizedFormula(AttributeType type) const;
    size_t AttributeCount() const { return containers.size(); }

private:
    std::unordered_map<AttributeType, std::vector<EffectContainer>> containers;
    std::unordered_map<AttributeType, const CustomizedFormula*> formulas;
};

// Every formula, one line an attribute.
std::span<const CustomizedFormula> CustomizedFormulas();
