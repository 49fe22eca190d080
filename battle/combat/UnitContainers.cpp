/*
 * Creates and tears down the abilities and weapons of one unit. OnInitialize makes one property
 * for each kind that the unit's type is assigned. The clear methods undo this, and ClearOnLeave
 * also drops the owner, which OnInitialize needs, so it can't run after that.
 */
#include "battle/combat/UnitContainers.h"

#include "battle/units/RTSActiveEntity.h"
#include "battle/units/actions/EntityStateAction.h"
#include "battle/units/properties/AbilityProperty.h"
#include "battle/units/properties/WeaponProperty.h"

void AbilityContainer::OnInitialize() {
    for (AbilityType type : EntityAbilityAssembly(ActiveEntity->BattleEntityType))
        Abilities.Add(type, Make<AbilityProperty>(*ActiveEntity, *this, type));
}
void AbilityContainer::StopAbility() {
    for (auto& [type, ability] : Abilities) ability->Stop();
}
void AbilityContainer::ClearOnExiting() {
    // The map is emptied before the first Clear runs, so a lookup made during it finds nothing,
    // and a second call has nothing left to clear.
    for (auto& [type, ability] : std::exchange(Abilities, {})) ability->Clear();
}
void AbilityContainer::ClearOnLeave() {
    ClearOnExiting();
    ActiveEntity = nullptr;
}

void WeaponContainer::OnInitialize() {
    for (WeaponType type : EntityWeaponAssembly(ActiveEntity->BattleEntityType))
        Weapons.Add(type, Make<WeaponProperty>(*ActiveEntity, *this, type));
}
void WeaponContainer::StopFire() {
    for (auto& [type, weapon] : Weapons) weapon->StopFire();
}
void WeaponContainer::ClearOnExiting() {
    for (auto& [type, weapon] : std::exchange(Weapons, {})) weapon->Clear();
}
void WeaponContainer::ClearOnLeave() {
    ClearOnExiting();
    ActiveEntity = nullptr;
}
