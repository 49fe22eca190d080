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
    // It holds the unit while it runs, and for one more frame after the unit's shutdown: that frame's other steps may
    // still use it.
    virtual ::Routine Run(Ref<RTSActiveEntity> keptAlive) { co_return; }
    virtual void RunImmediately() {}

    bool Is(BattleEntityStateType state) const;
    void HandOver(BattleEntityStateType from, BattleEntityStateType to);  // to another behaviour
    void ReleaseAttack(EnumSkillAttackTarget aim = EnumSkillAttackTarget::Entity);
    void StopAttack();

    RTSActiveEntity* mUnit = nullptr;
};

// A call that influences a running behaviour.
class StateOutsideCall : public Counted, public IEnumCallInterface {
public:
    explicit StateOutsideCall(const Callback<>& action) { Action.AddListener(action); }

    SafeAction<> Action;
    void Call() override { Action.Invoke(); }
    void Clear() override { Action.Clear(); }
};

// A part of a behaviour, such as walking or shooting. OnTick runs only in every second step of the behaviour, or in
// every (n + 2)th if IgnoreTickFrame is n.
class ActionStateProperty : public Counted {
public:
    // Functions of the behaviour, for the start, the ticks and the end.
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
        if (mIgnoredFrames <= IgnoreTickFrame) {
            ++mIgnoredFrames;
            return;
        }
        OnTick();
        mIgnoredFrames = 0;
    }

private:
    int32_t mIgnoredFrames = 0;  // since the last tick
};

// The current part of the behaviour. If the part's own functions change it, the old part is left in the same step, and
// the new one is entered in the next.
class ActionStateSelectorProperty {
public:
    Ptr<ActionStateProperty> CurrentActionState() const { return mCurrent; }
    void SetCurrentActionState(Ref<ActionStateProperty> state) {
        if (mHasEntered) mLast = mCurrent;  // one that was never entered isn't left: the one before it still is
        mCurrent = std::move(state);
        mHasEntered = false;
    }
    void ReStartFirstState(Ref<ActionStateProperty> state) {  // doesn't leave the old part
        mLast = nullptr;
        mCurrent = std::move(state);
        mHasEntered = false;
    }
    void Run();
    void Clear() { mLast = mCurrent = nullptr; }

private:
    Ref<ActionStateProperty> mLast, mCurrent;
    bool mHasEntered = false;
};
