/*
 * Feeds particles and world meshes into the canvas as vertices, taking the texture from the
 * material of the renderer they replace. For particles, OnUpdate counts frames and asks for new
 * vertices at intervals; for meshes, it asks only when scale, offset or tint has changed.
 * OnPopulateMesh then rebuilds the geometry from the current state. The helper at the end draws
 * nothing: it starts and stops particles by their place in a list.
 */
#include "ui/effects/CanvasRenderers.h"

#include <algorithm>

#include "engine/anim/ParticleSystem.h"
#include "engine/core/Log.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/ScrollArea.h"
#include "engine/world/MeshRenderer.h"
#include "engine/world/ParticleRenderer.h"

namespace {

Ptr<Texture> PictureOf(Ptr<WorldRenderer> renderer) {
    Ptr<Material> material = renderer != nullptr ? renderer->SharedMaterial() : nullptr;
    return material != nullptr ? material->MainTexture() : nullptr;
}

}  // namespace

// ---- particles ----

void ShurikenCanvasRenderer::OnWake() {
    Graphic::OnWake();
    mParticles = Get<ParticleSystem>();
    if (!mParticles) return Log::Error("No particles: {0}", GetNode()->Name());
    SetHitTarget(false);
    // Disabled, not removed, since MainTexture still reads its material.
    if (Ptr<ParticleRenderer> renderer = Get<ParticleRenderer>(); renderer != nullptr) renderer->SetEnabled(false);
}

void ShurikenCanvasRenderer::OnEnable() {
    Graphic::OnEnable();
    // With MyTick at 2 this starts at 1: the next update reaches 2, draws and resets to 0, and the
    // one after is skipped.
    mFramesSinceDrawn = MyTick - 1;  // the next frame draws it
}

void ShurikenCanvasRenderer::OnUpdate() {
    if (!mParticles) return;
    ++mFramesSinceDrawn;
    if (mFramesSinceDrawn < MyTick) return;
    mFramesSinceDrawn = 0;
    SetVerticesDirty();
}

Ptr<Texture> ShurikenCanvasRenderer::MainTexture() const {
    if (!mParticles) return nullptr;
    const ParticleSheet& sheet = mParticles->Sheet;
    // The first sprite's texture serves all particles, so the sprites of a sheet must share one
    // texture.
    if (sheet.Enabled && !sheet.Sprites.empty() && sheet.Sprites[0]) return sheet.Sprites[0]->GetTexture();
    return PictureOf(Get<ParticleRenderer>());
}

void ShurikenCanvasRenderer::OnPopulateMesh(MeshBuilder& mesh) {
    if (!mParticles) return;
    const auto& particles = mParticles->Particles();
    // Particles past the limit are left out, in the order of the list.
    const size_t count = std::min<size_t>(particles.size(), MAX_COUNT);
    for (size_t i = 0; i < count; ++i) AddParticle(mesh, particles[i]);
}

void ShurikenCanvasRenderer::AddParticle(MeshBuilder& mesh, const Particle& particle) const {
    // Particles that live in the world are brought into the node's space first; the others are in
    // it already.
    const Vector3 place = mParticles->InWorld ? GetNode()->LocalPoint(particle.Position) : particle.Position;
    const Vector3 center = place * SizeMultiplier;
    const Vector2 halfSize = mParticles->Sheet.Shape() * SizeMultiplier / 2;
    const Quaternion rotation = Quaternion::Euler(0, 0, -particle.Rotation);
    // These are half edges: at a multiplier of 100, a shape 1 wide and a particle of size 2 give
    // 100, so the quad is 200 wide.
    const Vector3 right = rotation * Vector3(particle.Size * halfSize.x, 0, 0);
    const Vector3 up = rotation * Vector3(0, particle.Size * halfSize.y, 0);
    const Rect tile = mParticles->Sheet.Enabled ? mParticles->Sheet.TileOf(particle) : Rect{0, 0, 1, 1};
    // Indices count over the whole mesh: after one particle the next starts at 4 and uses 4, 5, 6
    // and 6, 7, 4.
    const int first = mesh.VertexCount();
    mesh.AddVertex(center - right - up, particle.Shade, {tile.x, tile.y});
    mesh.AddVertex(center - right + up, particle.Shade, {tile.x, tile.YMax()});
    mesh.AddVertex(center + right + up, particle.Shade, {tile.XMax(), tile.YMax()});
    mesh.AddVertex(center + right - up, particle.Shade, {tile.XMax(), tile.y});
    mesh.AddTriangle(first, first + 1, first + 2);
    mesh.AddTriangle(first + 2, first + 3, first);
}

void ShurikenCanvasRenderer::ListFields(Fields& f) {
    Graphic::ListFields(f);
    f("sizeMultiplier", SizeMultiplier)("myTick", MyTick);
}

// ---- meshes ----

void ScrollUVMeshCanvasRenderer::OnStart() {
    mShape = Get<MeshRenderer>();
    if (!mShape) return Log::Error("A MeshCanvasRenderer has no mesh");
    SetHitTarget(false);
    mShape->SetEnabled(false);
    // Until mShape is set there is neither a texture nor a vertex, so whatever was built before
    // now is out of date.
    SetAllDirty();
}

void ScrollUVMeshCanvasRenderer::OnUpdate() {
    // The fields are public and change without a setter, so they are compared in each update.
    if (mShownST == MyMainTexST && mShownTint == MyTintColor) return;
    mShownST = MyMainTexST;
    mShownTint = MyTintColor;
    SetVerticesDirty();
}

Ptr<Texture> ScrollUVMeshCanvasRenderer::MainTexture() const { return PictureOf(mShape); }

void ScrollUVMeshCanvasRenderer::OnPopulateMesh(MeshBuilder& mesh) {
    if (!mShape) return;
    const Mesh& from = *mShape->GetMesh();
    for (size_t i = 0; i < from.Vertices.size(); ++i) {
        // A mesh may have fewer uvs or colours than vertices: a missing uv becomes zero, and a
        // missing colour leaves the tint alone.
        const Vector2 uv = i < from.Uv.size() ? from.Uv[i] : Vector2();
        const Color color = i < from.Colors.size() ? from.Colors[i] * MyTintColor : MyTintColor;
        // Scale comes before offset: a u of 0.5 with scale 2 and offset 0.25 becomes 1.25.
        mesh.AddVertex(from.Vertices[i], color * GetColor(),
                       {uv.x * MyMainTexST.x + MyMainTexST.z, uv.y * MyMainTexST.y + MyMainTexST.w});
    }
    // Replaces the indices instead of adding to them. They count from 0, so the vertices above
    // must be the first in the mesh.
    mesh.indices.assign(from.Triangles.begin(), from.Triangles.end());
}

void ScrollUVMeshCanvasRenderer::ListFields(Fields& f) {
    Graphic::ListFields(f);
    f("mainTexST", MyMainTexST)("tintColor", MyTintColor);
}

void MeshCanvasRenderer::OnUpdate() {
    // Must come before the base's comparison, or the scroll would show one update late.
    MyMainTexST.z = MainTexSTZ;
    ScrollUVMeshCanvasRenderer::OnUpdate();
}

void MeshCanvasRenderer::ListFields(Fields& f) {
    Graphic::ListFields(f);  // not the base's: a template sets only this
    f("mainTexSTZ", MainTexSTZ);
}

// ---- lists ----

void MaskParticleHelper::OnStart() { mList = GetNode()->GetAbove<ScrollArea>(); }

void MaskParticleHelper::OnUpdate() {
    Ptr<ParticleSystem> particles = Get<ParticleSystem>();
    if (particles == nullptr || !mList || !mList->IsOn()) return;
    Ptr<Node> view = mList->Viewport();
    // Only the node's own position counts, not how far its particles spread. In a view from -300
    // to 0, a node at -310 is out.
    const float height = view->LocalPoint(GetNode()->Position()).y;
    const Rect viewRect = view->LocalRect();
    const bool isSeen = height >= viewRect.y && height <= viewRect.YMax();
    if (!isSeen) {
        particles->Stop();
        mIsPlaying = false;
    } else if (!std::exchange(mIsPlaying, true)) {
        // Play is called only on coming into view, as the exchange returns the former state;
        // calling it in each update could disturb a running effect.
        particles->Play();
    }
}
