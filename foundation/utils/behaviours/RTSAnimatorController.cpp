/*
 * Turns state numbers into animation names and plays them on the node's Animator. ReceiveCall
 * looks that up on first need and keeps it, while HasState only asks the one already found.
 */
#include "foundation/utils/behaviours/RTSAnimatorController.h"

#include "engine/anim/Animator.h"

namespace {

// By RTSAnimationState: a unit that is shut down stands.
const char* const stateNames[] = {"stand", "move", "attack", "dead", "stand"};

// Callers pass plain numbers, so both ends are checked: 4 plays "stand", while -1 and 5 do
// nothing.
bool IsState(int32_t state) { return state >= 0 && state < static_cast<int32_t>(std::size(stateNames)); }

}  // namespace

void RTSAnimatorController::EnsureAnimator() {
    if (!mAnimator) mAnimator = Get<Animator>();
}

bool RTSAnimatorController::HasState(int32_t animationState) {
    return mAnimator && IsState(animationState) && mAnimator->HasState(stateNames[animationState]);
}

void RTSAnimatorController::ReceiveCall(int32_t animationState) {
    EnsureAnimator();
    if (mAnimator && IsState(animationState)) mAnimator->Play(stateNames[animationState]);
}

void RTSAnimatorController::OnFrameEndCall(Routine enumerator) {
    if (IsOn()) StartRoutine(std::move(enumerator));
}
