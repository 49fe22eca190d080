#include "city/buildings/BuildingSpec.h"

#include "city/buildings/BuildingUtils.h"

namespace {

using Type = EnumBuildingType;

// "homebuilding_410000_3": the model of a kind of building at a level.
std::string ModelName(Type type, int32_t level) {
    int32_t id = static_cast<int32_t>(type);
    int32_t model = type == Type::MAIN ? BuildingUtils::GetBuildRenderLevelKey(level)
                                       : BuildingUtils::GetNormalBuildingDisplayLevel(id, level);
    return "homebuilding_" + std::to_string(id) + "_" + std::to_string(model);
}

AssetBundleLocator BundleOf(const std::string& model) { return AssetBundleLocator::CreateWithFix(model + "/res"); }

}  // namespace

BuildingRenderParam BuildingSpecs::GetRenderParam(EnumBuildingType type, int32_t level, const std::string& skin) {
    BuildingRenderParam param{.BuildingType = type};
    if (type == Type::AirPlane) {
        param.AssetName = "homebuilding_9990025_1_" + LowerAscii(skin);
        param.Locator = BundleOf(param.AssetName);
        return param;
    }
    param.AssetName = ModelName(type, level);
    param.Locator = BundleOf(param.AssetName);
    if (type == Type::RTS_CLIMB) param.AnimatorController = param.AssetName + "_animator";

    param.DefaultAssetName = ModelName(type, 1);
    if (level > 1) {
        std::string before = ModelName(type, std::min(level, BuildingConstDefines::ExpandBaseLv) - 1);
        if (!AssetDownloader::NeedDownload(EnumLoaderType::Scene, BundleOf(before))) param.DefaultAssetName = before;
    }
    param.DefaultLocator = BundleOf(param.DefaultAssetName);
    return param;
}
