#pragma once
// Texts name pure colours, which are too bright or hard to see on a dark ground. A game shows tones of its own instead,
// as RRGGBBAA:
//
//   MarkupTones() = {{0xff0000ff, 0xff7a66ff}};

#include <cstdint>
#include <map>

std::map<uint32_t, uint32_t>& MarkupTones();
