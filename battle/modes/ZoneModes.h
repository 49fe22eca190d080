#pragma once
// What the campaign's map keeps of its modes, and shows at their places.

#include "battle/modes/RTSActivityBossContainer.h"
#include "battle/modes/RTSBossAttackView.h"
#include "battle/modes/RTSGVEGameLevelsContainer.h"
#include "battle/modes/RTSGVEViews.h"
#include "battle/modes/strikeback/CounterattackHuds.h"
#include "battle/modes/strikeback/RTSStrikeBackContainer.h"
