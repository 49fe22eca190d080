#pragma once
// The entity that stands for a scene's camera: it shows and hides it, and brings a place of the ground to a chosen part
// of the screen, at once or over some frames.

#include "scene/camera/CameraProperty.h"
#include "scene/core/SceneEntity.h"

class CameraEntity : public BindingPropertyEntity {
public:
    CameraEntity() : BindingPropertyEntity(EntityType::Camera) {}

    Ptr<CameraProperty> GetCamera() const { return camera; }
    // The entity stays with its first camera; later calls only take over where that one stands.
    void SetCamera(const std::string& name, Ptr<Camera> target, float groundHeight);
    void ShowCamera();
    void HideCamera();

    Vector3 GetLookatPosition() const { return camera ? camera->GetLookatPosition() : Vector3::Zero; }
    std::optional<Vector3> GetCurrentPostion(Vector2 focusPoint) const;  // the ground at that part of the screen

    void FocusCameraImediatly(const Vector3& place, Vector2 focusPoint, std::optional<float> fov = {});
    void SetCameraPosition(const Vector3& place, std::optional<float> fov = {});
    // Takes about a second divided by the scale. One runs at a time; a replaced one never calls back.
    void FocusCameraGradiently(const Vector3& place, Vector2 focusPoint, std::optional<float> fov = {},
                               Callback<> callback = nullptr, float moveScale = 1);
    void RevertCameraGradiently(const Vector3& place, float fov);
    void CancelCameraFocus();

    void Clear() override;

private:
    void Show(bool show);
    Routine Focus(Vector3 place, Vector2 focusPoint, std::optional<float> fov, Callback<> callback, float moveScale);
    Routine Glide(Vector3 from, Vector3 to, std::optional<float> fov, Callback<> callback, float moveScale);
    void Run(Routine routine);

    Ref<CameraProperty> camera;
    Routine running;
};
