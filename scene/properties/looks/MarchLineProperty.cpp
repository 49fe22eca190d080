/*
 * Draws a march as a flat ribbon of two triangles and lets its picture run by moving the texture
 * coordinates. LoadAndAttach has to come first, since it finds the ribbon and the camera;
 * InitMarchLine then builds the mesh and starts the regular looks that switch the renderer on and
 * off.
 */
#include "scene/properties/looks/MarchLineProperty.h"

#include "engine/text/Format.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "engine/world/MeshRenderer.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneSystem.h"

namespace {

constexpr float halfWidth = 0.14f;
constexpr float picturesPerUnit = 3;  // of length
constexpr double lookSeconds = 0.1;   // between two looks whether the camera sees the line

AssetBundleLocator Indicator(const char* name) {
    return AssetBundleLocator::Create("bigmapitem/prefab/indicator/" + std::string(name) + ".assetbundle");
}

std::string TextOf(const Vector3& place) { return Format("({0:F1}, {1:F1}, {2:F1})", place.x, place.y, place.z); }
std::string TextOf(const Color& color) {
    return Format("RGBA({0:F3}, {1:F3}, {2:F3}, {3:F3})", color.r, color.g, color.b, color.a);
}

}  // namespace

void RepeatLine::InitWithPositions(const Vector3& start, const Vector3& end, const Color& color, float halfWidth) {
    const Vector3 line = end - start, ahead = line.Normalized();
    // The line's direction turned by a right angle on the ground: a line along x gets edges 0.14
    // to either side in z.
    const Vector3 edgeOffset = Vector3(-ahead.z, 0, ahead.x).Normalized() * halfWidth;
    const float repeats = line.Length() * picturesPerUnit;
    mesh = Make<Mesh>();
    // The order of the corners must match that of the texture coordinates and the triangles below.
    mesh->Vertices = {start + edgeOffset, start + edgeOffset + line, start - edgeOffset + line, start - edgeOffset};
    mesh->Uv = {{0, 0}, {repeats, 0}, {repeats, 1}, {0, 1}};
    mesh->Colors.assign(4, color);
    mesh->Triangles = {0, 1, 2, 0, 2, 3};
    if (Ptr<MeshRenderer> renderer = Get<MeshRenderer>()) renderer->SetMesh(mesh);
}

void RepeatLine::OnUpdate() {
    if (!mesh) return;
    float shift = ScrollSpeed * static_cast<float>(Clock::FrameTime());
    // Keeps the first corner's coordinate from 0 up to 1. From 0 with a shift of 0.035, the floor
    // is -1, the shift becomes -0.965 and the coordinate 0.965; the next frame gives 0.93.
    shift += std::floor(mesh->Uv[0].x - shift);  // whole pictures make no difference, but would add up
    for (Vector2& uv : mesh->Uv) uv.x -= shift;
}

void MarchLineProperty::LoadAndAttach(Ptr<Node> parent) {
    // A line that is already loaded is only attached anew.
    if (!target && ReloadSelfManagedAsset(EnumLoaderType::Scene, Indicator("marchlinev3"), "MarchLinev3"))
        line = target->Get<RepeatLine>();
    SetParent(parent, /*keepWorldPlace=*/false);
    // A camera that still has its target is kept, also one given by SetCamera.
    if (!UserCameraCull || (camera && camera->Target())) return;
    Ptr<CameraLayer> cameras = LayerFinderProperty<CameraLayer>::TryFindLayer();
    if (cameras != nullptr && cameras->CurrentCamera()) camera = cameras->CurrentCamera()->GetCamera();
}

void MarchLineProperty::InitMarchLine(const Vector3& from, const Vector3& to, const Color& color, float speedScale) {
    if (!line) return;
    start = {from.x, from.z};
    end = {to.x, to.z};
    // The name is for the developers' window of nodes.
    target->SetName(Format("MarchLine-{0}->{1}{2}{3}", TextOf(from), TextOf(to), TextOf(color), speedScale));
    line->InitWithPositions(from, to, color, halfWidth);
    SetSpeedScale(speedScale);
    lookTimer = Timer::Every(lookSeconds, {this, &MarchLineProperty::ShowIfSeen});
    // Looks at once, or an unseen line could be drawn until the timer's first look.
    ShowIfSeen();
}

void MarchLineProperty::SetSpeedScale(float scale) {
    if (line) line->SetSpeed(scale);
}

void MarchLineProperty::ShowIfSeen() {
    // Without culling or a living camera, the renderer stays as it is.
    if (!UserCameraCull || !camera || !camera->Target()) return;
    if (Ptr<MeshRenderer> renderer = line->Get<MeshRenderer>())
        renderer->SetEnabled(camera->IsLineInCameraGround(start, end));
}

void LineMarkProperty::LoadAndAttach(Ptr<Node> parent) {
    if (!target) ReloadSelfManagedAsset(EnumLoaderType::Scene, Indicator("linemark"), "LineMark");
    SetParent(parent, /*keepWorldPlace=*/false);
}
