#pragma once
// Amounts that may be too small, as rich texts.

#include <cstdint>
#include <string>
#include <string_view>

std::string RedUnless(bool isEnough, std::string_view amount);
std::string HeldOfNeeded(int64_t held, int64_t needed);  // 3/5
