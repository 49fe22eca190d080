#pragma once
// A scene's camera as the game drives it: it moves over the ground and zooms, and never shows what lies outside its
// probe. A move against the border slides along it; a zoom out pushes the view inwards first.

#include <optional>

#include "engine/object/Node.h"
#include "engine/world/Camera.h"
#include "scene/camera/CameraProbe.h"

// Shakes the camera through eight places around its position, one each time it is moved.
struct CameraShakeProperty {
    float Radius = 0;
    size_t Step = 0;
    Vector3 Shake(const Vector3& place);
};

class CameraProperty : public Counted {
public:
    CameraProperty(std::string name, Ptr<Camera> camera, float groundHeight);

    const std::string& Name() const { return name; }
    Ptr<Camera> Target() const { return camera; }         // not alive once its scene is gone
    const Vector3& Position() const { return position; }  // without the shake
    Vector3 Forward() const { return camera->GetNode()->Forward(); }
    void RefreshPosition();  // after something else moved the camera

    // ---- zoom: the orthographic size or the field of view ----
    float FOV() const { return camera->Zoom(); }
    float MinFov() const { return minFov; }
    float MaxFov() const { return maxFov; }
    // With `needScale` the probe grows and shrinks with the zoom.
    void SetFovRange(float min, float max, float now, bool needScale);
    float OriginalFieldOfView() const { return originalFov; }  // with which its scene begins
    void RevertFieldOfView();
    float GetCurrentFovRatio() const;
    bool IsNearMaxFov(float part) const { return maxFov - FOV() < (maxFov - minFov) * part; }
    bool IsNearMinFov(float part) const { return FOV() - minFov < (maxFov - minFov) * part; }
    bool ChangeFov(float change, bool zooming);  // `zooming`: by a finger; at the border this pushes the view inwards
    float LastFovChange = 0;

    // ---- moving. All return whether the camera moved ----
    // If the border blocks the move and `tryBorder` is set, the camera moves along it by `borderMoveScale` of the
    // length.
    bool MoveCamera(const Vector3& move, bool tryBorder = true, float borderMoveScale = 1);
    bool MoveCamera(Vector2 onGround) { return MoveCamera({onGround.x, 0, onGround.y}); }
    // Limits `move` to half of the visible area; the caller gets the limited move back.
    bool MoveCameraByTouch(Vector3& move, bool tryBorder = true, float borderMoveScale = 1);
    void MoveCameraWithoutBorderCheck(const Vector3& place);
    Vector3 LastMove;
    void ClearLastRecord();

    // ---- ground and screen. Parts of the screen go from 0 to 1 ----
    Vector3 GetLookatPosition() const;  // zero when it doesn't look at the ground
    // The ground behind or before a place, as the camera sees it.
    std::optional<Vector3> RaycastOnGround(const Vector3& place) const;
    Vector3 GetScreenPos(float deeper) const;                // the world under the pointer, at working depth
    Vector3 GetScreenPos(Vector2 part) const;                // under a part of the screen
    Vector3 GetScreenPosition() const;                       // the ground under the pointer; zero without any
    Vector2 WorldToScreenPoint(const Vector3& place) const;  // as a part of the screen
    bool IsPointInCameraGround(Vector2 point) const { return probe && probe->IsPointInCameraGround(point); }
    bool IsLineInCameraGround(Vector2 a, Vector2 b) const { return probe && probe->IsLineInCameraGround(a, b); }
    float CameraDeep = 2;  // the working depth: from the camera to the ground at which it looked first
    void SetZMoveScale(float scale) { zMoveScale = scale; }  // of GetScreenPos's extra depth; each scene has its own

    Ptr<CameraProbeProperty> Probe() const { return probe; }
    void SetProbe(Ref<CameraProbeProperty> newProbe);
    void SetLock(bool lock) { locked = lock; }  // neither moves nor zooms
    // For the finger only: whether it drags the camera, and whether that glides on.
    void EnableMoving(bool enable) { lockMoving = !enable; }
    void EnableFlipping(bool enable) { lockFlipping = !enable; }
    bool LockMoving() const { return lockMoving; }  // this and the next only answer
    bool LockFlipping() const { return lockFlipping; }

    void SetShakeRange(float range) { shake.Radius = range; }
    void EnableCamera(bool enable);  // also as the listener for sounds
    // A second camera on top that shows one layer.
    void CreateClone(int layer);  // only tests call it
    void DestroyClone();
    void Clear();

private:
    void Place();
    bool TouchesBorder();
    bool TryMove(const Vector3& move);  // undone when it touches the border
    bool TryPush(Vector2 push);
    bool ReturnInside();
    Ray SightThrough(const Vector3& place) const;
    std::optional<Vector3> GroundOn(const Ray& sight) const;

    std::string name;
    Ref<Camera> camera;
    Ref<CameraProbeProperty> probe;
    Ref<Node> clone;
    CameraShakeProperty shake;
    Vector3 position;
    float groundHeight, originalFov, minFov = 8, maxFov = 30, zMoveScale = 1;
    bool probeGrows = false, locked = false, lockMoving = false, lockFlipping = false;
};

// The zoom of a gesture: two fingers that come together widen the view, and so does a wheel turned towards the player.
class CameraZoomProperty {
public:
    static constexpr float TouchZoomScale = 0.02f, MouseZoomScale = 0.02f;  // of a pixel
    static float GetTouchesDiff();  // by how many pixels two fingers came together in this frame

    Ref<CameraProperty> OperatingCamera;
    bool Active = true;
    void OnZooming(float change);
    void Clear();
};
