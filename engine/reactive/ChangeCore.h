#pragma once
// The core of lists and maps: their changes reach everybody in the order in which they were made, also those that
// handlers make, and past a handler that fails, so that no view loses its source. The first error then goes to whoever
// made the outermost change.

#include <vector>

#include "engine/reactive/Subject.h"

class ChangeCore : public StreamCore {
protected:
    // Runs `tell` after what is being told; those who subscribe later don't hear of it.
    template <class Event>
    void Announce(Event&& tell) {
        if (HasListeners()) Announce(Callback<>(std::forward<Event>(tell)));
    }
    // Inside `tell`.
    template <class... Args>
    void Tell(int channel, Pass<Args>... args) {
        ForEach(channel, CountUpTo(upTo), [&](const AnyCallback& call) {
            try {
                Callback<Args...>::Run(call, args...);
            } catch (...) {
                Failed();
            }
        });
    }

private:
    struct Change {
        Callback<> tell;
        uint32_t upTo;
    };
    void Announce(Callback<> tell);
    static void Failed();

    std::vector<Change> changes;  // the first of them is being told
    uint32_t upTo = 0;
};
