#pragma once
// Plays the states of a controller. As long as nobody has drawn one, it accepts any state and trigger, and each plays
// for half a second.

#include "engine/anim/Animated.h"
#include "engine/anim/AnimatorController.h"

class Animator : public Animated {
public:
    float Speed = 1;  // 0 holds the pose

    Ptr<AnimatorController> Controller() const { return controller; }
    void SetController(Ptr<AnimatorController> newController);  // starts it from its first states

    // `from` is a share of its length. The state is the current one at once; an unknown one does nothing.
    void Play(std::string_view state, int layer = 0, float from = 0);
    bool HasState(std::string_view state, int layer = 0) const;
    void SetTrigger(const std::string& name);
    void SetInteger(const std::string& name, int32_t value);
    void SetBool(const std::string& name, bool value);
    int32_t GetInteger(const std::string& name) const;
    bool GetBool(const std::string& name) const { return GetInteger(name) != 0; }

    const std::string& StateName(int layer = 0);
    float StateLength(int layer = 0);  // in seconds, never 0
    float StateTime(int layer = 0);    // as a share of its length; beyond 1 in further rounds, or held at its end
    std::vector<Ref<AnimationClip>> PlayingClips(int layer = 0);

    void ListFields(Fields& f) override;
    void OnDisable() override;
    void Advance(double seconds) override;

private:
    struct Playing {
        std::string name;
        const AnimatorState* state = nullptr;  // none: undrawn
        double time = 0;                       // in seconds
        ClipPose pose;
    };
    Playing& At(int layer);
    void Enter(int layer, std::string_view name, float from);
    void Restart();
    void FollowTransitions(int layer);
    bool MayFollow(const AnimatorTransition& transition, int layer);
    void UseTriggers(const std::vector<AnimatorCondition>& conditions);
    bool Holds(const AnimatorCondition& condition) const;
    void Set(const std::string& name, ParameterKind kind, int32_t value);

    Ref<AnimatorController> controller;
    std::vector<Playing> layers;
    std::vector<AnimatorParameter> parameters;
    bool begun = false;  // else the next call starts it from its first states
};
