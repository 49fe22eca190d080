#include <cmath>
#include <thread>

#include "engine/test/EngineTest.h"

void EngineTest::SetUp() {
    before = LiveObjects::Count();
    Clock::UseSteps(true);
    Engine::Start();
}

void EngineTest::TearDown() {
    Engine::Stop();
    EXPECT_EQ(LiveObjects::Count(), before) << "shared objects outlived the engine";
}

void EngineTest::Frames(int count) {
    for (int i = 0; i < count; ++i) Frame();
}

void EngineTest::Run(double seconds) { Frames(static_cast<int>(std::lround(seconds / Clock::StepFrame))); }

void EngineTest::RunUntil(const std::function<bool()>& condition) {
    auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (!condition()) {
        ASSERT_LT(std::chrono::steady_clock::now(), end) << "what was waited for never came";
        Frame();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}
