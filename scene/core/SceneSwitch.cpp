// How one scene follows another (LayerManager::SwitchScene). A switch is a short plan of routines, run one after the
// other; each of them drives layers through scene states: set the state, call the hook, wait for its routine, call the
// actions of the systems.
//
//   first scene          SwitchIn(new)
//   another scene        Exit(old) SwitchIn(new) Clear(old)
//   the same again       SwitchCommonLayers Return(scene), or SwitchIn(scene) where its layer wants that
//   open a floating one  OpenFloating(scene, floating)
//   close it, back       ExitFloating(floating) Return(scene)
//   close it, onward     Exit(floating) Exit(old) SwitchIn(new) Clear(old)
//
// So far only tests have a floating scene.

#include "engine/core/Log.h"
#include "foundation/basic/logging/CriticalEvent.h"
#include "scene/core/SceneContext.h"

using State = SceneStateType;
using Layer = Ref<ILayerInterface>;

class SceneSwitch : public Counted {
public:
    SceneSwitch(SceneObjectContext& context, Callback<> callback) : context(context), callback(std::move(callback)) {}

    void Plan(const Layer& target, SceneType type);
    void Start(const Ref<SceneSwitch>& before);

private:
    // Independent: all layers without a scene of their own. Common: only those that take part in every scene.
    enum class Group { Independent, Common };

    void PlanExitOfFloating(const Layer& target, SceneType type);
    static Routine Run(Ref<SceneSwitch> self, Routine before);
    Routine SwitchIn(Layer layer);
    Routine Enter(Layer layer, Group with);
    Routine Exit(Layer layer, SceneType listenersOf, SceneType to);
    Routine ExitFloating(Layer layer, SceneType to);
    Routine Clear(Layer layer);
    Routine Return(Layer layer);
    Routine OpenFloating(Layer below, Layer layer);
    Routine SwitchCommonLayers(SceneType to);

    Routine StepThroughServices(Group group, State state, SceneType to);
    Routine Step(Layer layer, State state, SceneType from, SceneType to);
    Routine RunHook(std::string during, Function<Routine> hook);
    Routine CallHook(ILayerInterface& layer, State state, SceneType from, SceneType to);
    void CallActions(SceneType type, State state, SceneType argument) {
        context.SceneAction.Invoke(type, state, argument);
    }
    SceneType From() const { return context.BasicInfo.LastSceneType; }
    void EndSwitching() {  // unless the next switch has begun
        if (context.LayerManager.latestSwitch == this) context.LayerManager.switching = false;
    }

    SceneObjectContext& context;
    Callback<> callback;
    std::vector<Routine> plan;  // each switch has its own: the next may be asked for before this one has ended
    Routine running;
};

LayerManager::LayerManager(SceneObjectContext& context) : context(context) {}

void LayerManager::SwitchScene(SceneType type, std::optional<Vector3> cameraLookat, Callback<> callback) {
    if (switching) return;
    CriticalEvent::Begin(CriticalEventType::SceneSwitch, EnumText(type));
    Layer target = TryGetLayer(type);
    if (target == nullptr || !context.Routine->IsOn()) {
        Log::Warning("there is no layer for the scene {0} yet", EnumText(type));
        return;
    }
    switching = true;
    CameraLookat = cameraLookat;
    Ref<SceneSwitch> before = std::exchange(latestSwitch, Make<SceneSwitch>(context, std::move(callback)));
    Ref<SceneSwitch> newSwitch = latestSwitch;
    newSwitch->Plan(target, type);
    newSwitch->Start(before);
}

void SceneSwitch::Plan(const Layer& target, SceneType type) {
    SceneBasic& info = context.BasicInfo;
    const bool opensFloating = target->GetLayerType() == LayerType::Floating;
    if (!opensFloating) info.SetSceneType(type);
    const bool leavesFloating = info.FloatingSceneType != SceneType::None;
    const SceneType previousType = leavesFloating ? info.PreFloatingSceneType : info.LastSceneType;
    if (leavesFloating) PlanExitOfFloating(target, type);
    if (opensFloating) {
        info.SetFloatingSceneType(type);
        plan.push_back(OpenFloating(context.LayerManager.TryGetLayer(info.SceneType), target));
        return;
    }

    const Layer previous =
        previousType == SceneType::None ? Layer() : Layer(context.LayerManager.TryGetLayer(previousType));
    if (previous == nullptr) {
        plan.push_back(SwitchIn(target));
    } else if (type != info.LastSceneType) {
        plan.push_back(Exit(previous, info.LastSceneType, target->GetSceneType()));
        plan.push_back(SwitchIn(target));
        plan.push_back(Clear(previous));
    } else if (leavesFloating) {
        return;  // back to the scene below: that is planned already
    } else if (target->IsEnteredAgain()) {
        plan.push_back(SwitchIn(target));
    } else {
        plan.push_back(SwitchCommonLayers(type));
        plan.push_back(Return(target));
    }
}

// Ends the scene that floats over another, and returns to the one below if that is asked for.
void SceneSwitch::PlanExitOfFloating(const Layer& target, SceneType type) {
    SceneBasic& info = context.BasicInfo;
    if (Layer open = context.LayerManager.TryGetLayer(info.FloatingSceneType); open != nullptr)
        plan.push_back(type == info.PreFloatingSceneType ? ExitFloating(open, type)
                                                         : Exit(open, open->GetSceneType(), type));
    if (type == info.LastSceneType) plan.push_back(Return(target));
    info.SetFloatingSceneType(SceneType::None);
}

void SceneSwitch::Start(const Ref<SceneSwitch>& before) {
    running = Run(this, before ? before->running : Routine());
    context.Routine->StartRoutine(running);
}

// The previous switch may still run its last steps, for example if its callback requested this one.
Routine SceneSwitch::Run(Ref<SceneSwitch> self, Routine before) {
    if (before.IsRunning()) co_await before;
    for (size_t i = 0; i < self->plan.size(); ++i) co_await self->plan[i];
    Guard("the callback of a scene switch", [&] { std::exchange(self->callback, nullptr)(); });
    self->context.LayerManager.AfterSwitch.InvokeGuarded("the end of a scene switch");
    CriticalEvent::End(CriticalEventType::SceneSwitch, EnumText(self->context.BasicInfo.SceneType));
    self->EndSwitching();
}

// ---- the routines ----

Routine SceneSwitch::SwitchIn(Layer layer) {
    SceneType type = layer->GetSceneType();
    for (State state : {State::PreSwitch, State::Switching, State::PostSwitch}) {
        co_await StepThroughServices(Group::Independent, state, type);
        co_await Step(layer, state, From(), type);
        CallActions(type, state, type);
    }
    co_await Enter(layer, Group::Independent);
    EndSwitching();
}

Routine SceneSwitch::Enter(Layer layer, Group with) {
    SceneType type = layer->GetSceneType();
    for (State state : {State::PreEnter, State::Entering, State::PostEnter}) {
        co_await StepThroughServices(with, state, type);
        co_await Step(layer, state, From(), type);
        CallActions(type, state,
                    state == State::PostEnter ? type : From());  // before that, systems hear where it comes from
    }
    layer->SetStateType(State::Update);
}

Routine SceneSwitch::Exit(Layer layer, SceneType listenersOf, SceneType to) {
    for (State state : {State::PreExit, State::Exiting, State::PostExit}) {
        co_await Step(layer, state, From(), to);
        CallActions(listenersOf, state, to);
    }
}

Routine SceneSwitch::ExitFloating(Layer layer, SceneType to) {
    co_await Exit(layer, layer->GetSceneType(), to);
    co_await SwitchCommonLayers(to);
}

Routine SceneSwitch::Clear(Layer layer) { co_await Step(layer, State::Clear, From(), layer->GetSceneType()); }

Routine SceneSwitch::Return(Layer layer) {
    SceneType type = layer->GetSceneType();
    co_await StepThroughServices(Group::Common, State::PreEnter, type);
    co_await Step(layer, State::PreReturn, From(), type);
    co_await StepThroughServices(Group::Common, State::Entering, type);
    CallActions(type, State::PreReturn, type);
    co_await Step(layer, State::Returning, From(), type);
    CallActions(type, State::Returning, type);
    co_await StepThroughServices(Group::Common, State::PostEnter, type);
    co_await Step(layer, State::PostReturn, From(), type);
    CallActions(type, State::PostReturn, type);
    layer->SetStateType(State::Update);
    EndSwitching();
}

Routine SceneSwitch::OpenFloating(Layer below, Layer layer) {
    if (below != nullptr)
        for (auto hook : {&ILayerInterface::OnPreOpenFloating, &ILayerInterface::OnOpenFloating,
                          &ILayerInterface::OnPostOpenFloating})
            co_await RunHook("opening a scene over another", {below, hook});
    SceneType type = layer->GetSceneType();
    for (State state : {State::PreSwitch, State::Switching, State::PostSwitch}) {
        co_await StepThroughServices(Group::Common, state, type);
        co_await Step(layer, state, context.BasicInfo.PreFloatingSceneType, type);
        CallActions(type, state, type);
    }
    co_await Enter(layer, Group::Common);
    EndSwitching();
}

Routine SceneSwitch::SwitchCommonLayers(SceneType to) {
    for (State state : {State::PreSwitch, State::Switching, State::PostSwitch})
        co_await StepThroughServices(Group::Common, state, to);
}

// ---- steps ----

Routine SceneSwitch::StepThroughServices(Group group, State state, SceneType to) {
    for (size_t i = 0; i < context.LayerManager.Layers().size(); ++i) {
        Layer layer = context.LayerManager.Layers()[i];
        if (layer->GetSceneType() != SceneType::None) continue;
        if (group == Group::Common && layer->GetLayerType() != LayerType::Common) continue;
        co_await Step(layer, state, From(), to);
        // Services are updated again while the scene's own hook takes its frames.
        if (state == State::PostEnter || state == State::PostSwitch) layer->SetStateType(State::Update);
    }
}

Routine SceneSwitch::Step(Layer layer, State state, SceneType from, SceneType to) {
    layer->SetStateType(state);
    co_await RunHook(EnumText(state) + " of the scene " + EnumText(to),
                     {layer, [=, this] { return CallHook(*layer, state, from, to); }});
}

// A hook that fails is logged, and the switch goes on: a client that can't change scenes any more is worse.
Routine SceneSwitch::RunHook(std::string during, Function<Routine> hook) {
    try {
        if (Routine routine = hook()) co_await routine;
    } catch (const std::exception& error) {
        Log::Caught(during, error);
    }
}

Routine SceneSwitch::CallHook(ILayerInterface& layer, State state, SceneType from, SceneType to) {
    switch (state) {
        case State::PreSwitch: return layer.OnPreSwitch(from, to);
        case State::Switching: return layer.OnSwitching(from, to);
        case State::PostSwitch: return layer.OnPostSwitch(from, to);
        case State::PreEnter: return layer.OnPreEnter(from, to);
        case State::Entering: return layer.OnEntering(from, to);
        case State::PostEnter: return layer.OnPostEnter(from, to);
        case State::PreExit: return layer.OnPreExit(to);
        case State::Exiting: return layer.OnExiting(to);
        case State::PostExit: return layer.OnPostExit(to);
        case State::PreReturn: return layer.OnPreReturn(to);
        case State::Returning: return layer.OnReturning(to);
        case State::PostReturn: return layer.OnPostReturn(to);
        case State::Clear: return layer.OnClear(to);
        default: return {};
    }
}
