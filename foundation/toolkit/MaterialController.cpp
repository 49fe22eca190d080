/*
 * Copies shader name, blending, grey and tints from one material onto a renderer's own material at
 * a chosen position. The two direct calls do this at once, while the two lists hand the same work
 * to the update of each frame. There a listed renderer gets the look again whenever its shader
 * name differs from that of the replacement, so it has to leave the list before it is reverted.
 */
#include "foundation/toolkit/MaterialController.h"

namespace {

void CopyColor(Material& target, const Material& source, const char* name) {
    // A colour that only the target has is overwritten too, so reverting to a material without a
    // tint takes the tint away.
    if (target.Has(name) || source.Has(name)) target.SetColor(name, source.GetColor(name));
}

// The renderer draws by these properties. The shader is only a name, which tells whose look a renderer has.
void CopyLook(Material& target, const Material& source) {
    target.SetShader(source.Shader());
    target.SetBlend(source.Blend());
    target.SetFloat("_IsGray", source.GetFloat("_IsGray"));
    CopyColor(target, source, "_GrayMulColor");
    CopyColor(target, source, "_TintColor");
}

}  // namespace

// None when the renderer has fewer.
Ptr<Material> MaterialController::ReplaceableMaterial(Ptr<WorldRenderer> renderer) const {
    // The position is checked against the shared materials, before the renderer is asked for its
    // own.
    if (!renderer || ReplacePos < 0 || ReplacePos >= std::ssize(renderer->SharedMaterials())) return nullptr;
    return renderer->OwnMaterials()[ReplacePos];
}

void MaterialController::FitReplacePos(const WorldRenderer& renderer) {
    const auto count = static_cast<int32_t>(renderer.SharedMaterials().size());
    // The lowered position stays and counts for later renderers: 5 becomes 1 at a renderer with
    // two materials. One without materials changes nothing.
    if (count > 0) ReplacePos = std::min(ReplacePos, count - 1);
}

void MaterialController::ReplaceMaterial(Ptr<Node> operateObj) {
    Ptr<WorldRenderer> renderer = operateObj ? operateObj->Get<WorldRenderer>() : nullptr;
    if (!renderer || !ReplaceMat) return;
    // Has to come before the lookup, which finds nothing for a position past the end.
    FitReplacePos(*renderer);
    Ptr<Material> material = ReplaceableMaterial(renderer);
    if (!material) return;
    CopyLook(*material, *ReplaceMat);
    // The renderer doesn't draw these three.
    CopyColor(*material, *ReplaceMat, "_FlareColor");
    CopyColor(*material, *ReplaceMat, "_FadeColor");
    material->SetFloat("_Speed", Speed);
}

void MaterialController::RevertMaterial(Ptr<Node> operateObj) {
    Ptr<Material> material = operateObj ? ReplaceableMaterial(operateObj->Get<WorldRenderer>()) : nullptr;
    if (material && OriginalMat) CopyLook(*material, *OriginalMat);
}

void MaterialController::AddReplaceTransform(Ptr<Node> obj) {
    Ptr<WorldRenderer> renderer = obj ? obj->Get<WorldRenderer>() : nullptr;
    if (renderer && std::find(mReplaced.begin(), mReplaced.end(), renderer) == mReplaced.end())
        mReplaced.push_back(renderer);
}

void MaterialController::AddRevertTransform(Ptr<Node> obj) {
    if (Ptr<WorldRenderer> renderer = obj ? obj->Get<WorldRenderer>() : nullptr) mToRevert.push_back(renderer);
}

void MaterialController::OnUpdate() {
    // Requests wait in their lists until both materials are set.
    if (!OriginalMat || !ReplaceMat) return;
    // The loop below dereferences each entry, so empty references go first.
    std::erase_if(mReplaced, [](const Ref<WorldRenderer>& each) { return !each; });
    for (const Ref<WorldRenderer>& each : mReplaced) {
        FitReplacePos(*each);
        // Equal shader names mean that the look is already on, and nothing is written.
        if (Ptr<Material> material = ReplaceableMaterial(each); material && material->Shader() != ReplaceMat->Shader())
            ReplaceMaterial(each->GetNode());
    }
    // Runs after the replacing, so a renderer that is in both lists ends the frame reverted. One
    // that was never listed as replaced is passed over.
    for (const Ref<WorldRenderer>& each : std::exchange(mToRevert, {}))
        if (each && std::erase(mReplaced, each)) RevertMaterial(each->GetNode());
}

void MaterialController::ListFields(Fields& f) {
    f("originalMat", OriginalMat)("replaceMat", ReplaceMat)("replacePos", ReplacePos)("speed", Speed);
}
