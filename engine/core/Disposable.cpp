/*
 * Runs an ending at most once, however many copies share it. The copies point to one counted
 * State, whose empty `end` means ended, and a group holds such copies as members. Endings run
 * under Guard, so one that throws is logged and the others still end.
 */
#include "engine/core/Disposable.h"

#include <algorithm>

#include "engine/core/Log.h"

struct Disposable::State {
    Callback<> end;
    uint32_t owners = 1;
};

Disposable::Disposable(Callback<> end) {
    if (end) state = new State{std::move(end)};
}

Disposable::Disposable(const Disposable& other) : state(other.state) {
    if (state) ++state->owners;
}

void Disposable::Dispose() {
    if (!state) return;
    // Moved out first: the callback may drop the last copy, and with it the State, while it still
    // runs.
    Callback<> end = std::exchange(state->end, nullptr);
    Guard("ending a subscription", [&] { end(); });
}

bool Disposable::IsDisposed() const { return !state || !state->end; }

void Disposable::Drop() {
    if (!state) return;
    State* dropped = std::exchange(state, nullptr);
    if (--dropped->owners) return;
    if (dropped->end) {
        Callback<> end = std::exchange(dropped->end, nullptr);
        Guard("ending a subscription", [&] { end(); });
    }
    delete dropped;
}

const Disposable& Disposable::AddTo(DisposableGroup& group) const {
    group.Add(*this);
    return *this;
}

void DisposableGroup::Add(Disposable member) {
    if (disposed) {
        member.Dispose();
        return;
    }
    if (members.size() >= sweepAt) {  // ended ones don't pile up in a group that lives long
        std::erase_if(members, [](const Disposable& each) { return each.IsDisposed(); });
        // With 30 left the next sweep waits for 60 members, with 5 left for 16, so a long list
        // isn't scanned at each Add.
        sweepAt = std::max(firstSweep, members.size() * 2);
    }
    members.push_back(std::move(member));
}

void DisposableGroup::Remove(const Disposable& member) {
    auto found = std::find(members.begin(), members.end(), member);
    if (found == members.end()) return;
    // The copy keeps the State when `member` is itself the element being erased.
    Disposable ended = *found;
    members.erase(found);
    ended.Dispose();
}

void DisposableGroup::Clear() {
    // Callbacks may change the group, so the loop runs over a list they can't reach.
    std::vector<Disposable> ended = std::move(members);
    members.clear();
    for (Disposable& member : ended) member.Dispose();
}

void DisposableGroup::Dispose() {
    disposed = true;
    Clear();
}

size_t DisposableGroup::Count() const {
    return std::count_if(members.begin(), members.end(), [](const Disposable& each) { return !each.IsDisposed(); });
}
