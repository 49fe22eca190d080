#include "towerdefence/game/core/CounterManager.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/math/Round.h"
#include "engine/time/Clock.h"

namespace TD {
namespace {
Slot<Ref<CounterManager>> sharedCounters;
Slot<int64_t> lastCounterId;
}  // namespace

int32_t FrameMs() { return Truncate32(static_cast<float>(Clock::FrameTime()) * 1000); }

Ptr<CounterManager> CounterManager::GetInstance() {
    if (!*sharedCounters) *sharedCounters = Make<CounterManager>();
    return *sharedCounters;
}

int64_t CounterManager::AddCounter(int32_t intervalMMSec, int32_t count, Callback<> perCall) {
    mCounterList.push_back({++*lastCounterId, std::move(perCall), intervalMMSec, count, count < 1});
    return *lastCounterId;
}

void CounterManager::RemoveCounter(int64_t id) {
    std::erase_if(mCounterList, [id](const Entry& each) { return each.id == id; });
}

void CounterManager::Update() {
    const Ref<CounterManager> held = this;
    const int32_t past = FrameMs();
    for (size_t i = mCounterList.size(); i-- > 0;) {
        Entry& entry = mCounterList[i];
        if ((entry.m_IntervalPastTime += past) < entry.m_IntervalMMSeconds) continue;
        entry.m_IntervalPastTime = 0;
        const int64_t id = entry.id;
        const Callback<> call = entry.m_PerCall;
        if (!entry.m_Loop && --entry.m_TotalCount <= 0) mCounterList.erase(mCounterList.begin() + i);
        Guard("a counter", call);
        i = std::ranges::lower_bound(mCounterList, id, {}, &Entry::id) - mCounterList.begin();  // others may be gone
    }
}

void CounterManager::Destroy() {
    const Ref<CounterManager> held = this;
    while (!mCounterList.empty()) {
        const Entry first = mCounterList.front();
        mCounterList.erase(mCounterList.begin());
        for (int32_t run = 0; run < first.m_TotalCount; ++run) Guard("a counter", first.m_PerCall);
    }
    *sharedCounters = nullptr;
    Log::Info("CounterManager Destroy");
}

}  // namespace TD
