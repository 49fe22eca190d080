// Measures the whole game while every event runs: how long a start takes, how long a frame takes in each scene without
// drawing, and how much memory the city needs. A second start should take a second beyond the splash, a frame 2.5 ms,
// and the city 200 MB. The memory is that of the whole process: measure it alone, with --benchmark_filter=AFrame/Home.

#include <unistd.h>

#include <chrono>
#include <fstream>

#include "app/AppBase.h"
#include "app/test/AllEvents.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/flow/map/BattleMapPreparationData.h"
#include "battle/units/RTSVirtualHeroEntity.h"
#include "city/buildings/BuildingSystem.h"
#include "city/buildings/VisitBuildingController.h"
#include "devserver/GameAtHome.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/draw/Window.h"
#include "engine/test/Beside.h"
#include "heroes/core/HeroListMgr.h"
#include "player/weather/WeatherDataProvider.h"
#include "scene/core/SceneSystem.h"
#include "settings/SettingView.h"
#include "towerdefence/TDSystem.h"
#include "ui/core/UIManager.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/weather/WorldMapWeatherController.h"

namespace {

// A start without a window, up to the first scene, at the usual frame rate and with stored state. The first one fills
// caches; the others count as second starts.
void AStart(benchmark::State& state) {
    using WallClock = std::chrono::steady_clock;
    constexpr double splash = 2;
    double least = 60;
    for (auto _ : state) {
        const WallClock::time_point start = WallClock::now();
        Engine::Start();
        Ref<DevServer> server = Make<DevServer>();
        AllEvents::Run(*server);
        server->Remember();
        server->ServeThisProgram();
        TDSystem::SetGuardsTheCity(true);
        const Ptr<KelGame> game = KelGame::Start();
        server->ServeContent();
        game->EnterGame();
        while (!GameAtHome::HasArrived(SceneType::TDBattle)) {
            const auto next = WallClock::now() + std::chrono::milliseconds(1000 / AppBase::TargetFrameRate());
            Engine::RunFrame();
            std::this_thread::sleep_until(next);
        }
        least = std::min(least, std::chrono::duration<double>(WallClock::now() - start).count());
        server->Save();
        server = nullptr;
        Engine::Stop();
    }
    state.counters["beyond_splash_s"] = least - splash;
}
BENCHMARK(AStart)->Iterations(5)->Unit(benchmark::kMillisecond);

// ---- the ways to each scene ----

using Way = void (*)(GameAtHome& game);

void Home(GameAtHome&) {}
void Map(GameAtHome& game) {
    Systems().WorldMap()->EnterWorldWithCheck();
    game.PlayUntil("map");
}
void AnotherCity(GameAtHome& game) {
    Systems().Building()->GetVisitBuildingController().SendVisitInHomeCommand("200002");
    game.Arrive(SceneType::Visit);
}
void Towers(GameAtHome& game) {
    Systems().TDSys()->EnterTowerGame(/*showHangUpAlert=*/false);
    game.PlayUntil("tower");
}
void Campaign(GameAtHome& game) {
    Systems().Scene()->TrySwitchScene(SceneType::RTSZone);
    game.Arrive(SceneType::RTSZone);
}

// He fights the first level with his strongest heroes.
void Battle(GameAtHome& game) {
    const Ref<RTSBattleLayer> layer = RTSBattleLayer::Find();
    BattleMapArrangement& battle = *layer->BattleMapArrangement;
    battle.PreparationData->PveRoomIndex = 1;
    battle.StartClimbAttack(EnumRTSClimbAttack_Type::Attack, /*id=*/101, /*pos=*/1, EnumRTSGameType::RTS_CLIMBTOWER,
                            {[&battle] {
                                battle.SetAttackers(OwnHeroes().GetStrongestHeroes(2));
                                battle.PrepareMap();
                            }});
    game.PlayUntil("battle");
    layer->VirtualHeroSubsets->Foreach(
        [](RTSVirtualHeroEntity& hero) { hero.OnDeployForceImmediately({45, 0, 2}, 0, {0, 0, 1}); });
}

// ---- a frame there ----

double Megabytes() {
    int64_t all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return static_cast<double>(resident * sysconf(_SC_PAGESIZE)) / 1e6;
}

// Measures ten seconds, beginning two seconds after he arrived: the fight lasts only a little longer.
void AFrame(benchmark::State& state, Way go) {
    GameAtHome game;
    go(game);
    for (int frame = 0; frame < 80; ++frame) Engine::RunFrame();
    state.counters["resident_MB"] = Megabytes();
    double all = 0, longest = 0;
    for (auto _ : state) {
        const double start = OwnSeconds();
        Engine::RunFrame();
        const double spent = OwnSeconds() - start;
        all += spent;
        longest = std::max(longest, spent);
    }
    state.counters["frame_us"] = all / static_cast<double>(state.iterations()) * 1e6;
    state.counters["longest_us"] = longest * 1e6;
}
constexpr int tenSeconds = 400;
BENCHMARK_CAPTURE(AFrame, Home, &Home)->Iterations(tenSeconds);
BENCHMARK_CAPTURE(AFrame, Map, &Map)->Iterations(tenSeconds);
BENCHMARK_CAPTURE(AFrame, AnotherCity, &AnotherCity)->Iterations(tenSeconds);
BENCHMARK_CAPTURE(AFrame, Towers, &Towers)->Iterations(tenSeconds);
BENCHMARK_CAPTURE(AFrame, Campaign, &Campaign)->Iterations(tenSeconds);
BENCHMARK_CAPTURE(AFrame, Battle, &Battle)->Iterations(tenSeconds);

// ---- the same, drawn without a graphics card. It should take 3 ms while he watches, and 10 while he drags ----

void MapUnder(EnumWeatherType weather, GameAtHome& game) {
    Map(game);
    Systems().WorldMap()->WeatherController().SetWeatherType(weather);
}
void DryMap(GameAtHome& game) { MapUnder(EnumWeatherType::Weather_None, game); }
void RainyMap(GameAtHome& game) { MapUnder(EnumWeatherType::Weather_Rain, game); }

using Play = void (*)(int frame);

void Watch(int) {}
void LookIntoSettings(int frame) {
    if (frame == 0) SettingView::Open();
}
// To and fro, a second each way.
void Drag(int frame) {
    constexpr float step = 8;
    const Vector2 middle = Screen::Size() / 2;
    if (frame == 0) Input::FingerDown(middle, 1);
    const int there = frame % 80;
    Input::FingerMove(middle + Vector2{1, 0.7F} * (step * static_cast<float>(std::min(there, 80 - there) - 20)), 1);
}

void ADrawnFrame(benchmark::State& state, Way go, Play play) {
    setenv("SDL_VIDEODRIVER", "dummy", 1);
    GameAtHome game;
    Window::Open("Kel", Screen::Width(), Screen::Height());
    go(game);
    for (int frame = 0; frame < 80; ++frame) Engine::RunFrame();
    UIManager::BackToUIMain();  // the gift of the day lies over the city
    int frame = 0;
    for (; frame < 40; ++frame) {  // until the window that he opens is there
        play(frame);
        Engine::RunFrame();
    }
    double all = 0, longest = 0;
    for (auto _ : state) {
        play(frame++);
        const double start = OwnSeconds();
        Engine::RunFrame();
        const double spent = OwnSeconds() - start;
        all += spent;
        longest = std::max(longest, spent);
    }
    state.counters["frame_ms"] = all / static_cast<double>(state.iterations()) * 1e3;
    state.counters["longest_ms"] = longest * 1e3;
}
BENCHMARK_CAPTURE(ADrawnFrame, Home, &Home, &Watch)->Iterations(tenSeconds);
BENCHMARK_CAPTURE(ADrawnFrame, HomeDragged, &Home, &Drag)->Iterations(tenSeconds);
BENCHMARK_CAPTURE(ADrawnFrame, HomeBelowAWindow, &Home, &LookIntoSettings)->Iterations(tenSeconds);
BENCHMARK_CAPTURE(ADrawnFrame, Map, &DryMap, &Watch)->Iterations(tenSeconds);
BENCHMARK_CAPTURE(ADrawnFrame, MapDragged, &DryMap, &Drag)->Iterations(tenSeconds);
BENCHMARK_CAPTURE(ADrawnFrame, MapBelowAWindow, &DryMap, &LookIntoSettings)->Iterations(tenSeconds);
BENCHMARK_CAPTURE(ADrawnFrame, MapInTheRain, &RainyMap, &Watch)->Iterations(tenSeconds);
BENCHMARK_CAPTURE(ADrawnFrame, Towers, &Towers, &Watch)->Iterations(tenSeconds);

}  // namespace
