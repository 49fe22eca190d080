/*
 * Answers questions about buildings that need only a level, a type or a skin: how a level is
 * shown, which model belongs to it, and at which level of the main building something unlocks.
 * Levels above ExpandBaseLv are split into finished rounds (GetExpandReBuildLv) and steps within
 * the current round (GetExpandReConstructLv), and the texts, states and the main building's models
 * all rest on that split. Other kinds of buildings take their model from a config table instead.
 * The functions change nothing; several read the player system and fall back to a default while
 * there is none.
 */
#include "city/buildings/BuildingUtils.h"

#include "app/localization/Lang.h"
#include "city/buildings/BuildingDataProvider.h"
#include "city/buildings/BuildingLogic.h"
#include "city/operations/workshop/ProduceBluePrintCtrl.h"
#include "config/general/BuildingViewTables.h"
#include "config/general/PlayerTables.h"
#include "config/types/AttributeType.h"
#include "config/types/ItemIds.h"
#include "config/types/ResourceType.h"
#include "engine/core/Log.h"
#include "engine/text/Format.h"
#include "engine/text/Parse.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"
#include "player/config/UnlockDataProvider.h"
#include "scene/properties/CategorizedCacheProperty.h"
#include "settings/PreferenceTypes.h"

namespace {

using BuildingConstDefines::ExpandBaseLv;
using BuildingConstDefines::ExpandReconstructionLv;

// The steps of a round are remainders of a division by ExpandReconstructionLv, so they run from 0
// to this.
constexpr int32_t lastStepOfRound = ExpandReconstructionLv - 1;
constexpr int32_t plainSkinId = 3000, highestLevel = 74;

AssetBundleCacheContext SceneModel(const std::string& bundle, std::string asset) {
    return {EnumLoaderType::Scene, AssetBundleLocator::CreateWithFix(bundle + "/res"), std::move(asset)};
}

// Some skins are in the bundle of another skin.
AssetBundleCacheContext MainBuildingModel(int32_t level, int32_t shownSkinId, const std::string& prefix) {
    constexpr std::pair<std::string_view, const char*> sharedBundles[] = {
        {"entity_wm_city_custom_23", "entity_wm_city_custom_22"},
        {"entity_wm_city_custom_24", "entity_wm_city_custom_8"},
        {"entity_wm_city_custom_25", "entity_wm_city_custom_21"},
    };
    // A skin id of 0 means no skin. Any other must have passed IsShowSkin_MainBuildHome, because
    // its config line is used here without a check for null.
    const std::string name = shownSkinId
                                 ? std::string(IndividuationConfig::GetDataById(shownSkinId)->Pic)
                                 : Format("HomeBuilding_400000_{0}", BuildingUtils::GetBuildRenderLevelKey(level));
    // The lookup uses the name without the prefix, and only the asset gets the prefix. On the
    // world map, picture entity_wm_city_custom_24 gives the asset
    // citytile_entity_wm_city_custom_24 in the bundle of entity_wm_city_custom_8.
    for (const auto& [picture, bundle] : sharedBundles)
        if (picture == name) return SceneModel(bundle, prefix + name);
    return SceneModel(name, prefix + name);
}

// Each model is used from its level up to the next model's; the last one only at its own level.
std::optional<int32_t> ModelUsedAt(int32_t level, const Buildleveldisplay_Line& line) {
    // With first levels 1, 5, 10 and models 1, 2, 3, level 7 gives model 2 and level 10 gives
    // model 3, but level 11 gives nothing.
    const std::vector<int32_t>&firstLevels = line.Displaylevel, &models = line.Artconfiglevel;
    int32_t model = 1;
    for (size_t i = 0; i < firstLevels.size(); ++i) {
        // If there are fewer models than first levels, the last model serves the remaining ranges
        // too.
        if (i < models.size()) model = models[i];
        const int32_t lastLevel = i + 1 < firstLevels.size() ? firstLevels[i + 1] - 1 : firstLevels[i];
        if (firstLevels[i] <= level && level <= lastLevel) return model;
    }
    // The level is below the first range or above the last one; GetNormalBuildingDisplayLevel
    // decides what to show then.
    return {};
}

// As the server told it; 0 if it didn't.
int32_t ToldUnlockLevel(EnumUnlockType feature) {
    Ptr<PlayerSystem> player = Systems().Player();
    if (!player) return 0;
    const auto& levels = player->UnlockDataProvider.UnlockData;
    // The server's levels are keyed by the short name of the feature, not by its enum value.
    const auto level = levels.find(UnlockTypeHelper::FindUnlockShortName(feature));
    return level == levels.end() ? 0 : std::max(0, level->second);
}

}  // namespace

int32_t BuildingConstDefines::MaxExpandLevel() {
    Ptr<PlayerSystem> player = Systems().Player();
    // Without a player the lower maximum applies, which is one whole round less.
    const bool hasLastRound = player && player->DataConfig.Switch.ClientSwitches.BuildingExpandTo74;
    return hasLastRound ? highestLevel : highestLevel - ExpandReconstructionLv;
}

// ---- levels ----

int32_t BuildingUtils::GetExpandReBuildLv(int32_t level) {
    // Counts finished rounds only: one level short of ExpandBaseLv + ExpandReconstructionLv still
    // gives 0, and that level itself gives 1.
    return level > ExpandBaseLv ? (level - ExpandBaseLv) / ExpandReconstructionLv : 0;
}

int32_t BuildingUtils::GetExpandReConstructLv(int32_t level) {
    // Falls back to 0 on the level that finishes a round, just when GetExpandReBuildLv goes up by
    // one.
    return level > ExpandBaseLv ? (level - ExpandBaseLv) % ExpandReconstructionLv : 0;
}

float BuildingUtils::GetExpandReConstructLvRatio(int32_t reConstructLevel) {
    // Goes from 0 at the start of a round to 1 at its last step. The cast comes before the
    // division, which would otherwise drop the fraction.
    return static_cast<float>(reConstructLevel) / lastStepOfRound;
}

std::string BuildingUtils::GetExpandReConstructLvTip(int32_t reConstructLevel) {
    return Format("{0}/{1}", reConstructLevel, lastStepOfRound);
}

EnumBuildOrReBuildState BuildingUtils::GetBuildOrReBuildState(int32_t level) {
    // ExpandBaseLv itself is already ReConstruct, with step 0. At the last step of a round the
    // next level finishes it, hence ReBuild.
    if (level < ExpandBaseLv) return EnumBuildOrReBuildState::Normal;
    return GetExpandReConstructLv(level) == lastStepOfRound ? EnumBuildOrReBuildState::ReBuild
                                                            : EnumBuildOrReBuildState::ReConstruct;
}

bool BuildingUtils::IsBuildingHasExpand(int32_t level) { return GetExpandReBuildLv(level) > 0; }

int32_t BuildingUtils::GetBuildLevelDisplayNumber(int32_t level) {
    // During the first round the number stays at ExpandBaseLv; from the first finished round on,
    // it is the number of rounds and so starts again at 1.
    return IsBuildingHasExpand(level) ? GetExpandReBuildLv(level) : std::min(level, ExpandBaseLv);
}

std::string BuildingUtils::GetExpandShowLv(int32_t level) {
    // The first number never exceeds ExpandBaseLv; two finished rounds add "+2" to it. The steps
    // within a round don't show here.
    return Format(IsBuildingHasExpand(level) ? "{0}+{1}" : "{0}", std::min(level, ExpandBaseLv),
                  GetExpandReBuildLv(level));
}

std::string BuildingUtils::GetBuildLevelDisplayText(int32_t level) {
    return Lang::GetString(IsBuildingHasExpand(level) ? 163147 : Lang::Level,  // "Rebuilt {0}"
                           GetBuildLevelDisplayNumber(level));
}

std::string BuildingUtils::GetEntireBuildLevelDisplayText(int32_t level) {
    const int32_t rounds = GetExpandReBuildLv(level), step = GetExpandReConstructLv(level);
    // Unlike the texts above, this one includes the steps. Three levels above ExpandBaseLv, no
    // round is finished, so the text is ExpandBaseLv followed by the plus text with 3. Up to
    // ExpandBaseLv the step is 0 and the plain level remains.
    const std::string text =
        rounds > 0 ? Lang::GetString(Lang::Rebuilt, rounds) : std::to_string(std::min(level, ExpandBaseLv));
    return step > 0 ? text + Lang::GetString(Lang::Plus, step) : text;
}

// ---- models ----

int32_t BuildingUtils::GetBuildRenderLevelKey(int32_t level) { return level - GetExpandReConstructLv(level); }

int32_t BuildingUtils::GetNormalBuildingDisplayLevel(int32_t buildingId, int32_t level) {
    const auto& lines = Buildleveldisplay::GetLineGroupData_Buildid(buildingId);
    // Only the first line of the group counts; a building without one has just model 1.
    if (lines.empty()) return 1;
    if (std::optional<int32_t> model = ModelUsedAt(level, *lines[0])) return *model;
    // The table need not cover the levels above ExpandBaseLv: they keep the model of ExpandBaseLv,
    // or 0 if that isn't covered either. A lower level that is in no range gets model 1.
    return level > ExpandBaseLv ? ModelUsedAt(ExpandBaseLv, *lines[0]).value_or(0) : 1;
}

AssetBundleCacheContext BuildingUtils::GetNormalBuildingRenderBundleAssetName(int32_t buildingId, int32_t level) {
    const std::string name =
        Format("Homebuilding_{0}_{1}", buildingId, GetNormalBuildingDisplayLevel(buildingId, level));
    return SceneModel(name, name);
}

bool BuildingUtils::IsShowSkin_MainBuildHome(int32_t skinId) {
    // The plain skin counts as none. The check for null is what lets MainBuildingModel use the
    // config line directly.
    return skinId >= 1 && skinId != plainSkinId && IndividuationConfig::GetDataById(skinId) != nullptr;
}

AssetBundleCacheContext BuildingUtils::GetMainBuildRenderBundleAssetName_Home(int32_t level, int32_t skinId) {
    // A skin that can't be shown becomes 0, and the level then decides the model.
    return MainBuildingModel(level, IsShowSkin_MainBuildHome(skinId) ? skinId : 0, "");
}

bool BuildingUtils::IsShowSkin_MainBuildWorld(int32_t level, int32_t skinId, bool withSetting) {
    // The player's setting matters only if the caller asks for it with withSetting; otherwise a
    // valid skin is enough.
    return IsShowSkin_MainBuildHome(skinId) && (!withSetting || GetPreferValue(EnumUserPreference::CastleSkin));
}

AssetBundleCacheContext BuildingUtils::GetMainBuildRenderBundleAssetName_World(int32_t level, int32_t skinId,
                                                                               bool withSetting) {
    // Uses the same bundle as the home scene would for the same skin and level, but a different
    // asset in it.
    return MainBuildingModel(level, IsShowSkin_MainBuildWorld(level, skinId, withSetting) ? skinId : 0, "citytile_");
}

AssetBundleCacheContext BuildingUtils::GetMasterPlaceholder(int32_t level, int32_t skinId) {
    auto isHere = [](const AssetBundleCacheContext& model) {
        return !AssetDownloader::NeedDownload(model.Loader, model.Locator);
    };
    if (auto wanted = GetMainBuildRenderBundleAssetName_Home(level, skinId); isHere(wanted)) return wanted;
    // The skin is given up here, and the plain models are tried downwards from the level, or from
    // highestLevel if the level is beyond it.
    for (level = std::min(level, highestLevel); level > 1; --level)
        if (auto plain = GetMainBuildRenderBundleAssetName_Home(level, 0); isHere(plain)) return plain;
    // Returned without asking whether it is here, so the caller gets a model in every case.
    return GetMainBuildRenderBundleAssetName_Home(1, 0);
}

std::string BuildingUtils::GetPlaneSkin(int32_t planeType) {
    // The position in the list is the planeType: 0 is Vampire and 11 is XueQiaoQuan, while 12 or
    // -1 gives an empty string. A new skin belongs at the end, or the later ones shift.
    constexpr const char* skins[] = {"Vampire",       "F117",        "S-Wing",    "StormWind",
                                     "ShadowAirship", "Pegasus",     "Conqueror", "ZhanZhengZhiShengJi",
                                     "BingLong",      "ZhuQueFeiJi", "UFO",       "XueQiaoQuan"};
    return planeType >= 0 && planeType < static_cast<int32_t>(std::size(skins)) ? skins[planeType] : "";
}

std::string BuildingUtils::GetPlaneSkinPrefab(int32_t planeType) {
    const std::string skin = GetPlaneSkin(planeType);
    // An unknown plane gives an empty name instead of a prefix with nothing after it.
    return skin.empty() ? "" : "HomeBuilding_9990025_1_" + skin;
}

// ---- data ----

const BuildingBaseModel& BuildingUtils::BaseValues() {
    // Static because a reference to it is returned, which has to outlive the call.
    static const BuildingBaseModel none;
    Ptr<PlayerSystem> player = Systems().Player();
    return player ? player->DataConfig.BuildingBase : none;
}

int32_t BuildingUtils::GetBuildingUnlockLevel(const BuildingModel& model) {
    const BuildingDataProvider& city = City();
    Ptr<PlayerSystem> player = Systems().Player();
    // Each feature keeps its level in a different place. In the cases that ask the player or the
    // config line directly, a missing one gives 0.
    switch (model.Type) {
        case EnumBuildingType::AIRPORT_TERMINAL: return ToldUnlockLevel(EnumUnlockType::FJSD);
        case EnumBuildingType::MODEL_TABLE: return ToldUnlockLevel(EnumUnlockType::GZZX);
        case EnumBuildingType::BATTLE_FLAG: return model.Config != nullptr ? model.Config->UnlockBaseLevel() : 0;
        case EnumBuildingType::SAND_ARENA:
            return player ? player->UnlockDataProvider.GetNewUnlockLevel(EnumUnlockType::SCZBMBS) : 0;
        // Not asked for at present: the models of these two are SpeBuildingModels, which have a level of their own.
        case EnumBuildingType::HeroPlace: return ToldUnlockLevel(EnumUnlockType::ZONGBU);
        case EnumBuildingType::FlyFish: return city.ProduceBluePrintCtrl.MainCityUnlockLv();
        // Negative levels count as 0.
        default: return std::max(0, city.UnlockData.Get(model.Type));
    }
}

int32_t BuildingUtils::UnlockLevelOf(EnumWorldResourceType resource) {
    // Resources other than iron and stone have no unlock level and give 0.
    if (resource == EnumWorldResourceType::Iron) return BaseValues().K3;
    return resource == EnumWorldResourceType::Stone ? BaseValues().K4 : 0;
}

Ref<IBuildDisplayModel> BuildingUtils::GetBuildDisplayModel(const BuildingLogic& logic, EnumBuildingType type) {
    // A building that stands hands out its own model, so changes to that show up for the caller.
    // An empty seat gets a new model on each call, and anything else gives null, which callers
    // have to expect.
    if (logic.HomeThingType == EnumHomeThingType::Building) return logic.BModel();
    if (logic.HomeThingType == EnumHomeThingType::BuildingBase) return Make<DefaultDisplayModel>(type);
    return nullptr;
}

AttributeType BuildingUtils::OutputAttrTypeByBuildingType(EnumBuildingType type) {
    switch (type) {
        case EnumBuildingType::WOOD: return AttributeType::WoodOutPut;
        case EnumBuildingType::STONE: return AttributeType::StoneOutPut;
        case EnumBuildingType::IRON: return AttributeType::IronOutPut;
        case EnumBuildingType::FOOD: return AttributeType::FoodOutPut;
        case EnumBuildingType::SPRAY_PAINT_CAN: return AttributeType::SprayPaintOutPut;
        // Kinds that produce nothing get the zero value of the enum.
        default: return {};
    }
}

std::vector<int32_t> BuildingUtils::GetBoostItemIdByBuildingType(EnumBuildingType type) {
    switch (type) {
        // Live servers may give the second one, which does the same. Our tables don't have it.
        case EnumBuildingType::WOOD: return {ItemIds::WoodBoost, ItemIds::OtherWoodBoost};
        case EnumBuildingType::FOOD: return {ItemIds::FoodBoost};
        case EnumBuildingType::IRON: return {ItemIds::IronBoost};
        case EnumBuildingType::STONE: return {ItemIds::StoneBoost};
        case EnumBuildingType::SPRAY_PAINT_CAN: return {ItemIds::CrystalBoost};
        case EnumBuildingType::HOSPITAL: return {ItemIds::HospitalBoost};  // not in our tables, either
        // An empty list means that no item boosts this kind.
        default: return {};
    }
}

int32_t BuildingUtils::GetBuildingPower(const BuildingModel& model) {
    // The list starts with level 1, so level 3 reads Power[2]. Level 0, a level past the end and a
    // missing config give 0.
    const bool isListed = model.Config != nullptr && model.Level >= 1 && model.Level <= std::ssize(model.Config->Power);
    return isListed ? model.Config->Power[model.Level - 1] : 0;
}

OrderedMap<int32_t, int32_t> BuildingUtils::GetBuildingConditions(std::string_view configString) {
    OrderedMap<int32_t, int32_t> conditions;
    // "410000;5|411000;3" becomes 410000 with level 5 and 411000 with level 3. A piece with fewer
    // than two numbers is logged and left out while the others still count; numbers after the
    // second are ignored.
    for (std::string_view piece : Split(configString, '|')) {
        std::vector<int32_t> pair = ParseNumbers(piece, ';');
        if (pair.size() < 2)
            Log::Error("{0} is no kind of building with its level", piece);
        else
            conditions.Set(pair[0], pair[1]);
    }
    return conditions;
}
