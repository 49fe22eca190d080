#include "scene/home/HomeDecorations.h"

#include "engine/time/Timer.h"

namespace {
constexpr const char* group = "HomePatrol";  // of downloads
}

void HomePatrolEntity::OnPostEnter() { waits = Timer::NextFrame({this, &HomePatrolEntity::StartDownloadGroup}); }

void HomePatrolEntity::StartDownloadGroup() {
    if (!AssetDownloader::NeedDownloadGroup(EnumLoaderType::Scene, group)) return OnDownloadGroupFinish();
    waits = AssetDownloader::DownloadGroup(EnumLoaderType::Scene, group,
                                           {this, [this](std::string) { OnDownloadGroupFinish(); }});
}

void HomePatrolEntity::OnDownloadGroupFinish() {
    if (!Root().WasSet()) return;
    if (!patrol->ReloadSelfManagedAsset(EnumLoaderType::Scene, AssetBundleLocator::CreateWithFix(bundle), assetName))
        return;
    patrol->SetParent(Root(), false);
    OnShown(patrol->Target());
}

void HomePatrolEntity::Clear() {
    waits = {};
    patrol->DestroyTarget();
    HomeDecoration::Clear();
}

void SkinDecorateEntity::OnShown(Ptr<Node> decoration) {
    shown = decoration;
    SetSkinDecorate(skinId);
}

void SkinDecorateEntity::SetSkinDecorate(int32_t newSkinId) {
    skinId = newSkinId;
    Ptr<Node> variants = shown ? shown->FindDeep("Offset") : nullptr;
    if (!variants.WasSet()) return;
    for (const Ref<Node>& variant : variants->Children()) variant->SetActive(variant->Name() == std::to_string(skinId));
}
