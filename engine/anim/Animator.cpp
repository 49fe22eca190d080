/*
 * Plays the states of a controller's layers and follows the transitions between them. Restart
 * copies the drawn parameters and enters the first state of each layer; it runs at the next use
 * after begun was cleared, as At, Set and Advance check that flag. In a frame, Advance takes the
 * layers in turn: each may follow one transition, then its time moves on, its clip is shown and
 * the texts are sent. Without a controller there is one layer that only remembers a name and a
 * time.
 */
#include "engine/anim/Animator.h"

const AnimatorState* AnimatorLayer::Find(std::string_view name) const {
    for (const AnimatorState& state : States)
        if (state.Name == name) return &state;
    return nullptr;
}

std::vector<Ref<AnimationClip>> AnimatorController::Clips() const {
    std::vector<Ref<AnimationClip>> clips;
    for (const AnimatorLayer& layer : Layers)
        for (const AnimatorState& state : layer.States)
            if (state.Clip) clips.push_back(state.Clip);
    return clips;
}

void Animator::ListFields(Fields& f) { f("controller", controller)("speed", Speed); }

// Nothing is entered yet: the old layers stay until the next use restarts them, so a listener can
// call this in the middle of Advance.
void Animator::SetController(Ptr<AnimatorController> newController) {
    controller = newController;
    begun = false;
}

// Into the first state of each layer; the parameters take their drawn values.
void Animator::Restart() {
    // Set first: Enter goes through At, which would otherwise restart again without end.
    begun = true;
    layers.clear();
    // At least one layer, so that At has something to clamp to: with two layers, 5 gives the
    // second and -1 the first.
    layers.resize(controller ? std::max<size_t>(controller->Layers.size(), 1) : 1);
    if (!controller) return;
    parameters = controller->Parameters;
    for (size_t i = 0; i < controller->Layers.size(); ++i)
        if (!controller->Layers[i].States.empty()) Enter(static_cast<int>(i), controller->Layers[i].States[0].Name, 0);
}

// Switching an object off and on again plays it anew; switching off the animator alone only halts it.
void Animator::OnDisable() {
    Animated::OnDisable();
    if (!GetNode()->IsActiveInTree()) begun = false;
}

Animator::Playing& Animator::At(int layer) {
    if (!begun) Restart();
    return layers[std::clamp<int>(layer, 0, static_cast<int>(layers.size()) - 1)];
}

bool Animator::HasState(std::string_view state, int layer) const {
    if (!controller) return true;
    return layer >= 0 && layer < static_cast<int>(controller->Layers.size()) && controller->Layers[layer].Find(state);
}

void Animator::Play(std::string_view state, int layer, float from) {
    if (HasState(state, layer)) Enter(layer, state, from);
}

void Animator::Enter(int layer, std::string_view name, float from) {
    Playing& playing = At(layer);
    playing.name = name;
    playing.state = controller ? controller->Layers[layer].Find(name) : nullptr;
    // Comes after state is set, as StateLength reads it. from is a share of the length: 0.5 in a
    // clip of 4 seconds starts at 2 seconds.
    playing.time = from * StateLength(layer);
}

const std::string& Animator::StateName(int layer) { return At(layer).name; }

float Animator::StateLength(int layer) {
    const AnimatorState* state = At(layer).state;
    return state && state->Clip && state->Clip->Length > 0 ? state->Clip->Length : UndrawnLength;
}

// Counted in rounds and not wrapped: 3 seconds into a clip of 2 gives 1.5. StateLength is above 0,
// so it can divide.
float Animator::StateTime(int layer) { return static_cast<float>(At(layer).time / StateLength(layer)); }

std::vector<Ref<AnimationClip>> Animator::PlayingClips(int layer) {
    const AnimatorState* state = At(layer).state;
    if (!state || !state->Clip) return {};
    return {state->Clip};
}

// ---- parameters ----

void Animator::Set(const std::string& name, ParameterKind kind, int32_t value) {
    if (!begun) Restart();  // later, that would reset the parameter
    for (AnimatorParameter& each : parameters)
        if (each.Name == name) {
            // Only the value changes. The kind stays as drawn, so a drawn trigger is used up even
            // when it was set through SetInteger.
            each.Value = value;
            return;
        }
    parameters.push_back({name, kind, value});
}

int32_t Animator::GetInteger(const std::string& name) const {
    // Before the start the drawn values are read, since a const method can't restart.
    for (const AnimatorParameter& each : begun || !controller ? parameters : controller->Parameters)
        if (each.Name == name) return each.Value;
    return 0;
}

void Animator::SetInteger(const std::string& name, int32_t value) { Set(name, ParameterKind::Int, value); }
void Animator::SetBool(const std::string& name, bool value) { Set(name, ParameterKind::Bool, value); }

void Animator::SetTrigger(const std::string& name) {
    // Without a controller there are no transitions to fire, so the trigger's name is entered as
    // the state.
    if (controller)
        Set(name, ParameterKind::Trigger, 1);
    else
        Enter(0, name, 0);
}

bool Animator::Holds(const AnimatorCondition& condition) const {
    int32_t value = GetInteger(condition.Parameter);
    switch (condition.Kind) {
        case ConditionKind::IsSet: return value != 0;
        case ConditionKind::IsNotSet: return value == 0;
        case ConditionKind::Equals: return value == condition.Value;
        case ConditionKind::NotEqual: return value != condition.Value;
        case ConditionKind::Greater: return value > condition.Value;
        case ConditionKind::Less: return value < condition.Value;
    }
    return false;
}

bool Animator::MayFollow(const AnimatorTransition& transition, int layer) {
    if (!transition.From.empty() && transition.From != StateName(layer)) return false;
    // Below 0 there is no exit time. With 0.8 and a clip of 2 seconds the way opens at 1.6
    // seconds.
    if (transition.ExitTime >= 0 && StateTime(layer) < transition.ExitTime) return false;
    return std::ranges::all_of(transition.Conditions, [&](const AnimatorCondition& each) { return Holds(each); });
}

// A trigger counts once.
void Animator::UseTriggers(const std::vector<AnimatorCondition>& conditions) {
    for (AnimatorParameter& each : parameters) {
        const bool isUsed = std::ranges::any_of(
            conditions, [&](const AnimatorCondition& condition) { return condition.Parameter == each.Name; });
        if (isUsed && each.Kind == ParameterKind::Trigger) each.Value = 0;
    }
}

// The first one that holds.
void Animator::FollowTransitions(int layer) {
    for (const AnimatorTransition& transition : controller->Layers[layer].Transitions) {
        if (!MayFollow(transition, layer)) continue;
        // The layers share the parameters: a trigger used up here is already gone when the next
        // layer looks.
        UseTriggers(transition.Conditions);
        Enter(layer, transition.To, 0);
        return;
    }
}

void Animator::Advance(double seconds) {
    if (!begun) Restart();
    Ref<AnimatorController> current = controller;  // a listener may set another one
    for (size_t i = 0; i < layers.size() && controller == current; ++i) {
        int layer = static_cast<int>(i);
        if (controller && i < controller->Layers.size()) FollowTransitions(layer);
        Playing& playing = layers[i];
        double from = playing.time;
        // Runs on past the clip's length. ClipPose wraps it for a loop, and needs the unwrapped
        // times to send the texts of each round.
        playing.time += seconds * Speed * (playing.state ? playing.state->Speed : 1);
        if (!playing.state) continue;
        Ref<AnimationClip> clip = playing.state->Clip;
        double to = playing.time;
        ClipPose pose = std::move(playing.pose);  // the clip may deactivate something whose hook starts the layers anew
        pose.Show(GetNode(), clip, to);
        // playing may refer to a layer that no longer exists, which is why clip, from and to were
        // copied before the clip was shown, and the index is checked again.
        if (i < layers.size()) layers[i].pose = std::move(pose);
        ClipPose::SendTexts(GetNode(), clip, from, to);
    }
}
