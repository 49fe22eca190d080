/*
 * Drives an Animator with triggers and one integer parameter, and writes a rising number into a
 * Text. Both parts look up their component when they need it and do without it if the node has
 * none. The scheduler acts when it is called, while the counter compares the wanted number with
 * the one it counts to at each update.
 */
#include "ui/animations/AnimatedParts.h"

#include <algorithm>
#include <cmath>

#include "engine/anim/Animator.h"
#include "engine/text/Format.h"
#include "engine/time/Clock.h"
#include "engine/ui/text/Text.h"

void UIAnimatorScheduler::ActiveAnimator(bool active) {
    if (Ptr<Animator> animator = Get<Animator>(); animator != nullptr) animator->SetEnabled(active);
}

void UIAnimatorScheduler::ChangeState(State state) {
    mState = state;
    Ptr<Animator> animator = Get<Animator>();
    if (animator == nullptr) return;
    constexpr const char* code = "StateCode";  // 0, 30, 40 and 50 are the animator's own numbers
    switch (state) {
        case State::Normal: return animator->SetInteger(code, 0);
        case State::Click:
            animator->SetTrigger("Click");
            // With code 0 a click is over at once for CurrentState; with 30, 40 or 50 mState stays
            // Click while the animator keeps its number.
            if (animator->GetInteger(code) == 0) mState = State::Normal;
            return;
        case State::Enter: animator->SetTrigger("Enter"); return ChangeState(State::Normal);
        case State::Exit: animator->SetTrigger("Exit"); return ChangeState(State::Normal);
        case State::Selection: return animator->SetInteger(code, 30);
        case State::Highlight: return animator->SetInteger(code, 40);
        case State::Disabled: return animator->SetInteger(code, 50);
        case State::Disabled_Click: return animator->SetTrigger("Disabled_Click");
    }
}

void NumTextAnimator::OnUpdate() {
    if (NewNumber != mTargetNumber) {
        mTargetNumber = NewNumber;
        mCurrentNumber = SourceNumber;
        mCountingSeconds = 0;
        mIsCounting = true;
    }
    if (!mIsCounting) return;
    mCountingSeconds += Clock::FrameTime();
    // A duration of 0, or a target equal to SourceNumber, ends the count in this same frame, with
    // share 1 and no division.
    mIsCounting = mTargetNumber != SourceNumber && mCountingSeconds < AnimDuration;
    const auto share = static_cast<float>(mIsCounting ? mCountingSeconds / AnimDuration : 1);
    // The fourth power makes the slow start: from 0 to 100, half the time gives 0.5^4 = 0.0625 and
    // so 6.25.
    const float number = SourceNumber + (mTargetNumber - SourceNumber) * std::pow(share, 4.0f);
    // The last step passes whatever its size, so the text doesn't stop short of the target.
    if (mIsCounting && std::abs(mCurrentNumber - number) < Precision) return;
    mCurrentNumber = number;
    if (Ptr<Text> text = Get<Text>(); text != nullptr) text->SetText(Format(Formatter, number));
}

void NumTextAnimator::ListFields(Fields& f) {
    f("formatter", Formatter)("precision", Precision)("animDuration", AnimDuration)("sourceNumber", SourceNumber);
    f("newNumber", NewNumber);
}
