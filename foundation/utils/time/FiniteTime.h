#pragma once
// A span of real time, in seconds, that can be paused. It needs no calls per frame. Nobody uses it yet.

class FiniteTime {
public:
    virtual ~FiniteTime() = default;
    virtual void Start(float limitTime, float runTime = 0, bool isPause = false);  // a negative limit never ends
    virtual void Pause();
    virtual void Resume();
    virtual void Reset(float runTime = 0, bool isPause = false);  // with the same limit
    virtual void Stop();

    float duration() const { return m_limitTime; }
    bool isPause() const { return m_isPause; }
    bool isRunning() const { return m_isRunning; }
    float passTime() const;  // without a meaning when it never ends
    float restTime() const;  // -1 when it never ends
    float progress() const;
    bool isEnd() const;

private:
    float m_limitTime = 0, m_startTime = 0, m_runTime = 0;
    bool m_isRunning = false, m_isPause = true;
};
