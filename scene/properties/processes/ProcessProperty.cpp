/*
 * Runs routines on a runner object in two ways: in a row, as a chain, or singly under a name or
 * key beside it. Both report through OnProcessEnd when they get to their end. Chains are kept in a
 * list and single runs in a table, so a full stop has to deal with both; the runner is remembered
 * because the table is stopped through it.
 */
#include "scene/properties/processes/ProcessProperty.h"

#include <algorithm>

// ---- runs ----

void ProcessProperty::StartChain(Ptr<RoutineObjectProperty> runner, const Routine& chain) {
    routineObject = runner;
    if (!runner) return;
    // Chains that have ended are dropped here, so the list doesn't grow with each start.
    std::erase_if(chains, [](const Routine& each) { return !each.IsRunning(); });
    chains.push_back(chain);  // before its first step, which may stop it
    runner->StartRoutine(chain);
}

Routine ProcessProperty::Single(Routine routine) {
    co_await routine;
    // Not reached if the run is stopped or replaced: only one that finishes reports its end.
    OnProcessEnd.Invoke();
}

void ProcessProperty::StopNewestChain() {
    if (chains.empty()) return;
    const Routine newest = chains.back();
    chains.pop_back();
    newest.Stop();
}

void ProcessProperty::StopChains() {
    // The list is emptied first, so a chain started or stopped meanwhile doesn't disturb the loop.
    for (const Routine& each : std::exchange(chains, {})) each.Stop();
}

// ---- by name ----

Ref<FunctionProperty> LinkedProcessProperty::Find(const std::string& name) const {
    for (const Ref<FunctionProperty>& each : processCall)
        if (each->Name == name) return each;
    return nullptr;
}

void LinkedProcessProperty::RegisterProcess(const Ref<FunctionProperty>& function) {
    if (std::find(processCall.begin(), processCall.end(), function) == processCall.end())
        processCall.push_back(function);
}

void LinkedProcessProperty::SetProcess(const std::string& name, Routine routine) {
    if (Ref<FunctionProperty> function = Find(name)) function->SetRoutine(std::move(routine));
}

void LinkedProcessProperty::OnProcessCall(Ptr<RoutineObjectProperty> runner) { StartChain(runner, Chain()); }

Routine LinkedProcessProperty::Chain() {
    bool isLast = processCall.empty();
    // By index, because the list may grow while a routine is awaited, which iterators wouldn't
    // survive.
    for (size_t i = 0; !isLast; ++i) {
        isLast = i + 1 == processCall.size();  // what is added while the last one runs waits for the next run
        if (const Routine routine = processCall[i]->GetRoutine()) co_await routine;
    }
    OnProcessEnd.Invoke();
}

void LinkedProcessProperty::OnProcessCall(Ptr<RoutineObjectProperty> runner, const std::string& name) {
    routineObject = runner;
    Ref<FunctionProperty> function = Find(name);
    if (runner && function && function->GetRoutine())
        runner->StartCoroutine(name, Single(function->GetRoutine()), runs, /*removeLast=*/true);
}

void LinkedProcessProperty::StopProcess() {
    StopChains();
    if (routineObject) routineObject->StopAllCoroutine(runs);
}

void LinkedProcessProperty::Clear() {
    StopProcess();
    processCall.clear();
    OnProcessEnd.Clear();
    routineObject = nullptr;
}

// ---- by key ----

void ProcessWithKeyProperty::SetProcess(EnumValue key, Routine routine) {
    if (Ref<FunctionProperty> function = Processes.TryGetValue(key.number)) function->SetRoutine(std::move(routine));
}

void ProcessWithKeyProperty::OnProcessCall(Ptr<RoutineObjectProperty> runner) {
    // A copy, so a call order changed during the run counts only for the next one.
    std::vector<int32_t> keys = CallList.Container();
    if (keys.empty())
        for (const auto& [key, function] : Processes) keys.push_back(key);
    StartChain(runner, Chain(std::move(keys)));
}

Routine ProcessWithKeyProperty::Chain(std::vector<int32_t> keys) {
    // A slot is looked up when its turn comes: one removed by then is skipped, and a routine set
    // by then is the one that runs.
    for (int32_t key : keys)
        if (Ref<FunctionProperty> function = Processes.TryGetValue(key)) co_await function->GetRoutine();
    OnProcessEnd.Invoke();
}

void ProcessWithKeyProperty::OnProcessCall(Ptr<RoutineObjectProperty> runner, EnumValue key, bool removeLast) {
    routineObject = runner;
    Ref<FunctionProperty> function = Processes.TryGetValue(key.number);
    if (runner && function) runner->StartCoroutine(key.number, Single(function->GetRoutine()), runs, removeLast);
}

void ProcessWithKeyProperty::SetProcessAndCall(Ptr<RoutineObjectProperty> runner, EnumValue key, Routine routine,
                                               bool removeLast) {
    // An unknown key gets an empty slot first, since SetProcess ignores keys without one.
    if (!Processes.ContainsKey(key.number)) RegisterProcess(key, Make<FunctionProperty>("keyroutine"));
    if (runner) SetProcess(key, std::move(routine));  // else nothing runs, and the slot keeps what it has
    OnProcessCall(runner, key, removeLast);
}

void ProcessWithKeyProperty::StopAllProcess() {
    StopChains();
    if (routineObject) routineObject->StopAllCoroutine(runs);
}

void ProcessWithKeyProperty::Clear() {
    // Comes before the runner is forgotten, or the runs by key couldn't be stopped.
    StopAllProcess();
    Processes.Clear();
    CallList.Clear();
    OnProcessEnd.Clear();
    routineObject = nullptr;
}
