#include "scene/ground/HomeGroundSpec.h"

#include "assets/bundles/AssetBundleLoader.h"
#include "config/general/PlayerTables.h"
#include "ui/alerts/DownloadProgressAlert.h"

namespace {

constexpr const char* DefaultGroup = "Home_Background_tingyuanshiwai";

// The pictures of a skin of the city's ground; empty for an id that is none.
std::string GroupOf(int32_t homeId) {
    auto line = IndividuationConfig::GetDataById(homeId);
    return line != nullptr && line->Type == EnumPersonalCategory::Home ? std::string(line->Pic_2) : "";
}

AssetBundleLocator BundleOf(const std::string& group) { return AssetBundleLocator::CreateWithFix(group + "/Res"); }

}  // namespace

AssetBundleLocator HomeGroundSpec::DefaultAssetBundleLocator() { return BundleOf(DefaultGroup); }

bool HomeGroundSpec::IsLegalSkin(int32_t homeId) {
    std::string group = GroupOf(homeId);
    return !group.empty() && AssetBundleLoader::IsAssetBundleExist(EnumLoaderType::Scene, BundleOf(group));
}

AssetBundleLocator HomeGroundSpec::GetAssetbundleLocatorById(int32_t homeId) {
    std::string group = GroupOf(homeId);
    return BundleOf(group.empty() ? DefaultGroup : group);
}

AssetBundleGroupLocator HomeGroundSpec::GetAssetBundleGroupLocator(int32_t homeId) {
    std::string group = GroupOf(homeId);
    return {EnumLoaderType::Scene, group.empty() ? DefaultGroup : group};
}

bool HomeGroundSpec::EnsureAssetsReady(int32_t homeId, bool showView, Callback<> callback) {
    const std::vector groups{GetAssetBundleGroupLocator(homeId)};
    // CheckNeedDownload is true when all of it is here.
    return showView ? !DownloadProgressAlert::CreateAlertIfNeedDownload(std::move(callback), groups)
                    : DownloadProgressAlert::CheckNeedDownload(groups);
}
