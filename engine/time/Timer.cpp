/*
 * Keeps callbacks in three lists and calls them when their frame or game time has come. RunDue
 * goes through the timers by frames and then through a heap of those by game time; RunEndOfFrame
 * takes the third list. A handle shares the entry with its list and only marks it as ended; a
 * later run drops it. Callbacks may add or end timers during a run.
 */
#include "engine/time/Timer.h"

#include <algorithm>
#include <cmath>
#include <memory>

#include "engine/core/Log.h"
#include "engine/core/Slot.h"
#include "engine/time/Clock.h"

namespace {

struct Entry {
    Callback<> call;
    double due = 0;              // game time; 0 if it waits for a frame
    uint64_t frame = 0;          // not before this frame
    double period = -1;          // below 0: once
    int times = Timer::Forever;  // ticks left
    uint64_t order = 0;          // among equal due times, the older first
    bool ended = false;
};
using SharedEntry = std::shared_ptr<Entry>;

struct IsDueLater {  // the heap's top is due first
    bool operator()(const SharedEntry& a, const SharedEntry& b) const {
        return a->due != b->due ? a->due > b->due : a->order > b->order;
    }
};

struct Timers {
    std::vector<SharedEntry> heap;       // by due time
    std::vector<SharedEntry> framewise;  // by frames, in the order of asking
    std::vector<SharedEntry> endOfFrame;
    uint64_t nextOrder = 0;
};
Slot<Timers> timers;

// Shares the entry, so it also works once the timer has left its list. An ended entry may lie in
// the heap until it is due, but it lets go of its callback now.
Disposable HandleOf(const SharedEntry& entry) {
    return Disposable(Callback<>([entry] {
        entry->ended = true;
        entry->call = nullptr;
    }));
}

SharedEntry MakeEntry(Callback<> call) {
    auto entry = std::make_shared<Entry>();
    entry->call = std::move(call);
    entry->order = timers->nextOrder++;
    return entry;
}

SharedEntry AddByTime(double seconds, Callback<> call) {
    SharedEntry entry = MakeEntry(std::move(call));
    entry->due = Clock::After(seconds);
    // Even without a delay it waits for the next frame, so a callback that asks for 0 seconds
    // again can't keep RunDue busy forever.
    entry->frame = Clock::FrameNumber() + 1;
    timers->heap.push_back(entry);
    std::push_heap(timers->heap.begin(), timers->heap.end(), IsDueLater());
    return entry;
}

SharedEntry AddByFrame(int frames, Callback<> call) {
    SharedEntry entry = MakeEntry(std::move(call));
    entry->frame = Clock::FrameNumber() + std::max(frames, 0);
    (frames > 0 ? timers->framewise : timers->endOfFrame).push_back(entry);
    return entry;
}

void Call(const SharedEntry& entry) {
    // A copy, as the callback may drop its own handle, and that clears entry->call while it runs.
    Callback<> call = entry->call;
    if (entry->ended || !call.IsLive()) {
        entry->ended = true;
        return;
    }
    if (entry->period < 0) entry->call = nullptr;  // frees what the callback held, even if the handle is kept
    Guard("a timer", [&] { call(); });
}

void RunFramewise(uint64_t frame) {
    std::vector<SharedEntry>& framewise = timers->framewise;
    // Gathered first, as a callback may add to framewise and so move its elements. One-time
    // entries leave the list before they are called.
    std::vector<SharedEntry> due;
    for (const SharedEntry& entry : framewise)
        if (entry->frame <= frame) due.push_back(entry);
    std::erase_if(framewise, [&](const SharedEntry& entry) {
        return entry->ended || (entry->frame <= frame && entry->period < 0);
    });
    for (const SharedEntry& entry : due) Call(entry);
}

// Sets the next beat of a timer that has just been called. False: it was the last.
bool ScheduleNext(Entry& entry, uint64_t frame, double now) {
    if (entry.ended || entry.period < 0) return false;
    if (entry.times != Timer::Forever) --entry.times;
    if (entry.times == 0) {
        entry.ended = true;
        return false;
    }
    if (entry.period > 0) {  // the next beat after now, in whole microseconds as the clock counts
        // Due at 10 with a period of 2 and called at 15: floor(5 / 2) + 1 is 3 beats, so 16 comes
        // next, and 12 and 14 are skipped.
        const double beats = std::floor((now - entry.due) / entry.period) + 1;
        entry.due = std::llround((entry.due + beats * entry.period) * 1e6) / 1e6;
    }
    // With a period of 0 the due time stays in the past, and this alone keeps it to one tick a
    // frame.
    entry.frame = frame + 1;
    return true;
}

}  // namespace

Disposable Timer::After(double seconds, Callback<> call) { return HandleOf(AddByTime(seconds, std::move(call))); }

Disposable Timer::AfterFrames(int frames, Callback<> call) { return HandleOf(AddByFrame(frames, std::move(call))); }

Disposable Timer::NextFrame(Callback<> call) { return AfterFrames(1, std::move(call)); }

Disposable Timer::EndOfFrame(Callback<> call) { return AfterFrames(0, std::move(call)); }

Disposable Timer::EveryFrame(Callback<> call) {
    SharedEntry entry = AddByFrame(1, std::move(call));
    entry->period = 0;
    return HandleOf(entry);
}

Disposable Timer::Every(double seconds, Callback<> call, int times) {
    // Without this, ScheduleNext would count 0 down to -1, which is Forever.
    if (times == 0) return {};
    SharedEntry entry = AddByTime(seconds, std::move(call));
    // Negative seconds become 0, as a period below 0 means once.
    entry->period = std::max(seconds, 0.0);
    entry->times = times;
    return HandleOf(entry);
}

void Timer::Post(Callback<> call) { AddByFrame(1, std::move(call)); }
void Timer::PostToEndOfFrame(Callback<> call) { AddByFrame(0, std::move(call)); }

void Timer::RunDue() {
    const uint64_t frame = Clock::FrameNumber();
    const double now = Clock::GameTime();
    RunFramewise(frame);

    // Timers added meanwhile have a later frame, and stay.
    std::vector<SharedEntry> repeated;
    auto& heap = timers->heap;
    while (!heap.empty() && heap.front()->due <= now) {
        std::pop_heap(heap.begin(), heap.end(), IsDueLater());
        SharedEntry entry = std::move(heap.back());
        heap.pop_back();
        if (entry->ended) continue;
        const bool isLater = entry->frame > frame;
        if (!isLater) Call(entry);
        // Put aside until the loop ends: if pushed back at once, an entry that is still due would
        // be popped again without end.
        if (isLater || ScheduleNext(*entry, frame, now)) repeated.push_back(entry);
    }
    for (SharedEntry& entry : repeated) {
        heap.push_back(std::move(entry));
        std::push_heap(heap.begin(), heap.end(), IsDueLater());
    }
}

void Timer::RunEndOfFrame() {
    // Taken out first: what callbacks add for the end of a frame waits in the emptied list for the
    // next run.
    std::vector<SharedEntry> due = std::move(timers->endOfFrame);
    timers->endOfFrame.clear();
    for (const SharedEntry& entry : due) Call(entry);
}
