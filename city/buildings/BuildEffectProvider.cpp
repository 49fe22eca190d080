/*
 * Answers the effect system's questions about what the player's buildings contribute. It registers
 * itself there for two kinds of effects when loaded and withdraws when unloaded. Effects by level
 * are added up from a config table, using the highest building of each kind. The others are read
 * from the parameters of the buildings themselves: a sum over a kind, the value of the highest
 * one, or the extra output of boosted producers. Nothing is cached, so each answer reflects the
 * buildings at that moment.
 */
#include "city/buildings/BuildEffectProvider.h"

#include <stdexcept>

#include "app/KelSystemManager.h"
#include "city/buildings/BuildingSystem.h"
#include "config/BuildingTables.h"
#include "effects/BuffComputationSystem.h"
#include "engine/text/Parse.h"
#include "player/PlayerSystem.h"
#include "player/config/DataConfigModel.h"

void BuildEffectProvider::OnLoaded() {
    Ptr<BuffComputationSystem> effects = ParentSystem.Manager().BuffComputation();
    // Without the effect system there is nowhere to register, and the provider simply stays
    // unused.
    if (!effects.WasSet()) return;
    effects->BuildLevelProvider = Ref(this);
    effects->FunBuildProvider = Ref(this);
}

void BuildEffectProvider::OnUnloaded() {
    Ptr<BuffComputationSystem> effects = ParentSystem.Manager().BuffComputation();
    if (!effects.WasSet()) return;
    // Both slots that OnLoaded filled are emptied, so that the effect system doesn't go on asking
    // a provider that was unloaded.
    effects->BuildLevelProvider = nullptr;
    effects->FunBuildProvider = nullptr;
}

// ---- by the levels of buildings ----

bool BuildEffectProvider::IsAbsoluteAValue(BuildLevelEffect effect) {
    // Decides the scale of the result in GetEffectValue: the effects listed here come out 100
    // times larger than the rest. A new effect that is a plain number has to be added to the list.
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
    int32_t sum = 0;
    // A row's Id is a building type, and its three lists belong together by index; the shortest
    // one limits the loop. Each entry whose level is reached counts, so steps add up: with entries
    // for levels 5 and 10, a building of level 12 gets both. A second building of the same kind
    // adds nothing, as only the highest level is compared.
    for (const Building_Level_EffectConfigLine& row : Building_Level_EffectConfig::DataList()) {
        const size_t entries = std::min({row.Effect.size(), row.Level.size(), row.Effect_Value.size()});
        for (size_t i = 0; i < entries; ++i)
            if (row.Effect[i] == static_cast<int32_t>(effect) &&
                ParentSystem.DataProvider().GetMaxLvOfBuildByType(static_cast<EnumBuildingType>(row.Id)) >=
                    row.Level[i])
                sum += row.Effect_Value[i];
    }
    // The table holds thousandths. A sum of 200 becomes 0.2 for a percentage, but 20 for an
    // absolute value. The cast comes before the division, which would otherwise drop the fraction.
    const float value = static_cast<float>(sum) / 1000;
    return EffectValue(IsAbsoluteAValue(effect) ? value * 100 : value);
}

// ---- by what single buildings are worth ----

EffectValue BuildEffectProvider::GetEffectValue(FunBuildEffect effect, const AbsBuffParam* param) {
    const BuildingDataProvider& buildings = ParentSystem.DataProvider();
    // Training effects add up over all buildings of the type, whereas the alliance trade effects
    // take only the highest stable. An effect without a case throws instead of passing as 0.
    switch (effect) {
        case FunBuildEffect::HOSPITAL_ADD: return {};
        case FunBuildEffect::FORCE_TRAIN_SPEED:
            return EffectValue(buildings.SumAllParaValueByBuildingType(EnumBuildingType::BARRACK, 2));
        case FunBuildEffect::TRAP_TRAIN_SPEED:
            return EffectValue(buildings.SumAllParaValueByBuildingType(EnumBuildingType::FORT, 3));
        case FunBuildEffect::BARRACK_TRAIN_COUNT:
            return EffectValue(buildings.SumAllParaValueByBuildingType(EnumBuildingType::BARRACK, 1));
        case FunBuildEffect::ALLIANCETRADE_MAX_EFFECT: return ParaOfStable(&BuildingModel::Para1);
        case FunBuildEffect::ALLIANCETRADE_RATE_EFFECT: return ParaOfStable(&BuildingModel::Para2);
        case FunBuildEffect::RES_OUTPUT_ADD_RATE_WITH_ITEM: {
            // The boost can't be computed without its own kind of parameter; null or another kind
            // yields an empty value.
            const auto* increase = dynamic_cast<const BuildIncrease_BuffParam*>(param);
            return increase ? BoostedOutput(*increase) : EffectValue();
        }
        default: throw std::out_of_range("effectId " + EnumText(effect));
    }
}

EffectValue BuildEffectProvider::ParaOfStable(std::string BuildingModel::* para) const {
    // The caller picks the text field through the member pointer. No stable, or a text that isn't
    // a number, leaves nothing to add.
    Ptr<BuildingModel> stable =
        ParentSystem.DataProvider().getMaxLvBuildByType(EnumBuildingType::STABLE, PosAttribute::All);
    EffectValue value;
    if (stable.WasSet()) value.LongValue = ParseNumber<int32_t>((*stable).*para).value_or(0);
    return value;
}

// What an item's boost adds to one building, or to all of a kind.
EffectValue BuildEffectProvider::BoostedOutput(const BuildIncrease_BuffParam& param) const {
    Ptr<PlayerSystem> player = ParentSystem.Manager().Player();
    // K7 is in percent: 50 gives a factor of 0.5. Without a player the factor is 0, and so is
    // every boost.
    const float k = player.WasSet() ? static_cast<float>(player->DataConfig.BuildingBase.K7) / 100 : 0;
    // A building counts only if it is a producer and its boost is still running.
    auto isBoosted = [](const BuildingModel& building) {
        return BuildingTypeGroups::IsInGroup(building.Type, ResGroup) && building.IsEffectActive();
    };
    // For one building the caller brings the value to be raised: 200 with a factor of 0.5 adds
    // 100. Below, for a whole kind, each building's own Para1 is used instead.
    if (param.IsSingleBuild) {
        Ptr<BuildingModel> building = ParentSystem.DataProvider().TryGetModelWithBuildingKey(param.BuildingKey);
        return building.WasSet() && isBoosted(*building) ? EffectValue(k * param.OriginalValue) : EffectValue();
    }
    float sum = 0;
    for (const auto& [key, building] : ParentSystem.DataProvider().AllBuildingModel)
        if (building->Type == param.BuildingType && isBoosted(*building))
            sum += k * static_cast<float>(ParseNumber<int32_t>(building->Para1).value_or(0));
    return EffectValue(sum);
}
