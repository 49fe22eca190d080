#pragma once
// Streams: what happens in a model, told to whoever subscribes.
//
//   Subject<int> OnStarUp;                                              in the model
//   OnStarUp.OnNext(3);
//   model->OnStarUp.Subscribe({this, &HeroView::OnStarUp}).AddTo(disposables);
//
// Listeners are called at once, in the order of subscribing. Who subscribes during a call is not part of it; who ends
// his subscription is not called any more. An error ends the call and reaches the caller. Copies of a subject are one
// subject.

#include "engine/core/Disposable.h"

// The listeners of one subject, property or collection. A collection has several streams; each is a channel.
class StreamCore : public Counted {
public:
    Disposable Add(int channel, const CallbackCore& call);
    bool HasListeners() const { return first; }
    bool HasListeners(int channel) const;
    void EndStreams();  // all subscriptions end, and new ones hear nothing

    template <class... Args>
    void Tell(int channel, Pass<Args>... args) {
        for (Walk walk(*this, channel); const AnyCallback* call = walk.Next();) Callback<Args...>::Run(*call, args...);
    }

protected:
    uint64_t Newest() const { return newest; }

    struct Listener {
        AnyCallback call;  // none once it has ended
        Listener* previous;
        Listener* next;
        uint64_t number;
        int channel;
        bool listed, held;  // by the core, by the subscription's handle
    };

    // Goes through the listeners up to a number, past whatever happens to them and to the core meanwhile.
    class Walk {
    public:
        Walk(StreamCore& core, int channel) : Walk(core, channel, core.newest) {}
        Walk(StreamCore& core, int channel, uint64_t upTo)
            : core(&core), next(core.first), upTo(upTo), channel(channel) {
            core.GetCounter()->Hold();
            ++core.walks;
        }
        ~Walk() {
            if (--core->walks == 0 && core->sweep) core->Sweep();
            core->GetCounter()->LetGo();
        }
        Walk(const Walk&) = delete;
        const AnyCallback* Next() {
            while (next && next->number <= upTo) {
                Listener* listener = next;
                next = listener->next;
                if (listener->channel == channel && listener->call.IsLive()) return &listener->call;
            }
            return nullptr;
        }

    private:
        StreamCore* core;
        Listener* next;
        uint64_t upTo;
        int channel;
    };

private:
    void End(Listener* listener);
    void Unlist(Listener* listener);
    void Sweep();

    Listener* first = nullptr;
    Listener* last = nullptr;
    uint64_t newest = 0;
    uint32_t walks = 0;
    bool sweep = false, ended = false;
};

// What can be subscribed to.
template <class... Args>
class Stream {
public:
    Stream(Ref<StreamCore> core, int channel) : core(std::move(core)), channel(channel) {}

    Disposable Subscribe(const Callback<Args...>& call) const { return core->Add(channel, call); }
    bool HasObservers() const { return core->HasListeners(channel); }

protected:
    Ref<StreamCore> core;
    int channel;
};

template <class... Args>
class Subject : public Stream<Args...> {
public:
    Subject() : Stream<Args...>(Make<StreamCore>(), 0) {}

    void OnNext(Pass<Args>... args) { this->core->template Tell<Args...>(0, args...); }
    void Dispose() { this->core->EndStreams(); }
};
