#pragma once
// The behaviours of battle units, and what each type of unit has: behaviours, abilities and weapons.

#include "battle/combat/BattleAction.h"
#include "battle/units/BattleTypes.h"
#include "battle/units/properties/SkillDescriptionProperty.h"

class BattleEntity;

using AbsEntityStateAction = BattleAction<Ref<BattleEntity>>;
using EntityStateActionRow = BattleActionRow<BattleEntityType, StateActionType, AbsEntityStateAction>;
std::span<const EntityStateActionRow> EntityStateActionRows();

std::span<const AbilityType> EntityAbilityAssembly(BattleEntityType type);
std::span<const WeaponType> EntityWeaponAssembly(BattleEntityType type);

// The behaviour of a unit on the ground.
class ActiveEntityAction : public AbsEntityStateAction {
public:
    ::Routine RunAction(Ref<BattleEntity> entity) final;
    void RunImmediatelyAction(Ref<BattleEntity> entity) final;

protected:
    virtual ::Routine Run(Ref<RTSActiveEntity> held) { co_return; }  // it holds the unit while it runs
    virtual void RunImmediately() {}

    bool Is(BattleEntityStateType state) const;
    void HandOver(BattleEntityStateType from, BattleEntityStateType to);  // to another behaviour
    void ReleaseAttack(EnumSkillAttackTarget aim = EnumSkillAttackTarget::Entity);
    void StopAttack();

    RTSActiveEntity* unit = nullptr;
};

// What others call into a behaviour that runs.
class StateOutsideCall : public Counted, public IEnumCallInterface {
public:
    explicit StateOutsideCall(const Callback<>& action) { Action.AddListener(action); }

    SafeAction<> Action;
    void Call() override { Action.Invoke(); }
    void Clear() override { Action.Clear(); }
};

// A part of a behaviour, such as going or shooting. Its tick is thinned: it comes with each second step of the behaviour,
// and with each (n + 2)th while n are ignored.
class ActionStateProperty : public Counted {
public:
    // What it does as it begins, each so often, and as it ends: functions of the behaviour.
    template <class T>
    ActionStateProperty(T* behaviour, void (T::*enter)(), void (T::*tick)(), void (T::*leave)(), int32_t ignore = 0)
        : OnEnterState(behaviour, enter),
          OnTick(behaviour, tick),
          OnLeaveState(behaviour, leave),
          IgnoreTickFrame(ignore) {}

    const Callback<> OnEnterState, OnTick, OnLeaveState;
    int32_t IgnoreTickFrame = 0;

    void AddIgonreTickFrame(int32_t value, int32_t max) { IgnoreTickFrame = std::min(IgnoreTickFrame + value, max); }
    void Tick() {
        if (HasIgonreTickFrame++ <= IgnoreTickFrame) return;
        OnTick();
        HasIgonreTickFrame = 0;
    }

private:
    int32_t HasIgonreTickFrame = 0;
};

// Which part the behaviour is in. A change counts from the next step on: the new one is entered, then the old one left.
class ActionStateSelectorProperty {
public:
    Ptr<ActionStateProperty> CurrentActionState() const { return current; }
    void SetCurrentActionState(Ref<ActionStateProperty> state) {
        last = std::exchange(current, std::move(state));
        entered = false;
    }
    void ReStartFirstState(Ref<ActionStateProperty> state) {  // nothing is left
        last = nullptr;
        current = std::move(state);
        entered = false;
    }
    void Run();
    void Clear() { last = current = nullptr; }

private:
    Ref<ActionStateProperty> last, current;
    bool entered = false;
};
