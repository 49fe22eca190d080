/*
 * Reads the text of an enumeration's declaration into names with values, and searches such lists
 * in declared order, so the first of two names with one value gives the text.
 */
#include "engine/core/Enum.h"

#include <strings.h>

#include <charconv>
#include <cstdlib>
#include <cstring>

EnumList::EnumList(const char* declaration) : text(declaration) {
    int64_t value = -1;
    char* at = text.data();
    while (*at) {
        char* name = at;
        char* nameEnd = name + std::strcspn(name, " ,");
        char* valueStart = nameEnd + std::strcspn(nameEnd, "=,");
        // `A = 0, B = 5, C` gives 0, 5 and 6; the start at -1 makes a first name without a value
        // 0.
        value = *valueStart == '=' ? std::strtoll(valueStart + 1, nullptr, 0) : value + 1;  // a plain number only
        // The next name is found before the zero is written, which may replace the very comma
        // searched for here.
        at = valueStart + std::strcspn(valueStart, ",");
        at += std::strspn(at, ", ");
        *nameEnd = '\0';
        names.push_back({name, value});
    }
}

std::string EnumTextOf(std::span<const EnumName> names, int64_t value) {
    for (const EnumName& each : names)
        if (each.value == value) return each.name;
    return std::to_string(value);
}

bool ParseEnumOf(std::span<const EnumName> names, std::string_view text, int64_t& value) {
    for (const EnumName& each : names)
        if (std::string_view(each.name).size() == text.size() &&
            strncasecmp(each.name, text.data(), text.size()) == 0) {
            value = each.value;
            return true;
        }
    // The whole text must be a number: `12x` is refused.
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size() && !text.empty();
}
