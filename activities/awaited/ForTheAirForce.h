#pragma once
// What the air force asks of events.

#include "engine/core/Unbuilt.h"

namespace WorldArenaTeams {
inline bool HasPlaneInTeam(int32_t planeId) { return Unbuilt(); }
}  // namespace WorldArenaTeams
