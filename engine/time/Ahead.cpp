/*
 * Makes costly things early on a few worker threads. MakeSoon queues a weak pointer and starts a
 * helper while fewer than four run; each helper takes entries until none is left. Whoever calls
 * MakeOnce first does the work, and a second caller blocks until it is done.
 */
#include "engine/time/Ahead.h"

#include <deque>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/time/Workers.h"

void AheadOfUse::MakeOnce() {
    std::call_once(once, [this] {
        Guard(making, [this] { Make(); });
        // Set after a failure, too: Guard keeps the error from leaving, so call_once counts the
        // attempt as done and nobody tries again.
        isMade = true;
    });
}

struct AheadOfUse::Queue {
    static constexpr int maxHelpers = 4;

    std::mutex mutex;
    std::deque<std::weak_ptr<AheadOfUse>> waiting;
    int helpers = 0;

    // None when nothing is left: then the helper thread ends.
    std::shared_ptr<AheadOfUse> TakeNext() {
        std::lock_guard lock(mutex);
        while (!waiting.empty() && !Workers::AreStopping()) {
            const std::shared_ptr<AheadOfUse> next = waiting.front().lock();
            waiting.pop_front();
            if (next) return next;
        }
        // Counted down under the lock that also guards the list, so MakeSoon either leaves its
        // entry to a helper still at work or finds a place free and starts one.
        --helpers;
        return nullptr;
    }
    void Help() {
        while (const std::shared_ptr<AheadOfUse> next = TakeNext()) next->MakeOnce();
    }
};

void AheadOfUse::MakeSoon(const std::shared_ptr<AheadOfUse>& made) {
    static Slot<std::shared_ptr<Queue>> slot;
    if (!*slot) *slot = std::make_shared<Queue>();
    const std::shared_ptr<Queue> queue = *slot;  // a helper may outlive the slot
    {
        std::lock_guard lock(queue->mutex);
        queue->waiting.push_back(made);
        if (queue->helpers == Queue::maxHelpers) return;
        ++queue->helpers;
    }
    Workers::Run([queue] { queue->Help(); }, nullptr);
}
