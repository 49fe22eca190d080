#include "scene/camera/CameraProperty.h"

#include "engine/sound/AudioSource.h"

#include <algorithm>

#include "engine/device/Input.h"
#include "engine/device/Screen.h"

namespace {

constexpr float margin = 0.5f;  // a move is tried that much further
constexpr float zoomStep = 0.5f, pushOfZoom = 20;
constexpr Vector2 nowhere;

const Vector3 shakes[] = {{0.5f, 1, 0},  {0.5f, -1, 0}, {0, 1, -0.5f}, {-0.5f, -1, 0},
                          {0, 1, -0.5f}, {0, -1, 0.5f}, {0.5f, 1, 0},  {0, -1, -0.5f}};

}  // namespace

CameraProperty::CameraProperty(std::string name, Ptr<Camera> target, float groundHeight)
    : name(std::move(name)),
      camera(target),
      position(target->GetNode()->Position()),
      groundHeight(groundHeight),
      originalFov(target->Zoom()) {
    Ray ray{position, Forward()};
    float distance = 0;
    if (ray.Plane(Vector3::Up, {0, groundHeight, 0}, distance) && distance >= 0) depth = distance;
}

void CameraProperty::RefreshPosition() { position = camera->GetNode()->Position(); }

// ---- borders ----

void CameraProperty::SetProbe(Ref<CameraProbeProperty> newProbe) {
    probe = std::move(newProbe);
    TouchesBorder();  // whoever asks for the view finds it
}

bool CameraProperty::TouchesBorder() {
    if (!probe) return false;
    float scale = probeGrows && originalFov > 0 ? FOV() / originalFov : 1;
    return !probe->InBorders(*camera, std::max(0.8f, scale), probeGrows);
}

void CameraProperty::Move(const Vector3& move) {
    position += move;
    Vector3 place = position;
    if (shakeRadius > 0) {
        place += shakes[shakeStep] * shakeRadius;
        shakeStep = (shakeStep + 1) % std::size(shakes);
    }
    camera->GetNode()->SetPosition(place);
}

bool CameraProperty::TryMove(const Vector3& move) {
    Vector3 before = position;
    Move(move);
    if (!TouchesBorder()) return true;
    Move(-move);
    position = before;  // to the last bit
    return false;
}

bool CameraProperty::MoveCamera(const Vector3& move, bool alongBorder, float borderMoveScale) {
    if (locked || !camera) return false;
    float length = move.Length();
    Vector3 direction = move.Normalized(), before = position;
    LastMove = {};
    if (TryMove(direction * (length + margin))) {
        position = before;
        Move(move);
        LastMove = move;
        return true;
    }
    if (!probe || !alongBorder) return false;
    Vector2 first, second;
    probe->FindTwoSmallerDirection({move.x, move.z}, first, second);
    for (Vector2 edge : {first, second}) {
        if (edge == nowhere) return false;
        Vector3 slide = Vector3(edge.x, move.y, edge.y) * length * borderMoveScale;
        if (!TryMove(slide)) continue;
        LastMove = slide;
        return true;
    }
    return false;
}

bool CameraProperty::MoveCameraByTouch(Vector3& move) {
    if (probe)
        if (Vector2 seen = probe->GetCameraSizeOnGround(); seen != nowhere) {
            float longest = std::min(seen.x, seen.y) * 0.5f;
            if (move.Length() > longest) move = move.Normalized() * longest;
        }
    return MoveCamera(move);
}

void CameraProperty::MoveCameraWithoutBorderCheck(const Vector3& place) {
    position = place;
    camera->GetNode()->SetPosition(place);
}

void CameraProperty::ClearLastRecord() {
    LastMove = {};
    LastFovChange = 0;
}

// ---- zoom ----

void CameraProperty::SetFovRange(float min, float max, float now, bool grows) {
    minFov = min;
    maxFov = max;
    originalFov = now;
    camera->SetZoom(now);
    probeGrows = grows;
}

void CameraProperty::RevertFieldOfView() {
    if (camera) camera->SetZoom(originalFov);
}

float CameraProperty::GetCurrentFovRatio() const {
    return maxFov > minFov ? (camera->FieldOfView - minFov) / (maxFov - minFov) : 0;
}

bool CameraProperty::ChangeFov(float change, bool zooming) {
    if (locked || !camera) return false;
    float before = FOV(), after = std::clamp(before + change, minFov, maxFov);
    camera->SetZoom(after);
    if (!TouchesBorder()) {
        LastFovChange = after - before;
        return true;
    }
    camera->SetZoom(before);
    if (!zooming || !probe) return false;
    // The push is tried with the wider view: one that ended outside could never move again.
    float step = std::min(zoomStep, change);
    Vector3 forward = Forward();
    camera->SetZoom(std::clamp(before + step, minFov, maxFov));
    if (PushInwards(probe->FindNearestDirection({forward.x, forward.z}) * (step * pushOfZoom))) return true;
    camera->SetZoom(before);
    return false;
}

bool CameraProperty::PushInwards(Vector2 push) {
    if (push == nowhere) return false;
    for (Vector3 way : {Vector3(-push.x, 0, -push.y), Vector3(push.x, 0, push.y), Vector3(-push.y, 0, push.x),
                        Vector3(push.y, 0, -push.x)})
        if (TryMove(way)) return true;
    return false;
}

// ---- ground and screen ----

Vector3 CameraProperty::GetLookatPosition() const {
    Ray ray{position, Forward()};
    float distance = 0;
    return ray.Plane(Vector3::Up, {0, groundHeight, 0}, distance) && distance >= 0 ? ray.At(distance) : Vector3::Zero;
}

std::optional<Vector3> CameraProperty::RaycastOnGround(const Vector3& place) const {
    Vector3 direction = place - position;
    Ray ray{place - direction * depth, direction.Normalized()};
    float distance = 0;
    if (!ray.Plane(Vector3::Up, {0, groundHeight, 0}, distance) || distance < 0) return {};
    return ray.At(distance);
}

Vector3 CameraProperty::GetScreenPos(float deeper) const {
    float perPixel = 100.0f / static_cast<float>(Screen::Height());
    float ratio = originalFov > 0 ? FOV() / originalFov : 1;
    return camera->ScreenToWorld(Vector3(Input::PointerPosition(), zMoveScale * perPixel * ratio * deeper + depth));
}

Vector3 CameraProperty::GetScreenPos(Vector2 part) const {
    Vector2 size{static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
    return camera->ScreenToWorld(Vector3(part * size, depth));
}

Vector3 CameraProperty::GetScreenPosition() const {
    Vector3 place = GetScreenPos(0.0f), direction = (place - position).Normalized();
    if (place.y < 0) place -= direction * 50;
    Ray ray{place, direction};
    float distance = 0;
    return ray.Plane(Vector3::Up, {0, groundHeight, 0}, distance) && distance >= 0 ? ray.At(distance) : Vector3::Zero;
}

Vector2 CameraProperty::WorldToScreenPoint(const Vector3& place) const { return camera->WorldToViewport(place).XY(); }

// ---- the rest ----

void CameraProperty::EnableCamera(bool enable) {
    if (!camera) return;
    camera->SetEnabled(enable);
    if (Ptr<AudioListener> ears = camera->Get<AudioListener>(); ears) ears->SetEnabled(enable);
}

void CameraProperty::CreateClone(int layer) {
    if (!camera || clone) return;
    clone = Node::Create(name, camera->GetNode());
    Ref<Camera> copy = clone->Add<Camera>();
    copy->CopyFrom(*camera);
    copy->Clear = CameraClear::Depth;
    copy->Depth = camera->Depth + 10;
    copy->Layers = 1u << (static_cast<uint32_t>(layer) % 32);
}

void CameraProperty::DestroyClone() { Destroy(std::exchange(clone, nullptr)); }

void CameraProperty::Clear() {
    DestroyClone();
    ClearLastRecord();
    RevertFieldOfView();
    shakeRadius = 0;
    shakeStep = 0;
}
