/*
 * Measures a span without ticking: it keeps the time gathered before the last start or resume, and
 * adds what the real clock has counted since. A pause moves that sum into mRunTime.
 */
#include "foundation/utils/time/FiniteTime.h"

#include <algorithm>

#include "engine/time/Clock.h"

namespace {
float Now() { return static_cast<float>(Clock::RealTime()); }
}  // namespace

void FiniteTime::Start(float limitTime, float runTime, bool isPause) {
    mLimitTime = limitTime;
    mRunTime = std::min(limitTime, runTime);
    mIsPaused = isPause;
    mIsRunning = true;
    mStartTime = isPause ? 0 : Now();
}

void FiniteTime::Pause() {
    if (mIsPaused) return;
    // Must come before the flag is set, as a paused passTime answers the old mRunTime.
    mRunTime = passTime();
    mIsPaused = true;
}

void FiniteTime::Resume() {
    if (!mIsPaused) return;
    mIsPaused = false;
    // After 4 seconds, a pause and 3 more seconds, passTime is 3 + 4 = 7.
    mStartTime = Now();
}

void FiniteTime::Reset(float runTime, bool isPause) { Start(mLimitTime, runTime, isPause); }

void FiniteTime::Stop() {
    mLimitTime = 0;
    mIsRunning = false;
}

float FiniteTime::passTime() const {
    return mIsPaused ? mRunTime : std::min(mLimitTime, Now() - mStartTime + mRunTime);
}
float FiniteTime::restTime() const { return mLimitTime < 0 ? -1 : mLimitTime - passTime(); }
float FiniteTime::progress() const { return mLimitTime <= 0 ? 0 : passTime() / mLimitTime; }

// A span that was never started, or was stopped, has the limit 0 and counts as ended.
bool FiniteTime::isEnd() const {
    if (mLimitTime < 0) return false;
    return mLimitTime == 0 || !mIsRunning || passTime() >= mLimitTime;
}
