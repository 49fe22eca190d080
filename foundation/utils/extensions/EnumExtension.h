#pragma once
// Members of an enumeration, by their names (engine/core/Enum.h lists them). Only tests use them.

#include <string>
#include <vector>

#include "engine/core/Enum.h"

namespace EnumExtension {

template <class T>
std::vector<std::string> GetEnumNames() {
    std::vector<std::string> names;
    for (const EnumName& each : NamesOf(T())) names.push_back(each.name);
    return names;
}
template <class T>
int32_t GetEnumCount() {
    return static_cast<int32_t>(NamesOf(T()).size());
}
// The first value of the type when there is no such member.
template <class T>
T GetEnumValue(std::string_view strName) {
    for (const EnumName& each : NamesOf(T()))
        if (each.name == strName) return static_cast<T>(each.value);
    return T();
}
template <class T>
T GetEnumValue(int32_t nValue) {
    return IsNamed(static_cast<T>(nValue)) ? static_cast<T>(nValue) : T();
}

}  // namespace EnumExtension
