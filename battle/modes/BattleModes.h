#pragma once
// What a battle asks of the modes of the campaign: the troops that these keep, and the shows that play by themselves.

#include "battle/modes/RTSEnemyBattleContainer.h"
#include "battle/modes/plug/RTSPlugAnimationContainer.h"
#include "battle/modes/strikeback/RTSHardStrikeBackContainer.h"
