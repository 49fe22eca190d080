/*
 * Draws custom meshes, narrows clicks to a collider's outline, and swaps plain images for advanced
 * ones. The swap copies stored fields by name, then repairs the references that controls on the
 * node hold to the old image.
 */
#include "ui/effects/PackedImages.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Selectable.h"
#include "ui/style/StyledButton.h"

// ---- images ----

void MeshImage::ListFields(Fields& f) {
    Image::ListFields(f);
    f("customMesh", mCustomMesh);
}

void MeshImage::OnPopulateMesh(MeshBuilder& mesh) {
    if (!mCustomMesh) return Image::OnPopulateMesh(mesh);
    std::vector<UiVertex> vertices(mCustomMesh->Vertices.size());
    for (size_t i = 0; i < vertices.size(); ++i) {
        vertices[i].position = mCustomMesh->Vertices[i];
        // Vertices beyond the list of uvs keep the default uv.
        if (i < mCustomMesh->Uv.size()) vertices[i].uv[0] = mCustomMesh->Uv[i];
    }
    mesh.AddStream(vertices, mCustomMesh->Triangles);
}

void UGUIImagePlus::OnWake() {
    AdvancedImage::OnWake();
    mImageCollider = Get<PolygonCollider>();
}

bool UGUIImagePlus::IsHitAt(Vector2 screenPoint, Ptr<Camera>) {
    Vector2 point;
    if (!mImageCollider) return true;
    // The collider tests world points, so the screen point goes through the node's local space
    // first; if that fails, it is no hit.
    return Canvas::LocalPoint(GetNode(), screenPoint, point) && mImageCollider->Holds(GetNode()->WorldPoint(point));
}

// ---- components ----

void ComponentHelper::CopyValues(Component& from, Component& to) {
    FieldList source(from), target(to);
    for (const Field& field : target.fields) {
        const Field* same = source.Find(field.name);
        // A field that differs in type, or is missing in the source, keeps the target's value.
        if (same && same->type == field.type) field.type->copy(field.member, same->member);
    }
}

bool RefreshAdvancedImageTool::IsImageNeedProcess(Ptr<Image> image) {
    const Image* plain = image.Raw();
    // The null check must come first, as typeid follows the pointer to find the object's real
    // class.
    return image && typeid(*plain) == typeid(Image);
}

bool RefreshAdvancedImageTool::ReplaceImageToAdvancedImage(Ptr<Image> image) {
    if (!IsImageNeedProcess(image)) return false;
    Ref<Node> node = image->GetNode();
    Ptr<Selectable> control = node->Get<Selectable>();
    // Asked before the replacement, which destroys the image being compared.
    bool isTarget = control && control->TargetGraphic() == image;
    Ptr<AdvancedImage> advanced = ComponentHelper::ReplaceComponent<Image, AdvancedImage>(node, /*copyValues=*/true);
    advanced->SetAllDirty();
    // Needed even after SetAllDirty, which skips the name if the image isn't awake or its sprite
    // hasn't changed.
    advanced->SpriteToSpriteName();
    if (isTarget) control->SetTargetGraphic(advanced);
    if (Ptr<StyledButton> button = node->Get<StyledButton>()) button->SetBG(advanced);
    return true;
}
