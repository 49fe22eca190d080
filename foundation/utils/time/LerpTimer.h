#pragma once
// Goes from 0 to 1; the owner calls Update with the time of each frame. OnUpdate gets the progress before the step, and
// OnEnd comes with the call after the last step.

#include "engine/core/SafeAction.h"

class LerpTimer {
public:
    enum class TimerState { Running, Pause, End };

    void Start(float duration);
    void Update(float deltaTime);
    void Play();
    void Pause();
    void Stop(bool isEnd);  // a paused one isn't stopped
    float Progress() const;

    TimerState State = TimerState::End;
    float Duration = 0, PassTime = 0;
    SafeAction<> OnBegin, OnEnd;
    SafeAction<float> OnUpdate;
};
