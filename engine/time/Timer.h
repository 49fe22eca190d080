#pragma once
// Calls at a later moment, on game time, in the order of their due times. The handle ends the timer when it is dropped:
// keep it, or add it to a group. A callback whose receiver is gone ends its timer.

#include "engine/core/Disposable.h"

namespace Timer {

constexpr int Forever = -1;

Disposable After(double seconds, Callback<> call);
Disposable AfterFrames(int frames, Callback<> call);  // 0: at the end of this frame
Disposable NextFrame(Callback<> call);                // never this one
Disposable EndOfFrame(Callback<> call);               // also while everything is paused
Disposable EveryFrame(Callback<> call);
// The first tick comes after a whole period. After a long gap one tick comes, and the rhythm stays.
Disposable Every(double seconds, Callback<> call, int times = Forever);
// Without a handle: runs whatever happens, once.
void Post(Callback<> call);  // in the next frame
void PostToEndOfFrame(Callback<> call);

void RunDue();  // the engine's frame
void RunEndOfFrame();

}  // namespace Timer
