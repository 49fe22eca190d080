#pragma once
// The game's standard colours, and colours as codes like "ff8000".

#include <string>
#include <string_view>

#include "engine/math/Vector.h"

enum class GameStandardColor : int32_t {
    SIL_White_pure,
    SIL_White_common,
    SIL_Gray,
    SIL_Gray_8,
    SIL_Black_pure,
    SIL_Red_pure,
    SIL_Red_meat,
    SIL_Yellow_light,
    SIL_Green_gray,
    SIL_Green_light,
    SIL_Green_cyan,
    SIL_Blue_water
};

namespace ColorExtension {

std::string getHexColorCode(GameStandardColor color);  // empty for a value without a colour
Color getColor(GameStandardColor color);

Color hexToColor(std::string_view hexStr);  // the last six digits count; opaque black for what is no code
Color RGBToColor(int32_t RGB, float alpha = 1);
std::string colorToHex(const Color& color);  // upper case, without alpha

}  // namespace ColorExtension
