#pragma once
// A sprite that stands in the world, in the plane of its node's x and y.

#include <optional>

#include "engine/draw/Sprite.h"
#include "engine/world/WorldRenderer.h"

// A sprite with its pivot at the place's origin.
WorldPiece SpritePiece(const Sprite& sprite, const Matrix& place, const Color& color);

class SpriteRenderer : public WorldRenderer {
public:
    Ref<Sprite> Picture;
    Color Shade;
    bool FlipX = false, FlipY = false;

    Bounds WorldBounds() const override;
    void Paint(const Camera& camera, std::vector<WorldPiece>& pieces) const override;
    // How far along a ray its picture is met: its clear parts are missed.
    std::optional<float> DistanceTo(const Ray& ray) const;
    void ListFields(Fields& f) override;

private:
    Matrix Place() const;
};
