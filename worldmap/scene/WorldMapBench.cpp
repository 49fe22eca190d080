// The world map of the shipped content: loading it, and frames in which the player drags it, without their picture.

#include <benchmark/benchmark.h>
#include <time.h>

#include "devserver/GameAtHome.h"
#include "devserver/features/WorldHandlers.h"
#include "engine/core/Random.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/draw/Frame.h"
#include "foundation/basic/Agent.h"
#include "foundation/utils/time/TimeHelper.h"
#include "worldmap/core/WorldMapSystem.h"
#include "worldmap/marches/WorldMapMarchController.h"
#include "worldmap/tilemap/TileMapBridge.h"

namespace {

struct GameOnTheMap : GameAtHome {
    GameOnTheMap() {
        Systems().WorldMap()->EnterWorldWithCheck();
        PlayUntil("map");
    }
};

// What the processor spent on this thread: others keep the machine busy.
double OwnSeconds() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

void LoadTheWorldMap(benchmark::State& state) {
    GameAtHome game;
    Ref<TileMapBridge> map = Make<TileMapBridge>();
    for (auto _ : state) {
        map->LoadTileMap(Agent::scenes(), "WorldMap");
        map->SetViewportWorldCenter({600, 600});
        map->RefreshTilesInViewport();
        map->Unload();
    }
}
BENCHMARK(LoadTheWorldMap)->Unit(benchmark::kMillisecond);

// Strangers' armies between the places of a square of 120 tiles around the player.
void SendStrangers(int64_t marches) {
    WorldMapSystem& world = *Systems().WorldMap();
    const auto somewhere = [&] {
        return DevWorld::PointOf(world.GetHomePosition() +
                                 RapidVector2Int{Random::Range(-60, 60), Random::Range(-60, 60)});
    };
    const int64_t now = TimeHelper::GetWorldTimestampInMilliSec();
    for (int64_t i = 0; i < marches; ++i) {
        const DevValue march{{"uuid", std::to_string(i)}, {"oType", 2}, {"tType", 1},          {"sp", somewhere()},
                             {"dp", somewhere()},         {"st", now},  {"et", now + 600'000}, {"mt", 600'000}};
        world.MarchController().ProcessWorldMarchPush(EnumMarchDataSource::PushInit, march.ToObject());
    }
}

// Each frame moves the ground by a third of a tile, there and back over some screens; with so many marches.
void DragTheWorldMap(benchmark::State& state) {
    GameOnTheMap game;
    SendStrangers(state.range(0));
    const float middle = static_cast<float>(Screen::Width()) / 2;
    constexpr int framesOfADrag = 30;
    int frame = 0;
    double longest = 0;
    for (auto _ : state) {
        const int step = frame % framesOfADrag;
        const bool back = frame / framesOfADrag % 40 >= 20;
        const float y =
            static_cast<float>(Screen::Height()) * 0.1f + static_cast<float>(back ? framesOfADrag - step : step) * 30;
        if (step == 0)
            Input::FingerDown({middle, y});
        else if (step < framesOfADrag - 1)
            Input::FingerMove({middle, y});
        else
            Input::FingerUp({middle, y});
        ++frame;
        const double start = OwnSeconds();
        Engine::RunFrame();
        longest = std::max(longest, OwnSeconds() - start);
    }
    state.counters["longest_us"] = longest * 1e6;
}
BENCHMARK(DragTheWorldMap)->Arg(0)->Arg(200)->Iterations(6000)->Unit(benchmark::kMicrosecond);

void ThePictureOfTheWorldMap(benchmark::State& state) {
    GameOnTheMap game;
    for (auto _ : state) benchmark::DoNotOptimize(Frame::Capture());
}
BENCHMARK(ThePictureOfTheWorldMap)->Iterations(50)->Unit(benchmark::kMillisecond);

}  // namespace
