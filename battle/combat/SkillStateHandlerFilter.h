#pragma once
// The effects of the states that skills add to units. Those without a row in its table have none, and removing one only
// has an effect for SKILL_STATE_INSTRUCTION_FLARE, which ends an order to troops.

#include "battle/combat/BattleAction.h"
#include "battle/combat/effects/RTSEffect.h"

namespace SkillStateHandlerFilter {
void CallSkillStateAction(EnumRTSSkillState state, Ptr<RTSActiveEntity> launcher, Ptr<RTSActiveEntity> receiver,
                          EffectProperty& effect, Ptr<RTSEffect> config);
}
