#pragma once
// A span of real time, in seconds, that can be paused. It needs no calls per frame. Only tests use it.

class FiniteTime {
public:
    virtual ~FiniteTime() = default;
    virtual void Start(float limitTime, float runTime = 0, bool isPause = false);  // a negative limit never ends
    virtual void Pause();
    virtual void Resume();
    virtual void Reset(float runTime = 0, bool isPause = false);  // with the same limit
    virtual void Stop();

    float duration() const { return mLimitTime; }
    bool isPause() const { return mIsPaused; }
    bool isRunning() const { return mIsRunning; }
    float passTime() const;  // without a meaning when it never ends
    float restTime() const;  // -1 when it never ends
    float progress() const;
    bool isEnd() const;

private:
    float mLimitTime = 0, mStartTime = 0, mRunTime = 0;
    bool mIsRunning = false, mIsPaused = true;
};
