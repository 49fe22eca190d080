#pragma once
// One thing that a unit can do again and again: its attack, or the skill that it carries. Its actions decide whether it
// is released now, release it, and end it.

#include "battle/units/actions/ActionHolder.h"

class AbilityContainer;
class SkillDescriptionProperty;

class AbilityProperty final
    : public ActionHolder<AbilityType, AbilityActionType, Ref<RTSActiveEntity>, Ref<AbilityProperty>> {
public:
    // The unit must outlive it.
    AbilityProperty(RTSActiveEntity& unit, AbilityContainer& container, AbilityType type);
    void OnMade() override;

    const AbilityType Type;
    bool FinishRelease = true;                  // false from a release until it is stopped; nobody reads it yet
    Ref<SkillDescriptionProperty> Description;  // of this release
    AbilityContainer* Container;

    void TryRelease(Ref<SkillDescriptionProperty> description);
    void Release();
    void OnInterrupted() { FinishRelease = true; }  // nobody calls it yet
    void Stop();
    void Clear();

private:
    void TryAction(AbilityActionType step);

    RTSActiveEntity* mUnit;
};
