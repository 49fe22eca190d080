/*
 * Keeps two shared callbacks informed of which sprites are in use. OnWake reports the first
 * sprite, SetAllDirty compares the shown sprite with the remembered one and reports a change, and
 * OnDestroy gives back the last. Before OnWake, changes go unreported. Drawing is separate:
 * OnPopulateMesh picks between the base's quad and the sprite's own outline.
 */
#include "ui/effects/AdvancedImage.h"

#include "engine/core/Slot.h"
#include "ui/effects/NeutralPicture.h"

namespace {
struct SpriteCallbacks {
    Callback<Ref<Sprite>> onUse, onUnUse;
};
Slot<SpriteCallbacks> callbacks;
}  // namespace

Callback<Ref<Sprite>>& AdvancedImage::SpriteOnUseCallback() { return callbacks->onUse; }
Callback<Ref<Sprite>>& AdvancedImage::SpriteOnUnUseCallback() { return callbacks->onUnUse; }

void AdvancedImage::ListFields(Fields& f) {
    Image::ListFields(f);
    f("spriteName", mSpriteName)("keepNativeSize", mKeepNativeSize)("keepPivot", mKeepPivot);
}

void AdvancedImage::OnWake() {
    Image::OnWake();
    mCurrentSprite = GetSprite();
    mIsAwake = true;
    BeginUse();
}

void AdvancedImage::BeginUse() {
    // Remembered per use, so that a callback set later isn't told of the end of a use whose start
    // nobody heard.
    mIsCounted = static_cast<bool>(callbacks->onUse);
    callbacks->onUse(mCurrentSprite);
}

void AdvancedImage::OnDestroy() {
    if (mIsCounted) callbacks->onUnUse(mCurrentSprite);
    Image::OnDestroy();
}

void AdvancedImage::SetAllDirty() {
    Image::SetAllDirty();
    if (!mIsAwake || mCurrentSprite == GetSprite()) return;
    // The field changes before the pivot and size do, so a call that leads back here finds nothing
    // new and returns.
    Ref<Sprite> old = std::exchange(mCurrentSprite, Ref<Sprite>(GetSprite()));
    if (mKeepPivot) SetKeepPivot(true);
    if (mKeepNativeSize) SetKeepNativeSize(true);
    // Saved because BeginUse overwrites it for the new sprite.
    const bool wasCounted = mIsCounted;
    BeginUse();
    if (wasCounted) callbacks->onUnUse(old);
    SpriteToSpriteName();
}

void AdvancedImage::SpriteToSpriteName() { mSpriteName = GetSprite() ? GetSprite()->Name() : ""; }

void AdvancedImage::SetKeepPivot(bool keep) {
    if (Type() != ImageType::Simple) return;
    mKeepPivot = keep;
    // The pivot becomes a fraction of the size: 50 in a width of 200 gives 0.25.
    if (Ptr<Sprite> sprite = GetSprite(); sprite && keep)
        GetNode()->SetPivot({sprite->Pivot().x / sprite->Size().x, sprite->Pivot().y / sprite->Size().y});
}

void AdvancedImage::SetKeepNativeSize(bool keep) {
    if (Type() != ImageType::Simple) return;
    mKeepNativeSize = keep;
    if (keep) SetNativeSize();
}

// Draws nothing for a white image without a sprite, as its picture hasn't been set yet. Plain bars aren't white.
void AdvancedImage::OnPopulateMesh(MeshBuilder& mesh) {
    Ptr<Sprite> sprite = ShownSprite();
    if ((!sprite && GetColor() == Color()) || NeutralPicture::IsOutOfPlace(*this)) return;
    // An outline of four points is left to the base, as are the other image types.
    if (sprite && Type() == ImageType::Simple && sprite->OutlineUv().size() != 4)
        GenerateSimplePolySprite(mesh, *sprite);
    else
        Image::OnPopulateMesh(mesh);
}

void AdvancedImage::GenerateSimplePolySprite(MeshBuilder& mesh, const Sprite& sprite) const {
    Rect place = DrawingRect(KeepsAspect());
    Vector4 uv = sprite.OuterUv();
    for (Vector2 point : sprite.OutlineUv()) {
        // Where the point lies within the sprite's uv bounds: 0.3 between 0.2 and 0.6 gives 0.25,
        // a quarter of the way across the place.
        Vector2 part{(point.x - uv.x) / (uv.z - uv.x), (point.y - uv.y) / (uv.w - uv.y)};
        mesh.AddVertex(place.Min() + part * place.Size(), GetColor(), point);
    }
    const std::vector<int>& triangles = sprite.Triangles();
    for (size_t i = 0; i + 2 < triangles.size(); i += 3)
        mesh.AddTriangle(triangles[i], triangles[i + 1], triangles[i + 2]);
}
