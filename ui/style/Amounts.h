#pragma once
// Amounts as they are shown.

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/text/Format.h"

std::string Separated(std::string text);  // each number in it: "35000/100000" becomes "35,000/100,000"
// For a text's {0:N0}: servers send many numbers as texts, which would stay as they are.
FormatArgument AsNumber(std::string_view text);
std::string RedUnless(bool isEnough, std::string_view amount);
std::string HeldOfNeeded(int64_t held, int64_t needed);  // "3/5"; the first is red if it isn't enough
