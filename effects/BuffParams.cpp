#include "effects/BuffParams.h"

#include "app/KelSystemManager.h"
#include "effects/BuffComputationSystem.h"
#include "scene/core/SceneSystem.h"

bool WorldMarchViewTime_BuffParam::IsAllianceWeaponEffect(GameEffect effect) const {
    return effect == GameEffect::ADD_MARCH_SPEED &&
           Systems().Scene()->SceneContext().CurrentSceneType() == SceneType::BigMap &&
           Systems().BuffComputation()->Neighbours.IsAllianceWeaponEffect(*this, effect);
}
