#pragma once
// Texts name pure colours, which are too bright or hard to see on a dark ground. A game shows tones of its own instead,
// as RRGGBBAA:
//
//   MarkupTones() = {{0xff0000ff, 0xff7a66ff}};

#include <cstdint>
#include <map>
#include <optional>
#include <string_view>

#include "engine/math/Vector.h"

std::map<uint32_t, uint32_t>& MarkupTones();

// The tone for what a <color> tag says: a name, "#rrggbb" or "#rrggbbaa", also in quotes. None for anything else.
std::optional<Color32> MarkupColor(std::string_view value);
