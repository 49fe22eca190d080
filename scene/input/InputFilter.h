#pragma once
// The one filter between fingers and the scene. Each frame it decides whether the scene may see the input at all, and
// turns it into presses, pinches, and glides that go on after them.

#include "engine/object/Node.h"
#include "engine/reactive/ReactiveProperty.h"
#include "engine/time/Routine.h"
#include "scene/camera/CameraProperty.h"
#include "scene/input/SingleTouch.h"

class SceneObjectContext;

enum class InputState { None = 0, TwoPointTouch = 1, MiddleMouse = 2, PressDown = 3, PressUp = 4, Move = 5 };

// What the camera does after a drag or a pinch has ended: it glides on, or springs back a little.
class InputFlippingProperty : public Counted {
public:
    enum class After { Move, Zoom };

    // Lengths of a frame's move, in world units.
    static constexpr float MoveFlippingDuration = 0.1f;  // a shorter last move starts no glide
    static constexpr float MoveFlippingMin = 0.01f;      // a glide as short as this is over
    static constexpr float MoveFlippingSpeed = 0.105f;   // part of it that is lost from frame to frame
    // One number for two things. A last change of the zoom by this much decides where it springs; after a smaller one,
    // a limit does that is nearer than this part of the zoom range.
    static constexpr float ZoomFlippingDuration = 0.2f;
    static constexpr float ZoomFlippingSpeed = 0.4f;  // part of the zoom range for each frame, times TouchZoomScale
    static constexpr double ZoomFlippingTime = 0.25;  // seconds

    void SetCamera(Ref<CameraProperty> newCamera) { camera = std::move(newCamera); }
    void OnInputActionEnd(After action, Ptr<Component> runner);
    void InterruptFlipping();                                       // call this before moving the camera
    bool InFlipping() const { return lastMove > MoveFlippingMin; }  // this press stopped a glide that still moved
    void ClearLastMove() { lastMove = 0; }
    void Clear();

private:
    void TurnFromNearLimit();
    Routine GlideOn();
    Routine SpringBack();
    void End();

    Ref<CameraProperty> camera;
    Routine current;
    float lastMove = 0;
};

class InputFilterProperty : public Counted {
public:
    explicit InputFilterProperty(SceneObjectContext& context) : context(context) {}

    void InputTrigger();  // each frame of a scene that can be touched
    void TakeDrag();      // takes over a drag that began on the UI

    void SetCamera(Ref<CameraProperty> newCamera);
    void SetInputEnable(bool enable) { enabled = enable; }         // the tutorial forbids it at times
    void SetInputState(InputState newState) { state = newState; }  // without the actions of a change
    void ClearInputState() { ChangeState(InputState::None); }      // a drag in progress rests for a frame
    bool IsMoving() const { return moving; }                       // a drag goes on: the UI can't take it over
    void Clear();                                                  // a scene is left

    // UI objects whose selection doesn't hide the scene from the finger. Only tests name some.
    void AddUIIgnorObject(Ptr<Node> node);
    void RemoveUIIgnorObject(Ptr<Node> node);
    bool SwallowUiTouchEventEnabled = true;  // off: the scene gets what the UI handles as well

    const Ref<SingleTouchInputHandlerProperty> PressInputProperty = Make<SingleTouchInputHandlerProperty>();
    const Ref<InputFlippingProperty> FlippingProperty = Make<InputFlippingProperty>();
    CameraZoomProperty CameraZoom;
    ReactiveProperty<int64_t> ClickNum;  // presses so far

    static inline bool sDebugForbidInput = false;  // while developers use a window of their own

private:
    bool IsForbidden() const;
    bool UiHandlesPointer() const;
    bool IsPressed() const;
    void OnLifted(const struct Touch& touch);
    void OnNoFinger();
    void ChangeState(InputState next, float pinchPixels = 0);
    void ChangeStateFromNone(InputState next, float pinchPixels);
    void ChangeStateFromZoom(InputState next, float pinchPixels);
    void ChangeStateFromPress(InputState next, float pinchPixels);
    void EndPress();

    SceneObjectContext& context;
    std::vector<Ref<Node>> ignoredUi;
    InputState state = InputState::None;
    bool enabled = true, moving = false;
};
