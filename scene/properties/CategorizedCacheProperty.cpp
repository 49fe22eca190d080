/*
 * Loads the targets that the caches hand out, and plays and stops their particles. A cache calls
 * `LoadAsset` on renting only if the target isn't loaded, and `OnRent` after it, so the particle
 * list is filled before it is played.
 */
#include "scene/properties/CategorizedCacheProperty.h"

#include "engine/anim/ParticleSystem.h"

void CachedRemoteAssetBundleGameObjectProperty::LoadAsset() {
    CreateTarget("remoteBadgeItemCache");
    model->ReAsyncloadSelfAsset(context.Loader, Target(), context.Locator, context.AssetName, nullptr);
}

void CachedRemoteAssetBundleGameObjectProperty::DestroyTarget() {
    // The model is let go while the node it hangs under still exists.
    model->DestroyTarget();
    GameObjectProperty::DestroyTarget();
}

void CachedParticleEffectProperty::LoadAsset() {
    // Emptied first, so that after a failed load the play and stop methods find no particles of
    // the earlier model.
    particles.clear();
    if (ReloadSelfManagedAsset(context.Loader, context.Locator, context.AssetName))
        particles = Target()->GetAllBelow<ParticleSystem>(/*inactiveToo=*/true);
}

void CachedParticleEffectProperty::Play() {
    for (const Ref<ParticleSystem>& each : particles) each->Play(/*withChildren=*/false);
}

void CachedParticleEffectProperty::StopAndReset() {
    for (const Ref<ParticleSystem>& each : particles) each->Stop(/*withChildren=*/false);
}

void CachedParticleEffectProperty::ReStart() {
    for (const Ref<ParticleSystem>& each : particles) {
        each->SetActive(false);
        each->SetActive(true);
    }
}

void CachedRenderNodeProperty::LoadAsset() {
    CreateTarget();
    LoadResource(context.Locator, context.AssetName, layout);
}

Ref<CachedRenderNodeProperty> CategorizedRenderNodeCacheProperty::Rent(EnumLoaderType loader,
                                                                       const AssetBundleLocator& locator,
                                                                       const std::string& assetName) {
    // Checked before the base class is asked, as its `Rent` would add a pool for the category.
    if (AssetBundleLoader::IsAssetBundleExist(loader, locator))
        return CategorizedCacheProperty::Rent(loader, locator, assetName);
    Log::Error("CategorizedRenderNodeCacheProperty rent non exist AB:{0} {1}", locator.ToString(), assetName);
    return nullptr;
}
