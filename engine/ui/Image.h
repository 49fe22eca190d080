#pragma once
// A sprite on a canvas; without one, a plain bar in its colour.

#include "engine/draw/Sprite.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/layout/Layout.h"

enum class ImageType {
    Simple,  // stretched
    Sliced,  // its border keeps its size
    Tiled,   // repeated
    Filled   // as much of it as the fill amount says
};
ENUM_NAMES(ImageType, Simple, Sliced, Tiled, Filled)

enum class ImageFill { Horizontal, Vertical, Radial };  // from the left, from the bottom, clockwise from the top
ENUM_NAMES(ImageFill, Horizontal, Vertical, Radial)

class Image : public Graphic, public LayoutSizes {
public:
    Ptr<Sprite> GetSprite() const { return sprite; }
    virtual void SetSprite(Ptr<Sprite> newSprite);
    // Shown instead while it is set: looks of a state.
    Ptr<Sprite> OverrideSprite() const { return overrideSprite; }
    void SetOverrideSprite(Ptr<Sprite> newSprite);
    Ptr<Sprite> ShownSprite() const { return overrideSprite ? overrideSprite : sprite; }

    ImageType Type() const { return type; }
    void SetType(ImageType newType);
    float FillAmount() const { return fillAmount; }
    void SetFillAmount(float amount);  // 0 to 1
    void SetFill(ImageFill newFill);
    bool KeepsAspect() const { return keepsAspect; }
    void SetKeepsAspect(bool keep);

    float PixelsPerUnit() const;  // of its picture on its canvas: 1 for usual sprites
    void SetNativeSize();

    float PreferredSize(int axis) const override;
    Ptr<Texture> MainTexture() const override;
    std::vector<Vector2> Outline() const override;
    void OnPopulateMesh(MeshBuilder& mesh) override;
    void ListFields(Fields& f) override;
    void OnGrown() override;

protected:
    bool SnapsToPixels() const override { return type == ImageType::Sliced || type == ImageType::Tiled; }  // no seams
    // Where the picture goes in the node's rectangle.
    Rect DrawingRect(bool keepAspect) const;

private:
    void AddSliced(MeshBuilder& mesh) const;
    void AddTiled(MeshBuilder& mesh) const;
    void AddFilled(MeshBuilder& mesh) const;

    Ref<Sprite> sprite, overrideSprite;
    ImageType type = ImageType::Simple;
    ImageFill fill = ImageFill::Horizontal;
    float fillAmount = 1;
    bool keepsAspect = false;
    bool isGrown = false;  // nobody has drawn it: without a picture it is a dim place, not a white one
};

// A whole texture, or a part of it.
class RawImage : public Graphic {
public:
    Ptr<Texture> GetTexture() const { return texture; }
    void SetTexture(Ptr<Texture> newTexture);
    // In fractions of the texture; beyond 0 to 1 it repeats.
    const Rect& TextureRect() const { return textureRect; }
    void SetTextureRect(const Rect& newRect);
    void SetNativeSize();

    Ptr<Texture> MainTexture() const override;
    void OnPopulateMesh(MeshBuilder& mesh) override;
    void ListFields(Fields& f) override;
    void OnGrown() override;

private:
    Ref<Texture> texture;
    Rect textureRect{0, 0, 1, 1};
};
