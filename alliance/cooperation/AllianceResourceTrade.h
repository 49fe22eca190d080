#pragma once
// Sends another player resources, as a march.

#include <cstdint>
#include <string>

namespace AllianceResourceTrade {

void Open(const std::string& playerUid, int32_t mainLevel, int64_t pointId);

// The wanted amount of a resource, reduced if the whole load would exceed the limit.
int32_t CorrectAmount(int32_t wanted, int64_t loadOfOthers, int32_t weight, int32_t limit);

}  // namespace AllianceResourceTrade
