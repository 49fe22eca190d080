/*
 * Lets a unit's weapon fire one shot at a time. TryFire refuses while the weapon is busy;
 * otherwise it stores what the shot aims at and begins the Fire action, and StopFire makes the
 * weapon free again. OnMade binds the actions for the weapon's type, so it has to come before the
 * first shot.
 */
#include "battle/units/properties/WeaponProperty.h"

#include "battle/combat/ProjectileContainer.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/properties/SkillDescriptionProperty.h"

WeaponProperty::WeaponProperty(RTSActiveEntity& unit, WeaponContainer& container, WeaponType type)
    : ActionHolder(unit.Routine), Type(type), Container(&container), mUnit(&unit) {}

void WeaponProperty::OnMade() { Bind(WeaponActionRows(), Type); }

Ptr<ProjectileContainer> WeaponProperty::ProjectileContainer() const {
    if (!mUnit || !mUnit->BattleLayer()) return nullptr;
    return mUnit->BattleLayer()->Projectiles;
}
Ref<RTSActiveEntity> WeaponProperty::Target() const { return mTarget.Lock(); }

bool WeaponProperty::TryFire(Ref<SkillDescriptionProperty> description, const Ref<RTSActiveEntity>& newTarget,
                             std::optional<Vector3> targetPosition) {
    if (!IsFinish || !mUnit) return false;
    // Set before Begin, so an action that calls StopFire at once still leaves the weapon free.
    IsFinish = false;
    Description = std::move(description);
    mTarget = newTarget;
    Begin(WeaponActionType::Fire, /*stopsEarlier=*/false, mUnit, this, targetPosition);
    return true;
}

void WeaponProperty::StopFire() {
    mTarget = {};
    IsFinish = true;
    Description = nullptr;
    if (mUnit && !mUnit->GetUnitData().IsRTSBoss())
        mUnit->Animator->ReceiveCall(RTSAnimationState::Stand, EnumAnimatorTriggerType::Weapon);
}

// Drops the raw pointers to the unit and the container, after which TryFire refuses and
// ProjectileContainer returns null.
void WeaponProperty::Clear() {
    IsFinish = true;
    Description = nullptr;
    mTarget = {};
    Container = nullptr;
    mUnit = nullptr;
    ClearActions();
}
