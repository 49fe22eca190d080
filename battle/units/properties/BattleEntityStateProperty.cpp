/*
 * Binds a unit's behaviours by its type, starts them on request, and drops them with the states on
 * leaving.
 */
#include "battle/units/properties/BattleEntityStateProperty.h"

#include "battle/units/BattleEntity.h"

void BattleEntityStateProperty::OnInitialize(StateActionType startAction) {
    Bind(EntityStateActionRows(), mOwner.BattleEntityType);
    // Default and lower values start nothing.
    if (startAction > StateActionType::Default) TryAction(startAction);
}

void BattleEntityStateProperty::TryAction(StateActionType type) { Begin(type, /*stopsEarlier=*/true, &mOwner); }

void BattleEntityStateProperty::ClearOnLeave() {
    State.Clear();
    ClearActions();
}
