#pragma once
// Spreads work over time: jobs run one after another, each after its own delay. Nobody has any yet.

#include <deque>

#include "engine/core/Disposable.h"
#include "foundation/basic/singletons/Singletons.h"

class DelayLoadJobManager final : public SingletonQuill<DelayLoadJobManager> {
public:
    // The delay starts when the job is the first in the queue, and is passed to it. Each index can wait only once: a
    // second job with it is refused, and its handle has ended. Dropping the handle removes the job.
    Disposable PushBackDelayJob(Callback<int64_t> delayAction, int64_t delayMilliSeconds, int32_t index);
    void OnPurge() override;

private:
    struct Job {
        uint64_t number;
        int32_t index;
        int64_t delayMilliSeconds;
        Callback<int64_t> call;
    };
    void WaitForFirst();
    void RunFirst();
    void RemoveJob(uint64_t number);

    std::deque<Job> mJobs;
    Disposable mTimer;  // of the first
    uint64_t mLastNumber = 0;
};
