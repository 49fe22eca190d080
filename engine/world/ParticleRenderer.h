#pragma once
// Shows the particles of the system on its node, each turned to the camera.

#include "engine/world/WorldRenderer.h"

class ParticleRenderer : public WorldRenderer {
public:
    Bounds WorldBounds() const override;
    void Paint(const Camera& camera, std::vector<WorldPiece>& pieces) const override;
};
