#pragma once
// What all layers and entities share: the scenes of the moment, the layers, the logic clock, the actions that systems
// registered for scene states, and the runner of the framework's routines.

#include <map>

#include "engine/core/SafeAction.h"
#include "scene/core/LayerManager.h"
#include "scene/core/SceneTypes.h"
#include "scene/properties/processes/RoutineObjectProperty.h"

class SceneSystem;

struct SceneBasic {
    ::SceneType LastSceneType = ::SceneType::None;         // before the last switch; equal to SceneType if he stayed
    ::SceneType SceneType = ::SceneType::None;             // the current one; during a switch already the new one
    ::SceneType PreFloatingSceneType = ::SceneType::None;  // over which the floating scene was opened
    ::SceneType FloatingSceneType = ::SceneType::None;

    void SetSceneType(::SceneType type);
    void SetFloatingSceneType(::SceneType type);
};

// Callbacks of systems for the moment when a scene type reaches a scene state. Scenes without switches of their own
// (None, Empty, Visit) and the states from Update on have none: adding one there does nothing.
class SceneActionController {
public:
    SceneActionController();

    // At PreEnter and Entering, `action` gets LastSceneType; at exits, the scene that comes next; otherwise `type`.
    void AddSceneStateAction(SceneType type, SceneStateType state, const Callback<SceneType>& action);
    void RemoveSceneStateAction(SceneType type, SceneStateType state, const Callback<SceneType>& action);
    void Invoke(SceneType type, SceneStateType state, SceneType argument);  // each listener under its own guard
    void Clear() { actions.clear(); }                                       // for good: none can be added any more

private:
    SafeAction<SceneType>* GetAction(SceneType type, SceneStateType state);

    std::map<std::pair<SceneType, SceneStateType>, SafeAction<SceneType>> actions;
};

class SceneObjectContext {
public:
    // Seconds. Two names for one value; only LogicTime depends on it.
    static constexpr float LOGIC_FRAME_DELTA = 0.05f, LOGIC_FRAME_DELTA_FIX = LOGIC_FRAME_DELTA;

    explicit SceneObjectContext(::SceneSystem& system);

    ::SceneType CurrentSceneType() const { return BasicInfo.SceneType; }
    template <class T>
    Ptr<T> Layer() const {
        return LayerManager.TryGetLayer<T>();
    }

    ::SceneSystem& SceneSystem;
    SceneBasic BasicInfo;
    ::LayerManager LayerManager;
    SceneActionController SceneAction;
    int32_t LogicFrame = 0;              // only tests read it
    float LogicTime = 0;                 // one delta more each frame, however long that was; only tests read it
    Ref<RoutineObjectProperty> Routine;  // every routine of the framework runs on it
};

SceneObjectContext& Scenes();
