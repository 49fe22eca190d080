#pragma once
// A layer is one slice of the scene framework: the layer of one scene type, or a service that takes part in every
// scene. The layer manager drives it: it sets the layer's state, calls the hook of that state and waits for the routine
// that the hook returns, if any.

#include "engine/time/Routine.h"
#include "scene/core/SceneTypes.h"

class SceneObjectContext;
class SingleTouchInputHandlerProperty;

class ILayerInterface : public Counted {
public:
    ILayerInterface(SceneObjectContext& context, SceneType sceneType, LayerType layerType)
        : SceneContext(context), sceneType(sceneType), layerType(layerType) {}

    SceneObjectContext& SceneContext;

    SceneType GetSceneType() const { return sceneType; }
    LayerType GetLayerType() const { return layerType; }
    SceneStateType StateType() const { return stateType; }
    void SetStateType(SceneStateType state) { stateType = state; }

    // ---- life ----
    virtual void OnInit(SceneType type) {}
    virtual void AfterLogin(SceneType type) {}
    // Each frame during a switch, and until its scene is first entered. Once left, it isn't called.
    virtual void OnPending() {}
    virtual void OnUpdate() {}  // each frame while its scene is entered
    virtual void OnLateUpdate() {}
    virtual void OnPreLeave() {}  // before the scene system is destroyed
    virtual void OnLeave() {}
    virtual void OnDestroy() {}

    // ---- steps of a switch ----
    virtual Routine OnPreSwitch(SceneType from, SceneType to) { return {}; }
    virtual Routine OnSwitching(SceneType from, SceneType to) { return {}; }
    virtual Routine OnPostSwitch(SceneType from, SceneType to) { return {}; }
    virtual Routine OnPreEnter(SceneType from, SceneType to) { return {}; }
    virtual Routine OnEntering(SceneType from, SceneType to) { return {}; }
    virtual Routine OnPostEnter(SceneType from, SceneType to) { return {}; }

    // Its scene was entered: what a tap or a drag means there. The listeners end with the next switch.
    virtual void ListenToTouch(SingleTouchInputHandlerProperty& press) {}

    // ---- scene layers only ----
    // True: if its scene is requested while it is shown, it is entered like another scene, without an exit, instead of
    // returning.
    virtual bool IsEnteredAgain() const { return false; }
    virtual Routine OnPreExit(SceneType to) { return {}; }
    virtual Routine OnExiting(SceneType to) { return {}; }
    virtual Routine OnPostExit(SceneType to) { return {}; }
    virtual Routine OnClear(SceneType own) { return {}; }
    virtual Routine OnPreReturn(SceneType to) { return {}; }  // its scene is asked for again while it stands
    virtual Routine OnReturning(SceneType to) { return {}; }
    virtual Routine OnPostReturn(SceneType to) { return {}; }
    virtual Routine OnPreOpenFloating() { return {}; }  // a floating layer opens over it
    virtual Routine OnOpenFloating() { return {}; }
    virtual Routine OnPostOpenFloating() { return {}; }

private:
    SceneType sceneType;
    LayerType layerType;
    SceneStateType stateType = SceneStateType::Pending;
};
