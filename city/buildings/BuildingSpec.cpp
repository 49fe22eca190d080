#include "city/buildings/BuildingSpec.h"

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingUtils.h"
#include "city/buildings/VisitBuildingController.h"
#include "engine/text/Parse.h"
#include "scene/core/SceneContext.h"
#include "scene/home/BuildingEntity.h"
#include "scene/home/CrazyRobotAssetMap.h"

namespace {

using Type = EnumBuildingType;

// "homebuilding_410000_3": the model of a kind of building at a level.
std::string ModelName(Type type, int32_t level) {
    // The main building keeps one model for a whole round of rebuilding; the other kinds look
    // theirs up in a table, where several levels may share one.
    int32_t id = static_cast<int32_t>(type);
    int32_t model = type == Type::MAIN ? BuildingUtils::GetBuildRenderLevelKey(level)
                                       : BuildingUtils::GetNormalBuildingDisplayLevel(id, level);
    return "homebuilding_" + std::to_string(id) + "_" + std::to_string(model);
}

std::string FirstModelName(Type type) { return "homebuilding_" + std::to_string(static_cast<int32_t>(type)) + "_1"; }

AssetBundleLocator BundleOf(const std::string& model) { return AssetBundleLocator::CreateWithFix(model + "/res"); }

bool IsHere(const std::string& model) { return !AssetDownloader::NeedDownload(EnumLoaderType::Scene, BundleOf(model)); }

// Needs the four barracks to stay next to each other in the enum.
bool IsBarrack(Type type) { return type >= Type::BARRACK1 && type <= Type::BARRACK4; }

// What stands there while the model of a level downloads.
std::string DefaultModel(Type type, int32_t level) {
    if (type == Type::MAIN) {  // the highest one that is here
        // Level 1 isn't tried, because its model is the answer below in any case, here or not.
        for (; level > 1; --level)
            if (std::string model = ModelName(type, level); IsHere(model)) return model;
    } else if (level > 1) {
        // Only one earlier level is tried. Level 5 tries the model of level 4; far above
        // ExpandBaseLv, a barrack still tries the level just before, while other kinds try
        // ExpandBaseLv - 1.
        const int32_t before = (IsBarrack(type) ? level : std::min(level, BuildingConstDefines::ExpandBaseLv)) - 1;
        if (std::string model = ModelName(type, before); IsHere(model)) return model;
    }
    return FirstModelName(type);
}

}  // namespace

BuildingRenderParam BuildingSpecs::GetFirstRenderParam(EnumBuildingType type) {
    BuildingRenderParam param(type);
    const std::string model = FirstModelName(type);
    if (AssetBundleLoader::IsSupportedAssetBundle(EnumLoaderType::Scene, BundleOf(model)))
        param.SetModel(BundleOf(model), model);
    else
        param.SetModel(HomeNormalBuildingRenderer::UnknownBuilding(), "UnknownBuilding");
    return param;
}

BuildingRenderParam BuildingSpecs::GetRenderParam(const BuildingEntity& entity) {
    const Type type = entity.BuildingType;
    BuildingRenderParam param(type);
    if (type == Type::AirPlane) {
        const std::string model = "homebuilding_9990025_1_" + LowerAscii(entity.BuildingSkin);
        param.SetModel(BundleOf(model), model);
        return param;
    }
    if (type == Type::CrazyRobot && entity.SceneContext().CurrentSceneType() == SceneType::Visit) {
        const VisitBuildingController& visit = Systems().Building()->GetVisitBuildingController();
        // An id that isn't a number becomes robot 0.
        const int32_t robot = ParseNumber<int32_t>(visit.CrazyRobotId).value_or(0);
        param.SetModel(CrazyRobotAssetMap::GetAssetBundleName(robot),
                       CrazyRobotAssetMap::GetAssetName(robot, CrazyRobotAssetMap::AssetType::Home));
        return param;
    }
    const std::string model = ModelName(type, entity.BuildingLevel());
    param.SetModel(BundleOf(model), model);
    // This kind brings its own animator, which lies in the same bundle as the model.
    if (type == Type::RTS_CLIMB) {
        param.RuntimeAnimatorControllerABN = param.AssetBundleLocator;
        param.RuntimeAnimatorControllerAN = model + "_animator";
    }
    param.DefaultAssetName = DefaultModel(type, entity.BuildingLevel());
    param.DefaultAssetBundleLocator = BundleOf(param.DefaultAssetName);
    return param;
}
