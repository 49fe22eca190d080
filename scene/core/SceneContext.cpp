#include "scene/core/SceneContext.h"

#include "app/KelGame.h"
#include "engine/core/Log.h"
#include "engine/object/Node.h"

namespace {

// Scene types with actions, and the last state that has any.
constexpr SceneType acting[] = {SceneType::Login,     SceneType::Guide,    SceneType::Home,   SceneType::RTSZone,
                                SceneType::RTSBattle, SceneType::TDBattle, SceneType::BigMap, SceneType::Inspection};

bool CanAct(SceneType type, SceneStateType state) {
    return state < SceneStateType::Update && std::count(std::begin(acting), std::end(acting), type);
}

class SceneRoutines : public Component {};

Ref<Component> RoutineRunner() {
    Ptr<Node> root = KelGame::Instance().WasSet() ? KelGame::Instance()->GetNode() : nullptr;
    Ptr<Node> node = root.WasSet() ? root->Find("SceneRoutine") : nullptr;
    if (!node.WasSet()) node = Node::Create("SceneRoutine", root);
    return node->GetOrAdd<SceneRoutines>();
}

}  // namespace

void SceneBasic::SetSceneType(SceneType type) {
    LastSceneType = CurrentSceneType;
    CurrentSceneType = type;
}

void SceneBasic::SetFloatingSceneType(SceneType type) {
    if (type != SceneType::None) PreFloatingSceneType = CurrentSceneType;
    FloatingSceneType = type;
}

void SceneActionController::Add(SceneType type, SceneStateType state, const Callback<SceneType>& action) {
    if (CanAct(type, state)) actions[{type, state}].AddListener(action);
}

void SceneActionController::Remove(SceneType type, SceneStateType state, const Callback<SceneType>& action) {
    if (auto found = actions.find({type, state}); found != actions.end()) found->second.RemoveListener(action);
}

void SceneActionController::Invoke(SceneType type, SceneStateType state, SceneType argument) {
    if (auto found = actions.find({type, state}); found != actions.end())
        found->second.InvokeGuarded(EnumText(type) + " " + EnumText(state), argument);
}

SceneObjectContext::SceneObjectContext(SceneSystem& system)
    : System(system), Layers(*this), Routines(RoutineRunner()) {}
