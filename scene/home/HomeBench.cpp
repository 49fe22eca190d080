// The whole picture of the city after the login, from the shipped content. What a frame costs, with only what changes
// in it and without: app/test/GameBench.cpp.

#include <benchmark/benchmark.h>

#include "devserver/GameAtHome.h"
#include "engine/draw/Frame.h"

namespace {

void ThePictureOfTheCity(benchmark::State& state) {
    GameAtHome game;
    for (auto _ : state) benchmark::DoNotOptimize(Frame::Capture()->Pixel(0, 0));
}
BENCHMARK(ThePictureOfTheCity)->Iterations(50)->Unit(benchmark::kMillisecond);

}  // namespace
