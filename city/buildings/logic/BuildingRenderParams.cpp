// The 3D models of buildings (BuildingSpecs in BuildingSpec.h).

#include "city/buildings/logic/BuildingSpec.h"

#include "activities/framework/ActivitySystem.h"
#include "activities/framework/ActivityTypes.h"
#include "activities/games/storybook/StoryBookActivity.h"
#include "activities/heroes/crazyrobot/CrazyRobots.h"
#include "app/KelSystemManager.h"
#include "city/buildings/BuildingUtils.h"
#include "city/buildings/VisitBuildingController.h"
#include "engine/text/Parse.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/decorations/PersonalDecoProvider.h"
#include "scene/core/SceneContext.h"
#include "scene/home/BuildingEntity.h"
#include "scene/home/CrazyRobotAssetMap.h"
#include "scene/properties/CategorizedCacheProperty.h"

namespace {

using Type = EnumBuildingType;

// The model of level 1, named after the type's number: a type with the number 12 gives
// homebuilding_12_1.
std::string FirstModelName(Type type) { return "homebuilding_" + std::to_string(static_cast<int32_t>(type)) + "_1"; }

AssetBundleLocator BundleOf(const std::string& model) { return AssetBundleLocator::CreateWithFix(model + "/res"); }

// Relies on the four barracks having consecutive numbers in the enum, with nothing else between
// them.
bool IsBarrack(Type type) { return type >= Type::BARRACK1 && type <= Type::BARRACK4; }

AssetBundleCacheContext ModelOf(Type type, int32_t level) {
    return BuildingUtils::GetNormalBuildingRenderBundleAssetName(static_cast<int32_t>(type), level);
}

// Shown while the model of the new level downloads.
AssetBundleCacheContext DefaultModel(Type type, int32_t level) {
    if (level > 1) {  // above level 30 only barracks have models of their own
        const int32_t ownLevel = IsBarrack(type) ? level : std::min(level, BuildingConstDefines::ExpandBaseLv);
        const auto before = ModelOf(type, ownLevel - 1);
        // The earlier model only helps if it is already on the device. If it must be downloaded
        // too, or the level is 1, the first model stands in.
        if (!AssetDownloader::NeedDownload(before.Loader, before.Locator)) return before;
    }
    // This event's building has a stand-in of its own.
    const std::string first = type == Type::LinkCollect ? "homebuilding_9990027_0" : FirstModelName(type);
    return {EnumLoaderType::Scene, BundleOf(first), first};
}

int32_t SkinOfShownCity() {
    Ptr<PlayerSystem> player = HasSystems() ? Systems().Player() : nullptr;  // tests show buildings without it
    auto skin = player ? player->PersonalDecoProvider().GetDefaultInfo(EnumPersonalCategory::HQSkin) : nullptr;
    // Without a player system or a default skin this is 0.
    return skin ? skin->CId : 0;
}

struct ModelAndStandIn {
    AssetBundleCacheContext Model, StandIn;
};

ModelAndStandIn ModelsAtLevel(Type type, int32_t level) {
    // The command centre's look depends on the city's skin as well as its level, so both of its
    // models come from functions of their own.
    if (type != Type::MAIN) return {ModelOf(type, level), DefaultModel(type, level)};
    const int32_t skin = SkinOfShownCity();
    return {BuildingUtils::GetMainBuildRenderBundleAssetName_Home(level, skin),
            BuildingUtils::GetMasterPlaceholder(level, skin)};
}

// Event buildings are shown only while their event runs.
bool IsHidden(Type type, bool isVisit) {
    if (type == Type::LinkCollect) return !IsActivityOpen(EnumActivityEventType::kEventTypeLinkCollection);
    if (type == Type::HalloweenCollection) return !IsActivityOpen(EnumActivityEventType::kEventTypeHalloweenCollection);
    if (type == Type::StroyBook) return !StoryBook::LeftTime();
    // The switch hides the robot only in one's own city; a visitor still sees it.
    return type == Type::CrazyRobot && !isVisit && Tuning().Switch.ItemSwitch.TowerDefence_HideRobotSwitch;
}

}  // namespace

BuildingRenderParam BuildingSpecs::GetFirstRenderParam(EnumBuildingType type) {
    BuildingRenderParam param(type);
    const std::string model = FirstModelName(type);
    // A type without a bundle for its first model gets the generic one, so that the result always
    // names a model.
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
    const bool isVisit = entity.SceneContext().CurrentSceneType() == SceneType::Visit;
    // Asking for the parameters also shows or hides the building. It comes before the robot's
    // early return, because the robot can be hidden too.
    entity.Render()->SetActive(!IsHidden(type, isVisit));
    if (type == Type::CrazyRobot) {
        const VisitBuildingController& visit = Systems().Building()->GetVisitBuildingController();
        // On a visit the robot is the one noted by the visit's controller, otherwise the player's
        // own choice.
        const int32_t robot = isVisit ? NumberOrZero(visit.CrazyRobotId) : CrazyRobot::GetDisplayRobotId();
        param.SetModel(CrazyRobotAssetMap::GetAssetBundleName(robot),
                       CrazyRobotAssetMap::GetAssetName(robot, CrazyRobotAssetMap::AssetType::Home));
        return param;
    }
    const auto [model, standIn] = ModelsAtLevel(type, entity.BuildingLevel());
    param.SetModel(model.Locator, LowerAscii(model.AssetName));
    if (type == Type::RTS_CLIMB) {  // its sign turns; the animation is an asset of its own
        // Reads what SetModel has just stored, so it must follow it. The animator is looked up in
        // the model's own bundle, under the model's name with _animator added.
        param.RuntimeAnimatorControllerABN = param.AssetBundleLocator;
        param.RuntimeAnimatorControllerAN = param.AssetName + "_animator";
    }
    param.DefaultAssetName = LowerAscii(standIn.AssetName);
    param.DefaultAssetBundleLocator = standIn.Locator;
    return param;
}
