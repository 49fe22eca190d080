/*
 * Adds each frame's milliseconds to every timer and makes the calls that are due, through Guard.
 * Ids only rise and new timers go to the end, so the list stays sorted by id; Update needs that to
 * find its place again after a call.
 */
#include "towerdefence/game/core/CounterManager.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/math/Round.h"
#include "engine/time/Clock.h"

namespace TD {
namespace {
Slot<Ref<CounterManager>> sharedCounters;
// Shared by all managers, so an id from one never matches a timer of another.
Slot<int64_t> lastCounterId;
}  // namespace

int32_t FrameMs() { return Truncate32(static_cast<float>(Clock::FrameTime()) * 1000); }

Ptr<CounterManager> CounterManager::GetInstance() {
    if (!*sharedCounters) *sharedCounters = Make<CounterManager>();
    return *sharedCounters;
}

int64_t CounterManager::AddCounter(int32_t intervalMs, int32_t count, Callback<> perCall) {
    mCounters.push_back({++*lastCounterId, std::move(perCall), intervalMs, count, count < 1});
    return *lastCounterId;
}

void CounterManager::RemoveCounter(int64_t id) {
    std::erase_if(mCounters, [id](const Entry& each) { return each.id == id; });
}

void CounterManager::Update() {
    // Keeps the manager alive if a call lets go of the last other reference.
    const Ref<CounterManager> held = this;
    const int32_t frameMs = FrameMs();
    // Backwards, so timers that a call adds at the end wait for the next frame.
    for (size_t i = mCounters.size(); i-- > 0;) {
        Entry& entry = mCounters[i];
        entry.passedMs += frameMs;
        if (entry.passedMs < entry.intervalMs) continue;
        entry.passedMs = 0;
        const int64_t id = entry.id;
        // Copied, as the call may change the list and move its entries.
        const Callback<> call = entry.call;
        if (!entry.isEndless) {
            --entry.callsLeft;
            if (entry.callsLeft == 0) mCounters.erase(mCounters.begin() + i);
        }
        Guard("a counter", call);
        // If 8 of the ids 3, 5, 8 removes 3, its index is now 1, and 5 is next.
        i = std::ranges::lower_bound(mCounters, id, {}, &Entry::id) -
            mCounters.begin();  // the call may have removed others
    }
}

void CounterManager::Destroy() {
    const Ref<CounterManager> held = this;
    while (!mCounters.empty()) {
        const Entry first = mCounters.front();
        mCounters.erase(mCounters.begin());
        // Endless timers began with a count below 1, so they make no call here.
        for (int32_t run = 0; run < first.callsLeft; ++run) Guard("a counter", first.call);
    }
    *sharedCounters = nullptr;
    Log::Info("CounterManager Destroy");
}

}  // namespace TD
