#pragma once
// What the states that skills add to units and take from them mean. Those without a line in its table do nothing.

#include "battle/combat/BattleAction.h"
#include "battle/combat/effects/RTSEffect.h"

namespace SkillStateHandlerFilter {
void CallSkillStateAction(EnumRTSSkillState state, Ptr<RTSActiveEntity> launcher, Ptr<RTSActiveEntity> receiver,
                          EffectProperty& effect, Ptr<RTSEffect> config);
}
