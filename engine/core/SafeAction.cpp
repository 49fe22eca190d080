/*
 * Keeps a listener list as a counted Sequence that is rebuilt for a change instead of edited. Add,
 * Remove and RemoveListenersOf fill a new Sequence and hand it to Replace, which swaps it in and
 * gives up the old one. A ForEach that is still walking the old one holds a count on it and isn't
 * disturbed.
 */
#include "engine/core/SafeAction.h"

#include <algorithm>

ListenerCore::ListenerCore(const ListenerCore& other) : sequence(other.sequence) {
    if (sequence) ++sequence->owners;
}

ListenerCore& ListenerCore::operator=(const ListenerCore& other) {
    // The copy takes its count before the old sequence is released, so assigning a list to itself
    // never drops the count to zero.
    ListenerCore copy(other);
    std::swap(sequence, copy.sequence);
    return *this;
}

void ListenerCore::Add(const CallbackCore& call) {
    if (!call) return;
    Sequence* next = Without(call);
    next->calls.push_back(call);
    Replace(next);
}

void ListenerCore::Remove(const CallbackCore& call) {
    if (sequence) Replace(Without(call));
}

void ListenerCore::RemoveListenersOf(const Counted* owner) {
    if (!sequence) return;
    auto* next = new Sequence;
    for (const AnyCallback& each : sequence->calls)
        if (each.IsLive() && !each.BelongsTo(owner)) next->calls.push_back(each);
    Replace(next);
}

bool ListenerCore::HasListeners() const {
    return sequence && std::any_of(sequence->calls.begin(), sequence->calls.end(),
                                   [](const AnyCallback& each) { return each.IsLive(); });
}

void ListenerCore::Replace(Sequence* next) {
    if (next && next->calls.empty()) {
        delete next;
        next = nullptr;
    }
    Release(std::exchange(sequence, next));
}

ListenerCore::Sequence* ListenerCore::Without(const CallbackCore& call) const {
    auto* next = new Sequence;
    if (!sequence) return next;
    next->calls.reserve(sequence->calls.size() + 1);
    for (const AnyCallback& each : sequence->calls)
        if (each.IsLive() && !(each == call)) next->calls.push_back(each);
    return next;
}
