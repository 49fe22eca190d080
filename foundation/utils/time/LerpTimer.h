#pragma once
// Glides from 0 to 1 while its owner hands it the time of each frame. Each step tells the progress before it; the end
// comes with the call after the last step.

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
