#pragma once
// The actions of a unit's ability, weapon, projectile, effect or state, by their type: those that are done at once are
// listeners, those that go on are processes on the holder's routine object. The battle's ActionHolder uses only the
// processes: it keeps and calls the others itself.

#include "scene/properties/processes/ProcessProperty.h"

enum class ActionMode { Immediately = 0, Continuously = 1 };

class IActionHolderInterface {
public:
    virtual ~IActionHolderInterface() = default;
    virtual Ptr<RoutineObjectProperty> GetRoutine() const = 0;
};

// Args are what a listener is told. The holder owns it.
template <class EnumType, class... Args>
class ActionProperty final : public Counted {
public:
    EnumType LastActionType{}, CurrentActionType{};  // value 0 means none; only tests read them
    const Ref<ProcessWithKeyProperty> ActionProcess = Make<ProcessWithKeyProperty>();
    KeyValueProperty<EnumType, SafeAction<Args...>> Actions;
    KeyValueProperty<EnumType, ActionMode> TypeMode;  // nobody sets or reads it yet

    void RegisterAction(EnumType type, const Callback<Args...>& action) {
        Actions.EnsureGetValue(type).AddListener(action);
    }
    SafeAction<Args...>* GetActions(EnumType type) { return Actions.Find(type); }
    void SetActionType(EnumType type) { LastActionType = std::exchange(CurrentActionType, type); }
    void OnCallEnd() { CurrentActionType = {}; }

    IActionHolderInterface* Holder() const { return holder; }
    void SetHolder(IActionHolderInterface* newHolder) {
        holder = newHolder;
        ActionProcess->OnProcessEnd.AddListener(Callback<>(this, &ActionProperty::OnCallEnd));
    }

    // Nothing without a holder.
    void OnProcessCall() {
        if (holder) ActionProcess->OnProcessCall(holder->GetRoutine());
    }
    void OnProcessCall(EnumValue key) {
        if (holder) ActionProcess->OnProcessCall(holder->GetRoutine(), key, /*removeLast=*/true);
    }
    void SetProcessAndCall(EnumValue key, Routine routine, bool removeLast) {
        if (holder) ActionProcess->SetProcessAndCall(holder->GetRoutine(), key, std::move(routine), removeLast);
    }
    void StopProcess() { ActionProcess->StopProcess(); }

    void ClearProcessAndAction() {
        ActionProcess->Clear();
        Actions.Clear();
    }
    void Clear() {
        ClearProcessAndAction();
        holder = nullptr;
    }

private:
    IActionHolderInterface* holder = nullptr;
};
