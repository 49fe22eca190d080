#pragma once
// One press of one finger in a scene: who it belongs to, dragging the camera, clicks and long clicks.

#include <optional>
#include <unordered_map>

#include "engine/core/Disposable.h"
#include "engine/core/SafeAction.h"
#include "engine/math/Vector.h"
#include "scene/core/SceneTypes.h"

class CameraProperty;
struct SceneBasic;

// Anything in a scene that can be touched. It is found by its colliders.
class ITouchable {
public:
    virtual ~ITouchable() = default;
    virtual std::vector<int32_t> GetColliderIds() const = 0;  // instance ids
    virtual void OnTouchDown() {}
    virtual void OnTouchMove(CameraProperty& camera) {}
    virtual void OnTouchUp() {}  // not if the press was a gesture from the border
    virtual void OnClick() {}
    virtual void OnLongClick() {}
    virtual void OnTouchCaptured() {}
    virtual void OnTouchCaptureReleased() {}  // also when a second finger or a change of scene ends it
};

// Presses that begin at the screen's left or right edge are gestures of their own, never clicks. Nobody listens to them
// yet.
class InputBorderEventProperty {
public:
    SafeAction<SceneType> OnPressUpWhenPressDownNearBorder;

    void SetSceneInfo(const SceneBasic* info) { scene = info; }
    // Whether they drag the camera. Only tests call it.
    void SetMoveWhenPressedDownNearBorder(bool move) { dragsFromBorder = move; }
    void CheckBorder();  // at the press
    bool CanMove() const { return !beganAtBorder || dragsFromBorder; }
    bool HasBorderEvent();  // at its end: tells the listeners if it was such a gesture
    void ForgetPress() { beganAtBorder = false; }
    void Clear();

private:
    const SceneBasic* scene = nullptr;
    bool beganAtBorder = false, dragsFromBorder = true;
};

class SingleTouchInputHandlerProperty : public Counted {
public:
    using Ground = std::optional<Vector3>;  // the ground under the press; none when it isn't under it

    static float ClickMoveThreshold();  // pixels
    static bool CheckMoveThreshold;     // off: any movement is a drag

    void SetCamera(Ref<CameraProperty> newCamera) { camera = std::move(newCamera); }
    Ptr<CameraProperty> OperatingCamera() const;
    // Scales the distance that makes a press a drag. Nobody sets it yet.
    void SetMoveThresholdScale(float scale) { thresholdScale = scale; }

    // A click calls OnAnyClick first and OnPostClick last. Between them it calls OnAnyPreClick, the object that was hit
    // and OnAnyPostClick, or only OnNothingClick if nothing was hit.
    SafeAction<Ground> OnAnyClick, OnAnyPreClick, OnAnyPostClick, OnNothingClick, OnPostClick;
    SafeAction<Ground> OnMoveHandle;  // the camera was dragged, by so much
    SafeAction<> OnTouchMove;
    InputBorderEventProperty BorderEvent;

    void OnPressDown();
    void OnMove();
    void OnPressUp();
    void BecomeDrag() {  // however short its distance is
        dragged = true;
        canClick = false;
    }
    void ReleasePress();                        // a second finger came
    void ClearPressDown() { pressed = false; }  // it only stopped a glide: no click follows
    void SimulateClickGround();

    // The holder gets every press, wherever it begins.
    void Capture(Ref<ITouchable> touchable);
    void ReleaseCapture(const Ref<ITouchable>& touchable);
    Ref<ITouchable> CapturedTouchable() const { return captured; }
    // Wins each press whose ray meets one of its colliders, whatever stands before it.
    void RegisterRTSManageTouchable(Ref<ITouchable> touchable) { topPriority = std::move(touchable); }

    void RegisterTouchable(Ref<ITouchable> touchable);
    void UnregisterTouchable(const Ref<ITouchable>& touchable);
    Disposable RegisterTouchableWithCredential(Ref<ITouchable> touchable);  // until it is disposed; nobody calls it yet
    void Clear();

private:
    Ref<ITouchable> PickNearest() const;
    bool IsUnderPointer(const Ref<ITouchable>& touchable) const;
    Ref<ITouchable> Receiver() const { return captured ? captured : touched; }
    void MoveAnchor();  // to the pointer
    void Drag(Vector2 offset);
    void TryLongClick();
    Vector3 DragStep(Vector2 offset) const;
    void Click(const Ref<ITouchable>& target, const Ground& ground);
    bool IsLongPress() const;

    Ref<CameraProperty> camera;
    std::unordered_map<int32_t, Ref<ITouchable>> touchables;  // by collider
    Ref<ITouchable> touched, captured, topPriority;
    Vector2 anchor;       // the pointer at the press, taken along by a drag
    Vector3 anchorPlace;  // the world under it, at the camera's working depth
    double pressTime = 0;
    float thresholdScale = 1;
    bool pressed = false, dragged = false;
    bool canClick = true;  // or make a long click
};
