#pragma once
// A part of a texture, as images and the world show it.

#include "engine/draw/Texture.h"

class Sprite final : public Asset {
public:
    // Part is in pixels from the texture's bottom left, pivot in fractions of the part. Throws when the part doesn't
    // lie in the texture.
    static Ref<Sprite> Create(Ptr<Texture> texture, const Rect& part, Vector2 pivot = {0.5f, 0.5f},
                              float pixelsPerUnit = 100);
    static Ref<Sprite> Create(Ptr<Texture> texture, Vector2 pivot = {0.5f, 0.5f});  // the whole texture

    Ptr<Texture> GetTexture() const { return texture; }
    const Rect& Part() const { return part; }
    Vector2 Size() const { return part.Size(); }           // in pixels
    Vector2 Pivot() const { return pivot * part.Size(); }  // in pixels from the part's bottom left
    float PixelsPerUnit() const { return pixelsPerUnit; }
    // Left, bottom, right, top: what stays as it is when a sliced image stretches the rest.
    const Vector4& Border() const { return border; }
    void SetBorder(const Vector4& newBorder) { border = newBorder; }

    // The texture coordinates of its rectangle: left, bottom, right, top.
    Vector4 OuterUv() const;
    // Its own outline, as texture coordinates and triangles; a plain sprite has four points.
    const std::vector<Vector2>& OutlineUv() const { return outline; }
    const std::vector<int>& Triangles() const { return triangles; }
    void SetOutline(std::vector<Vector2> uv, std::vector<int> newTriangles);
    // A convex line around what can be seen of it, in fractions of its rectangle.
    std::vector<Vector2> Hull() const;

    void ListFields(Fields& f) override;
    void OnLoaded() override;

private:
    Ref<Texture> texture;
    Rect part;
    Vector2 pivot{0.5f, 0.5f};
    Vector4 border;
    float pixelsPerUnit = 100;
    std::vector<Vector2> outline;
    std::vector<int> triangles;
};
