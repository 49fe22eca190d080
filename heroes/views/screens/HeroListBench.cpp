// With the list open, 8 of 2,000 heroes are recycled. That may cost ten times one stable sort of the cards.

#include <chrono>

#include "app/test/HomeBench.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "engine/test/Beside.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/rules/HeroSortHelper.h"

namespace {

// Gives the nanoseconds of one call, by a clock that a change of the system time can't disturb.
template <class Call>
double TimeOf(Call call) {
    const auto start = std::chrono::steady_clock::now();
    call();
    return std::chrono::duration<double, std::nano>(std::chrono::steady_clock::now() - start).count();
}

void AddManyHeroes(DevPlayer& player) {
    // The remainders mix the cards: six ids from 2001 to 2006, then values of 1 to 4 and 1 to 20.
    for (int32_t i = 0; i < 2000; ++i) DevHeroes::AddHero(player, 2001 + i % 6, 1 + i % 4, 1 + i * 7 % 20);
}

void MeasureRecycling(benchmark::State& state) {
    HeroListMgr& list = OwnHeroes();
    if (list.GetHeroCount() < 2000) return state.SkipWithError("the heroes didn't arrive");
    Systems().Hero()->ShowHeroView();
    // Starts above any real time, as the least of all rounds is kept to leave out chance delays.
    double ours = 1e18, peer = 1e18;
    for (auto _ : state) {
        // Outside the timing, so work left by the round before isn't counted.
        Engine::RunFrame();
        HeroCards cards = list.GetAllHero();
        std::vector<std::string> uuids;
        // The largest index is 7 * 241 = 1687. Each round removes 8, so the twentieth still begins
        // with at least 1,848 heroes.
        for (size_t i = 0; i < 8; ++i) uuids.push_back(cards[i * 241]->UUID);  // from all over the list
        const auto isBefore = [](const auto& a, const auto& b) { return HeroSortHelper::SortByUseOderHero0(a, b) < 0; };
        peer = std::min(peer, TimeOf([&] { std::ranges::stable_sort(cards, isBefore); }));
        ours = std::min(ours, TimeOf([&] {
                            list.RemoveMultipleHeros(uuids);
                            Engine::RunFrame();  // the cards are bound anew
                        }));
    }
    state.counters["ours_ns"] = ours;
    state.counters["peer_ns"] = peer;
    state.counters["times_the_peer"] = ours / peer;
}

void RecycleFromOpenList(benchmark::State& state) { MeasureAtHome(state, &AddManyHeroes, &MeasureRecycling); }
BENCHMARK(RecycleFromOpenList)->Iterations(20);

}  // namespace
