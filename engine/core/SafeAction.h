#pragma once
// Listener lists. Adding a callback again moves it to the end; a call walks the listeners that were there when it
// began, also past removals, a Clear and the end of the list itself, and allocates nothing. A throwing listener ends the
// call and the error reaches the caller. Listeners whose receiver is gone are skipped and dropped at the next change.
//
//   SafeAction<int>               void (int)
//   SafeFunction<int, bool>       bool (int): the last listener's answer, zero without one
//   SafePredicate<int>            a veto: the last listener's answer, true without one

#include <tuple>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Log.h"

template <class Result, class... Args>
class ListenerList {
public:
    using Listener = Function<Result, Args...>;

    ListenerList() = default;
    ListenerList(const ListenerList& other) : sequence(other.sequence) {
        if (sequence) ++sequence->owners;
    }
    ListenerList& operator=(const ListenerList& other) {
        ListenerList copy(other);
        std::swap(sequence, copy.sequence);
        return *this;
    }
    ~ListenerList() { Release(sequence); }

    void AddListener(const Listener& call) {
        if (!call) return;
        Sequence* next = Without(call, 1);
        next->calls.push_back(call);
        Replace(next);
    }
    void RemoveListener(const Listener& call) {
        if (!sequence) return;
        Replace(Without(call, 0));
    }
    void RemoveListenersOf(const Counted* owner) {
        if (!sequence) return;
        auto* next = new Sequence;
        for (const Listener& each : sequence->calls)
            if (each.IsLive() && !each.BelongsTo(owner)) next->calls.push_back(each);
        Replace(next);
    }
    // Leaves exactly this one, or none.
    void SetListener(const Listener& call) {
        Clear();
        AddListener(call);
    }
    void Clear() { Replace(nullptr); }
    bool HasListeners() const {
        if (sequence)
            for (const Listener& each : sequence->calls)
                if (each.IsLive()) return true;
        return false;
    }
    size_t Count() const { return sequence ? sequence->calls.size() : 0; }

protected:
    template <class Visit>
    void Walk(Visit&& visit) const {
        if (!sequence) return;
        struct Held {
            Sequence* sequence;
            ~Held() { Release(sequence); }
        } held{sequence};
        ++held.sequence->owners;
        for (const Listener& each : held.sequence->calls)
            if (each.IsLive()) visit(each);
    }

private:
    struct Sequence {
        std::vector<Listener> calls;
        uint32_t owners = 1;
    };
    static void Release(Sequence* old) {
        if (old && --old->owners == 0) delete old;
    }
    void Replace(Sequence* next) {
        if (next && next->calls.empty()) {
            delete next;
            next = nullptr;
        }
        Release(std::exchange(sequence, next));
    }
    Sequence* Without(const Listener& call, size_t room) const {
        auto* next = new Sequence;
        if (!sequence) return next;
        next->calls.reserve(sequence->calls.size() + room);
        for (const Listener& each : sequence->calls)
            if (each.IsLive() && !(each == call)) next->calls.push_back(each);
        return next;
    }

    Sequence* sequence = nullptr;
};

template <class... Args>
class SafeAction : public ListenerList<void, Args...> {
public:
    void Invoke(Pass<Args>... args) const {
        this->Walk([&](const Callback<Args...>& call) { call(args...); });
    }
    // A border for each listener: one that fails is logged and doesn't silence the others.
    void InvokeGuarded(const std::string& during, Pass<Args>... args) const {
        this->Walk([&](const Callback<Args...>& call) { Guard(during, [&] { call(args...); }); });
    }
};

template <class Result, class... Args>
class SafeFunctionOf : public ListenerList<Result, Args...> {
public:
    Result Invoke(Pass<Args>... args) const {
        Result result{};
        this->Walk([&](const Function<Result, Args...>& call) { result = call(args...); });
        return result;
    }
};

// The result's type stands last, as in SafeFunction<int, int, bool>.
template <class Done, class... Types>
struct SafeFunctionTypes;  // the result's type stands last, as in SafeFunction<int, int, bool>
template <class... Args, class Result>
struct SafeFunctionTypes<std::tuple<Args...>, Result> {
    using Type = SafeFunctionOf<Result, Args...>;
};
template <class... Done, class Next, class After, class... Rest>
struct SafeFunctionTypes<std::tuple<Done...>, Next, After, Rest...>
    : SafeFunctionTypes<std::tuple<Done..., Next>, After, Rest...> {};
template <class... Types>
using SafeFunction = typename SafeFunctionTypes<std::tuple<>, Types...>::Type;

template <class... Args>
class SafePredicate : public ListenerList<bool, Args...> {
public:
    bool Invoke(Pass<Args>... args) const {
        bool answer = true;
        this->Walk([&](const Function<bool, Args...>& call) { answer = call(args...); });
        return answer;
    }
};
