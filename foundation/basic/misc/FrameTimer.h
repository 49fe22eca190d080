#pragma once
// Tells when a window of real time has run out. Only tests use it.

#include "engine/time/Clock.h"

class FrameTimer {
public:
    explicit FrameTimer(float frameDuration) : mFrameDuration(frameDuration) {}

    // With `reset`, a window that has run out is followed by the next.
    bool IsOutOfFrame(bool reset) {
        if (DurationInFrame() < mFrameDuration) return false;
        if (reset) ResetFrame();
        return true;
    }
    float ResetFrame() {  // seconds in the window that ends
        float passed = DurationInFrame();
        mLastTime = Clock::RealTime();
        return passed;
    }
    float DurationInFrame() const { return static_cast<float>(Clock::RealTime() - mLastTime); }
    float TimeSinceCreate() const { return static_cast<float>(Clock::RealTime() - mBeginTime); }

private:
    float mFrameDuration;
    double mBeginTime = Clock::RealTime(), mLastTime = mBeginTime;
};
