#pragma once
// The particles of a unit's shot. Its config names the one that flies; the flash at the muzzle and the hit are called after
// that one, unless somebody has set them.
//
//   shell_fly in unit/shell_fly.assetbundle  →  shell_flare in unit/shell_flare.assetbundle, shell_hit in ...

#include <string>

#include "assets/bundles/AssetBundleLocator.h"

class ProjectileNameProperty {
public:
    std::string HitParticle, FlareParticle;
    AssetBundleLocator HitParticleBoundle, FlareParticleBoundle;

    void Verify(const std::string& projectileAsset, const AssetBundleLocator& projectileBundle);
    void ClearParticleNames() { *this = {}; }

private:
    std::string mParticleBaseName, mParticleBoundleBase;
};
