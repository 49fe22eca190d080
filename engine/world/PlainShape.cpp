#include "engine/world/PlainShape.h"

#include "engine/world/Camera.h"
#include "engine/world/Collider.h"
#include "engine/world/TextMesh.h"

namespace {

// Things of one name look alike, others differ.
Color ColorOf(const std::string& name) {
    uint32_t hash = 2166136261u;  // FNV-1a: the same colours on every machine
    for (char letter : name) hash = (hash ^ static_cast<uint8_t>(letter)) * 16777619u;
    float hue = static_cast<float>(hash % 360) * DegreesToRadians;  // on the circle of colours
    auto channel = [&](float shift) { return 0.5f + 0.28f * std::cos(hue + shift * DegreesToRadians); };
    return {channel(0), channel(120), channel(240), 1};
}

// Above a point of the world, turned to the camera, and as high on the screen whatever the distance.
void AddLabel(const std::string& label, const Vector3& place, const Camera& camera, std::vector<WorldPiece>& pieces) {
    constexpr float labelPixels = 12;
    const Vector3 up = camera.GetNode()->Up();
    const float pixelsInUnit = Distance(camera.WorldToScreen(place), camera.WorldToScreen(place + up));
    if (pixelsInUnit <= 0) return;
    TextSettings settings;
    settings.font = Font::Default();
    settings.wraps = settings.truncates = settings.markup = false;
    settings.anchor = TextAnchor::LowerCenter;
    WorldPiece letters = TextPiece(label, settings, labelPixels / pixelsInUnit,
                                   Matrix::Placed(place, camera.GetNode()->Rotation(), Vector3::One), camera);
    // Bright letters on a dark shadow can be read on any ground.
    WorldPiece shadow = letters;
    const Vector3 shadowOffset = camera.GetNode()->Rotation() * Vector3(1 / pixelsInUnit, -1 / pixelsInUnit, 0);
    for (WorldVertex& vertex : shadow.vertices) {
        vertex.place += shadowOffset;
        vertex.color = {0, 0, 0};
    }
    pieces.push_back(std::move(shadow));
    pieces.push_back(std::move(letters));
}

}  // namespace

// The box that rays hit, or the shape as it is.
Matrix PlainShape::Place() const {
    const Matrix& toWorld = GetNode()->ToWorld();
    Ptr<BoxCollider> box = Get<BoxCollider>();
    return box ? toWorld * Matrix::Placed(box->Center, {}, box->Size) : toWorld;
}

std::string PlainShape::ShownLabel() const {
    constexpr std::string_view clone = "(Clone)";
    if (!Label.empty()) return Label;
    for (Ptr<Node> node = GetNode(); node; node = node->Parent())
        if (node->Name().ends_with(clone)) return node->Name().substr(0, node->Name().size() - clone.size());
    return Name();
}

Bounds PlainShape::WorldBounds() const {
    Ptr<BoxCollider> box = Get<BoxCollider>();
    return box ? box->WorldBounds() : MeshRenderer::WorldBounds();
}

void PlainShape::Paint(const Camera& camera, std::vector<WorldPiece>& pieces) const {
    std::string label = ShownLabel();
    WorldPiece shape = TrianglesAt(*GetMesh(), Place());
    for (WorldVertex& vertex : shape.vertices) vertex.color = ColorOf(label);
    pieces.push_back(std::move(shape));
    const Bounds bounds = WorldBounds();
    AddLabel(label, bounds.center + Vector3(0, bounds.extents.y, 0), camera, pieces);
}

void PlainShape::ListFields(Fields& f) {
    MeshRenderer::ListFields(f);
    f("label", Label);
}
