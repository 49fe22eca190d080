#pragma once
// The effects of the states that skills add to units or remove. States without a row in its table have no effect.

#include "battle/combat/BattleAction.h"
#include "battle/combat/effects/RTSEffect.h"

namespace SkillStateHandlerFilter {
void CallSkillStateAction(EnumRTSSkillState state, Ptr<RTSActiveEntity> launcher, Ptr<RTSActiveEntity> receiver,
                          EffectProperty& effect, Ptr<RTSEffect> config);
}
