#include "battle/units/properties/ProjectileNameProperty.h"

#include <array>

#include "engine/text/Parse.h"

namespace {

constexpr std::array<std::string_view, 2> markers{"_fly", "_attack"};

// The first marker found in the name, but not at its beginning; empty if there is none.
std::string_view MarkerIn(const std::string& name) {
    for (std::string_view marker : markers)
        if (const size_t at = name.find(marker); at != std::string::npos && at > 0) return marker;
    return {};
}

}  // namespace

void ProjectileNameProperty::Verify(const std::string& projectileAsset, const AssetBundleLocator& projectileBundle) {
    if (mParticleBaseName.empty()) {
        const std::string_view marker = MarkerIn(projectileAsset);
        mParticleBaseName = marker.empty() ? projectileAsset : Replaced(projectileAsset, marker, "");
    }
    if (mParticleBundleBase.empty()) {  // cut at the marker; CreateWithFix adds the file's ending again
        const std::string& bundle = projectileBundle.AssetBundleName();
        const std::string_view marker = MarkerIn(bundle);
        mParticleBundleBase = marker.empty() ? bundle : bundle.substr(0, bundle.find(marker));
    }
    auto derive = [this](std::string& particle, AssetBundleLocator& bundle, const char* ending) {
        if (particle.empty() && !mParticleBaseName.empty()) particle = mParticleBaseName + ending;
        if (bundle.IsEmpty() && !mParticleBundleBase.empty())
            bundle = AssetBundleLocator::CreateWithFix(mParticleBundleBase + ending);
    };
    derive(FlareParticle, FlareParticleBoundle, "_flare");
    derive(HitParticle, HitParticleBoundle, "_hit");
}
