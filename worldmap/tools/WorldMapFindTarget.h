#pragma once
// The search for the nearest tile of a kind.

#include "engine/core/Unbuilt.h"
#include "progression/quests/QuestJumpers.h"

// CancelFocusMarch, and then FindTarget of the WorldMapFindTargetController.
inline void FindTargetOnMap(const WorldMapFindTargetJumperData& target) { Unbuilt(); }
