#pragma once
// The animation of a battle unit. Several actions may request one in a frame; it changes once, at the frame's end. An
// action that stops brings the unit to rest only if no other action has animated it since.

#include "engine/core/Disposable.h"
#include "foundation/utils/behaviours/RTSAnimatorController.h"

enum class EnumAnimatorTriggerType { Move = 0, Weapon = 1, Dead = 2, Shutdown = 3 };

class AnimatorProperty : public Counted {
public:
    void OnInitialize(Ptr<Node> model);
    void Clear() { controller = nullptr; }
    bool HasState(RTSAnimationState state) const;
    void ReceiveCall(RTSAnimationState state, EnumAnimatorTriggerType from);

private:
    void Deliver();

    Ref<RTSAnimatorController> controller;
    RTSAnimationState wanted = RTSAnimationState::Stand;
    EnumAnimatorTriggerType lastFrom = EnumAnimatorTriggerType::Move;
    Disposable delivery;
};
