#pragma once
// Enumerations whose values are printed, read by name or walked over. One line beside each lists them in declared
// order:
//
//   enum class Anchor { Left, Middle, Right };
//   ENUM_NAMES(Anchor, Left, Middle, Right)
//
// A long one is written once, with its 32-bit values:
//
//   NAMED_ENUM(GameEffect, None_Effect = 0, HP_PERCENT = 5, ATK_PERCENT)
//
// EnumText(Anchor::Left) is "Left" (a value without a name is its number); ParseEnum reads a name, ignoring case, or a
// number; EnumValues<Anchor>() are the values in declared order.

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/ForEach.h"

struct EnumName {
    const char* name;
    int64_t value;
};

// Belongs beside the enumeration: it is looked up in the enumeration's namespace (or class, as a friend).
#define ENUM_NAMES(Enum, ...)                                                            \
    inline std::span<const EnumName> NamesOf(Enum) {                                     \
        using In = Enum;                                                                 \
        static constexpr EnumName names[] = {FOR_EACH(ENUM_NAMES_ONE, In, __VA_ARGS__)}; \
        return names;                                                                    \
    }
#define ENUM_NAMES_ONE(Enum, Name) {#Name, static_cast<int64_t>(Enum::Name)},

#define NAMED_ENUM(Enum, ...)                        \
    enum class Enum : int32_t { __VA_ARGS__ };       \
    inline std::span<const EnumName> NamesOf(Enum) { \
        static const EnumList list(#__VA_ARGS__);    \
        return list.names;                           \
    }
struct EnumList {
    explicit EnumList(const char* declaration);
    std::string text;  // the names point into it
    std::vector<EnumName> names;
};

std::string EnumTextOf(std::span<const EnumName> names, int64_t value);
bool ParseEnumOf(std::span<const EnumName> names, std::string_view text, int64_t& value);

template <class E>
std::string EnumText(E value) {
    return EnumTextOf(NamesOf(value), static_cast<int64_t>(value));
}
template <class E>
bool ParseEnum(std::string_view text, E& value) {
    int64_t number;
    if (!ParseEnumOf(NamesOf(E()), text, number)) return false;
    value = static_cast<E>(number);
    return true;
}
template <class E>
bool IsNamed(E value) {
    for (const EnumName& each : NamesOf(value))
        if (each.value == static_cast<int64_t>(value)) return true;
    return false;
}
template <class E>
std::vector<E> EnumValues() {
    std::vector<E> values;
    for (const EnumName& each : NamesOf(E())) values.push_back(static_cast<E>(each.value));
    return values;
}
