#pragma once
// Formulas of attributes that don't follow the general one.

#include <limits>

#include "effects/AttributeEffectMapper.h"

struct FormulaInput {
    BuffComputationSystem& system;
    AttributeType attribute;
    float v;  // the value before effects

    double P(size_t index) const;  // the amount of the attribute's effect at that place; percentages stay percentages
};

// Denominators come from server values: at or below 0 the result runs to the end of its range.
template <class T>
T DivideSafely(T value, T by) {
    if (by > 0) return value / by;
    return value == 0 ? T(0) : std::numeric_limits<T>::infinity();
}
