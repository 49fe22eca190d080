#pragma once
// The states that a unit is in, and its behaviours, which are begun by their type and hand the unit to each other by these
// states.

#include "battle/units/actions/ActionHolder.h"
#include "battle/units/actions/EntityStateAction.h"
#include "scene/properties/values/StateProperty.h"

class BattleEntityStateProperty final : public ActionHolder<BattleEntityType, StateActionType, Ref<BattleEntity>> {
public:
    explicit BattleEntityStateProperty(BattleEntity& owner) : ActionHolder(nullptr), owner(owner) {}

    State32Property State;

    void AddState(BattleEntityStateType state) { State.AddState(state); }
    void RemoveState(BattleEntityStateType state) { State.RemoveState(state); }
    bool HasState(BattleEntityStateType state) const { return State.HasState(state); }
    // Ends at a real time, which a later call may put off (scene/properties/values/StateProperty.h).
    void AddStateWithEndTime(BattleEntityStateType state, double endTime) { State.AddStateWithEndTime(state, endTime); }
    void RemoveStateCheckEndTime(BattleEntityStateType state) { State.RemoveStateCheckEndTime(state); }
    void RegisterStateOnChange(BattleEntityStateType state, const Callback<>& enter, const Callback<>& leave) {
        State.RegisterStateOnChange(state, enter, leave);
    }
    void UnRegisterStateOnChange(BattleEntityStateType state, const Callback<>& enter, const Callback<>& leave) {
        State.UnRegisterStateOnChange(state, enter, leave);
    }
    void ClearStateOnChange(BattleEntityStateType state) { State.ClearStateOnChange(state); }

    void SetRoutine(Ref<RoutineObjectProperty> routine) { runner = std::move(routine); }
    void OnInitialize(StateActionType startAction);  // binds the behaviours of its entity's type
    void TryAction(StateActionType type);            // again from its beginning, if it has such a behaviour
    void CallAction(StateActionType type, EnumEntityStateOutsideCall call) { Call(type, call); }

    void ClearOnLeave();  // tells nobody

private:
    BattleEntity& owner;
};
