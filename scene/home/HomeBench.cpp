// The city after the login, from the shipped content: a frame without its picture, and the picture.

#include <benchmark/benchmark.h>

#include "devserver/GameAtHome.h"
#include "engine/draw/Frame.h"

namespace {

void AFrameOfTheCity(benchmark::State& state) {
    GameAtHome game;
    for (auto _ : state) Engine::RunFrame();
}
BENCHMARK(AFrameOfTheCity)->Iterations(4000)->Unit(benchmark::kMicrosecond);

void ThePictureOfTheCity(benchmark::State& state) {
    GameAtHome game;
    for (auto _ : state) benchmark::DoNotOptimize(Frame::Capture());
}
BENCHMARK(ThePictureOfTheCity)->Iterations(50)->Unit(benchmark::kMillisecond);

}  // namespace
