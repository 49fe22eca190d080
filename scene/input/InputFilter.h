#pragma once
// The one filter between fingers and the scene. Each frame it decides whether the scene may see the input at all, and
// turns it into presses, pinches, and glides that go on after them.

#include "engine/object/Node.h"
#include "engine/reactive/ReactiveProperty.h"
#include "engine/time/Routine.h"
#include "scene/input/SingleTouch.h"

class SceneObjectContext;

enum class InputState { None = 0, TwoPointTouch = 1, MiddleMouse = 2, PressDown = 3, PressUp = 4, Move = 5 };

// What the camera does after a drag or a pinch has ended.
class InputFlippingProperty : public Counted {
public:
    enum class After { Move, Zoom };

    void SetCamera(Ref<CameraProperty> newCamera) { camera = std::move(newCamera); }
    void OnInputActionEnd(After action, Ptr<Component> runner);
    void InterruptFlipping();  // whoever moves the camera himself calls it first
    bool InFlipping() const;   // a glide that still moved was interrupted by this press
    void ClearLastMove() { lastMove = 0; }
    void Clear();

private:
    Routine GlideOn();
    Routine SpringBack();
    void End();

    Ref<CameraProperty> camera;
    Routine running;
    float lastMove = 0;
};

class InputFilterProperty : public Counted {
public:
    explicit InputFilterProperty(SceneObjectContext& context) : context(context) {}

    void InputTrigger();  // each frame of a scene that can be touched

    void SetCamera(Ref<CameraProperty> newCamera);
    void SetInputEnable(bool enable) { enabled = enable; }         // the tutorial forbids it at times
    void SetInputState(InputState newState) { state = newState; }  // without what belongs to the change
    void ClearInputState() { Change(InputState::None, 0); }
    bool IsMoving() const { return moving; }  // a drag goes on: the UI can't take it over
    void Clear();                             // a scene is left

    // UI objects whose selection doesn't hide the scene from the finger.
    void AddUIIgnorObject(Ptr<Node> node);
    void RemoveUIIgnorObject(Ptr<Node> node);
    bool SwallowUiTouchEventEnabled = true;

    SingleTouchInputHandlerProperty Press;
    Ref<InputFlippingProperty> Flipping = Make<InputFlippingProperty>();
    ReactiveProperty<int64_t> ClickNum;  // presses so far
    bool ZoomActive = true;

    // While any living object stands here, the scene gets no input.
    static void BlockInput(Ptr<Node> node);
    static void UnblockInput(Ptr<Node> node);

private:
    bool UiHandlesPointer() const;
    void Change(InputState next, float zoom);
    void FromNone(InputState next, float zoom);
    void FromPinch(InputState next, float zoom);
    void FromPress(InputState from, InputState next);
    void EndPress();
    void Zoom(float amount);
    static float TouchesDiff();

    SceneObjectContext& context;
    Ref<CameraProperty> camera;
    std::vector<Ref<Node>> ignoredUi;
    InputState state = InputState::None;
    bool enabled = true, moving = false;
};
