#pragma once
// Streams: events of a model, for everybody who subscribes.
//
//   Subject<int> OnStarUp;                                              in the model
//   OnStarUp.OnNext(3);
//   model->OnStarUp.Subscribe({this, &HeroView::OnStarUp}).AddTo(disposables);
//
// Listeners are called at once, in the order of subscribing. Those added during a call aren't part of it; those whose
// subscription ends aren't called any more. An error ends the call and reaches the caller. Copies of a subject are one
// subject.

#include <vector>

#include "engine/core/Disposable.h"

// The listeners of one subject, property or collection. A collection has several streams; each is a channel.
class StreamCore : public Counted {
public:
    Disposable Add(int channel, const CallbackCore& call);
    bool HasListeners() const { return !listeners.empty(); }
    bool HasListeners(int channel) const;
    void EndStreams();  // all subscriptions end, and new ones hear nothing

    template <class... Args>
    void Tell(int channel, Pass<Args>... args) {
        ForEach(channel, Count(), [&](const AnyCallback& call) { Callback<Args...>::Run(call, args...); });
    }

protected:
    uint32_t Newest() const { return newest; }

    size_t Count() const { return listeners.size(); }
    size_t CountUpTo(uint32_t number) const;  // listeners that are not newer

    // Calls the first listeners, whatever happens to them and to the core meanwhile.
    template <class Call>
    void ForEach(int channel, size_t count, Call&& call) {
        Walk walk(this);
        for (size_t i = 0; i < count; ++i) {
            const Listener& each = listeners[i];
            if (each.channel != channel) continue;
            if (RunningReceiver running(each.call); !running.IsGone()) call(each.call);
        }
    }

private:
    static constexpr int Ended = -1;
    struct Listener {
        AnyCallback call;
        uint32_t number;  // ascending
        int channel;      // Ended, once it has
    };
    struct Walk {  // while there is one, listeners keep their places
        explicit Walk(StreamCore* core) : core(core) { ++core->walks; }
        ~Walk() {
            if (--core->walks == 0 && core->hasEndedListeners) core->Sweep();
        }
        Walk(const Walk&) = delete;
        const Ref<StreamCore> core;
    };
    void End(uint32_t number);
    void SweepWhenIdle();
    void Sweep();  // removes ended listeners

    std::vector<Listener> listeners;
    uint32_t newest = 0;  // the number of the last listener added
    uint32_t walks = 0;   // under way
    bool hasEndedListeners = false, ended = false;
};

// What can be subscribed to.
template <class... Args>
class Observable {
public:
    Observable(Ref<StreamCore> core, int channel) : core(std::move(core)), channel(channel) {}

    Disposable Subscribe(const Callback<Args...>& call) const { return core->Add(channel, call); }
    bool HasObservers() const { return core->HasListeners(channel); }

protected:
    Ref<StreamCore> core;
    int channel;
};

template <class... Args>
class Subject : public Observable<Args...> {
public:
    Subject() : Observable<Args...>(Make<StreamCore>(), 0) {}

    void OnNext(Pass<Args>... args) { this->core->template Tell<Args...>(0, args...); }
    void Dispose() { this->core->EndStreams(); }
};
