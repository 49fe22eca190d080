/*
 * Adds and ends the listeners of a stream. Ending one only marks it, because walks go by index;
 * the marked ones are removed once no walk is under way. Numbers rise with each listener added and
 * removal keeps the order, so a subscription can find its listener by binary search.
 */
#include "engine/reactive/Subject.h"

#include <algorithm>

Disposable StreamCore::Add(int channel, const CallbackCore& call) {
    if (ended || !call) return {};
    ++newest;
    listeners.push_back({call, newest, channel});
    return Disposable(Callback<>([core = Ref(this), number = newest] { core->End(number); }));
}

bool StreamCore::HasListeners(int channel) const {
    return std::any_of(listeners.begin(), listeners.end(),
                       [&](const Listener& each) { return each.channel == channel && each.call.IsLive(); });
}

void StreamCore::EndStreams() {
    ended = true;
    for (Listener& each : listeners) each.channel = Ended;
    SweepWhenIdle();
}

size_t StreamCore::CountUpTo(uint32_t number) const {
    return std::upper_bound(listeners.begin(), listeners.end(), number,
                            [](uint32_t number, const Listener& each) { return number < each.number; }) -
           listeners.begin();
}

void StreamCore::End(uint32_t number) {
    // With numbers 2, 5 and 7, ending 5 counts 2 and gives index 1. Ending 1 counts 0, and the
    // index wraps to the largest size_t, which the bound check rejects.
    size_t index = CountUpTo(number) - 1;
    if (index >= listeners.size() || listeners[index].number != number) return;
    listeners[index].channel = Ended;
    SweepWhenIdle();
}

void StreamCore::SweepWhenIdle() {
    hasEndedListeners = true;
    if (!walks) Sweep();
}

// Callbacks go when the list is whole again: one may own what ends other subscriptions.
void StreamCore::Sweep() {
    hasEndedListeners = false;
    std::vector<Listener> standing, dropped;
    standing.reserve(listeners.size());
    for (Listener& each : listeners) (each.channel == Ended ? dropped : standing).push_back(std::move(each));
    listeners.swap(standing);
}
