#pragma once
// What heroes ask of events.

#include <cstdint>
#include <string>

#include "engine/core/Unbuilt.h"

namespace HeroVoteSpec {
inline void ShareHero(int32_t heroId) { Unbuilt(); }  // ActivityHeroVote
}  // namespace HeroVoteSpec
