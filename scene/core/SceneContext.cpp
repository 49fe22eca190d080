/*
 * Records which scenes are current, previous and floating, sends scene state events to their
 * listeners, and puts the shared context together. The controller fills its map once in the
 * constructor; adding, removing and invoking then go through GetAction, which passes over a pair
 * without an entry.
 */
#include "scene/core/SceneContext.h"

#include "app/KelGame.h"
#include "engine/object/Node.h"
#include "scene/core/SceneSystem.h"

namespace {

// A type that isn't listed here gets no entries in `actions`, and listeners for it are dropped
// without a message.
constexpr SceneType actingScenes[] = {SceneType::Login,   SceneType::Guide,     SceneType::Home,
                                      SceneType::RTSZone, SceneType::RTSBattle, SceneType::TDBattle,
                                      SceneType::BigMap,  SceneType::Inspection};

// Tests may have no KelGame. Each relogin makes a new scene system, which takes over the node.
Ref<RoutineObjectProperty> RoutineRunner() {
    Ptr<Node> root = KelGame::Instance() != nullptr ? KelGame::Instance()->GetNode() : nullptr;
    Ptr<Node> node = root != nullptr ? root->Find("SceneRoutine") : nullptr;
    // With no root the node has no parent, and each call makes another one.
    if (node == nullptr) node = Node::Create("SceneRoutine", root);
    return node->GetOrAdd<RoutineObjectProperty>();
}

}  // namespace

void SceneBasic::SetSceneType(::SceneType type) { LastSceneType = std::exchange(SceneType, type); }

void SceneBasic::SetFloatingSceneType(::SceneType type) {
    // Closing, with None, keeps PreFloatingSceneType, so the scene underneath can still be read
    // afterwards.
    if (type != ::SceneType::None) PreFloatingSceneType = SceneType;
    FloatingSceneType = type;
}

SceneActionController::SceneActionController() {
    // operator[] makes the empty entry; nothing inserts one later. The comparison relies on the
    // order of the enum: states declared before Update get listeners.
    for (SceneType type : actingScenes)
        for (SceneStateType state : EnumValues<SceneStateType>())
            if (state < SceneStateType::Update) actions[{type, state}];
}

SafeAction<SceneType>* SceneActionController::GetAction(SceneType type, SceneStateType state) {
    auto found = actions.find({type, state});
    return found == actions.end() ? nullptr : &found->second;
}

void SceneActionController::AddSceneStateAction(SceneType type, SceneStateType state,
                                                const Callback<SceneType>& action) {
    if (auto* listeners = GetAction(type, state)) listeners->AddListener(action);
}

void SceneActionController::RemoveSceneStateAction(SceneType type, SceneStateType state,
                                                   const Callback<SceneType>& action) {
    if (auto* listeners = GetAction(type, state)) listeners->RemoveListener(action);
}

void SceneActionController::Invoke(SceneType type, SceneStateType state, SceneType argument) {
    if (auto* listeners = GetAction(type, state))
        listeners->InvokeGuarded(EnumText(type) + " " + EnumText(state), argument);
}

// LayerManager gets a context that is still being built. SceneAction and Routine are declared
// after it, so its constructor must not use them.
SceneObjectContext::SceneObjectContext(::SceneSystem& system)
    : SceneSystem(system), LayerManager(*this), Routine(RoutineRunner()) {}

SceneObjectContext& Scenes() { return Systems().Scene()->SceneContext(); }
