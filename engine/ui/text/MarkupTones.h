#pragma once
// The pure colours that texts name glare on a dark ground or are lost there. A game shows tones of its own in their place:
//
//   MarkupTones() = {{0xff0000ff, 0xff7a66ff}};

#include <cstdint>
#include <map>

std::map<uint32_t, uint32_t>& MarkupTones();
