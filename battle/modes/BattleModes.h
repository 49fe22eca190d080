#pragma once
// The parts of the campaign's modes that battles use: stored troops, and battles that play by themselves.

#include "battle/modes/RTSEnemyBattleContainer.h"
#include "battle/modes/plug/RTSPlugAnimationContainer.h"
#include "battle/modes/strikeback/RTSHardStrikeBackContainer.h"
