#pragma once
// The entity of a scene's camera. It shows and hides the camera, and moves it so that a place on the ground appears at
// a chosen part of the screen, at once or over some frames.

#include "scene/camera/CameraProperty.h"
#include "scene/core/SceneEntity.h"

class CameraEntity : public BindingPropertyEntity {
public:
    // Names of the camera's processes.
    static constexpr const char *FocusCameraName = "focuscamera", *RevertCameraName = "revertcamera";

    CameraEntity() : BindingPropertyEntity(EntityType::Camera) {}

    Ptr<CameraProperty> GetCamera() const { return camera; }
    // The entity stays with its first camera; later calls only take over where that one stands.
    void SetCamera(const std::string& name, Ptr<Camera> target, float groundHeight);
    void SetCameraProbe(Ref<CameraProbeProperty> probe) {
        if (camera) camera->SetProbe(std::move(probe));
    }
    void ShowCamera();  // replaces the application's camera, also as the listener for sounds
    void HideCamera();

    Vector3 GetLookatPosition() const { return camera ? camera->GetLookatPosition() : Vector3::Zero; }
    std::optional<Vector3> GetCurrentPostion(Vector2 focusPoint) const;  // the ground at that part of the screen

    // On the ground that was seen when the camera was last moved or zoomed.
    bool IsPointInCameraGround(Vector2 point) const { return camera && camera->IsPointInCameraGround(point); }
    bool IsLineInCameraGround(Vector2 a, Vector2 b) const { return camera && camera->IsLineInCameraGround(a, b); }

    void FocusCameraImediatly(const Vector3& place, Vector2 focusPoint, std::optional<float> fov = {});
    void FocusCameraNear(const Vector3& place, float fov);  // as near to it as the borders let the view come
    void SetCameraPosition(const Vector3& place, std::optional<float> fov = {});
    // Takes about a second divided by the scale. One runs at a time; a replaced one never calls back.
    void FocusCameraGradiently(const Vector3& place, Vector2 focusPoint, std::optional<float> fov = {},
                               Callback<> callback = nullptr, float moveScale = 1);
    void RevertCameraGradiently(const Vector3& place, float fov);
    // Stops the two above. Place the camera next, as only that lets it glide on after swipes again.
    void CancelCameraFocus() { Process().StopProcess(); }

    void Clear() override;
    void ClearCamera();  // doesn't make the UI the listener for sounds again

private:
    void Show(bool show);
    Routine Focus(Vector3 place, Vector2 focusPoint, std::optional<float> fov, Callback<> callback, float moveScale);
    Routine Glide(Vector3 from, Vector3 to, std::optional<float> fov, Callback<> callback, float moveScale);
    void Run(const char* name, Routine routine);

    Ref<CameraProperty> camera;
};
