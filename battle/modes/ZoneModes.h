#pragma once
// The parts of the campaign's modes that its map stores and shows.

#include "battle/modes/RTSActivityBossContainer.h"
#include "battle/modes/RTSBossAttackView.h"
#include "battle/modes/RTSGVEGameLevelsContainer.h"
#include "battle/modes/RTSGVEViews.h"
#include "battle/modes/strikeback/CounterattackHuds.h"
#include "battle/modes/strikeback/RTSStrikeBackContainer.h"
