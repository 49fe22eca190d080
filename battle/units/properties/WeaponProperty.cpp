#include "battle/units/properties/WeaponProperty.h"

#include "battle/combat/ProjectileContainer.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/properties/SkillDescriptionProperty.h"

WeaponProperty::WeaponProperty(RTSActiveEntity& unit, WeaponContainer& container, WeaponType type)
    : ActionHolder(unit.Routine), Type(type), Container(&container), unit(&unit) {}

void WeaponProperty::OnMade() { Bind(WeaponActionRows(), Type); }

Ptr<ProjectileContainer> WeaponProperty::ProjectileContainer() const {
    if (!unit || !unit->BattleLayer()) return nullptr;
    return unit->BattleLayer()->Projectiles;
}
Ref<RTSActiveEntity> WeaponProperty::Target() const { return target.Lock(); }

bool WeaponProperty::TryFire(Ref<SkillDescriptionProperty> description, const Ref<RTSActiveEntity>& newTarget,
                             std::optional<Vector3> targetPosition) {
    if (!IsFinish || !unit) return false;
    IsFinish = false;
    Description = std::move(description);
    target = newTarget;
    Begin(WeaponActionType::Fire, /*stopsEarlier=*/false, unit, this, targetPosition);
    return true;
}

void WeaponProperty::StopFire() {
    target = {};
    IsFinish = true;
    Description = nullptr;
    if (unit && !unit->GetUnitData().IsRTSBoss())
        unit->Animator->ReceiveCall(RTSAnimationState::Stand, EnumAnimatorTriggerType::Weapon);
}

void WeaponProperty::Clear() {
    IsFinish = true;
    Description = nullptr;
    target = {};
    Container = nullptr;
    unit = nullptr;
    ClearActions();
}
