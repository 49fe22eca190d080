/*
 * Counts frame times up to a duration and tells its listeners about the start, each step and the
 * end.
 */
#include "foundation/utils/time/LerpTimer.h"

void LerpTimer::Start(float duration) {
    State = TimerState::Running;
    Duration = duration;
    PassTime = 0;
    OnBegin.Invoke();
}

void LerpTimer::Update(float deltaTime) {
    if (State != TimerState::Running) return;
    // With a duration of 1 and frames of 0.5, OnUpdate gets 0 and 0.5, and the third call brings
    // OnEnd. OnUpdate never gets 1.
    if (PassTime >= Duration) {
        State = TimerState::End;
        PassTime = Duration;
        OnEnd.Invoke();
        return;
    }
    const float progress = Progress();
    PassTime += deltaTime;
    OnUpdate.Invoke(progress);  // last, as a listener may end the timer's owner
}

void LerpTimer::Play() {
    if (State == TimerState::Pause) State = TimerState::Running;
}
void LerpTimer::Pause() {
    if (State == TimerState::Running) State = TimerState::Pause;
}

void LerpTimer::Stop(bool isEnd) {
    if (State != TimerState::Running) return;
    State = TimerState::End;
    if (isEnd) OnEnd.Invoke();
}

// A duration of 0 answers 1 and is never divided by.
float LerpTimer::Progress() const { return PassTime < Duration ? PassTime / Duration : 1; }
