#pragma once
// Components that edit the mesh of the graphic on their node, in their order there.

#include "engine/ui/Graphic.h"

class MeshEffect : public Component {
public:
    static constexpr UiPart PartKind = UiPart::MeshEffect;

    virtual void ModifyMesh(MeshBuilder& mesh) = 0;

    Ptr<Graphic> GetGraphic() const { return Get<Graphic>(); }
    void OnEnable() override;
    void OnDisable() override;
    void OnAnimated() override { SetDirty(); }

protected:
    void SetDirty();
};

// Draws everything once more, below it and shifted.
class Shadow : public MeshEffect {
public:
    void SetEffectColor(const Color& newColor);
    Vector2 EffectDistance() const { return distance; }
    void SetEffectDistance(Vector2 newDistance);
    void SetUsesGraphicAlpha(bool use);

    void ModifyMesh(MeshBuilder& mesh) override;
    void ListFields(Fields& f) override;

protected:
    void AddCopies(MeshBuilder& mesh, const std::vector<Vector2>& offsets) const;

private:
    Color color{0, 0, 0, 0.5f};
    Vector2 distance{1, -1};
    bool usesGraphicAlpha = true;
};

// The same to all four corners.
class Outline : public Shadow {
public:
    void ModifyMesh(MeshBuilder& mesh) override;
};
