/*
 * Runs queued jobs in turn on a single timer, which belongs to the front job. It is started anew
 * when a job enters an empty queue and when the front job leaves.
 */
#include "ui/controls/DelayLoadJobManager.h"

#include <algorithm>

#include "engine/time/Timer.h"

Disposable DelayLoadJobManager::PushBackDelayJob(Callback<int64_t> delayAction, int64_t delayMilliSeconds,
                                                 int32_t index) {
    for (const Job& job : mJobs)
        if (job.index == index) return {};
    // Handles go by this number, not by index: an old handle can't remove a later job that reuses
    // the index.
    const uint64_t number = ++mLastNumber;
    mJobs.push_back({number, index, delayMilliSeconds, std::move(delayAction)});
    if (mJobs.size() == 1) WaitForFirst();
    return Disposable(Callback<>(this, [this, number] { RemoveJob(number); }));
}

void DelayLoadJobManager::WaitForFirst() {
    mTimer.Dispose();
    if (mJobs.empty()) return;
    mTimer = Timer::After(mJobs.front().delayMilliSeconds / 1000.0, {this, &DelayLoadJobManager::RunFirst});
}

void DelayLoadJobManager::RunFirst() {
    // A copy, because the job may drop its own handle and so erase its entry while running.
    const Job job = mJobs.front();
    Guard("a delayed job", [&] { job.call(job.delayMilliSeconds); });
    RemoveJob(job.number);  // its index is taken while it runs
}

void DelayLoadJobManager::RemoveJob(uint64_t number) {
    const bool wasFirst = !mJobs.empty() && mJobs.front().number == number;
    std::erase_if(mJobs, [&](const Job& job) { return job.number == number; });
    if (wasFirst) WaitForFirst();
}

void DelayLoadJobManager::OnPurge() {
    mJobs.clear();
    mTimer.Dispose();
}
