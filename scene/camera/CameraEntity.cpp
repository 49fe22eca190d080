#include "scene/camera/CameraEntity.h"

#include <cmath>

#include "app/AppBase.h"
#include "foundation/basic/Agent.h"
#include "scene/core/SceneContext.h"

namespace {

constexpr float revertScale = 4;

// On one axis: no farther than `remaining`, and nothing once it has arrived.
float Towards(float step, float remaining) {
    if (step * remaining <= 0) return 0;
    return std::abs(remaining) < std::abs(step) ? remaining : step;
}

}  // namespace

void CameraEntity::SetCamera(const std::string& name, Ptr<Camera> target, float groundHeight) {
    if (camera)
        camera->RefreshPosition();
    else
        camera = Make<CameraProperty>(name, target, groundHeight);
}

void CameraEntity::ShowCamera() { Show(true); }
void CameraEntity::HideCamera() { Show(false); }

void CameraEntity::Show(bool show) {
    if (camera) camera->EnableCamera(show);
    Agent::SetUIAudioListenerEnabled(!show);
    Agent::SetDefaultCameraEnabled(!show);
}

std::optional<Vector3> CameraEntity::GetCurrentPostion(Vector2 focusPoint) const {
    if (!camera || !camera->Target()) return {};
    return camera->RaycastOnGround(camera->GetScreenPos(focusPoint));
}

void CameraEntity::FocusCameraImediatly(const Vector3& place, Vector2 focusPoint, std::optional<float> fov) {
    // Measured before the zoom: whoever changes that aims at the screen's middle, which stays where it is.
    std::optional<Vector3> from = GetCurrentPostion(focusPoint);
    if (!from) return;
    camera->ChangeFov(fov ? *fov - camera->FOV() : 0, /*zooming=*/false);
    Vector3 move = place - *from;
    if (!camera->MoveCamera(move.Flat(), /*tryBorder=*/false) &&
        !camera->MoveCamera({move.x, 0, 0}, /*tryBorder=*/false))
        camera->MoveCamera({0, 0, move.z}, /*tryBorder=*/false);
    camera->ClearLastRecord();
    camera->EnableFlipping(true);
}

void CameraEntity::FocusCameraNear(const Vector3& place, float fov) {
    constexpr int steps = 32;
    FocusCameraImediatly(place, {0.5f, 0.5f}, fov);
    if (!camera) return;
    const Vector3 distance = place - GetLookatPosition();
    for (const Vector3& alongAxis : {Vector3(distance.x, 0, 0), Vector3(0, 0, distance.z)})
        for (int step = steps - 1; step > 0; --step)
            if (camera->MoveCamera(alongAxis * (static_cast<float>(step) / steps), /*tryBorder=*/false)) break;
}

void CameraEntity::SetCameraPosition(const Vector3& place, std::optional<float> fov) {
    if (!camera || !camera->Target()) return;
    camera->ChangeFov(fov ? *fov - camera->FOV() : 0, /*zooming=*/false);
    camera->MoveCamera(place - camera->Target()->GetNode()->Position());
    camera->EnableFlipping(true);
}

void CameraEntity::FocusCameraGradiently(const Vector3& place, Vector2 focusPoint, std::optional<float> fov,
                                         Callback<> callback, float moveScale) {
    Run(FocusCameraName, Focus(place, focusPoint, fov, std::move(callback), moveScale));
}

void CameraEntity::RevertCameraGradiently(const Vector3& place, float fov) {
    if (camera) Run(RevertCameraName, Glide(camera->Position(), place, fov, nullptr, revertScale));
}

void CameraEntity::Run(const char* name, Routine routine) {
    if (!Process().HasProcess(name)) Process().RegisterProcess(Make<FunctionProperty>(name));
    Process().SetProcess(name, std::move(routine));
    Process().StopProcess();
    Process().OnProcessCall(SceneContext().Routine, name);
}

Routine CameraEntity::Focus(Vector3 place, Vector2 focusPoint, std::optional<float> fov, Callback<> callback,
                            float moveScale) {
    if (!camera) co_return;
    // Computes the start of the movement with the zoom that it will end with.
    float startFov = camera->FOV();
    if (fov) camera->ChangeFov(*fov - startFov, /*zooming=*/false);
    std::optional<Vector3> from = GetCurrentPostion(focusPoint);
    if (fov) camera->ChangeFov(startFov - camera->FOV(), /*zooming=*/false);
    if (from) co_await Glide(*from, place, fov, callback, moveScale);
}

Routine CameraEntity::Glide(Vector3 from, Vector3 to, std::optional<float> fov, Callback<> callback, float moveScale) {
    Ref<CameraProperty> moving = camera;
    // Without a measured frame rate it arrives at once.
    const int frames = std::max(1, static_cast<int>(static_cast<float>(AppBase::FPS()) / std::max(1.0f, moveScale)));
    moving->EnableFlipping(false);
    const Vector3 move = (to - from).Flat(), aim = moving->GetLookatPosition() + move;
    float zoom = fov ? *fov - moving->FOV() : 0;
    zoom = std::abs(zoom) > 0.01f ? zoom / static_cast<float>(frames) : 0;
    for (int frame = 0; frame < frames && moving->Target(); ++frame) {
        bool zoomed = false;
        if (zoom != 0) {
            if (std::abs(*fov - moving->FOV()) < std::abs(zoom)) zoom = *fov - moving->FOV();
            zoomed = moving->ChangeFov(zoom, /*zooming=*/false);
        }
        Vector3 step = move / static_cast<float>(frames), remaining = aim - moving->GetLookatPosition();
        step = {Towards(step.x, remaining.x), 0, Towards(step.z, remaining.z)};
        const bool moved = moving->MoveCamera(step, /*tryBorder=*/false) ||
                           moving->MoveCamera({step.x, 0, 0}, /*tryBorder=*/false) ||
                           moving->MoveCamera({0, 0, step.z}, /*tryBorder=*/false);
        if (!moved && !zoomed) break;
        co_await Wait::Frame();
    }
    if (!moving->Target()) co_return;
    moving->ClearLastRecord();
    moving->EnableFlipping(true);
    callback();
}

void CameraEntity::Clear() {
    ClearCamera();
    Agent::SetUIAudioListenerEnabled(true);
}

void CameraEntity::ClearCamera() {
    BindingPropertyEntity::Clear();
    if (camera) camera->Clear();
}
