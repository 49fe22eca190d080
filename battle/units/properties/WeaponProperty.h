#pragma once
// A weapon of a unit. After a shot it is busy until its action calls StopFire.

#include "battle/units/actions/ActionHolder.h"

class ProjectileContainer;
class SkillDescriptionProperty;
class WeaponContainer;

class WeaponProperty final : public ActionHolder<WeaponType, WeaponActionType, Ref<RTSActiveEntity>,
                                                 Ref<WeaponProperty>, std::optional<Vector3>> {
public:
    // The unit and the container must outlive it, or Clear comes first.
    WeaponProperty(RTSActiveEntity& unit, WeaponContainer& container, WeaponType type);
    void OnMade() override;

    const WeaponType Type;
    bool IsFinish = true;  // free to fire
    Ref<SkillDescriptionProperty> Description;
    WeaponContainer* Container;                              // null after Clear
    Ptr<::ProjectileContainer> ProjectileContainer() const;  // the battle's
    Ref<RTSActiveEntity> Target() const;

    bool TryFire(Ref<SkillDescriptionProperty> description, const Ref<RTSActiveEntity>& newTarget = nullptr,
                 std::optional<Vector3> targetPosition = {});
    void StopFire();
    void Clear();

private:
    RTSActiveEntity* mUnit;
    Weak<RTSActiveEntity> mTarget;
};
