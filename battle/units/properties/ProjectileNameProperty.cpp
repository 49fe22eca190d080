/*
 * Works out the particle names for the muzzle flash and the hit from those of the flying shot. An
 * asset name loses its marker, a bundle name everything from the marker on, and then the new
 * ending is added.
 */
#include "battle/units/properties/ProjectileNameProperty.h"

#include <array>

#include "engine/text/Parse.h"

namespace {

// The order decides: in "a_attack_fly" the marker is "_fly", because it is tried first.
constexpr std::array<std::string_view, 2> markers{"_fly", "_attack"};

// The first marker found in the name, but not at its beginning; empty if there is none.
std::string_view MarkerIn(const std::string& name) {
    for (std::string_view marker : markers)
        if (const size_t at = name.find(marker); at != std::string::npos && at > 0) return marker;
    return {};
}

std::string WithoutMarker(const std::string& asset) {
    const std::string_view marker = MarkerIn(asset);
    return marker.empty() ? asset : Replaced(asset, marker, "");
}

// Loses the file's ending, too: CreateWithFix adds it again.
std::string UpToMarker(const std::string& bundle) {
    const std::string_view marker = MarkerIn(bundle);
    return marker.empty() ? bundle : bundle.substr(0, bundle.find(marker));
}

}  // namespace

void ProjectileNameProperty::Verify(const std::string& projectileAsset, const AssetBundleLocator& projectileBundle) {
    const std::string assetBase = WithoutMarker(projectileAsset);
    const std::string bundleBase = UpToMarker(projectileBundle.AssetBundleName());
    // Asset and bundle are filled in separately, so a particle that was set by hand can still get
    // a derived bundle. An empty base leaves its name empty.
    const auto fillIn = [&](std::string& particle, AssetBundleLocator& bundle, const char* ending) {
        if (particle.empty() && !assetBase.empty()) particle = assetBase + ending;
        if (bundle.IsEmpty() && !bundleBase.empty()) bundle = AssetBundleLocator::CreateWithFix(bundleBase + ending);
    };
    fillIn(FlareParticle, FlareParticleBoundle, "_flare");
    fillIn(HitParticle, HitParticleBoundle, "_hit");
}
