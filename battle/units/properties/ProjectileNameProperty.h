#pragma once
// The names of the particles of a unit's shot. The config names only the flying one; those of the muzzle flash and the
// hit follow from it, unless they have been set.
//
//   shell_fly in unit/shell_fly.assetbundle  →  shell_flare in unit/shell_flare.assetbundle, shell_hit in ...

#include <string>

#include "assets/bundles/AssetBundleLocator.h"

class ProjectileNameProperty {
public:
    std::string HitParticle, FlareParticle;
    AssetBundleLocator HitParticleBoundle, FlareParticleBoundle;

    // Fills in what hasn't been set.
    void Verify(const std::string& projectileAsset, const AssetBundleLocator& projectileBundle);
    void ClearParticleNames() { *this = {}; }
};
