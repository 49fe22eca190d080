#pragma once
// What the tutorial needs of the battles, their campaign map and their events.

#include "battle/BattleMessages.h"
#include "battle/campaign/RTSZone.h"
#include "battle/flow/CurrentBattle.h"

struct RTSGuideShowBottomAttack {};  // the opening movie is over
struct RTSFirstRechargeAni {};       // shows him the way to the first purchase

namespace RTSPlug {
constexpr bool Switch() { return false; }  // newcomers would begin in the room of the short campaign
}  // namespace RTSPlug
