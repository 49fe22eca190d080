#pragma once
// Plays the animations of a battle unit by the number of its state.

#include "engine/object/Node.h"

class Animator;

enum class RTSAnimationState : int32_t { Stand = 0, Move = 1, Attack = 2, Dead = 3, Shutdown = 4 };
ENUM_NAMES(RTSAnimationState, Stand, Move, Attack, Dead, Shutdown)

class IAnimatorControllerInterface {
public:
    virtual ~IAnimatorControllerInterface() = default;
    virtual void EnsureAnimator() = 0;
    virtual bool HasState(int32_t animationState) = 0;  // false before EnsureAnimator
    virtual void ReceiveCall(int32_t animationState) = 0;
    virtual void OnFrameEndCall(Routine enumerator) = 0;   // runs it while the component is on; nobody calls it
    virtual void SetDestroyAction(Callback<> action) = 0;  // only tests call it
};

class RTSAnimatorController : public Component, public IAnimatorControllerInterface {
public:
    void EnsureAnimator() override;
    bool HasState(int32_t animationState) override;
    void ReceiveCall(int32_t animationState) override;
    void OnFrameEndCall(Routine enumerator) override;
    void SetDestroyAction(Callback<> action) override { mOnDestroy = std::move(action); }

    void OnDestroy() override { mOnDestroy(); }

private:
    Ref<Animator> mAnimator;
    Callback<> mOnDestroy;
};
