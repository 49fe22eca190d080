/*
 * Moves and zooms a camera by trial: a change is applied to the real camera, the probe is asked
 * whether the view still fits, and a change that doesn't fit is undone. MoveCamera and ChangeFov
 * both work this way and share TryMove and TouchesBorder. `position` is the place without the
 * shake; Place adds the shake when it writes to the node. The ground functions cast sights from
 * the same position onto a plane at groundHeight. CameraZoomProperty turns finger movement into a
 * zoom of the camera it operates.
 */
#include "scene/camera/CameraProperty.h"

#include <algorithm>

#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/sound/AudioSource.h"

namespace {

constexpr float moveTryMove = 0.5f;  // a move is tried that much further, so it ends before the border
constexpr float smallestProbeScale = 0.8f;
constexpr float zoomStepAtBorder = 0.5f;
constexpr float pushPerZoom = 20;  // how far inwards, in world units

const Vector3 ShakePositions[] = {{0.5f, 1, 0},  {0.5f, -1, 0}, {0, 1, -0.5f}, {-0.5f, -1, 0},
                                  {0, 1, -0.5f}, {0, -1, 0.5f}, {0.5f, 1, 0},  {0, -1, -0.5f}};

}  // namespace

// Without a radius the step stands still too, so a later shake goes on from where the last one
// stopped.
Vector3 CameraShakeProperty::Shake(const Vector3& place) {
    if (Radius <= 0) return place;
    Vector3 offset = ShakePositions[Step] * Radius;
    Step = (Step + 1) % std::size(ShakePositions);
    return place + offset;
}

CameraProperty::CameraProperty(std::string name, Ptr<Camera> target, float groundHeight)
    : name(std::move(name)),
      camera(target),
      position(target->GetNode()->Position()),
      groundHeight(groundHeight),
      originalFov(target->Zoom()) {
    // GroundOn reads position, camera and groundHeight, so it has to wait for the body. If the
    // camera doesn't look at the ground, CameraDeep keeps its default.
    if (const auto ground = GroundOn({position, Forward()})) CameraDeep = Distance(position, *ground);
}

void CameraProperty::RefreshPosition() { position = camera->GetNode()->Position(); }

// ---- borders ----

void CameraProperty::SetProbe(Ref<CameraProbeProperty> newProbe) {
    probe = std::move(newProbe);
    TouchesBorder();  // measures the visible ground, which the probe keeps
}

bool CameraProperty::TouchesBorder() {
    // Without a probe there is no border, and moves and zooms are free.
    if (!probe || !camera) return false;
    // Zoomed from 10 to 12, a growing probe is scaled by 1.2. Zoomed in to 5 it would be 0.5, but
    // the floor below makes that 0.8.
    float scale = probeGrows && originalFov > 0 ? FOV() / originalFov : 1;
    return !probe->InBorders(*camera, std::max(smallestProbeScale, scale), probeGrows);
}

void CameraProperty::Place() { camera->GetNode()->SetPosition(shake.Shake(position)); }

bool CameraProperty::TryMove(const Vector3& move) {
    // The old place is kept and put back, not computed by subtracting the move, so a refused move
    // leaves the position equal to the last bit.
    const Vector3 before = position;
    position += move;
    Place();
    if (!TouchesBorder()) return true;
    position = before;
    Place();
    return false;
}

// Tries the move a little too far, then falls back to sliding. LastMove holds what was really
// done, and stays zero when the move is refused or the camera had to be brought back inside.
bool CameraProperty::MoveCamera(const Vector3& move, bool tryBorder, float borderMoveScale) {
    if (locked || !camera) return false;
    const float length = move.Length();
    const Vector3 before = position;
    LastMove = {};
    if (TryMove(move.Normalized() * (length + moveTryMove))) {
        // The trial went further than asked, so the camera is set to the exact end of the move,
        // without another test.
        position = before + move;
        Place();
        LastMove = move;
        return true;
    }
    // The trial has been undone, so this tests the old place. If that touches the border too, the
    // camera was already outside and sliding wouldn't help.
    if (TouchesBorder()) return ReturnInside();
    if (!tryBorder) return false;
    Vector2 first, second;
    // A probe exists here, because without one the trial can't have failed.
    probe->FindTwoSmallerDirection({move.x, move.z}, first, second);
    for (Vector2 edge : {first, second}) {
        // Directions are filled from the first on, so a zero one ends the search.
        if (edge == Vector2()) return false;
        // The slide takes the full length, not the part of the move along the edge. A move of (12,
        // 0, 16) is 20 long; at a scale of 0.5 it slides 10.
        Vector3 slide = Vector3(edge.x, move.y, edge.y) * length * borderMoveScale;
        if (!TryMove(slide)) continue;
        LastMove = slide;
        return true;
    }
    return false;
}

// A wider window may show more than the ground without any move. Then every move would be refused for good.
bool CameraProperty::ReturnInside() {
    constexpr int steps = 20;
    const Vector2 middle = probe->Middle();
    // A twentieth of the way to the middle. TryMove undoes a failure, so step n tests n twentieths
    // from the same start, and the shortest way that fits wins.
    const Vector3 stepInside = (Vector3(middle.x, 0, middle.y) - GetLookatPosition()) / steps;
    for (int step = 1; step <= steps; ++step)
        if (TryMove(stepInside.Flat() * static_cast<float>(step))) return true;
    return false;
}

bool CameraProperty::MoveCameraByTouch(Vector3& move, bool tryBorder, float borderMoveScale) {
    const Vector2 visibleSize = probe ? probe->GetCameraSizeOnGround() : Vector2();
    // Half of the shorter side: with 20 by 20 in view, a move of 30 is cut to 10. A size of zero
    // means that nothing was measured, and sets no limit.
    const float longest = std::min(visibleSize.x, visibleSize.y) * 0.5f;
    if (visibleSize != Vector2() && move.Length() > longest) move = move.Normalized() * longest;
    return MoveCamera(move, tryBorder, borderMoveScale);
}

// Ignores the lock and the shake as well, and leaves the probe's stored view as it was until the
// next border test.
void CameraProperty::MoveCameraWithoutBorderCheck(const Vector3& place) {
    position = place;
    if (camera) camera->GetNode()->SetPosition(place);
}

void CameraProperty::ClearLastRecord() {
    LastMove = {};
    LastFovChange = 0;
}

// ---- zoom ----

void CameraProperty::SetFovRange(float min, float max, float now, bool needScale) {
    minFov = min;
    maxFov = max;
    // The base for the probe's scale and the pointer's depth, and what RevertFieldOfView returns
    // to.
    originalFov = now;
    camera->SetZoom(now);
    probeGrows = needScale;
}

void CameraProperty::RevertFieldOfView() {
    if (camera) camera->SetZoom(originalFov);
}

// Without perspective the angle stays the same, and so does the scale that names and bars take from it.
float CameraProperty::GetCurrentFovRatio() const {
    return maxFov > minFov ? (camera->FieldOfView - minFov) / (maxFov - minFov) : 0;
}

bool CameraProperty::ChangeFov(float change, bool zooming) {
    if (locked || !camera) return false;
    const float before = FOV();
    // The clamp may cut the change, so LastFovChange is measured from the zoom that came out: 10
    // plus 50 with a maximum of 20 records 10.
    camera->SetZoom(std::clamp(before + change, minFov, maxFov));
    if (!TouchesBorder()) {
        LastFovChange = FOV() - before;
        return true;
    }
    if (zooming && probe) {
        // Tests the push with the wider view: a camera that ended outside could never move again.
        const float step = std::min(zoomStepAtBorder, change);
        const Vector3 forward = Forward();
        camera->SetZoom(std::clamp(before + step, minFov, maxFov));
        // A step of 0.5 pushes by 10 units.
        if (TryPush(probe->FindNearestDirection({forward.x, forward.z}) * (step * pushPerZoom))) return true;
    }
    camera->SetZoom(before);
    return false;
}

bool CameraProperty::TryPush(Vector2 push) {
    if (push == Vector2()) return false;
    // Against the edge's direction first, then along it, then to both sides at right angles; the
    // first that fits is kept.
    for (Vector3 move : {Vector3(-push.x, 0, -push.y), Vector3(push.x, 0, push.y), Vector3(-push.y, 0, push.x),
                         Vector3(push.y, 0, -push.x)})
        if (TryMove(move)) return true;
    return false;
}

// ---- ground and screen ----

std::optional<Vector3> CameraProperty::GroundOn(const Ray& sight) const {
    float distance = 0;
    // A negative distance would be ground behind the eye.
    if (!sight.Plane(Vector3::Up, {0, groundHeight, 0}, distance) || distance < 0) return {};
    return sight.At(distance);
}

// Without perspective all sights are parallel.
Ray CameraProperty::SightThrough(const Vector3& place) const {
    if (!camera->Orthographic) return {position, (place - position).Normalized()};
    const Vector3 forward = Forward();
    // Moves the place back along the view into the camera's own plane. With the camera at height
    // 30 looking straight down, (20, 5, 40) gives a sight from (20, 30, 40).
    return {place - forward * Dot(place - position, forward), forward};
}

Vector3 CameraProperty::GetLookatPosition() const {
    return camera ? GroundOn({position, Forward()}).value_or(Vector3::Zero) : Vector3::Zero;
}

std::optional<Vector3> CameraProperty::RaycastOnGround(const Vector3& place) const {
    if (!camera) return {};
    return GroundOn(SightThrough(place));
}

Vector3 CameraProperty::GetScreenPos(float deeper) const {
    // A drag over the screen's whole height goes 100 deeper.
    const float perPixel = 100 / Screen::Size().y, ratio = originalFov > 0 ? FOV() / originalFov : 1;
    // On a screen 1000 high at the original zoom, with a move scale of 1, 200 pixels add 20 to the
    // working depth.
    return camera->ScreenToWorld({Input::PointerPosition(), zMoveScale * perPixel * ratio * deeper + CameraDeep});
}

Vector3 CameraProperty::GetScreenPos(Vector2 part) const {
    return camera->ScreenToWorld({part * Screen::Size(), CameraDeep});
}

Vector3 CameraProperty::GetScreenPosition() const {
    return RaycastOnGround(GetScreenPos(0.0f)).value_or(Vector3::Zero);
}

Vector2 CameraProperty::WorldToScreenPoint(const Vector3& place) const { return camera->WorldToViewport(place).XY(); }

// ---- the rest ----

void CameraProperty::EnableCamera(bool enable) {
    if (!camera) return;
    camera->SetEnabled(enable);
    camera->GetNode()->GetOrAdd<AudioListener>()->SetEnabled(enable);
}

void CameraProperty::CreateClone(int layer) {
    if (!camera || clone) return;
    // As a child of the camera's node, the clone follows its moves and its shake.
    clone = Node::Create(name, camera->GetNode());
    Ref<Camera> copy = clone->Add<Camera>();
    // Copies first, since the settings below differ from the original's and would be overwritten.
    copy->CopyFrom(*camera);
    copy->Clear = CameraClear::Depth;
    copy->Depth = camera->Depth + 10;
    // The remainder keeps the shift below 32, beyond which it would be undefined.
    copy->Layers = 1u << (static_cast<uint32_t>(layer) % 32);
}

void CameraProperty::DestroyClone() { Destroy(std::exchange(clone, nullptr)); }

// Resetting the shake doesn't place the camera again: the node keeps its last offset until the
// next move.
void CameraProperty::Clear() {
    DestroyClone();
    ClearLastRecord();
    RevertFieldOfView();
    shake = {};
}

// ---- the zoom of a gesture ----

float CameraZoomProperty::GetTouchesDiff() {
    const std::vector<Touch>& touches = Input::Touches();
    if (touches.size() < 2) return 0;
    Vector2 a = touches[0].position, b = touches[1].position;
    // Position minus movement is where a finger was before. Fingers that were 300 pixels apart and
    // are now 280 give 20, which widens the view.
    return Distance(a - touches[0].movement, b - touches[1].movement) - Distance(a, b);
}

void CameraZoomProperty::OnZooming(float change) {
    if (Active && OperatingCamera) OperatingCamera->ChangeFov(change, /*zooming=*/true);
}

void CameraZoomProperty::Clear() {
    OperatingCamera = nullptr;
    Active = true;
}
