/*
 * Requests made within a frame overwrite `wanted`, and one timer hands the last accepted one to
 * the controller.
 */
#include "scene/properties/looks/AnimatorProperty.h"

#include "engine/time/Timer.h"

void AnimatorProperty::OnInitialize(Ptr<Node> model) {
    if (model) controller = model->GetOrAdd<RTSAnimatorController>();
}

bool AnimatorProperty::HasState(RTSAnimationState state) const {
    if (!controller) return false;
    controller->EnsureAnimator();
    return controller->HasState(static_cast<int32_t>(state));
}

void AnimatorProperty::ReceiveCall(RTSAnimationState state, EnumAnimatorTriggerType from) {
    // After Move and then Weapon, a Stand from Move is dropped, as Weapon was accepted last.
    if (state == RTSAnimationState::Stand && from != lastFrom) return;
    wanted = state;
    lastFrom = from;
    if (delivery.IsDisposed()) delivery = Timer::EndOfFrame({this, &AnimatorProperty::Deliver});
}

void AnimatorProperty::Deliver() {
    // Emptied so that the next request starts a new timer.
    delivery = {};
    if (controller && controller->IsOn()) controller->ReceiveCall(static_cast<int32_t>(wanted));
}
