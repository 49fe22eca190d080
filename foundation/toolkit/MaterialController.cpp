#include "foundation/toolkit/MaterialController.h"

namespace {

// What a material says of its look beside its picture.
constexpr const char* looks[] = {"_TintColor", "_GrayMulColor", "_FlareColor", "_FadeColor"};

void Wear(Material& own, const Material& look) {
    own.SetShader(look.Shader());
    own.SetBlend(look.Blend());
    own.SetFloat("_IsGray", look.GetFloat("_IsGray"));
    for (const char* each : looks)
        if (own.Has(each) || look.Has(each)) own.SetColor(each, look.GetColor(each));
}

}  // namespace

Ptr<Material> MaterialController::SlotOf(Ptr<WorldRenderer> renderer) const {
    if (!renderer || ReplacePos < 0 || renderer->SharedMaterials().empty()) return nullptr;
    const auto& own = renderer->OwnMaterials();
    return own[std::min<size_t>(ReplacePos, own.size() - 1)];
}

void MaterialController::ReplaceMaterial(Ptr<Node> operateObj) {
    Ptr<Material> own = operateObj ? SlotOf(operateObj->Get<WorldRenderer>()) : nullptr;
    if (!own || !ReplaceMat) return;
    Wear(*own, *ReplaceMat);
    own->SetFloat("_Speed", Speed);
}

void MaterialController::RevertMaterial(Ptr<Node> operateObj) {
    Ptr<Material> own = operateObj ? SlotOf(operateObj->Get<WorldRenderer>()) : nullptr;
    if (own && OriginalMat) Wear(*own, *OriginalMat);
}

void MaterialController::AddReplaceTransform(Ptr<Node> obj) {
    Ptr<WorldRenderer> renderer = obj ? obj->Get<WorldRenderer>() : nullptr;
    if (renderer && std::find(mReplaced.begin(), mReplaced.end(), renderer) == mReplaced.end())
        mReplaced.push_back(renderer);
}

void MaterialController::AddRevertTransform(Ptr<Node> obj) {
    if (Ptr<WorldRenderer> renderer = obj ? obj->Get<WorldRenderer>() : nullptr) mRemoveQueue.push_back(renderer);
}

void MaterialController::OnUpdate() {
    if (!OriginalMat || !ReplaceMat) return;
    std::erase_if(mReplaced, [](const Ref<WorldRenderer>& each) { return !each; });
    for (const Ref<WorldRenderer>& each : mReplaced)
        if (Ptr<Material> own = SlotOf(each); own && own->Shader() != ReplaceMat->Shader())
            ReplaceMaterial(each->GetNode());
    for (const Ref<WorldRenderer>& each : std::exchange(mRemoveQueue, {}))
        if (each && std::erase(mReplaced, each)) RevertMaterial(each->GetNode());
}

void MaterialController::ListFields(Fields& f) {
    f("originalMat", OriginalMat)("replaceMat", ReplaceMat)("replacePos", ReplacePos)("speed", Speed);
}
