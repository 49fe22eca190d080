#pragma once
// Parts for templates that move by themselves. No present template carries them.

#include "engine/ui/Events.h"

class Animator;
class Text;

// Leads the animator of something like a button through its states.
class UIAnimatorScheduler : public Component, public TakesClick {
public:
    enum class State {
        Normal = 0,
        Click = 1,
        Enter = 2,
        Exit = 3,
        Selection = 4,
        Highlight = 5,
        Disabled = 6,
        Disabled_Click = 7
    };

    State CurrentState() const { return mState; }
    void ChangeState(State state);
    void ActiveAnimator(bool active);

    void OnStart() override { ChangeState(State::Enter); }
    void OnPointerClick(PointerEvent*) override { ChangeState(State::Click); }

private:
    State mState{};
};

// A text that counts up to a number, slowly at first.
class NumTextAnimator : public Component {
public:
    std::string Formatter = "{0:#}";
    float Precision = 1;  // smaller steps aren't shown
    float AnimDuration = 0.6f;
    float SourceNumber = 0;  // where each count begins
    float NewNumber = 0;

    float TargetNumber() const { return mTargetNumber; }
    void SetTargetNumber(float number) { NewNumber = number; }

    void OnUpdate() override;
    void ListFields(Fields& f) override;

private:
    float mCurrentNumber = 0, mTargetNumber = 0;
    double mCountingSeconds = 0;
    bool mIsCounting = false;
};
