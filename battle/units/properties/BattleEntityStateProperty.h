#pragma once
// The states of a unit, and its behaviours. These are started by their type, and use the states to pass control to each
// other.

#include "battle/units/actions/ActionHolder.h"
#include "battle/units/actions/EntityStateAction.h"
#include "scene/properties/values/StateProperty.h"

class BattleEntityStateProperty final : public ActionHolder<BattleEntityType, StateActionType, Ref<BattleEntity>> {
public:
    explicit BattleEntityStateProperty(BattleEntity& owner) : ActionHolder(nullptr), mOwner(owner) {}

    State32Property State;

    void AddState(BattleEntityStateType state) { State.AddState(state); }
    void RemoveState(BattleEntityStateType state) { State.RemoveState(state); }
    bool HasState(BattleEntityStateType state) const { return State.HasState(state); }
    // Ends at a real time, which a later call may postpone (scene/properties/values/StateProperty.h).
    void AddStateWithEndTime(BattleEntityStateType state, double endTime) { State.AddStateWithEndTime(state, endTime); }
    void RemoveStateCheckEndTime(BattleEntityStateType state) { State.RemoveStateCheckEndTime(state); }
    void RegisterStateOnChange(BattleEntityStateType state, const Callback<>& enter, const Callback<>& leave) {
        State.RegisterStateOnChange(state, enter, leave);
    }
    void UnRegisterStateOnChange(BattleEntityStateType state, const Callback<>& enter, const Callback<>& leave) {
        State.UnRegisterStateOnChange(state, enter, leave);
    }
    void ClearStateOnChange(BattleEntityStateType state) { State.ClearStateOnChange(state); }

    void SetRoutine(Ref<RoutineObjectProperty> routine) { mRunner = std::move(routine); }
    void OnInitialize(StateActionType startAction);  // binds the behaviours of its entity's type
    void TryAction(StateActionType type);            // from its beginning, if it has such a behaviour
    void CallAction(StateActionType type, EnumEntityStateOutsideCall call) { Call(type, call); }

    void ClearOnLeave();  // notifies nobody

private:
    BattleEntity& mOwner;
};
