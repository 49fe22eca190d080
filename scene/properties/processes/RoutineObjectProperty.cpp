#include "scene/properties/processes/RoutineObjectProperty.h"

void RoutineObjectProperty::KeepReplaced(const void* table, const Routine& routine) {
    std::erase_if(replacedRoutines, [](const ReplacedRoutine& each) { return !each.routine.IsRunning(); });
    replacedRoutines.push_back({table, routine});
}

void RoutineObjectProperty::StopReplaced(const void* table) {
    // A copy: what a stopped routine held may start or stop others as it goes.
    for (const ReplacedRoutine& each : std::vector<ReplacedRoutine>(replacedRoutines))
        if (each.table == table) each.routine.Stop();
}

void RoutineObjectProperty::StopAll() {
    replacedRoutines.clear();
    StopAllRoutines();
}
