#include "city/buildings/effects/BuildEffectProvider.h"

#include <stdexcept>

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingPara.h"
#include "city/buildings/BuildingSystem.h"
#include "config/general/BuildingTables.h"
#include "effects/BuffComputationSystem.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"

namespace {

// The config has tenths, or tenths of a percent.
float LevelEffectAmount(BuildLevelEffect effect, int32_t value) {
    return static_cast<float>(value) / (BuildEffectProvider::IsAbsoluteAValue(effect) ? 10 : 1000);
}

// An entry is an effect, the level of the building that gives it, and its value.
size_t EntriesIn(const Building_Level_EffectConfigLine& row) {
    return std::min({row.Effect.size(), row.Level.size(), row.Effect_Value.size()});
}

struct LevelEffect {
    BuildLevelEffect Effect;
    int32_t Value;  // as in the config
};

// The effects of a kind's entries up to the one of this level; none when the level has no entry.
std::vector<LevelEffect> LevelEffectsUpTo(EnumBuildingType type, int32_t level) {
    auto row = Building_Level_EffectConfig::GetDataById(static_cast<int32_t>(type));
    if (!row) return {};
    std::vector<LevelEffect> effects;
    for (size_t i = 0; i < EntriesIn(*row); ++i) {
        effects.push_back({static_cast<BuildLevelEffect>(row->Effect[i]), row->Effect_Value[i]});
        if (row->Level[i] == level) return effects;
    }
    return {};
}

namespace LevelEffectTexts {

using enum BuildLevelEffect;

// Our tables' buildings give only research speed, and the attack, defence and health of single types of troops.
// Live tables may give the others. Rallies grow by soldiers with MASS_NUM_UP, and by percent with
// BATTLE_TROOPS_NUM.
constexpr struct Entry {
    BuildLevelEffect effect;
    const char *withValue, *bare;
} all[] = {
    {ARMY_ATK, "160700", "160720"},                               // "Troop attack +{0}%", "Troop attack"
    {ARMY_DEF, "160701", "160721"},                               // "Troop defence +{0}%", "Troop defence"
    {ARMY_HP, "160702", "160722"},                                // "Troop health +{0}%", "Troop health"
    {IN_ATK, "160703", "163046"},                                 // "Vehicle attack +{0}%", "Vehicle attack"
    {IN_DEF, "160704", "163046x1"},                               // "Vehicle defence +{0}%", "Vehicle defence"
    {IN_HP, "160705", "163046x2"},                                // "Vehicle health +{0}%", "Vehicle health"
    {CAV_ATK, "160707", "163046x3"},                              // "Commando attack +{0}%", "Commando attack"
    {CAV_DEF, "160708", "163046x4"},                              // "Commando defence +{0}%", "Commando defence"
    {CAV_HP, "160709", "163046x5"},                               // "Commando health +{0}%", "Commando health"
    {ARC_ATK, "160710", "163046x6"},                              // "Helicopter attack +{0}%", "Helicopter attack"
    {ARC_DEF, "160711", "163046x7"},                              // "Helicopter defence +{0}%", "Helicopter defence"
    {ARC_HP, "160712", "163046x8"},                               // "Helicopter health +{0}%", "Helicopter health"
    {CAT_ATK, "160713", "163046x9"},                              // "Artillery attack +{0}%", "Artillery attack"
    {CAT_DEF, "160714", "163046x10"},                             // "Artillery defence +{0}%", "Artillery defence"
    {CAT_HP, "160715", "163046x11"},                              // "Artillery health +{0}%", "Artillery health"
    {DEC_ATK, "160716", "160736"},                                // "Enemy attack -{0}%", "Enemy attack lowered"
    {TRAP_ATK, "160717", "160737"},                               // "Trap attack +{0}%", "Traps per order"
    {SCIENCE_RESEARCH, "160718", "160738"},                       // "Research speed +{0}%", "Research speed"
    {MARCH_QUEUE_COUNT, "160820", "city_office_effect_name_32"},  // "Marches +{0}", "Marches"
    {SPECIAL_108056_ADH, "163122", "163126"},  // "Elite vehicle strength +{0}%", "Elite vehicle strength"
    {SPECIAL_108156_ADH, "163121", "163125"},  // "Elite commando strength +{0}%", "Elite commando strength"
    {SPECIAL_108256_ADH, "163123", "163127"},  // "Elite helicopter strength +{0}%", "Elite helicopter strength"
    {SPECIAL_108356_ADH, "163124", "163128"},  // "Elite artillery strength +{0}%", "Elite artillery strength"
    {ADD_REINFORCE_NUM, "reconstruct3_402000", "Loom_Desc4"},  // "Reinforcements +{0}", "Reinforcements"
    {ADD_AIR_FORCE_POINT, "item_airpoint", "item_airpoint"},
    {ADD_AIR_FORCE_CHANCE, "reconstruct1_436000", "reconstruct10_436000"},
    {ADD_AIR_FORCE_CRIT, "reconstruct2_436000", "reconstruct20_436000"},  // "Chance of a great training..."
    {ADD_FORMATION, "reconstruct1_427000", "reconstruct10_427000"},       // "Formations +{0}", "Formations"
    {WORLD_MARCH_SOLDIER, "game_effect_name_56", "game_effect_name_56"},  // "March size"
    {WORLD_YUAN_EFFECT, "reconstruct2_402000", "reconstruct20_402000"},
    {ALLIANCE_MUSTER_SPEED, "reconstruct2_407000", "reconstruct20_407000"},    // "Rally speed +{0}", "Rally speed"
    {ALLIANCE_HELP_TIME, "game_effect_name_142", "game_effect_name_142"},      // "Time saved by help"
    {BATTLE_TROOPS_NUM, "reconstruct3_407000", "city_office_effect_name_35"},  // "Rally size +{0}", "Rally size"
    {MASS_BUFF_UP, "reconstruct3_407000", "city_office_effect_name_35"},
    {SCIENCE_REDUCE_COST, "reconstruct3_403000", "reconstruct30_403000"},
    {MASS_NUM_UP, "game_effect_name_1815", "game_effect_name_1815"},  // "Rally size"
    {SCIENCE_NEED_POINT_BUILDING, "reconstruct2_403000", "game_effect_name_1943"},
    {SCIENCE_NEED_POINT_FIGHT, "reconstruct1_403000", "game_effect_name_1944"},
    {HELP_ARMY_ALL_BUFF, "reconstruct1_402000", "164420"},       // "Strength of...", "Strength of reinforcements"
    {MASS_ALL, "reconstruct1_407000", "game_effect_name_2040"},  // "Strength of rallies...", "Strength of rallies"
    {FACTORY_LEVEL_1, "newcity_factory_level1_buff_1", "newcity_factory_level1_buff_2"},
    {FACTORY_LEVEL_2, "newcity_factory_level2_buff_1", "newcity_factory_level2_buff_2"},
    {FACTORY_LEVEL_3, "newcity_factory_level3_buff_1", "newcity_factory_level3_buff_2"},
    {TRAP_ATTACK_ADD, "165353", "airforce_skill_des_12"},  // "Trap attack +{0}", "Trap attack"
    {DEFENDE_ARMY_ATTRIBUTES, "165355", "165368"},         // "Strength of defenders +{0}", "Strength of defenders"
    {SCOUT_SKIN_EFFECT, "165340", "165340"},               // "Scouts see city skins"
    {SCOUT_ROBOT_AND_OFFICE_EFFECT, "165341", "165341"},   // "Scouts see robots and offices"
    {SCOUT_ARMY_HEIGHTEN_AND_TROOP_DESIGN_EFFECT, "165342", "165342"},  // "Scouts see strengthening and weapons"
    {RTS_CAVALRY_HERO_ADD_HP, "165337", "165376"},     // "Health of commando heroes +{0}", "Health of commando heroes"
    {RTS_ARCHER_HERO_ADD_DAMAGE, "165338", "165338"},  // "Damage of helicopter heroes"
    {RTS_INFANTRY_CAT_HERO_ADD_HP, "165339", "165339"},         // "Health of vehicle and artillery heroes"
    {FIGHT_CAVALRY_ATTRIBUTES, "165334", "flag_name_4"},        // "Commando strength +{0}", "Flag of Commandos"
    {FIGHT_ARCHER_ATTRIBUTES, "165335", "flag_name_5"},         // "Helicopter strength +{0}", "Flag of Helicopters"
    {FIGHT_INFANTRY_CAR_ATTRIBUTES, "165336", "flag_name_6"},   // "Vehicle and artillery...", "Flag of Steel"
    {STRENGTHEN_FIGHT_CAVALRY_ATTRIBUTES, "165334", "165369"},  // "Commando strength +{0}", "Stronger Flag of..."
    {STRENGTHEN_FIGHT_ARCHER_ATTRIBUTES, "165335", "165370"},   // "Helicopter strength +{0}", "Stronger Flag of..."
    {STRENGTHEN_FIGHT_INFANTRY_CAR_ATTRIBUTES, "165336", "165371"},  // "Vehicle and...", "Stronger Flag of Steel"
};

}  // namespace LevelEffectTexts

}  // namespace

void BuildEffectProvider::OnLoaded() {
    Ptr<BuffComputationSystem> effects = mParentSystem.Manager().BuffComputation();
    if (effects == nullptr) return;
    effects->BuildLevelProvider = Ref(this);
    effects->FunBuildProvider = Ref(this);
}

void BuildEffectProvider::OnUnloaded() {
    Ptr<BuffComputationSystem> effects = mParentSystem.Manager().BuffComputation();
    if (effects == nullptr) return;
    effects->BuildLevelProvider = nullptr;
    effects->FunBuildProvider = nullptr;
}

// ---- by the levels of buildings ----

bool BuildEffectProvider::IsAbsoluteAValue(BuildLevelEffect effect) {
    switch (effect) {
        case BuildLevelEffect::WORLD_MARCH_SOLDIER:
        case BuildLevelEffect::MASS_NUM_UP:
        case BuildLevelEffect::ADD_AIR_FORCE_POINT:
        case BuildLevelEffect::ADD_AIR_FORCE_CHANCE:
        case BuildLevelEffect::ADD_FORMATION:
        case BuildLevelEffect::MARCH_QUEUE_COUNT:
        case BuildLevelEffect::ALLIANCE_HELP_TIME: return true;
        default: return false;
    }
}

EffectValue BuildEffectProvider::GetEffectValue(BuildLevelEffect effect, const AbsBuffParam*) {
    const BuildingDataProvider& city = mParentSystem.DataProvider();
    int32_t sum = 0;
    for (const Building_Level_EffectConfigLine& row : Building_Level_EffectConfig::DataList()) {
        const auto kind = static_cast<EnumBuildingType>(row.Id);
        for (size_t i = 0; i < EntriesIn(row); ++i)
            if (row.Effect[i] == static_cast<int32_t>(effect) && city.GetMaxLvOfBuildByType(kind) >= row.Level[i])
                sum += row.Effect_Value[i];
    }
    return EffectValue(LevelEffectAmount(effect, sum));
}

float BuildEffectProvider::GetBuildLevelEffectValue(EnumBuildingType buildType, int32_t level) {
    const std::vector<LevelEffect> effects = LevelEffectsUpTo(buildType, level);
    return effects.empty() ? 0 : LevelEffectAmount(effects.back().Effect, effects.back().Value);
}

float BuildEffectProvider::GetBuildLevelEffectTotalValue(EnumBuildingType buildType, int32_t level,
                                                         BuildLevelEffect type) {
    float total = 0;
    for (const auto& [effect, value] : LevelEffectsUpTo(buildType, level))
        for (BuildLevelEffect each : GetBuildLevelEffectTypes(effect))
            if (each == type) total += LevelEffectAmount(type, value);
    return total;
}

std::vector<BuildLevelEffect> BuildEffectProvider::GetBuildLevelEffectTypes(BuildLevelEffect type) {
    using enum BuildLevelEffect;
    switch (type) {
        case ARMY_ADH: return {ARMY_ATK, ARMY_DEF, ARMY_HP};
        case IN_ADH: return {IN_ATK, IN_DEF, IN_HP};
        case CAV_ADH: return {CAV_ATK, CAV_DEF, CAV_HP};
        case ARC_ADH: return {ARC_ATK, ARC_DEF, ARC_HP};
        case CAT_ADH: return {CAT_ATK, CAT_DEF, CAT_HP};
        default: return {type};
    }
}

std::string BuildEffectProvider::GetLevelPriviligeDesc(BuildLevelEffect type, bool hasParms) {
    for (const LevelEffectTexts::Entry& text : LevelEffectTexts::all)
        if (text.effect == type) return hasParms ? text.withValue : text.bare;
    return "";
}

// ---- by what single buildings are worth ----

EffectValue BuildEffectProvider::GetEffectValue(FunBuildEffect effect, const AbsBuffParam* param) {
    const BuildingDataProvider& buildings = mParentSystem.DataProvider();
    switch (effect) {
        case FunBuildEffect::HOSPITAL_ADD: return {};  // no building gives it
        case FunBuildEffect::FORCE_TRAIN_SPEED:
            return EffectValue(
                buildings.SumAllParaValueByBuildingType(EnumBuildingType::BARRACK, BuildingPara::BarrackTrainSpeed));
        case FunBuildEffect::TRAP_TRAIN_SPEED:
            return EffectValue(
                buildings.SumAllParaValueByBuildingType(EnumBuildingType::FORT, BuildingPara::FortTrapSpeed));
        case FunBuildEffect::BARRACK_TRAIN_COUNT:
            return EffectValue(
                buildings.SumAllParaValueByBuildingType(EnumBuildingType::BARRACK, BuildingPara::BarrackTrainCount));
        case FunBuildEffect::ALLIANCETRADE_MAX_EFFECT: return ParaOfStable(BuildingPara::StableTradeCapacity);
        case FunBuildEffect::ALLIANCETRADE_RATE_EFFECT: return ParaOfStable(BuildingPara::StableTradeTax);
        case FunBuildEffect::RES_OUTPUT_ADD_RATE_WITH_ITEM: {
            const auto* increase = dynamic_cast<const BuildIncrease_BuffParam*>(param);
            return increase ? BoostedOutput(*increase) : EffectValue();
        }
        default: throw std::out_of_range("effectId " + EnumText(effect));
    }
}

EffectValue BuildEffectProvider::ParaOfStable(int32_t para) const {
    EffectValue value;
    value.LongValue = mParentSystem.DataProvider().ParaOfHighest(EnumBuildingType::STABLE, para);
    return value;
}

// The boost by an item, for one building or all of a kind. EffectAll is for buildings whose boost raises the other
// bonuses, too: there are none now, so nothing reads it.
EffectValue BuildEffectProvider::BoostedOutput(const BuildIncrease_BuffParam& param) const {
    Ptr<PlayerSystem> player = mParentSystem.Manager().Player();
    const float boost = player != nullptr ? static_cast<float>(player->DataConfig.BuildingBase.K7) / 100 : 0;
    auto isBoosted = [](const BuildingModel& building) {
        return BuildingTypeGroups::IsInGroup(building.Type, ResGroup) && building.IsEffectActive();
    };
    if (param.IsSingleBuild) {
        Ptr<BuildingModel> building = mParentSystem.DataProvider().TryGetModelWithBuildingKey(param.BuildingKey);
        return building && isBoosted(*building) ? EffectValue(boost * param.OriginalValue) : EffectValue();
    }
    float sum = 0;
    for (const auto& [key, building] : mParentSystem.DataProvider().AllBuildingModel)
        if (building->Type == param.BuildingType && isBoosted(*building))
            sum += boost * static_cast<float>(building->Para(BuildingPara::Output));
    return EffectValue(sum);
}

int64_t BasicWallDefense() { return City().ParaOfHighest(EnumBuildingType::WALL, BuildingPara::WallDefence); }
