/*
 * Loads the patrol model and shows it when a city becomes ready. The path runs from OnPostEnter
 * over an optional download to OnDownloadGroupFinish, which attaches the model, lets derived
 * classes prepare it through OnShown, and then decides whether it is visible.
 */
#include "scene/home/HomeDecorations.h"

#include "engine/time/Timer.h"
#include "progression/tutorial/GuideProvider.h"

namespace {
constexpr const char* downloadGroup = "HomePatrol";
}

void HomePatrolEntity::OnPostEnter() { waits = Timer::NextFrame({this, &HomePatrolEntity::StartDownloadGroup}); }

void HomePatrolEntity::StartDownloadGroup() {
    if (!AssetDownloader::NeedDownloadGroup(EnumLoaderType::Scene, downloadGroup)) return OnDownloadGroupFinish();
    waits = AssetDownloader::DownloadGroup(EnumLoaderType::Scene, downloadGroup,
                                           {this, &HomePatrolEntity::OnDownloadGroupFinish});
}

void HomePatrolEntity::OnDownloadGroupFinish() {
    // When the model can't be loaded the root node stays empty, and neither OnShown nor the patrol
    // starts.
    if (!patrol->ReloadSelfManagedAsset(EnumLoaderType::Scene, AssetBundleLocator::CreateWithFix(bundle), assetName))
        return;
    patrol->SetParent(*Render(), /*keepWorldPlace=*/false);
    OnShown();
    StartPatrolling();
}

void HomePatrolEntity::StartPatrolling() { patrol->SetActive(!GuideProvider::IsInNewer()); }

void HomePatrolEntity::Clear() {
    waits = {};
    patrol->DestroyTarget();
    HomeDecoration::Clear();
}

void SkinDecorateEntity::SetSkinDecorate(int32_t newSkinId) {
    // Kept even while no model is loaded, as OnShown applies it later.
    skinId = newSkinId;
    Ptr<Node> variants = Shown() ? Shown()->FindDeep("Offset") : nullptr;
    if (variants == nullptr) return;
    // Skin 3 shows the child named "3" and hides its siblings; a number without a child hides them
    // all.
    for (const Ref<Node>& variant : variants->Children()) variant->SetActive(variant->Name() == std::to_string(skinId));
}
