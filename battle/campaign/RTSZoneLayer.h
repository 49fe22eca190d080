#pragma once
// The campaign's map.

#include "engine/core/Unbuilt.h"

// For the other scenes; nothing happens while there is no such layer.
namespace RTSZone {
inline void MoveZoneCamera() { Unbuilt(); }
inline void SendClimbTowerGetInfo() { Unbuilt(); }
}  // namespace RTSZone
