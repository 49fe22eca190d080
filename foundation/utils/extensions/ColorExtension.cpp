/*
 * Translates between the standard colours, hex texts, packed numbers and Color. The ways to a
 * Color all end in RGBToColor, which alone splits a number into its parts.
 */
#include "foundation/utils/extensions/ColorExtension.h"

#include <charconv>

#include "engine/math/Round.h"
#include "engine/text/Format.h"

namespace {
// In the order of GameStandardColor, whose values index it; a new colour needs its code at the
// same place.
constexpr const char* hexColorCodes[] = {"ffffff", "eeeeee", "b8b8b8", "888888", "000000", "ff0000",
                                         "d99b70", "fff68c", "c0ffaf", "70ff70", "00ff96", "84cbed"};
}

std::string ColorExtension::getHexColorCode(GameStandardColor color) {
    const auto index = static_cast<size_t>(color);
    return index < std::size(hexColorCodes) ? hexColorCodes[index] : "";
}

Color ColorExtension::getColor(GameStandardColor color) { return hexToColor(getHexColorCode(color)); }

Color ColorExtension::hexToColor(std::string_view hexStr) {
    uint32_t code = 0;
    const char* end = hexStr.data() + hexStr.size();
    const auto [read, error] = std::from_chars(hexStr.data(), end, code, 16);
    // The whole text must be hex digits that fit 32 bits: "#ff0000" stops at the first character,
    // "123456789" overflows.
    return error == std::errc() && read == end ? RGBToColor(static_cast<int32_t>(code)) : Color{0, 0, 0, 1};
}

Color ColorExtension::RGBToColor(int32_t RGB, float alpha) {
    // For 0xFF8000 the shifts pick 255, 128 and 0, which become 1, about 0.502 and 0.
    const auto part = [&](int shift) { return static_cast<float>(RGB >> shift & 0xFF) / 255; };
    return {part(16), part(8), part(0), alpha};
}

std::string ColorExtension::colorToHex(const Color& color) {
    return Format("{0:X2}{1:X2}{2:X2}", Round32(color.r * 255), Round32(color.g * 255), Round32(color.b * 255));
}
