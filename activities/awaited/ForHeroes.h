#pragma once
// What heroes ask of events.

#include <cstdint>
#include <string>

#include "engine/core/Unbuilt.h"

// Nothing while the festival's privilege isn't open.
namespace Christmas2020PrivilegeSpec {
inline bool IsInHeroList(int32_t specId) { return Unbuilt(); }
inline float CalculateSkillExtraValue(int32_t specId) { return Unbuilt(); }  // percent
}  // namespace Christmas2020PrivilegeSpec

namespace HeroVoteSpec {
inline void ShareHero(int32_t heroId) { Unbuilt(); }  // ActivityHeroVote
}  // namespace HeroVoteSpec
