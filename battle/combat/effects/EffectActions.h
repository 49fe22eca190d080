#pragma once
// The three groups of effects, and what their actions share.

#include "battle/combat/BattleEffectContainer.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RoutineWaitfor.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/actions/EntityStateAction.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "battle/units/properties/EffectProperty.h"

std::vector<EffectActionRow> LifeEffects();   // damage and healing
std::vector<EffectActionRow> TimedEffects();  // states with a duration
std::vector<EffectActionRow> OtherEffects();  // effects that call units, spread, repeat or show something

using EnumRTSEffectValue::EffectConfig, EnumRTSEffectValue::EffectPosition, EnumRTSEffectValue::EffectRadius;
using EnumRTSEffectValue::SkillStateDuration, EnumRTSEffectValue::SkillStateValue;

// Until the result is disposed of, the effect acts on its receiver, and its next use only prolongs it.
inline Disposable ActExclusively(const Ref<RTSActiveEntity>& receiver, const Ref<EffectProperty>& effect) {
    receiver->ExclusiveEffects.Set(effect->EffectID, effect);
    return Disposable([receiver, effect, id = effect->EffectID] {
        if (receiver->ExclusiveEffects.TryGetValue(id) == effect) receiver->ExclusiveEffects.Remove(id);
    });
}

// Until the result is disposed, the running effect can be prolonged.
inline Disposable Prolongable(AbsEffectAction& action, EnumEffectOutsideCall name, Callback<> prolong) {
    action.OutsideCall.RegisterCall(name, Make<StateOutsideCall>(std::move(prolong)));
    return Disposable([&action, name] { action.OutsideCall.UnRegisterCall(name); });
}
