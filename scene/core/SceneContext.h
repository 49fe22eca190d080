#pragma once
// What all layers and entities share: the scenes of the moment, the layers, the logic clock, the actions that systems
// registered for scene states, and the runner of the framework's routines.

#include <map>

#include "engine/core/SafeAction.h"
#include "engine/object/Component.h"
#include "scene/core/LayerManager.h"
#include "scene/core/SceneTypes.h"

class SceneSystem;

struct SceneBasic {
    SceneType LastSceneType = SceneType::None;
    SceneType CurrentSceneType = SceneType::None;
    SceneType PreFloatingSceneType = SceneType::None;  // over which the floating scene was opened
    SceneType FloatingSceneType = SceneType::None;

    void SetSceneType(SceneType type);
    void SetFloatingSceneType(SceneType type);
};

// Callbacks of systems for the moment when a scene type reaches a scene state. Scenes without switches of their own
// (None, Empty, Visit) and the states from Update on have none: adding one there does nothing.
class SceneActionController {
public:
    void Add(SceneType type, SceneStateType state, const Callback<SceneType>& action);
    void Remove(SceneType type, SceneStateType state, const Callback<SceneType>& action);
    void Invoke(SceneType type, SceneStateType state, SceneType argument);  // each listener under its own guard

private:
    std::map<std::pair<SceneType, SceneStateType>, SafeAction<SceneType>> actions;
};

class SceneObjectContext {
public:
    static constexpr float LOGIC_FRAME_DELTA = 0.05f;

    explicit SceneObjectContext(SceneSystem& system);

    SceneType CurrentSceneType() const { return BasicInfo.CurrentSceneType; }
    template <class T>
    Ptr<T> Layer() const {
        return Layers.Find<T>();
    }

    SceneSystem& System;
    SceneBasic BasicInfo;
    LayerManager Layers;
    SceneActionController Actions;
    int32_t LogicFrame = 0;
    float LogicTime = 0;      // moves on by one delta each frame, however long the frame was
    Ref<Component> Routines;  // every routine of the framework runs on it; StopAllRoutines ends them
};
