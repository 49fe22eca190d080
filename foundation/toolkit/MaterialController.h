#pragma once
// Gives renderers the look of another material for a while: its tints, greys and blending, but not its picture. Only
// one of a renderer's materials changes. No code uses it: it is there for live scenes, whose templates may contain it.

#include "engine/world/WorldRenderer.h"

class MaterialController : public Component {
public:
    Ref<Material> OriginalMat, ReplaceMat;
    int32_t ReplacePos = 0;  // which of a renderer's materials; one with fewer makes it its last
    float Speed = 3;

    // These two work at once.
    void ReplaceMaterial(Ptr<Node> operateObj);
    void RevertMaterial(Ptr<Node> operateObj);
    // From the next frame on. A replaced renderer keeps its look, whoever changes it, until it is reverted.
    void AddReplaceTransform(Ptr<Node> obj);
    void AddRevertTransform(Ptr<Node> obj);

    void OnUpdate() override;
    void ListFields(Fields& f) override;

private:
    Ptr<Material> ReplaceableMaterial(Ptr<WorldRenderer> renderer) const;
    void FitReplacePos(const WorldRenderer& renderer);

    RefList<WorldRenderer> mReplaced, mToRevert;
};
