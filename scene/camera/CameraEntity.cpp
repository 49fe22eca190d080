/*
 * Moves and zooms a scene's camera by differences: it measures which ground point is seen at a
 * part of the screen and shifts the camera by what separates that from the wanted place. The
 * immediate methods do so in one step, while the gradual ones run Glide as a named process, a step
 * per frame. Both slide along one axis where the border blocks the whole move. Without a camera
 * from SetCamera nothing moves.
 */
#include "scene/camera/CameraEntity.h"

#include <cmath>

#include "app/AppBase.h"
#include "foundation/basic/Agent.h"
#include "scene/core/SceneContext.h"

namespace {

// At 60 frames per second this makes Glide take 15 frames.
constexpr float revertMoveScale = 4;
constexpr float smallestZoom = 0.01f;  // a smaller change is left out

// On one axis: no farther than `remaining`, and nothing once it has arrived.
float Towards(float step, float remaining) {
    // A product of 0 or less means arrived or already past. With a step of 2, a remainder of 5
    // gives 2, one of 1 gives 1, and one of -1 gives 0.
    if (step * remaining <= 0) return 0;
    return std::abs(remaining) < std::abs(step) ? remaining : step;
}

// Where the border blocks the move, the camera follows one of its axes.
bool MoveOrSlide(CameraProperty& camera, const Vector3& move) {
    // The first accepted call ends the chain, so the camera moves once. A blocked (3, 0, 2) is
    // tried as (3, 0, 0), then as (0, 0, 2).
    return camera.MoveCamera(move.Flat(), /*tryBorder=*/false) ||
           camera.MoveCamera({move.x, 0, 0}, /*tryBorder=*/false) ||
           camera.MoveCamera({0, 0, move.z}, /*tryBorder=*/false);
}

// Tries 31/32 of the way, then 30/32 and so on down to 1/32, and keeps the first that the border
// admits. For 64 units that is 62, 60, down to 2.
void MoveAsFarAsPossible(CameraProperty& camera, const Vector3& move) {
    constexpr int parts = 32;
    for (int part = parts - 1; part > 0; --part)
        if (camera.MoveCamera(move * (static_cast<float>(part) / parts), /*tryBorder=*/false)) return;
}

// False once it has arrived, or if the border stops it.
bool ZoomTowards(CameraProperty& camera, float fov, float step) {
    const float change = Towards(step, fov - camera.FOV());
    return change != 0 && camera.ChangeFov(change, /*zooming=*/false);
}

// False if the border stops it.
bool MoveTowards(CameraProperty& camera, const Vector3& lookat, const Vector3& step) {
    // Measured anew in each frame, so an axis that was blocked once keeps its remainder and is
    // tried again in the next.
    const Vector3 remaining = lookat - camera.GetLookatPosition();
    return MoveOrSlide(camera, {Towards(step.x, remaining.x), 0, Towards(step.z, remaining.z)});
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

// The last two calls run even without a camera, so hiding still gives the screen and the sounds
// back to the application.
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
    // ChangeFov takes a difference, not a goal: from 8 to 5.5 it gets -2.5.
    camera->ChangeFov(fov ? *fov - camera->FOV() : 0, /*zooming=*/false);
    // If (10, 0, 4) is seen there now and the place is (13, 0, 9), the camera shifts by (3, 0, 5).
    MoveOrSlide(*camera, place - *from);
    camera->ClearLastRecord();
    // Glide turns this off, and one that is stopped halfway doesn't get to turn it on again.
    camera->EnableFlipping(true);
}

void CameraEntity::FocusCameraNear(const Vector3& place, float fov) {
    FocusCameraImediatly(place, {0.5f, 0.5f}, fov);
    if (!camera) return;
    // What the border refused to the jump above; each axis then makes up for as much of it as it
    // can.
    const Vector3 distance = place - GetLookatPosition();
    MoveAsFarAsPossible(*camera, {distance.x, 0, 0});
    MoveAsFarAsPossible(*camera, {0, 0, distance.z});
}

void CameraEntity::SetCameraPosition(const Vector3& place, std::optional<float> fov) {
    if (!camera || !camera->Target()) return;
    camera->ChangeFov(fov ? *fov - camera->FOV() : 0, /*zooming=*/false);
    // Here the place is where the camera object itself shall stand, not a point on the ground.
    camera->MoveCamera(place - camera->Target()->GetNode()->Position());
    camera->EnableFlipping(true);
}

void CameraEntity::FocusCameraGradiently(const Vector3& place, Vector2 focusPoint, std::optional<float> fov,
                                         Callback<> callback, float moveScale) {
    Run(FocusCameraName, Focus(place, focusPoint, fov, std::move(callback), moveScale));
}

void CameraEntity::RevertCameraGradiently(const Vector3& place, float fov) {
    // Both ends are camera positions instead of ground points, which works because Glide uses only
    // their difference.
    if (camera) Run(RevertCameraName, Glide(camera->Position(), place, fov, nullptr, revertMoveScale));
}

void CameraEntity::Run(const char* name, Routine routine) {
    if (!Process().HasProcess(name)) Process().RegisterProcess(Make<FunctionProperty>(name));
    Process().SetProcess(name, std::move(routine));
    // Comes before the call, so that a focus and a revert never pull at the camera together.
    Process().StopProcess();
    Process().OnProcessCall(SceneContext().Routine, name);
}

// Takes its arguments by value, since the coroutine goes on after the caller's references have
// ended.
Routine CameraEntity::Focus(Vector3 place, Vector2 focusPoint, std::optional<float> fov, Callback<> callback,
                            float moveScale) {
    if (!camera) co_return;
    // Computes the start of the movement with the zoom that it will end with.
    float startFov = camera->FOV();
    // Zooms, measures and zooms back without waiting for a frame in between, so the player doesn't
    // see it.
    if (fov) camera->ChangeFov(*fov - startFov, /*zooming=*/false);
    std::optional<Vector3> from = GetCurrentPostion(focusPoint);
    if (fov) camera->ChangeFov(startFov - camera->FOV(), /*zooming=*/false);
    if (from) co_await Glide(*from, place, fov, callback, moveScale);
}

Routine CameraEntity::Glide(Vector3 from, Vector3 to, std::optional<float> fov, Callback<> callback, float moveScale) {
    const Ref<CameraProperty> moving = camera;
    // Without a measured frame rate it arrives at once.
    const int frames = std::max(1, static_cast<int>(static_cast<float>(AppBase::FPS()) / std::max(1.0f, moveScale)));
    moving->EnableFlipping(false);
    const Vector3 move = (to - from).Flat(), lookat = moving->GetLookatPosition() + move;
    const float endFov = fov.value_or(moving->FOV()), zoom = endFov - moving->FOV();
    // At 60 frames per second and scale 1, a way of 30 units is made in steps of 0.5.
    const Vector3 moveStep = move / static_cast<float>(frames);
    const float zoomStep = std::abs(zoom) > smallestZoom ? zoom / static_cast<float>(frames) : 0;
    for (int frame = 0; frame < frames && moving->Target(); ++frame) {
        const bool zooms = ZoomTowards(*moving, endFov, zoomStep);
        const bool moves = MoveTowards(*moving, lookat, moveStep);
        // Spares the callback a wait for the remaining frames when nothing changes any more.
        if (!zooms && !moves) break;
        co_await Wait::Frame();
    }
    if (!moving->Target()) co_return;
    moving->ClearLastRecord();
    moving->EnableFlipping(true);
    // Also reached if the border stopped the camera short of its goal, so it tells that the
    // movement is over, not that it arrived.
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
