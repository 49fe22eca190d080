#pragma once
// Listener lists. Adding a callback again moves it to the end; a call walks the listeners that were there when it
// began, also past removals, a Clear and the end of the list itself. A throwing listener ends the call and the error
// reaches the caller. Listeners whose receiver is gone are skipped and dropped at the next change.
//
//   SafeAction<int>               void (int)
//   SafeFunction<int, bool>       bool (int): the last listener's answer, zero without one
//   SafePredicate<int>            a veto: the last listener's answer, true without one
//   SafeActionMap<std::string>    void (), one for each key: a key that is added again keeps its place

#include <tuple>
#include <vector>

#include "engine/core/Callback.h"
#include "engine/core/Log.h"
#include "engine/core/OrderedMap.h"

class ListenerCore {
public:
    ListenerCore() = default;
    ListenerCore(const ListenerCore& other);
    ListenerCore& operator=(const ListenerCore& other);
    ~ListenerCore() { Release(sequence); }

    void RemoveListenersOf(const Counted* owner);
    void Clear() { Replace(nullptr); }
    bool HasListeners() const;
    size_t Count() const { return sequence ? sequence->calls.size() : 0; }

protected:
    // Never changes once it is in use: a changed list takes a new one.
    struct Sequence {
        std::vector<AnyCallback> calls;
        uint32_t owners = 1;
    };
    template <class Call>
    void ForEach(Call&& call) const {
        if (!sequence) return;
        Held held(sequence);
        for (const AnyCallback& each : held.sequence->calls)
            if (RunningReceiver running(each); !running.IsGone()) call(each);
    }

    void Add(const CallbackCore& call);
    void Remove(const CallbackCore& call);

private:
    static void Release(Sequence* old) {
        if (old && --old->owners == 0) delete old;
    }
    struct Held {
        explicit Held(Sequence* sequence) : sequence(sequence) { ++sequence->owners; }
        ~Held() { Release(sequence); }
        Held(const Held&) = delete;
        Sequence* const sequence;
    };
    void Replace(Sequence* next);
    Sequence* Without(const CallbackCore& call) const;

    Sequence* sequence = nullptr;
};

template <class Result, class... Args>
class ListenerList : public ListenerCore {
public:
    using Listener = Function<Result, Args...>;

    void AddListener(const Listener& call) { Add(call); }
    void AddListeners(const ListenerList& others) {
        others.ForEach([this](const AnyCallback& call) { Add(call); });
    }
    void RemoveListener(const Listener& call) { Remove(call); }
    // Leaves exactly this one, or none.
    void SetListener(const Listener& call) {
        Clear();
        Add(call);
    }
};

template <class... Args>
class SafeAction : public ListenerList<void, Args...> {
public:
    void Invoke(Pass<Args>... args) const {
        this->ForEach([&](const AnyCallback& call) { Callback<Args...>::Run(call, args...); });
    }
    // Guards each listener: one that fails is logged, and the others are still called.
    void InvokeGuarded(const std::string& during, Pass<Args>... args) const {
        this->ForEach([&](const AnyCallback& call) { Guard(during, [&] { Callback<Args...>::Run(call, args...); }); });
    }
};

template <class Result, class... Args>
class SafeFunctionOf : public ListenerList<Result, Args...> {
public:
    Result Invoke(Pass<Args>... args) const {
        Result result{};
        this->ForEach([&](const AnyCallback& call) { result = Function<Result, Args...>::Run(call, args...); });
        return result;
    }
};

// The result's type stands last, as in SafeFunction<int, int, bool>.
template <class Done, class... Types>
struct SafeFunctionTypes;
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
        this->ForEach([&](const AnyCallback& call) { answer = Function<bool, Args...>::Run(call, args...); });
        return answer;
    }
};

template <class TKey>
class SafeActionMap {
public:
    void AddListener(const TKey& key, const Callback<>& action) {  // the latest of a key replaces the earlier one
        if (action) actions.Set(key, action);
    }
    void RemoveListener(const TKey& key) { actions.Remove(key); }
    void Invoke() const {
        for (const Callback<>& action : actions.Values()) action();
    }
    void Clear() { actions.Clear(); }

private:
    OrderedMap<TKey, Callback<>> actions;
};
