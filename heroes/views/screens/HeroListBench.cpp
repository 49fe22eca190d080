// With the list open, 8 of 2,000 heroes are recycled. That may cost ten times one stable sort of the cards.

#include <chrono>

#include "app/KelGame.h"
#include "devserver/DevServer.h"
#include "devserver/features/heroes/DevHeroes.h"
#include "engine/Engine.h"
#include "engine/device/Screen.h"
#include "engine/test/Beside.h"
#include "engine/time/Clock.h"
#include "heroes/core/HeroSources.h"
#include "heroes/core/rules/HeroSortHelper.h"

namespace {

template <class Call>
double TimeOf(Call call) {
    const auto start = std::chrono::steady_clock::now();
    call();
    return std::chrono::duration<double, std::nano>(std::chrono::steady_clock::now() - start).count();
}

void MeasureRecycling(benchmark::State& state, HeroListMgr& list) {
    double ours = 1e18, peer = 1e18;
    for (auto _ : state) {
        Engine::RunFrame();
        HeroCards cards = list.GetAllHero();
        std::vector<std::string> uuids;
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

void RecycleFromOpenList(benchmark::State& state) {
    Clock::UseSteps(true);
    Screen::SetSize(720, 1280);
    Engine::Start();
    {
        const Ref<DevServer> server = Make<DevServer>();
        server->ServeThisProgram();
        server->WithholdContent();
        for (int32_t i = 0; i < 2000; ++i)
            DevHeroes::AddHero(server->Player(), 2001 + i % 6, 1 + i % 4, 1 + i * 7 % 20);
        KelGame::Start();
        KelGame::Instance()->EnterGame();
        for (int i = 0; i < 2000; ++i) Engine::RunFrame();
        if (Systems().Hero() && Systems().Hero()->HeroListManager.GetHeroCount() >= 2000) {
            Systems().Hero()->ShowHeroView();
            MeasureRecycling(state, Systems().Hero()->HeroListManager);
        } else {
            state.SkipWithError("the heroes didn't arrive");
        }
    }
    Engine::Stop();
    Clock::UseSteps(false);
}
BENCHMARK(RecycleFromOpenList)->Iterations(20);

}  // namespace
