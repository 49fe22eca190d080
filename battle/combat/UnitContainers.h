#pragma once
// The abilities and the weapons of one unit, by their kind. Its type decides which it has.

#include "battle/combat/BattleAction.h"

class AbilityContainer : public Counted {
public:
    explicit AbilityContainer(RTSActiveEntity& owner) : ActiveEntity(&owner) {}

    RTSActiveEntity* ActiveEntity;  // none after it was cleared
    KeyValueProperty<AbilityType, Ref<AbilityProperty>> Abilities;

    void OnInitialize();
    Ptr<AbilityProperty> TryGetAbility(AbilityType type) const { return Abilities.TryGetValue(type); }
    void StopAbility();
    void ClearOnExiting();
    void ClearOnLeave();
};

class WeaponContainer : public Counted {
public:
    explicit WeaponContainer(RTSActiveEntity& owner) : ActiveEntity(&owner) {}

    RTSActiveEntity* ActiveEntity;  // none after it was cleared
    KeyValueProperty<WeaponType, Ref<WeaponProperty>> Weapons;

    void OnInitialize();
    void SetDefaultWeaponType(WeaponType type) { mDefaultType = type; }
    Ptr<WeaponProperty> TryGetDefaultWeapon() const { return TryGetWeapon(mDefaultType); }
    Ptr<WeaponProperty> TryGetWeapon(WeaponType type) const { return Weapons.TryGetValue(type); }
    void StopFire();
    void ClearOnExiting();
    void ClearOnLeave();

private:
    WeaponType mDefaultType = WeaponType::None;
};
