/*
 * Turns the value of a colour tag into the colour to show. MarkupColor strips the quotes, ReadHex
 * makes a 0xRRGGBBAA number of the rest, and the game's map, shared through MarkupTones(), may
 * swap that number for another.
 */
#include "engine/ui/text/MarkupTones.h"

#include <charconv>

#include "engine/core/Slot.h"

namespace {

Slot<std::map<uint32_t, uint32_t>> tones;

struct NamedColor {
    std::string_view name;
    uint32_t hex;
};
constexpr NamedColor namedColors[] = {{"white", 0xffffffff},  {"black", 0x000000ff},   {"red", 0xff0000ff},
                                      {"green", 0x008000ff},  {"blue", 0x0000ffff},    {"yellow", 0xffff00ff},
                                      {"orange", 0xffa500ff}, {"purple", 0x800080ff},  {"grey", 0x808080ff},
                                      {"gray", 0x808080ff},   {"cyan", 0x00ffffff},    {"lime", 0x00ff00ff},
                                      {"brown", 0xa52a2aff},  {"magenta", 0xff00ffff}, {"silver", 0xc0c0c0ff}};

// 0xRRGGBBAA, from a name, "#rrggbb" or "#rrggbbaa".
std::optional<uint32_t> ReadHex(std::string_view value) {
    for (const NamedColor& each : namedColors)
        if (each.name == value) return each.hex;
    if (!value.starts_with('#') || (value.size() != 7 && value.size() != 9)) return {};
    uint32_t hex = 0;
    // Parsing stops without an error at the first character that is no hex digit, so "#12345g" is
    // refused only because the end is compared too.
    const auto [end, error] = std::from_chars(value.data() + 1, value.data() + value.size(), hex, 16);
    if (error != std::errc() || end != value.data() + value.size()) return {};
    // Six digits lack alpha: 0xff0000 becomes 0xff0000ff, opaque.
    return value.size() == 7 ? hex << 8 | 0xff : hex;
}

}  // namespace

std::map<uint32_t, uint32_t>& MarkupTones() { return *tones; }

std::optional<Color32> MarkupColor(std::string_view value) {
    const bool isQuoted = value.size() >= 2 && value.front() == value.back() && (value[0] == '"' || value[0] == '\'');
    if (isQuoted) value = value.substr(1, value.size() - 2);
    const std::optional<uint32_t> hex = ReadHex(value);
    if (!hex) return {};
    // Alpha is part of the key: a tone for 0xff0000ff leaves "#ff000080" as it is.
    const auto tone = tones->find(*hex);
    return Color::FromHex(tone == tones->end() ? *hex : tone->second);
}
