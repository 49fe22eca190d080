#pragma once
// For benchmarks: measures something beside its peer, in turns, so that a busy machine slows both. Prints the best time
// of each in nanoseconds, and how many times faster ours is. (The benchmark's own time column is that of both.)
//
//   void TenListeners(benchmark::State& state) { Beside(state, [&] { ours(); }, [&] { peers(); }); }
//   BENCHMARK(TenListeners);

#include <benchmark/benchmark.h>
#include <time.h>

#include <algorithm>

// What the processor has spent on this thread: others keep the machine busy.
inline double OwnSeconds() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

class BestTime {
public:
    // Runs it for about a quarter of a millisecond.
    template <class Call>
    void Measure(Call& call) {
        const double start = OwnSeconds();
        for (int i = 0; i < calls; ++i) call();
        const double seconds = OwnSeconds() - start;
        if (seconds < 250e-6)
            calls *= 2;
        else
            best = std::min(best, seconds / calls);
    }
    double Nanoseconds() const { return best * 1e9; }

private:
    int calls = 1;
    double best = 1;
};

inline void Report(benchmark::State& state, const BestTime& ours, const BestTime& peers) {
    state.counters["ours_ns"] = ours.Nanoseconds();
    state.counters["peer_ns"] = peers.Nanoseconds();
    state.counters["times_faster"] = peers.Nanoseconds() / ours.Nanoseconds();
}

template <class Ours, class Peer>
void Beside(benchmark::State& state, Ours call, Peer peer) {
    BestTime ours, peers;
    for (auto _ : state) {
        peers.Measure(peer);
        ours.Measure(call);
    }
    Report(state, ours, peers);
}
