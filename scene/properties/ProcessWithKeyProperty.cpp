/*
 * Runs routines on a component and remembers them, so that they can be stopped by key or all
 * together. Both public calls go through Start, which records the wrapping routine Run and then
 * hands it to the runner. Run awaits its routines one after another and then invokes OnProcessEnd;
 * a run that is stopped midway doesn't get that far.
 */
#include "scene/properties/ProcessWithKeyProperty.h"

void ProcessWithKeyProperty::SetProcessAndCall(Ptr<Component> runner, int32_t key, Routine routine, bool removeLast) {
    if (removeLast) StopProcess(key);
    Start(runner, key, {std::move(routine)});
}

void ProcessWithKeyProperty::OnProcessCall(Ptr<Component> runner, std::vector<Routine> routines) {
    Start(runner, {}, std::move(routines));
}

void ProcessWithKeyProperty::Start(Ptr<Component> runner, std::optional<int32_t> key, std::vector<Routine> routines) {
    if (!runner || !runner->IsOn()) return;
    // Ended entries are dropped here, at the next start, so the list doesn't grow with finished
    // runs.
    std::erase_if(running, [](const Running& each) { return !each.routine.IsRunning(); });
    Routine run = Run(std::move(routines));
    running.push_back({key, run});  // before its first step, which may stop it
    runner->StartRoutine(run);
}

Routine ProcessWithKeyProperty::Run(std::vector<Routine> routines) {
    for (const Routine& each : routines)
        if (each) co_await each;
    OnProcessEnd.Invoke();
}

void ProcessWithKeyProperty::StopProcess(std::optional<int32_t> key) {
    // Walks a copy, because a stopped routine's clean-up may come back here and change the list.
    // An empty key equals just an empty key, so keyed runs go on.
    for (const Running& each : std::vector<Running>(running))
        if (each.key == key) each.routine.Stop();
}

void ProcessWithKeyProperty::StopAllProcess() {
    // The list is emptied before the first stop, so a run started during the loop is kept.
    for (const Running& each : std::exchange(running, {})) each.routine.Stop();
}

void ProcessWithKeyProperty::Clear() {
    StopAllProcess();
    OnProcessEnd.Clear();
}
