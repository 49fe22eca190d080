/*
 * Keeps the list of enabled cameras, draws what one of them sees, and converts between the world,
 * the viewport and the pixels of its target or the screen. The viewport runs from 0 to 1 on both
 * sides, and z is the depth before the camera in both viewport and screen points. The conversions
 * rest on HalfView, which takes its aspect from PixelSize, so a change of target changes them too.
 * The functions at the end use a camera's ray to find the point of a rectangle's plane under a
 * screen point.
 */
#include "engine/world/Camera.h"

#include "engine/core/Slot.h"
#include "engine/core/Sort.h"
#include "engine/device/Screen.h"
#include "engine/draw/Renderer.h"
#include "engine/ui/Canvas.h"
#include "engine/world/WorldRenderer.h"

namespace {
// The pointers own nothing: a camera is listed from OnEnable to OnDisable, and has to be disabled
// before it is destroyed.
Slot<std::vector<Camera*>> enabledCameras;  // in the order of enabling
}

// The greatest Depth wins among those with the main tag, and of equals the one enabled first. Null
// if there is none.
Ptr<Camera> Camera::Main() {
    Camera* main = nullptr;
    for (Camera* camera : *enabledCameras)
        if (camera->GetNode()->Tag() == MainTag && (!main || camera->Depth > main->Depth)) main = camera;
    return main;
}

std::vector<Ref<Camera>> Camera::AllEnabled() {
    // A copy, so cameras may be enabled or disabled while a caller goes through it.
    std::vector<Ref<Camera>> all(enabledCameras->begin(), enabledCameras->end());
    SortByKey(all, [](const Ref<Camera>& camera) { return camera->Depth; });
    return all;
}

void Camera::OnEnable() { enabledCameras->push_back(this); }
void Camera::OnDisable() { std::erase(*enabledCameras, this); }

void Camera::ListFields(Fields& f) {
    f("orthographic", Orthographic)("size", Size)("fieldOfView", FieldOfView)("near", Near)("far", Far)("depth", Depth);
    f("clear", Clear)("background", Background)("layers", Layers)("target", Target);
}

// The same number means half the visible height in world units, or the full vertical angle in
// degrees.
void Camera::SetZoom(float zoom) {
    if (Orthographic)
        Size = zoom;
    else
        FieldOfView = zoom;
}

// Covers the same ten fields as ListFields, so a new one belongs in both. The node, with its place
// and tag, stays as it is.
void Camera::CopyFrom(const Camera& other) {
    Orthographic = other.Orthographic;
    Size = other.Size;
    FieldOfView = other.FieldOfView;
    Near = other.Near;
    Far = other.Far;
    Depth = other.Depth;
    Clear = other.Clear;
    Background = other.Background;
    Layers = other.Layers;
    Target = other.Target;
}

void Camera::Render() {
    if (Target) Renderer::SetTarget(Target);
    // The others clear nothing: things are sorted by depth, so none is stored.
    if (Clear == CameraClear::Color || Clear == CameraClear::Sky) Renderer::Clear(Background);
    // The order is what layers the picture: backdrops behind the world, the other canvases over
    // it.
    Canvas::DrawBackdrops(this);
    World::Draw(*this);
    Canvas::Draw(this);
}

Vector2 Camera::PixelSize() const {
    if (Target) return Target->Size();
    return {static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
}

float Camera::Aspect() const {
    Vector2 size = PixelSize();
    return size.x / size.y;
}

// Half the width and height seen at this depth. With a Size of 5 on 640 by 960 it is {3.33, 5} at
// any depth; with an angle of 60 degrees, the height at depth 10 is 5.77.
Vector2 Camera::HalfView(float depth) const {
    float height = Orthographic ? Size : depth * std::tan(FieldOfView * DegreesToRadians / 2);
    return {height * Aspect(), height};
}

Vector3 Camera::WorldToViewport(const Vector3& place) const {
    Ptr<Node> node = GetNode();
    Vector3 inCamera = node->Rotation().Inverse() * (place - node->Position());
    Vector2 half = HalfView(inCamera.z);
    // In perspective nothing is visible at depth 0, and the division below would fail. Behind the
    // camera both halves are negative and the point comes out mirrored, so callers have to look at
    // z.
    if (half.x == 0 || half.y == 0) return {0, 0, inCamera.z};
    return {(inCamera.x / half.x + 1) / 2, (inCamera.y / half.y + 1) / 2, inCamera.z};
}

// Undoes WorldToViewport: 0.5 becomes the middle, 0 and 1 the edges at the depth in z.
Vector3 Camera::ViewportToWorld(const Vector3& point) const {
    Ptr<Node> node = GetNode();
    Vector2 half = HalfView(point.z);
    return node->Position() +
           node->Rotation() * Vector3((point.x * 2 - 1) * half.x, (point.y * 2 - 1) * half.y, point.z);
}

Vector3 Camera::WorldToScreen(const Vector3& place) const {
    Vector3 point = WorldToViewport(place);
    Vector2 pixels = point.XY() * PixelSize();
    return {pixels.x, pixels.y, point.z};
}

Vector3 Camera::ScreenToWorld(const Vector3& point) const {
    Vector2 pixels = PixelSize();
    return ViewportToWorld({point.x / pixels.x, point.y / pixels.y, point.z});
}

Ray Camera::ViewportRay(Vector2 point) const {
    Vector3 start = ViewportToWorld({point.x, point.y, Near});
    if (Orthographic) return {start, GetNode()->Forward()};
    // In perspective the ray runs through the same viewport point at two depths, which gives its
    // direction.
    Vector3 farther = ViewportToWorld({point.x, point.y, Near + 1});
    return {start, (farther - start).Normalized()};
}

Ray Camera::ScreenRay(Vector2 point) const {
    Vector2 pixels = PixelSize();
    return ViewportRay({point.x / pixels.x, point.y / pixels.y});
}

Matrix Camera::WorldToCamera() const {
    Ptr<Node> node = GetNode();
    Quaternion inverse = node->Rotation().Inverse();
    // Turning back p - position equals turning back p and adding the turned -position. The node's
    // scale is left out, as in WorldToViewport.
    return Matrix::Placed(inverse * -node->Position(), inverse, Vector3::One);
}

Matrix Camera::Projection() const {
    return Orthographic ? Matrix::Orthographic(Size, Aspect(), Near, Far)
                        : Matrix::Perspective(FieldOfView, Aspect(), Near, Far);
}

bool ScreenToRectPlane(Ptr<Node> rect, Vector2 point, Ptr<Camera> camera, Vector3& place) {
    // Without a camera, the canvas lies at a depth of 0. The ray begins before it, and before what is tilted out of it.
    Ray ray = camera ? camera->ScreenRay(point) : Ray{{point.x, point.y, -100}, Vector3::Forward};
    float distance;
    // The distance is set by Plane and read only if that succeeds. A negative one lies behind the
    // ray's start. On failure the place stays untouched.
    if (!ray.Plane(rect->Forward(), rect->Position(), distance) || distance < 0) return false;
    place = ray.At(distance);
    return true;
}

// A hit anywhere on the plane counts, also outside the rectangle, so callers compare the local
// point with its bounds themselves.
bool ScreenToRectPoint(Ptr<Node> rect, Vector2 point, Ptr<Camera> camera, Vector2& local) {
    Vector3 place;
    if (!ScreenToRectPlane(rect, point, camera, place)) return false;
    local = rect->LocalPoint(place).XY();
    return true;
}
