/*
 * Turns the id of a city decoration into the locators of its assets. The id is looked up in the
 * individuation table for a folder name, which serves as a download group or, with "/Res"
 * appended, as the bundle. An id without a folder falls back to the default group, except in the
 * legality check, which refuses it.
 */
#include "scene/ground/HomeGroundSpec.h"

#include "assets/bundles/AssetBundleLoader.h"
#include "config/general/PlayerTables.h"
#include "ui/alerts/DownloadProgressAlert.h"

namespace {

constexpr const char* defaultGroup = "Home_Background_tingyuanshiwai";

// The folder of a skin's pictures; empty for an id that is no skin of the city's ground.
std::string GroupOf(int32_t skinId) {
    auto line = IndividuationConfig::GetDataById(skinId);
    return line != nullptr && line->Type == EnumPersonalCategory::Home ? std::string(line->Pic_2) : "";
}

AssetBundleLocator BundleOf(const std::string& group) { return AssetBundleLocator::CreateWithFix(group + "/Res"); }

}  // namespace

AssetBundleLocator HomeGroundSpec::DefaultAssetBundleLocator() { return BundleOf(defaultGroup); }

bool HomeGroundSpec::IsLegalSkin(int32_t skinId) {
    std::string group = GroupOf(skinId);
    return !group.empty() && AssetBundleLoader::IsAssetBundleExist(EnumLoaderType::Scene, BundleOf(group));
}

AssetBundleLocator HomeGroundSpec::GetAssetbundleLocatorById(int32_t skinId) {
    std::string group = GroupOf(skinId);
    return BundleOf(group.empty() ? defaultGroup : group);
}

AssetBundleGroupLocator HomeGroundSpec::GetAssetBundleGroupLocator(int32_t skinId) {
    std::string group = GroupOf(skinId);
    return {EnumLoaderType::Scene, group.empty() ? defaultGroup : group};
}

// The callback is handed on only with `showView`. Without it the call merely looks, and the
// callback is dropped without being run, so the caller must go by the returned value.
bool HomeGroundSpec::EnsureAssetsReady(int32_t skinId, bool showView, Callback<> callback) {
    const std::vector groups{GetAssetBundleGroupLocator(skinId)};
    // CheckNeedDownload is true when all of it is here.
    return showView ? !DownloadProgressAlert::CreateAlertIfNeedDownload(std::move(callback), groups)
                    : DownloadProgressAlert::CheckNeedDownload(groups);
}
