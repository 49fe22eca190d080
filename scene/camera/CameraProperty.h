#pragma once
// A scene's camera as the game drives it: it moves over the ground and zooms, and never shows what lies outside its
// probe. A move against the border slides along it; a zoom out pushes the view inwards first.

#include <optional>

#include "engine/object/Node.h"
#include "engine/world/Camera.h"
#include "scene/camera/CameraProbe.h"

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
    void SetFovRange(float min, float max, float now, bool probeGrows);
    float OriginalFieldOfView() const { return originalFov; }  // with which its scene begins
    void RevertFieldOfView();
    float GetCurrentFovRatio() const;
    bool IsNearMaxFov(float part) const { return maxFov - FOV() < (maxFov - minFov) * part; }
    bool IsNearMinFov(float part) const { return FOV() - minFov < (maxFov - minFov) * part; }
    bool ChangeFov(float change, bool zooming);
    float LastFovChange = 0;

    // ---- moving. All answer whether the camera moved ----
    // Along the border, if wanted, when the way is barred; that part of the length is kept.
    bool MoveCamera(const Vector3& move, bool alongBorder = true, float borderMoveScale = 1);
    bool MoveCameraByTouch(Vector3& move);  // held to half of what is seen; the caller learns the held move
    void MoveCameraWithoutBorderCheck(const Vector3& place);
    Vector3 LastMove;
    void ClearLastRecord();

    // ---- ground and screen ----
    Vector3 GetLookatPosition() const;                                   // zero when it doesn't look at the ground
    std::optional<Vector3> RaycastOnGround(const Vector3& place) const;  // seen from the camera through a place
    Vector3 GetScreenPos(float deeper) const;                // the world under the pointer, at working depth
    Vector3 GetScreenPos(Vector2 part) const;                // under a part of the screen
    Vector3 GetScreenPosition() const;                       // the ground under the pointer
    Vector2 WorldToScreenPoint(const Vector3& place) const;  // as a part of the screen
    bool IsPointInCameraGround(Vector2 point) const { return probe && probe->IsPointInCameraGround(point); }
    bool IsLineInCameraGround(Vector2 a, Vector2 b) const { return probe && probe->IsLineInCameraGround(a, b); }

    Ptr<CameraProbeProperty> Probe() const { return probe; }
    void SetProbe(Ref<CameraProbeProperty> newProbe);
    void SetLock(bool lock) { locked = lock; }      // neither moves nor zooms
    bool LockFlipping = false, LockMoving = false;  // for the finger only
    void SetZMoveScale(float scale) { zMoveScale = scale; }
    void SetShakeRange(float radius) { shakeRadius = radius; }
    void EnableCamera(bool enable);
    // A second camera on top that shows one layer.
    void CreateClone(int layer);
    void DestroyClone();
    void Clear();

private:
    void Move(const Vector3& move);
    bool TouchesBorder();
    bool TryMove(const Vector3& move);  // undone when it touches the border
    bool PushInwards(Vector2 push);

    std::string name;
    Ref<Camera> camera;
    Ref<CameraProbeProperty> probe;
    Ref<Node> clone;
    Vector3 position;
    float groundHeight, depth = 2, originalFov, minFov = 8, maxFov = 30, zMoveScale = 1;
    float shakeRadius = 0;
    size_t shakeStep = 0;
    bool probeGrows = false, locked = false;
};
