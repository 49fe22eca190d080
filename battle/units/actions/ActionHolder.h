#pragma once
// The base class for a unit's states, abilities, weapons, projectiles and effects: it holds the actions that the
// battle's tables define for their kind. Each holder creates its own actions, and starts them by step.

#include "battle/combat/BattleAction.h"

template <class Key, class Step, class... Args>
class ActionHolder : public Counted, public IActionHolderInterface {
public:
    using Action = BattleAction<Args...>;
    using Row = BattleActionRow<Key, Step, Action>;

    Ptr<RoutineObjectProperty> GetRoutine() const override { return runner; }

protected:
    explicit ActionHolder(Ref<RoutineObjectProperty> runner) : runner(std::move(runner)) { process->SetHolder(this); }

    void Bind(std::span<const Row> rows, Key kind) {
        process->ActionProcess->StopAllProcess();
        bound.clear();
        for (const Row& row : rows)
            if (row.key == kind) bound.push_back({row.step, row.mode, row.make()});
        for (const Bound& each : bound) each.action->OnInitialize();
    }
    // Starts the action again. `stopsEarlier` ends its last run first; otherwise both continue.
    void Begin(Step step, bool stopsEarlier, Args... args) {
        process->SetActionType(step);
        if (const Bound* found = Find(step)) Run(Bound(*found), stopsEarlier, args...);
    }
    void BeginAll(Args... args) {
        for (const Bound& each : std::vector<Bound>(bound)) Run(each, /*stopsEarlier=*/true, args...);
    }
    void Call(Step step, EnumValue name) const {
        if (const Bound* found = Find(step)) Ref<Action>(found->action)->OutsideCall.Call(name);
    }
    void CallAll(EnumValue name) const {
        for (const Bound& each : std::vector<Bound>(bound)) each.action->OutsideCall.Call(name);
    }
    bool GoesOn() const {  // it has actions that take time
        return std::any_of(bound.begin(), bound.end(),
                           [](const Bound& each) { return each.mode == ActionMode::Continuously; });
    }
    // Called when the holder ends.
    void ClearActions() {
        process->Clear();
        for (const Bound& each : std::exchange(bound, {})) each.action->Clear();
        runner = nullptr;
    }

    Ref<RoutineObjectProperty> runner;
    const Ref<ActionProperty<Step>> process = Make<ActionProperty<Step>>();

private:
    struct Bound {  // copied for each call, as an action may end its holder, which clears the list
        Step step;
        ActionMode mode;
        Ref<Action> action;
    };
    const Bound* Find(Step step) const {
        for (const Bound& each : bound)
            if (each.step == step) return &each;
        return nullptr;
    }
    void Run(const Bound& each, bool stopsEarlier, Args... args) {
        each.action->OnInitialize();
        if (each.mode == ActionMode::Continuously)
            return process->SetProcessAndCall(each.step, each.action->RunAction(args...), stopsEarlier);
        each.action->RunImmediatelyAction(args...);
        process->OnCallEnd();
    }

    std::vector<Bound> bound;
};
