#pragma once
// What the tutorial needs of the battles, their campaign map and their events.

#include "battle/BattleMessages.h"
#include "battle/campaign/RTSZone.h"
#include "battle/flow/CurrentBattle.h"

struct RTSGuideShowBottomAttack {};  // the opening movie has ended
struct RTSFirstRechargeAni {};       // shows him the way to the first purchase

namespace RTSPlug {
constexpr bool Switch() { return false; }  // true: new players begin in the short campaign
}  // namespace RTSPlug
