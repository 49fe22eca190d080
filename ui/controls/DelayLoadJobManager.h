#pragma once
// Spreads work over time: jobs run one after another, each after its own delay.

#include <deque>

#include "engine/core/Disposable.h"
#include "foundation/basic/singletons/Singletons.h"

class DelayLoadJobManager final : public SingletonQuill<DelayLoadJobManager> {
public:
    // The delay counts from the moment at which the job is the first one, and is handed to it. An index waits once:
    // another job with it is refused, and has an ended handle. Whoever drops the handle takes the job out.
    Disposable PushBackDelayJob(Callback<int64_t> delayAction, int64_t delayMilliSeconds, int32_t index);
    void OnPurge() override;

private:
    struct Job {
        uint64_t number;
        int32_t index;
        int64_t delay;
        Callback<int64_t> call;
    };
    void WaitForFirst();
    void RunFirst();
    void RemoveJob(uint64_t number);

    std::deque<Job> mJobList;
    Disposable timer;  // of the first
    uint64_t lastNumber = 0;
};
