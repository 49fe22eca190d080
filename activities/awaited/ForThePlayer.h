#pragma once
// What the player's own records ask of events.

#include <cstdint>

#include "engine/core/Unbuilt.h"

// As WorldMapCrossArenaController knows them.
namespace CrossArenaServers {
inline bool IsCrossArena(int32_t serverId) { return Unbuilt(); }
inline std::string GetSeverNameArena(int32_t serverId) { return Unbuilt(); }
inline int32_t GetSelfCrossToServerID() { return Unbuilt(), -1; }  // the one that he may enter
inline bool IsFirstEnter() { return Unbuilt(); }                   // which is free
inline void EndFirstEnter() { Unbuilt(); }
}  // namespace CrossArenaServers

inline void ShowBirthDayDecorationView() { Unbuilt(); }
