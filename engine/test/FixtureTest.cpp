#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <thread>

#include "engine/core/Random.h"
#include "engine/core/Slot.h"
#include "engine/draw/Frame.h"
#include "engine/io/Files.h"
#include "engine/test/EngineTest.h"
#include "engine/test/OwnDataFolder.h"

namespace {

// On a desktop SDL joins the message bus when it starts the sound or asks for the battery, and that library leaks.
const int withoutMessageBus = setenv("DBUS_SESSION_BUS_ADDRESS", "disabled:", 1);

}  // namespace

// Freed memory that is kept apart longer, or given back, costs a fifth of all time.
extern "C" const char* __asan_default_options() {
    return "quarantine_size_mb=64:allocator_release_to_os_interval_ms=-1";
}

std::string SourcePath(const std::string& path) { return std::string(SOURCE_ROOT) + "/" + path; }

void EngineTest::SetUp() {
    for (const auto& entry : std::filesystem::directory_iterator(Files::DataFolder()))
        std::filesystem::remove_all(entry.path());
    SlotBase::ClearAll();  // what tests without an engine have left
    before = LiveObjects::Count();
    Clock::UseSteps(true);
    const char* seed = std::getenv("KEL_SEED");  // chance repeats itself, unless others are to be tried
    Random::Seed(seed ? std::strtoull(seed, nullptr, 10) : 1);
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

void EngineTest::Suspend(double seconds) {
    Engine::Pause(true);
    Spend(seconds);
    Engine::Pause(false);
}

void EngineTest::Picture(const std::string& name) {
    if (const char* folder = std::getenv("KEL_PICTURES")) Frame::Save(std::string(folder) + "/" + name + ".png");
}

void EngineTest::RunUntil(const std::function<bool()>& condition) {
    auto end = std::chrono::steady_clock::now() + std::chrono::seconds(120);  // a busy machine is slow
    while (!condition()) {
        ASSERT_LT(std::chrono::steady_clock::now(), end) << "what was waited for never came";
        Frame();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}
