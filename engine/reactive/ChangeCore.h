#pragma once
// The core of lists and maps. All listeners get the changes in the order in which they were made, including those that
// handlers make. A handler that fails doesn't stop the others, so no view loses its source; the first error is then
// thrown to the code that made the outermost change.

#include <vector>

#include "engine/reactive/Subject.h"

class ChangeCore : public StreamCore {
protected:
    // Runs `tell` after the announcements in progress. Later subscribers don't get it.
    template <class Event>
    void Announce(Event&& tell) {
        if (HasListeners()) Announce(Callback<>(std::forward<Event>(tell)));
    }
    // Only inside `tell`.
    template <class... Args>
    void Tell(int channel, Pass<Args>... args) {
        ForEach(channel, CountUpTo(newestHearer), [&](const AnyCallback& call) {
            try {
                Callback<Args...>::Run(call, args...);
            } catch (...) {
                KeepFirstError();
            }
        });
    }

private:
    struct Change {
        Callback<> tell;
        uint32_t newestHearer;  // the number of the last listener that was there when the change was made
    };
    void Announce(Callback<> tell);
    static void KeepFirstError();

    std::vector<Change> changes;  // those being told; they go once the last of them has been
    uint32_t newestHearer = 0;    // of the change being told
};
