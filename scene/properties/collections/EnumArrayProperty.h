#pragma once
// An array with a slot for each value of an enumeration, whose last value is their count. Slots outside it are empty.

#include <algorithm>
#include <vector>

#include "scene/properties/values/EnumValue.h"

template <class T>
class EnumArrayProperty {
public:
    explicit EnumArrayProperty(EnumValue capacity) : array(static_cast<size_t>(std::max(capacity.number, 0))) {}

    bool IsValidPos(EnumValue slot) const { return static_cast<size_t>(slot.number) < array.size(); }
    void SetValue(EnumValue slot, T value) {
        if (IsValidPos(slot)) array[static_cast<size_t>(slot.number)] = std::move(value);
    }
    T GetElement(EnumValue slot) const { return IsValidPos(slot) ? array[static_cast<size_t>(slot.number)] : T(); }
    void Clear() { array.assign(array.size(), T()); }  // the slots stay, and can be filled again

private:
    std::vector<T> array;
};
