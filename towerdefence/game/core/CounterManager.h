#pragma once
// Timers on whole milliseconds of frame time. They run while the battle is paused, at most once a frame, and drop what
// time is left over. The windows share one manager, and each battle has its own.

#include <vector>

#include "engine/core/Callback.h"

namespace TD {

int32_t FrameMs();  // of this frame, cut

class CounterManager : public Counted {
public:
    static Ptr<CounterManager> GetInstance();

    int64_t AddCounter(int32_t intervalMs, int32_t count, Callback<> perCall);  // a count below 1: for ever
    void RemoveCounter(int64_t id);
    void Update();
    // Makes all outstanding calls at once, as dying monsters are removed by them. The shared manager is a new one
    // afterwards, even if this was a battle's: the windows' timers end with the battle.
    void Destroy();

private:
    struct Entry {
        int64_t id;
        Callback<> call;
        int32_t intervalMs, callsLeft;
        bool isEndless;
        int32_t passedMs = 0;
    };
    std::vector<Entry> mCounters;  // by id
};

}  // namespace TD
