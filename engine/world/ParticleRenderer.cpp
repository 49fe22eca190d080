/*
 * Turns the particles of a system into one piece of quads that face the camera. Both methods ask
 * the node for its ParticleSystem at every call and keep nothing in between. Particles that live
 * in the world are used where they are; others are first moved by the node, and their sizes follow
 * its x scale.
 */
#include "engine/world/ParticleRenderer.h"

#include "engine/anim/ParticleSystem.h"
#include "engine/world/Camera.h"

namespace {

float ScaleOf(const ParticleSystem& system) { return system.InWorld ? 1 : std::abs(system.GetNode()->Scale().x); }

}  // namespace

Bounds ParticleRenderer::WorldBounds() const {
    Bounds bounds{GetNode()->Position(), {}};
    Ptr<ParticleSystem> system = Get<ParticleSystem>();
    if (!system) return bounds;
    float largest = 0;
    for (const Particle& each : system->Particles()) {
        bounds.Encapsulate(system->InWorld ? each.Position : GetNode()->WorldPoint(each.Position));
        largest = std::max(largest, each.Size);
    }
    // The largest particle counts for all, so no centre needs a box of its own: a size of 0.5 at
    // scale 2 adds 0.5 on either side.
    const float halfSize = largest * ScaleOf(*system) / 2;
    bounds.extents += Vector3(halfSize, 1, halfSize);  // a fixed height: the lower edge decides what lies behind what
    return bounds;
}

void ParticleRenderer::Paint(const Camera& camera, std::vector<WorldPiece>& pieces) const {
    Ptr<ParticleSystem> system = Get<ParticleSystem>();
    if (!system || system->Particles().empty()) return;
    Quaternion view = camera.GetNode()->Rotation();
    const ParticleSheet& sheet = system->Sheet;
    const Vector2 halfSize = sheet.Shape() * ScaleOf(*system) / 2;
    WorldPiece piece;
    // All sprites of a sheet lie in one texture.
    if (sheet.Enabled && !sheet.Sprites.empty() && sheet.Sprites[0]) piece.texture = sheet.Sprites[0]->GetTexture();
    for (const Particle& each : system->Particles()) {
        Vector3 center = system->InWorld ? each.Position : GetNode()->WorldPoint(each.Position);
        // Starting from the camera's rotation keeps the quad parallel to the screen; the
        // particle's own turn happens within that plane.
        Quaternion rotation = view * Quaternion::Euler(0, 0, -each.Rotation);
        Vector3 right = rotation * Vector3(each.Size * halfSize.x, 0, 0),
                up = rotation * Vector3(0, each.Size * halfSize.y, 0);
        Rect tile = sheet.Enabled ? sheet.TileOf(each) : Rect{0, 0, 1, 1};
        piece.AddQuad({{center - right - up, {tile.x, tile.y}, each.Shade},
                       {center - right + up, {tile.x, tile.YMax()}, each.Shade},
                       {center + right + up, {tile.XMax(), tile.YMax()}, each.Shade},
                       {center + right - up, {tile.XMax(), tile.y}, each.Shade}});
    }
    pieces.push_back(std::move(piece));
}
