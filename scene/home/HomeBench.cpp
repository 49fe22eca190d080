// The city after the login, from the shipped content: a frame without its picture, and the picture.

#include <benchmark/benchmark.h>

#include <chrono>
#include <stdexcept>
#include <thread>

#include "app/KelGame.h"
#include "app/StartProgress.h"
#include "devserver/DevServer.h"
#include "engine/Engine.h"
#include "engine/draw/Frame.h"
#include "engine/time/Clock.h"

namespace {

using WallClock = std::chrono::steady_clock;

class City {
public:
    City() {
        Clock::UseSteps(true);  // frames of 25 ms, as they are played
        Engine::Start();
        server = Make<DevServer>();
        server->ServeThisProgram();
        Ptr<KelGame> game = KelGame::Start();
        server->ServeContent();
        game->EnterGame();
        const auto end = WallClock::now() + std::chrono::minutes(1);
        while (!StartProgress::HasReached("home")) {
            if (WallClock::now() > end) throw std::runtime_error("home was not reached: " + StartProgress::Problem());
            Engine::RunFrame();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
    }
    ~City() {
        server = nullptr;
        Engine::Stop();
        Clock::UseSteps(false);
    }

private:
    Ref<DevServer> server;
};

void AFrameOfTheCity(benchmark::State& state) {
    City city;
    for (auto _ : state) Engine::RunFrame();
}
BENCHMARK(AFrameOfTheCity)->Iterations(4000)->Unit(benchmark::kMicrosecond);

void ThePictureOfTheCity(benchmark::State& state) {
    City city;
    for (auto _ : state) benchmark::DoNotOptimize(Frame::Capture());
}
BENCHMARK(ThePictureOfTheCity)->Iterations(50)->Unit(benchmark::kMillisecond);

}  // namespace
