#pragma once
// The base class for a unit's states, abilities, weapons, projectiles and effects: it holds the actions that the
// battle's tables define for their kind. Each holder creates its own actions, and starts them by step.

#include "battle/combat/BattleAction.h"

template <class Key, class Step, class... Args>
class ActionHolder : public Counted, public IActionHolderInterface {
public:
    using Action = BattleAction<Args...>;
    using Row = BattleActionRow<Key, Step, Action>;

    Ptr<RoutineObjectProperty> GetRoutine() const override { return mRunner; }

protected:
    explicit ActionHolder(Ref<RoutineObjectProperty> runner) : mRunner(std::move(runner)) { mProcess->SetHolder(this); }

    void Bind(std::span<const Row> rows, Key kind) {
        mProcess->ActionProcess->StopAllProcess();
        mBound.clear();
        for (const Row& row : rows)
            if (row.key == kind) mBound.push_back({row.step, row.mode, row.make()});
        for (const Bound& each : mBound) each.action->OnInitialize();
    }
    // Starts the action again. `stopsEarlier` ends its last run first; otherwise both continue.
    void Begin(Step step, bool stopsEarlier, Args... args) {
        mProcess->SetActionType(step);
        if (const Bound* found = Find(step)) Run(Bound(*found), stopsEarlier, args...);
    }
    void BeginAll(Args... args) {
        for (const Bound& each : std::vector<Bound>(mBound)) Run(each, /*stopsEarlier=*/true, args...);
    }
    void Call(Step step, EnumValue name) const {
        if (const Bound* found = Find(step)) Ref<Action>(found->action)->OutsideCall.Call(name);
    }
    void CallAll(EnumValue name) const {
        for (const Bound& each : std::vector<Bound>(mBound)) each.action->OutsideCall.Call(name);
    }
    bool GoesOn() const {  // it has actions that take time
        return std::any_of(mBound.begin(), mBound.end(),
                           [](const Bound& each) { return each.mode == ActionMode::Continuously; });
    }
    // Called when the holder ends.
    void ClearActions() {
        mProcess->Clear();
        for (const Bound& each : std::exchange(mBound, {})) each.action->Clear();
        mRunner = nullptr;
    }

    Ref<RoutineObjectProperty> mRunner;
    const Ref<ActionProperty<Step>> mProcess = Make<ActionProperty<Step>>();

private:
    struct Bound {  // copied for each call, as an action may end its holder, which clears the list
        Step step;
        ActionMode mode;
        Ref<Action> action;
    };
    const Bound* Find(Step step) const {
        for (const Bound& each : mBound)
            if (each.step == step) return &each;
        return nullptr;
    }
    void Run(const Bound& each, bool stopsEarlier, Args... args) {
        each.action->OnInitialize();
        if (each.mode == ActionMode::Continuously)
            return mProcess->SetProcessAndCall(each.step, each.action->RunAction(args...), stopsEarlier);
        each.action->RunImmediatelyAction(args...);
        mProcess->OnCallEnd();
    }

    std::vector<Bound> mBound;
};
