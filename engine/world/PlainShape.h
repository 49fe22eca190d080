#pragma once
// Stands in for things that nobody has drawn yet: a plain shape with its name, of the size that a tap hits.

#include "engine/world/MeshRenderer.h"

class PlainShape : public MeshRenderer {
public:
    std::string Label;  // empty: the name of the template that it came from, or of its node

    Bounds WorldBounds() const override;
    void Paint(const Camera& camera, std::vector<WorldPiece>& pieces) const override;
    void ListFields(Fields& f) override;

private:
    Matrix Place() const;
    std::string ShownLabel() const;
};
