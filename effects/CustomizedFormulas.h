#pragma once
// Formulas of attributes that don't follow the general one.

#include <limits>
#include <string>
#include <vector>

#include "config/types/AttributeType.h"

class BuffComputationSystem;

// The calculation, as a formula sees it.
struct FormulaInput {
    BuffComputationSystem& system;
    AttributeType attribute;
    float original;  // the value before effects

    double P(int32_t index) const;  // the attribute's effect with this index. Percentages stay percentages
};

struct CustomizedFormula {
    float (*compute)(const FormulaInput& input);
    const char* text;                                              // for readers; {n} stands for the n-th effect
    std::string (*describe)(const FormulaInput& input) = nullptr;  // replaces the text if that depends on the parameter
};

// A formula with the attributes that it computes.
struct CustomizedFormulaRow {
    std::vector<AttributeType> attributes;
    CustomizedFormula formula;
};
const std::vector<CustomizedFormulaRow>& CustomizedFormulas();

// Denominators come from server values: if one isn't above 0, the result is infinite (or 0 for 0).
template <class T>
T DivideSafely(T value, T by) {
    if (by > 0) return value / by;
    return value == 0 ? T(0) : std::numeric_limits<T>::infinity();
}
