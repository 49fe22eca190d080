#include "scene/camera/CameraEntity.h"

#include <cmath>

#include "app/AppBase.h"
#include "foundation/basic/Agent.h"
#include "scene/core/SceneContext.h"

namespace {
constexpr float glideBorderScale = 0.3f, revertScale = 4;
}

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
    return camera ? camera->RaycastOnGround(camera->GetScreenPos(focusPoint)) : std::nullopt;
}

void CameraEntity::FocusCameraImediatly(const Vector3& place, Vector2 focusPoint, std::optional<float> fov) {
    std::optional<Vector3> from = GetCurrentPostion(focusPoint);
    if (!from) return;
    camera->ChangeFov(fov ? *fov - camera->FOV() : 0, false);
    Vector3 move = place - *from;
    if (!camera->MoveCamera({move.x, 0, move.z}, false) && !camera->MoveCamera({move.x, 0, 0}, false))
        camera->MoveCamera({0, 0, move.z}, false);
    camera->ClearLastRecord();
    camera->LockFlipping = false;
}

void CameraEntity::SetCameraPosition(const Vector3& place, std::optional<float> fov) {
    if (!camera) return;
    camera->ChangeFov(fov ? *fov - camera->FOV() : 0, false);
    camera->MoveCamera(place - camera->Target()->GetNode()->Position());
    camera->LockFlipping = false;
}

void CameraEntity::FocusCameraGradiently(const Vector3& place, Vector2 focusPoint, std::optional<float> fov,
                                         Callback<> callback, float moveScale) {
    Run(Focus(place, focusPoint, fov, std::move(callback), moveScale));
}

void CameraEntity::RevertCameraGradiently(const Vector3& place, float fov) {
    if (camera) Run(Glide(camera->Position(), place, fov, nullptr, revertScale));
}

void CameraEntity::Run(Routine routine) {
    running.Stop();
    running = routine;
    SceneContext().Routines->StartRoutine(routine);
}

void CameraEntity::CancelCameraFocus() { running.Stop(); }

Routine CameraEntity::Focus(Vector3 place, Vector2 focusPoint, std::optional<float> fov, Callback<> callback,
                            float moveScale) {
    if (!camera) co_return;
    // Where the glide begins is seen with the zoom it will end with.
    float now = camera->FOV();
    if (fov) camera->ChangeFov(*fov - now, false);
    std::optional<Vector3> from = GetCurrentPostion(focusPoint);
    if (fov) camera->ChangeFov(now - camera->FOV(), false);
    if (from) co_await Glide(*from, place, fov, callback, moveScale);
}

Routine CameraEntity::Glide(Vector3 from, Vector3 to, std::optional<float> fov, Callback<> callback, float moveScale) {
    Ref<CameraProperty> held = camera;
    int frames = static_cast<int>(static_cast<float>(AppBase::FPS()) / std::max(1.0f, moveScale));
    held->LockFlipping = true;
    Vector3 move = to - from;
    move.y = 0;
    float zoom =
        fov && frames && std::abs(*fov - held->FOV()) > 0.01f ? (*fov - held->FOV()) / static_cast<float>(frames) : 0;
    Vector3 direction = move.Normalized();
    float length = frames ? move.Length() / static_cast<float>(frames) : 0;
    for (int frame = 0; frame < frames && held->Target(); ++frame) {
        bool zoomed = false;
        if (zoom != 0) {
            if (std::abs(*fov - held->FOV()) < std::abs(zoom)) zoom = *fov - held->FOV();
            zoomed = held->ChangeFov(zoom, false);
        }
        // An axis that has arrived or passed takes no more part.
        Vector3 left = to - held->GetLookatPosition();
        if (left.x * move.x <= 0) left.x = 0;
        if (left.z * move.z <= 0) left.z = 0;
        float step = std::min(left.Length(), length);
        bool moved = held->MoveCamera(direction * step, false, glideBorderScale);
        if (!moved && step == length)
            moved = held->MoveCamera({direction.x * step, 0, 0}, false, glideBorderScale) ||
                    held->MoveCamera({0, 0, direction.z * step}, false, glideBorderScale);
        if (!moved && !zoomed) break;
        co_await Wait::Frame();
    }
    if (!held->Target()) co_return;
    held->ClearLastRecord();
    held->LockFlipping = false;
    callback();
}

void CameraEntity::Clear() {
    running.Stop();
    if (camera) camera->Clear();
}
