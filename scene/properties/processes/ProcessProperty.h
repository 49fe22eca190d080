#pragma once
// Routines of an entity, in slots that run one after the other, or singly by name or key. They run on a routine object:
//
//   Process->RegisterProcess(Make<FunctionProperty>("TURN_ON_CHEST"));
//   Process->SetProcess("TURN_ON_CHEST", TurnOn());
//   Process->OnProcessCall(context.Routine, "TURN_ON_CHEST");
//
// OnProcessEnd is called for each run that ends, but not for one that was stopped.

#include "engine/core/SafeAction.h"
#include "scene/properties/collections/ListProperty.h"
#include "scene/properties/processes/RoutineObjectProperty.h"
#include "scene/properties/values/EnumValue.h"

class FunctionProperty : public Counted {
public:
    explicit FunctionProperty(std::string name, Routine routine = {})
        : Name(std::move(name)), routine(std::move(routine)) {}

    const std::string Name;
    const Routine& GetRoutine() const { return routine; }
    void SetRoutine(Routine newRoutine) { routine = std::move(newRoutine); }

private:
    Routine routine;
};

// What both kinds share: their runs, and the object on which these run.
class ProcessProperty : public Counted {
public:
    SafeAction<> OnProcessEnd;

protected:
    void StartChain(Ptr<RoutineObjectProperty> runner, const Routine& chain);
    Routine Single(Routine routine);
    void StopNewestChain();
    void StopChains();

    Ref<RoutineObjectProperty> routineObject;  // of the last call

private:
    std::vector<Routine> chains;  // the newest last
};

class LinkedProcessProperty final : public ProcessProperty {
public:
    ~LinkedProcessProperty() override { StopProcess(); }

    const RefList<FunctionProperty>& ProcessCall() const { return processCall; }
    void RegisterProcess(const Ref<FunctionProperty>& function);  // behind the others, once
    bool HasProcess(const std::string& name) const { return Find(name) != nullptr; }
    void SetProcess(const std::string& name, Routine routine);
    void OnProcessCall(Ptr<RoutineObjectProperty> runner);  // all in their order
    void OnProcessCall(Ptr<RoutineObjectProperty> runner, const std::string& name);
    void StopProcess(const std::string& name) { RoutineObjectProperty::StopCoroutine(name, runs); }
    void StopProcess();
    void Clear();

private:
    Ref<FunctionProperty> Find(const std::string& name) const;
    Routine Chain();

    RefList<FunctionProperty> processCall;
    RoutineObjectProperty::Table<std::string> runs;
};

class ProcessWithKeyProperty final : public ProcessProperty {
public:
    ~ProcessWithKeyProperty() override { StopAllProcess(); }

    KeyValueProperty<int32_t, Ref<FunctionProperty>> Processes;
    ListProperty<int32_t> CallList;  // empty: in the order of the slots

    void SetCallOrder(const std::vector<int32_t>& keys) { CallList.AddArray(keys); }
    void RegisterProcess(EnumValue key, Ref<FunctionProperty> function) { Processes.Add(key.number, function); }
    void SetProcess(EnumValue key, Routine routine);
    void OnProcessCall(Ptr<RoutineObjectProperty> runner);
    void OnProcessCall(Ptr<RoutineObjectProperty> runner, EnumValue key, bool removeLast);
    // Makes the slot if it has to.
    void SetProcessAndCall(Ptr<RoutineObjectProperty> runner, EnumValue key, Routine routine, bool removeLast);
    void StopProcess(EnumValue key) { RoutineObjectProperty::StopCoroutine(key.number, runs); }
    void StopProcess() { StopNewestChain(); }  // those that run by their keys go on
    void StopAllProcess();
    void Clear();

private:
    Routine Chain(std::vector<int32_t> keys);

    RoutineObjectProperty::Table<int32_t> runs;
};
