#pragma once
// Rules about levels and models of buildings. Above level 30 a building is rebuilt in rounds of 11 levels each.

#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/OrderedMap.h"
#include "engine/core/Ref.h"

class BuildingLogic;
class BuildingModel;
class IBuildDisplayModel;
struct AssetBundleCacheContext;
struct BuildingBaseModel;
enum class AttributeType : int32_t;
enum class EnumBuildingType : int32_t;
enum class EnumWorldResourceType : int32_t;

namespace BuildingConstDefines {
constexpr int32_t ExpandBaseLv = 30, ExpandReconstructionLv = 11;
int32_t MaxExpandLevel();
}  // namespace BuildingConstDefines

enum class EnumBuildOrReBuildState { Normal = 0, ReConstruct = 1, ReBuild = 2 };  // what leads to the next level

namespace BuildingUtils {

// ---- levels ----
constexpr bool IsSwitchBuildingExpand() { return true; }  // buildings can go beyond level 30
int32_t GetExpandReBuildLv(int32_t level);                // finished rounds
int32_t GetExpandReConstructLv(int32_t level);            // levels into the current round
float GetExpandReConstructLvRatio(int32_t reConstructLevel);
std::string GetExpandReConstructLvTip(int32_t reConstructLevel);  // 3/10
EnumBuildOrReBuildState GetBuildOrReBuildState(int32_t level);
bool IsBuildingHasExpand(int32_t level);  // a round is finished
int32_t GetBuildLevelDisplayNumber(int32_t level);
std::string GetExpandShowLv(int32_t level);  // 30+2
std::string GetBuildLevelDisplayText(int32_t level);
std::string GetEntireBuildLevelDisplayText(int32_t level);  // with the levels into the round: 30 +4, Rebuilt 1 +4

// ---- models ----
int32_t GetBuildRenderLevelKey(int32_t level);                             // of the main building's model
int32_t GetNormalBuildingDisplayLevel(int32_t buildingId, int32_t level);  // the model that is shown at this level
AssetBundleCacheContext GetNormalBuildingRenderBundleAssetName(int32_t buildingId, int32_t level);
bool IsShowSkin_MainBuildHome(int32_t skinId);
AssetBundleCacheContext GetMainBuildRenderBundleAssetName_Home(int32_t level, int32_t skinId);
// `withSetting`: respects the player's setting that hides skins on the map. The level makes no difference here.
bool IsShowSkin_MainBuildWorld(int32_t level, int32_t skinId, bool withSetting);
AssetBundleCacheContext GetMainBuildRenderBundleAssetName_World(int32_t level, int32_t skinId, bool withSetting);
AssetBundleCacheContext GetMasterPlaceholder(int32_t level, int32_t skinId);  // the best one that needs no download
std::string GetPlaneSkin(int32_t planeType);                                  // empty for an unknown plane
std::string GetPlaneSkinPrefab(int32_t planeType);                            // the skin's model in the city

// ---- data ----
const BuildingBaseModel& BaseValues();                       // the server's tuning values for buildings
int32_t GetBuildingUnlockLevel(const BuildingModel& model);  // of the main building
int32_t UnlockLevelOf(EnumWorldResourceType resource);       // of the main building; 0: known from the start
Ref<IBuildDisplayModel> GetBuildDisplayModel(const BuildingLogic& logic,
                                             EnumBuildingType type);  // for a seat: a model of `type`
AttributeType OutputAttrTypeByBuildingType(EnumBuildingType type);
std::vector<int32_t> GetBoostItemIdByBuildingType(EnumBuildingType type);  // the kind's own item first
int32_t GetBuildingPower(const BuildingModel& model);
// Kinds of buildings and their levels, from "kind;level|kind;level".
OrderedMap<int32_t, int32_t> GetBuildingConditions(std::string_view configString);

}  // namespace BuildingUtils
