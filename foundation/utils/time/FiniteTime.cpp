#include "foundation/utils/time/FiniteTime.h"

#include <algorithm>

#include "engine/time/Clock.h"

namespace {
float Now() { return static_cast<float>(Clock::RealTime()); }
}  // namespace

void FiniteTime::Start(float limitTime, float runTime, bool isPause) {
    m_limitTime = limitTime;
    m_runTime = std::min(limitTime, runTime);
    m_isPause = isPause;
    m_isRunning = true;
    m_startTime = isPause ? 0 : Now();
}

void FiniteTime::Pause() {
    if (m_isPause) return;
    m_runTime = passTime();
    m_isPause = true;
}

void FiniteTime::Resume() {
    if (!m_isPause) return;
    m_isPause = false;
    m_startTime = Now();
}

void FiniteTime::Reset(float runTime, bool isPause) { Start(m_limitTime, runTime, isPause); }

void FiniteTime::Stop() {
    m_limitTime = 0;
    m_isRunning = false;
}

float FiniteTime::passTime() const {
    return m_isPause ? m_runTime : std::min(m_limitTime, Now() - m_startTime + m_runTime);
}
float FiniteTime::restTime() const { return m_limitTime < 0 ? -1 : m_limitTime - passTime(); }
float FiniteTime::progress() const { return m_limitTime <= 0 ? 0 : passTime() / m_limitTime; }

bool FiniteTime::isEnd() const {
    if (m_limitTime < 0) return false;
    return m_limitTime == 0 || !m_isRunning || passTime() >= m_limitTime;
}
