/*
 * Finds where an arrow to something outside the view belongs, puts thin box colliders between
 * neighbouring child nodes, keeps a map's size and switches renderers by quality. The arrow
 * function measures from the middle of the screen through the main camera, then turns the point it
 * finds into the rectangle's own coordinates with the UI camera. The components hold their data in
 * public fields and act on them when their methods are called.
 */
#include "foundation/toolkit/SceneParts.h"

#include "engine/device/Screen.h"
#include "engine/world/Camera.h"
#include "engine/world/Collider.h"
#include "engine/world/WorldRenderer.h"
#include "foundation/basic/Agent.h"

Vector2 GetArrowScreenPosition(Ptr<Node> parentRect, const Vector3& selfPos, const Vector3& targetPos,
                               float& arrowRotateAngle) {
    arrowRotateAngle = 0;
    Ptr<Camera> camera = Camera::Main();
    if (!camera) return {};
    // What is too far away might lie behind the camera.
    const Vector3 self = selfPos.Flat(), toTarget = targetPos - self;
    const float farthest = camera->GetNode()->Position().y;
    const Vector3 lookedAt = toTarget.Length() > farthest ? self + toTarget.Normalized() * farthest : targetPos;

    const Vector2 center = Screen::Size() / 2, direction = camera->WorldToScreen(lookedAt).XY() - center;
    // How many times as far as the edge the place lies, on the axis that exceeds it most. With a
    // center of (500, 250), a direction of (1000, 1000) gives max(2, 4) = 4, and dividing by it
    // leaves (250, 250), which just touches the edge.
    const float beyond = std::max(std::abs(direction.x) / center.x, std::abs(direction.y) / center.y);
    if (beyond <= 1) return {};
    const float angle = Angle(Vector2{1, 0}, direction);
    // Less 90 because an unturned arrow points upwards: a target to the left gives 180 - 90 = 90.
    arrowRotateAngle = (direction.y < 0 ? -angle : angle) - 90;
    Vector2 local;
    ScreenToRectPoint(parentRect, center + direction / beyond, Agent::GetUICamera(), local);
    return local;
}

void GeneratePolygonWalls::Generate() {
    constexpr float thickness = 0.001f, height = 5;
    const std::vector<Ref<Node>> corners = GetNode()->Children();
    if (corners.size() < 2) return;
    for (size_t i = 0; i + 1 < corners.size(); ++i) {
        const Vector3 next = corners[i + 1]->Position();
        const float length = Distance(corners[i]->Position(), next);
        corners[i]->LookAt(next);
        Ptr<BoxCollider> wall = corners[i]->GetOrAdd<BoxCollider>();
        wall->Size = {thickness, height, length};
        // LookAt has turned the corner's z axis to the next one, so half the length makes the box
        // start at this corner and half the height makes it stand on it.
        wall->Center = {-thickness / 2, height / 2, length / 2};
    }
    // From an earlier call, when others followed it.
    if (Ptr<BoxCollider> earlier = corners.back()->Get<BoxCollider>()) Destroy(earlier);
}

void MapGrids::ChangeSize(int32_t width, int32_t height) {
    if (!width || !height) return;
    mMapSizeWidth = width;
    mMapSizeHeight = height;
}

void PerformenceController::EffectObject::ListFields(Fields& f) {
    f("renderer", renderer)("high", bHigh)("medium", bMedium)("low", bLow);
}

void PerformenceController::ChangePerformenceType(int32_t pType) {
    constexpr bool EffectObject::* shownAt[] = {&EffectObject::bHigh, &EffectObject::bMedium, &EffectObject::bLow};
    // Any other number leaves the renderers as they were.
    if (pType < 0 || pType >= std::ssize(shownAt)) return;
    for (const EffectObject& each : effectObjList)
        if (each.renderer) each.renderer->SetEnabled(each.*shownAt[pType]);
}
