#pragma once

#include <cstdint>
#include <type_traits>

// A value of any enumeration, or its number: what states, slots and keyed values are known by.
struct EnumValue {
    template <class E, class = std::enable_if_t<std::is_enum_v<E> || std::is_integral_v<E>>>
    EnumValue(E value) : number(static_cast<int32_t>(value)) {}
    int32_t number;
};
