#pragma once
// What other features of the game server ask about research.

#include "devserver/DevPlayer.h"

int64_t ResearchedPercent(DevPlayer& player, int32_t classId);  // of all levels in the class
int32_t NextResearch(DevPlayer& player, int32_t classId);       // the first one that can still rise; 0: none
