#include "scene/properties/processes/RoutineObjectProperty.h"

void RoutineObjectProperty::Cache(const void* table, const Routine& routine) {
    std::erase_if(cacheRoutines, [](const CacheRoutine& each) { return !each.routine.IsRunning(); });
    cacheRoutines.push_back({table, routine});
}

void RoutineObjectProperty::ClearCacheRoutine(const void* table) {
    // A copy: what a stopped routine held may start or stop others as it goes.
    for (const CacheRoutine& each : std::vector<CacheRoutine>(cacheRoutines))
        if (each.table == table) each.routine.Stop();
}

void RoutineObjectProperty::StopAll() {
    cacheRoutines.clear();
    StopAllRoutines();
}
