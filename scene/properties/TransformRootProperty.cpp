/*
 * Keeps the place, size and turn of one figure in step with its matrix, its box and the nodes that
 * follow it, and draws one shared mesh at many such places. A set value calls its handler, which
 * updates the followers and rebuilds the matrix; drawing then just reads the matrix.
 */
#include "scene/properties/TransformRootProperty.h"

#include "engine/world/MeshRenderer.h"

// ---- one figure ----

TransformRootProperty::TransformRootProperty(int32_t guid, const Vector3& position, const Vector3& scale)
    : GUID(guid), Position(position), Scale(scale), Bound({position, scale / 2}) {
    // No handler is attached during construction, so the matrix is built by hand.
    Place();
}

void TransformRootProperty::InitValueAction() {
    // Clears first, so that a repeated call doesn't attach the handlers twice. It drops the
    // followers as well.
    CLear();
    Position.PostSetValue.AddListener({this, &TransformRootProperty::OnPosition});
    Scale.PostSetValue.AddListener({this, &TransformRootProperty::OnScale});
    Rotation.PostSetValue.AddListener({this, &TransformRootProperty::OnRotation});
}

void TransformRootProperty::CLear() {
    Children.Clear();
    Position.Clear();
    Scale.Clear();
    Rotation.Clear();
    Bound.Clear();
}

void TransformRootProperty::Copy(const TransformRootProperty& other) {
    Position.SetValue(other.Position.Value());
    Scale.SetValue(other.Scale.Value());
    Rotation.SetValue(other.Rotation.Value());
    // The box comes last, because the handlers for place and size write it themselves.
    Bound.SetValue(other.Bound.Value());
}

void TransformRootProperty::OnPosition() {
    // Handlers are also told of sets that were refused or changed nothing.
    if (!Position.Dirty()) return;
    // Followers keep their distance: from x = 1 to x = 4 they move by 3.
    const Vector3 moved = Position.Value() - Position.LastValue;
    for (const Ref<Node>& each : Children)
        if (each) each->SetPosition(each->Position() + moved);
    Bound.SetValue({Position.Value(), Bound.Value().extents});
    Place();
    // Left dirty, a later refused set would find the old LastValue and move the followers again.
    Position.Clean();
}

void TransformRootProperty::OnScale() {
    if (!Scale.Dirty()) return;
    for (const Ref<Node>& each : Children)
        if (each) each->SetLocalScale(Scale.Value());
    // Extents are half the size: 3 gives 1.5 to either side.
    Bound.SetValue({Position.Value(), Scale.Value() / 2});
    Place();
    Scale.Clean();
}

void TransformRootProperty::OnRotation() {
    if (!Rotation.Dirty()) return;
    for (const Ref<Node>& each : Children)
        if (each) each->SetLocalRotation(Rotation.Value());
    Place();
    Rotation.Clean();
}

// ---- all of them ----

void MultipleRenderObjectProperty::SetHostObj(Ptr<Node> host) {
    if (!host) return;
    HostLayer = host->Layer();
    Ptr<MeshRenderer> renderer = host->Get<MeshRenderer>();
    if (!renderer) return;
    HostMesh = renderer->GetMesh();
    if (Ptr<Material> material = renderer->SharedMaterial()) HostMaterial = material;
}

void MultipleRenderObjectProperty::UpdateMirroredObj(int32_t key, const TransformRootProperty& root) {
    // An unknown key is ignored. Copy sets the values, so the mirrored figure's own handlers
    // rebuild its matrix.
    if (Ref<TransformRootProperty> mirrored = MirroredObjs.TryGetValue(key)) mirrored->Copy(root);
}

void MultipleRenderObjectProperty::DrawMirroredObjs() const {
    if (!HostMesh || !HostMaterial) return;
    for (const auto& [key, root] : MirroredObjs) World::DrawOnce(HostMesh, root->GetMatrix(), HostMaterial, HostLayer);
}

void MultipleRenderObjectProperty::Clear() {
    HostMesh = nullptr;
    HostMaterial = nullptr;
    MirroredObjs.Clear();
}
