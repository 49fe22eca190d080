#pragma once
// The one source of time. Nothing else in the program asks a clock.
//
//   FrameNumber, FrameTime, GameTime   fixed during a frame; timers, waits, tweens and animators follow them
//   RealTime                           seconds since the start, also inside a frame; a sleep is added between frames
//   UtcMs                              calendar time of the device
//
// Tests switch to steps: then every reading moves only when told to.

#include <cstdint>

namespace Clock {

uint64_t FrameNumber();  // from 1
double GameTime();
double FrameTime();  // at most 0.25 s, so that nothing jumps after a hitch; may be 0
double RealTime();
int64_t UtcMs();

// The game time that many seconds from now. Waits and recorded ends both use it, so that they agree to the last bit.
double After(double seconds);

// The seconds that the device has slept and RealTime doesn't show yet: the engine pauses the game before it counts
// them.
double UncountedSleep();
void CountSleep();
void NextFrame();  // the engine's frame begins

void Reset();                        // a new run: frame 1, zero seconds
void UseSteps(bool steps);           // for tests
void Spend(double seconds);          // RealTime and UtcMs move on, in steps only
void Sleep(double seconds);          // in steps only: the device sleeps, and tells nobody
void SetUtcMs(int64_t ms);           // in steps only: the device's calendar is set
constexpr double StepFrame = 0.025;  // one frame of a test, and one fixed step

}  // namespace Clock
