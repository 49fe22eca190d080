/*
 * Hands out display cases by view type, waking a sleeping one before it clones a new one from the
 * type's template. A case goes from GetDisplayCase to its user, and through RecycleDisplayCase
 * back into the queue of its type. The system keeps no list of the cases in use, so unloading
 * destroys the sleeping ones alone.
 */
#include "app/display/DisplayCaseSystem.h"

#include <algorithm>

#include "engine/core/Slot.h"
#include "foundation/basic/Agent.h"

namespace {

struct Height {
    // The first case stands at y = 100, the second at 200, whatever their types.
    int32_t next = DisplayCaseSystem::ADD_Y;  // only grows: cases in use outlive the system
};
Slot<Height> caseHeight;

}  // namespace

// ---- a case ----

RTDisplayCase::RTDisplayCase(EnumRTViewType viewType, Ptr<Node> root) : ViewType(viewType), RootGo(root) {
    if (Ptr<Node> camera = root->FindDeep("RTCamera"); camera != nullptr) RtCamera = camera->Get<Camera>();
    Old3DLights = root->FindDeep("old3DLights");
    New3DLights = root->FindDeep("new3DLights");
}

void RTDisplayCase::DropTexture() {
    // The camera lets go of its texture before that is destroyed, so it never points at a dead
    // one.
    if (RtCamera) ::Destroy(std::exchange(RtCamera->Target, nullptr));
}

// A sleeping case holds no texture. Revive only reactivates the root, so the next user must give
// the camera a new target.
void RTDisplayCase::Sleep() {
    DropTexture();
    RootGo->SetActive(false);
}

void RTDisplayCase::Destroy() {
    DropTexture();
    ::Destroy(RootGo);
}

// ---- all of them ----

Ref<RTDisplayCase> DisplayCaseSystem::GetDisplayCase(EnumRTViewType viewType) {
    std::deque<Ref<RTDisplayCase>>& sleeping = mSleepingCases[viewType];
    if (sleeping.empty()) return CreateDisplayCase(viewType);
    // The one asleep the longest goes first. The reference is copied before the pop removes the
    // queue's own.
    Ref<RTDisplayCase> displayCase = sleeping.front();
    sleeping.pop_front();
    displayCase->Revive();
    return displayCase;
}

void DisplayCaseSystem::RecycleDisplayCase(Ptr<RTDisplayCase> displayCase) {
    if (!displayCase) return;
    std::deque<Ref<RTDisplayCase>>& sleeping = mSleepingCases[displayCase->ViewType];
    // A case queued twice would later be handed to two users at once.
    if (std::find(sleeping.begin(), sleeping.end(), displayCase) != sleeping.end()) return;
    displayCase->Sleep();
    sleeping.push_back(displayCase);
}

Ref<Node> DisplayCaseSystem::LoadDisplayCase(EnumRTViewType viewType) {
    // A reference into the map, so a template loaded here stays held for the next case of this
    // type.
    DisposableAsset<Template>& held = mTemplates[viewType];
    if (!held.LoomEngineAsset())  // tries again each time while it is missing
        held = AssetBundleLoader::LoadPrefabAsDisposable(
            EnumLoaderType::Scene, AssetBundleLocator::CreateWithFix("DisplayCase/Prefab/" + EnumText(viewType)), "");
    Ref<Template> model = held.LoomEngineAsset();
    return model ? model->Clone(Agent::RenderTextureDisplayCases()) : nullptr;
}

Ref<RTDisplayCase> DisplayCaseSystem::CreateDisplayCase(EnumRTViewType viewType) {
    Ref<Node> root = LoadDisplayCase(viewType);
    if (!root) return nullptr;
    Ref<RTDisplayCase> displayCase = Make<RTDisplayCase>(viewType, root);
    if (viewType != EnumRTViewType::RTS_EDITOR) {  // the battle editor's stays where its template is
        // The position uses the height before it is raised for the next case.
        root->SetPosition({0, static_cast<float>(caseHeight->next), 0});
        caseHeight->next += ADD_Y;
    }
    return displayCase;
}

void DisplayCaseSystem::OnUnloaded() {
    for (auto& [viewType, sleeping] : mSleepingCases)
        for (const Ref<RTDisplayCase>& displayCase : sleeping) displayCase->Destroy();
    mSleepingCases.Clear();
    mTemplates.Clear();
}
