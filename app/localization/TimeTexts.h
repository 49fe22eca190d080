#pragma once
// Lengths of time in the words of the player's language.

#include "foundation/utils/time/TimeHelper.h"

namespace TimeHelper {

std::string GetTimeDescriptionBySeconds(int32_t seconds);      // one number with its unit
std::string GetTimePassDescriptionBySeconds(int32_t seconds);  // that long ago
std::string FormatDisplayTimeInSec(int32_t seconds);           // 59s, 1H1M, 24H59M, 1d1H

}  // namespace TimeHelper
