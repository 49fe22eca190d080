#pragma once
// What the equipment of planes gives, and where.

#include "config/PlaneTables.h"
#include "engine/core/Unbuilt.h"

namespace AirforceSpec {
inline float GetAfEquipStrengthenEffectAdd(const Air_Force_Equip_2ConfigLine& equip, int32_t level) {
    return Unbuilt();
}
inline bool IsEffectWorkOnPVP(GameEffect effect) { return Unbuilt(); }  // for a defender
}  // namespace AirforceSpec
