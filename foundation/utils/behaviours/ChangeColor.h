#pragma once
// A unit that was hit or is aimed at flashes: a white material lies over its own and shines up twice.

#include "engine/world/WorldRenderer.h"

class IOutsideMaterialInterface {
public:
    virtual ~IOutsideMaterialInterface() = default;
    virtual Ptr<Material> GetChangeColorMaterial() = 0;
};

class ChangeColor : public Component {
public:
    void SetOutsideMaterial(Ref<IOutsideMaterialInterface> outside) { mOutsideMaterial = outside; }
    void StartChangeColor();  // nothing while it flashes or is hidden

    void OnDisable() override;
    void ListFields(Fields& f) override { f("renderer", mRenderer); }

private:
    Routine Flash();

    Weak<IOutsideMaterialInterface> mOutsideMaterial;
    Ref<WorldRenderer> mRenderer;  // none: that of its own node
    Ref<Material> mOwnMaterial;    // the renderer's, kept while it flashes
    bool mIsFlashing = false;
};
