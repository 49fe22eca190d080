#pragma once
// A drawn state machine: layers of states, each showing a clip, and the transitions between them.

#include "engine/anim/AnimationClip.h"

struct AnimatorState {
    std::string Name;
    Ref<AnimationClip> Clip;
    float Speed = 1;
    void ListFields(Fields& f) { f("name", Name)("clip", Clip)("speed", Speed); }
};

enum class ConditionKind { IsSet, IsNotSet, Equals, NotEqual, Greater, Less };
ENUM_NAMES(ConditionKind, IsSet, IsNotSet, Equals, NotEqual, Greater, Less)

struct AnimatorCondition {
    std::string Parameter;
    ConditionKind Kind = ConditionKind::IsSet;
    int32_t Value = 0;
    void ListFields(Fields& f) { f("parameter", Parameter)("kind", Kind)("value", Value); }
};

struct AnimatorTransition {
    std::string From;  // empty: from any state
    std::string To;
    std::vector<AnimatorCondition> Conditions;
    float ExitTime = -1;  // not before this share of the state has played; below 0 it doesn't matter
    void ListFields(Fields& f) { f("from", From)("to", To)("conditions", Conditions)("exitTime", ExitTime); }
};

struct AnimatorLayer {
    std::vector<AnimatorState> States;  // it begins in the first
    std::vector<AnimatorTransition> Transitions;
    const AnimatorState* Find(std::string_view state) const;
    void ListFields(Fields& f) { f("states", States)("transitions", Transitions); }
};

enum class ParameterKind { Int, Bool, Trigger };
ENUM_NAMES(ParameterKind, Int, Bool, Trigger)

struct AnimatorParameter {
    std::string Name;
    ParameterKind Kind = ParameterKind::Trigger;
    int32_t Value = 0;
    void ListFields(Fields& f) { f("name", Name)("kind", Kind)("value", Value); }
};

class AnimatorController : public Asset {
public:
    std::vector<AnimatorLayer> Layers;
    std::vector<AnimatorParameter> Parameters;

    std::vector<Ref<AnimationClip>> Clips() const;  // of all states, in order
    void ListFields(Fields& f) override { f("layers", Layers)("parameters", Parameters); }
};
