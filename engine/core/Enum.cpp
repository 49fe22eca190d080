#include "engine/core/Enum.h"

#include <strings.h>

#include <charconv>
#include <cstdlib>

EnumList::EnumList(const char* declaration) : text(declaration) {
    int64_t value = -1;
    for (char* at = text.data(); *at;) {
        char* name = at;
        while (*at && *at != ' ' && *at != ',') ++at;
        char* nameEnd = at;
        ++value;
        while (*at && *at != ',') {
            if (*at++ == '=') value = std::strtoll(at, &at, 0);  // a plain number only
        }
        while (*at == ',' || *at == ' ') ++at;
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
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size() && !text.empty();
}
