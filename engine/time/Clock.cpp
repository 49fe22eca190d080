#include "engine/time/Clock.h"

#include <time.h>

#include <algorithm>
#include <cmath>
#include <utility>

namespace {

// Whole microseconds, so that sums of frames and waits never drift apart.
constexpr int64_t second = 1'000'000;
constexpr int64_t maxFrame = second / 4;

bool usesSteps = false;
int64_t stepped = 0, steppedUtc = 0;   // readings of the stepped clocks
int64_t steppedSleep = 0;              // a sleep that a test has set, and that isn't counted yet
int64_t countedSleep = 0;              // the device's, so far: its clock leaves it out
int64_t runStart = 0, frameStart = 0;  // readings of Device()
int64_t gameTime = 0, frameTime = 0;
uint64_t frame = 1;

int64_t Read(clockid_t clock) {
    timespec now;
    clock_gettime(clock, &now);
    return now.tv_sec * second + now.tv_nsec / 1000;
}
int64_t Device() { return usesSteps ? stepped : Read(CLOCK_MONOTONIC) + countedSleep; }
// A bit below 0 at times, as one clock is read after the other.
int64_t Slept() { return usesSteps ? steppedSleep : Read(CLOCK_BOOTTIME) - Read(CLOCK_MONOTONIC) - countedSleep; }
int64_t Micros(double seconds) { return std::llround(seconds * second); }
double Seconds(int64_t micros) { return static_cast<double>(micros) / second; }

}  // namespace

uint64_t Clock::FrameNumber() { return frame; }
double Clock::GameTime() { return Seconds(gameTime); }
double Clock::FrameTime() { return Seconds(frameTime); }
double Clock::RealTime() { return Seconds(Device() - runStart); }
int64_t Clock::UtcMs() { return (usesSteps ? steppedUtc : Read(CLOCK_REALTIME)) / 1000; }
double Clock::After(double seconds) { return Seconds(gameTime + Micros(seconds)); }

double Clock::UncountedSleep() { return Seconds(Slept()); }

void Clock::CountSleep() {
    if (usesSteps)
        stepped += std::exchange(steppedSleep, 0);
    else
        countedSleep += std::max<int64_t>(Slept(), 0);
}

void Clock::NextFrame() {
    if (usesSteps) Spend(StepFrame);
    int64_t now = Device();
    frameTime = std::clamp<int64_t>(now - frameStart, 0, maxFrame);
    frameStart = now;
    gameTime += frameTime;
    ++frame;
}

void Clock::Reset() {
    CountSleep();
    runStart = frameStart = Device();
    gameTime = frameTime = 0;
    frame = 1;
}

void Clock::UseSteps(bool steps) {
    usesSteps = steps;
    steppedUtc = 1'700'000'000 * second;  // a day in November 2023
    Reset();
}

void Clock::Spend(double seconds) {
    stepped += Micros(seconds);
    steppedUtc += Micros(seconds);
}

void Clock::Sleep(double seconds) {
    steppedSleep += Micros(seconds);
    steppedUtc += Micros(seconds);
}

void Clock::SetUtcMs(int64_t ms) { steppedUtc = ms * 1000; }
