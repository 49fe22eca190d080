/*
 * Measures what calls to listeners cost beside Boost.Signals2, and what a frame costs with many
 * components or with none. Each comparison runs both sides in one process, so that the ratio
 * counts rather than the speed of the machine.
 */
#include <boost/bind/bind.hpp>
#include <boost/signals2.hpp>

#include "engine/Engine.h"
#include "engine/core/SafeAction.h"
#include "engine/object/Node.h"
#include "engine/reactive/Subject.h"
#include "engine/test/Beside.h"

namespace {

struct Listener : Counted {
    int64_t sum = 0;
    void Hear(int n) { sum += n; }
};

// The signal gets raw pointers, so the listeners are held here. They are declared first and
// therefore destroyed after it.
struct TenListeners {
    std::vector<Ref<Listener>> listeners;
    boost::signals2::signal<void(int)> signal;
    TenListeners() {
        for (int i = 0; i < 10; ++i) {
            listeners.push_back(Make<Listener>());
            signal.connect(boost::bind(&Listener::Hear, listeners.back().Raw(), boost::placeholders::_1));
        }
    }
};

// At least 8 times faster than Boost.Signals2.
void CallTenListenersOfAList(benchmark::State& state) {
    TenListeners ten;
    SafeAction<int> list;
    // Both sides call the same ten objects with the same function, which leaves only the cost of
    // the walk and the call.
    for (auto& each : ten.listeners) list.AddListener({each, &Listener::Hear});
    Beside(state, [&] { list.Invoke(1); }, [&] { ten.signal(1); });
}
BENCHMARK(CallTenListenersOfAList);

void CallTenListenersOfASubject(benchmark::State& state) {
    TenListeners ten;
    Subject<int> subject;
    DisposableGroup disposables;
    for (auto& each : ten.listeners) subject.Subscribe({each, &Listener::Hear}).AddTo(disposables);
    Beside(state, [&] { subject.OnNext(1); }, [&] { ten.signal(1); });
}
BENCHMARK(CallTenListenersOfASubject);

// Overrides nothing, so it stands for components that have no work in a frame.
struct Quiet : Component {
    int data = 0;
};
struct Busy : Component {
    void OnUpdate() override { GetNode()->SetLocalPosition(GetNode()->LocalPosition() + Vector3(0.025f, 0, 0)); }
};

template <class T>
void Fill(int count) {
    Ref<Node> root = Node::Create("root");
    for (int i = 0; i < count; ++i) Node::Create("node", root)->Add<T>();
}

// 10,000 components of which 100 do something, beside those 100 alone: at most twice their cost.
void AFrameOfTenThousandComponents(benchmark::State& state) {
    Engine::Start();
    auto frame = [] { Engine::RunFrame(); };
    BestTime alone, together;
    // The order matters: the busy hundred are timed alone before the 9,900 quiet ones join them in
    // the same engine, which makes 10,000 for the second timing.
    Fill<Busy>(100);
    for (int i = 0; i < 1000; ++i) alone.Measure(frame);
    Fill<Quiet>(9900);
    for (auto _ : state) together.Measure(frame);
    Report(state, together, alone);
    Engine::Stop();
}
BENCHMARK(AFrameOfTenThousandComponents);

// Under 50 µs.
void AnIdleFrame(benchmark::State& state) {
    Engine::Start();
    for (auto _ : state) Engine::RunFrame();
    Engine::Stop();
}
BENCHMARK(AnIdleFrame);

}  // namespace
