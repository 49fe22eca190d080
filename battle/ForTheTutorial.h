#pragma once
// What the tutorial needs of the battles, their campaign map and their events.

#include "battle/BattleMessages.h"
#include "battle/campaign/RTSZone.h"
#include "battle/flow/CurrentBattle.h"

struct RTSGuideShowBottomAttack {};  // the opening movie is over
struct RTSFirstRechargeAni {};

namespace RTSPlug {
constexpr bool Switch() { return false; }  // newcomers begin in the room of the short campaign
}  // namespace RTSPlug
