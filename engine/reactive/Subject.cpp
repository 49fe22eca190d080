#include "engine/reactive/Subject.h"

Disposable StreamCore::Add(int channel, const CallbackCore& call) {
    if (ended || !call) return {};
    auto* listener = new Listener{call, last, nullptr, ++newest, channel, true, true};
    (last ? last->next : first) = listener;
    last = listener;
    return Disposable(Callback<>([core = Ref(this), listener] {
        listener->held = false;
        if (listener->listed)
            core->End(listener);
        else
            delete listener;
    }));
}

bool StreamCore::HasListeners(int channel) const {
    for (Listener* each = first; each; each = each->next)
        if (each->channel == channel && each->call.IsLive()) return true;
    return false;
}

void StreamCore::EndStreams() {
    ended = true;
    ++walks;
    for (Listener* each = first; each; each = each->next) End(each);
    if (--walks == 0) Sweep();
}

// While a walk stands on them, listeners stay linked.
void StreamCore::End(Listener* listener) {
    AnyCallback dropped = std::exchange(listener->call, {});  // goes last: it may own what ends other subscriptions
    if (walks)
        sweep = true;
    else
        Unlist(listener);
}

void StreamCore::Unlist(Listener* listener) {
    (listener->previous ? listener->previous->next : first) = listener->next;
    (listener->next ? listener->next->previous : last) = listener->previous;
    listener->listed = false;
    if (!listener->held) delete listener;
}

void StreamCore::Sweep() {
    sweep = false;
    for (Listener *each = first, *next; each; each = next) {
        next = each->next;
        if (!each->call) Unlist(each);
    }
}
