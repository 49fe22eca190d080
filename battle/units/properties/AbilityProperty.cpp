/*
 * Hands the steps of a unit's ability, from the try to the stop, to the actions bound for its type
 * in OnMade, and keeps the description of the current release in between.
 */
#include "battle/units/properties/AbilityProperty.h"

#include "battle/units/RTSActiveEntity.h"
#include "battle/units/properties/SkillDescriptionProperty.h"

AbilityProperty::AbilityProperty(RTSActiveEntity& unit, AbilityContainer& container, AbilityType type)
    : ActionHolder(unit.Routine), Type(type), Container(&container), mUnit(&unit) {}

void AbilityProperty::OnMade() { Bind(AbilityActionRows(), Type); }

void AbilityProperty::TryAction(AbilityActionType step) {
    if (mUnit) Begin(step, /*stopsEarlier=*/false, mUnit, this);  // a skill that was cast before goes on
}

void AbilityProperty::TryRelease(Ref<SkillDescriptionProperty> description) {
    Description = std::move(description);
    TryAction(AbilityActionType::TryRelease);
}
void AbilityProperty::Release() {
    FinishRelease = false;
    TryAction(AbilityActionType::Release);
}
void AbilityProperty::Stop() {
    // The stopping action starts while Description is still set; cleared first, it would find
    // none.
    TryAction(AbilityActionType::StopRelease);
    FinishRelease = true;
    Description = nullptr;
}

void AbilityProperty::Clear() {
    FinishRelease = true;
    Description = nullptr;
    Container = nullptr;
    // Without a unit, TryAction starts nothing any more.
    mUnit = nullptr;
    ClearActions();
}
