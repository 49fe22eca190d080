#pragma once
// Runs the routines of several owners, each under a key or a name of its owner's table.

#include "engine/object/Component.h"
#include "scene/properties/collections/KeyValueProperty.h"

class RoutineObjectProperty : public Component {
public:
    template <class Key>
    using Table = KeyValueProperty<Key, Routine>;

    // With `removeLast`, what runs under the key is stopped first. Otherwise it goes on until the whole table is
    // stopped. While the component is off, nothing starts.
    template <class Key>
    void StartCoroutine(const Key& key, const Routine& routine, Table<Key>& table, bool removeLast) {
        if (!IsOn()) return;
        if (removeLast)
            StopCoroutine(key, table);
        else if (Routine earlier = table.TryGetValue(key); earlier.IsRunning())
            KeepReplaced(&table, earlier);
        table.Set(key, routine);  // before its first step, which may start the next under the same key
        StartRoutine(routine);
    }
    template <class Key>
    static void StopCoroutine(const Key& key, const Table<Key>& table) {
        table.TryGetValue(key).Stop();
    }
    template <class Key>
    void StopAllCoroutine(Table<Key>& table) {
        for (const auto& [key, routine] : std::exchange(table, {})) routine.Stop();
        StopReplaced(&table);
    }
    void StopAll();  // whoever started them

private:
    struct ReplacedRoutine {
        const void* table;
        Routine routine;
    };
    void KeepReplaced(const void* table, const Routine& routine);
    void StopReplaced(const void* table);

    std::vector<ReplacedRoutine> replacedRoutines;  // those that still run
};
