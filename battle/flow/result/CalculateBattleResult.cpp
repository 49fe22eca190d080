/*
 * Turns the state of the units at the end of a battle into entries for a result command or a troop
 * store. The calculations share no state: each reads the layer and writes only to the object it is
 * given. ForEachOnSide picks the units of one side for them, while the losses per hero come from
 * the heroes themselves through CountSoldiers.
 */
#include "battle/flow/result/CalculateBattleResult.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "battle/combat/BattleBuffContainer.h"
#include "battle/flow/BattleCommands.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/result/RTSFightResultCmd.h"
#include "battle/units/GroundInputEntity.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/RTSVirtualHeroEntity.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "engine/math/Round.h"

namespace {

using UnitAction = std::function<void(const UnitData&, const BattleUnitConfig&)>;

// Passes over units without a config, so the actions get it by reference and needn't check for
// null.
void ForEachOnSide(RTSBattleLayer& layer, EnumUnitForce force, const UnitAction& action) {
    layer.ActiveSubsets->Foreach([&](RTSActiveEntity& entity) {
        const UnitData& unit = entity.SelfData();
        if (unit.UnitConfig && unit.IsOnSide(force)) action(unit, *unit.UnitConfig);
    });
}

// Compares with the maximum, not with the life at the start: a defender who came with 0.8 and
// wasn't touched counts as hurt, and GVE reports him as 0.8, 0. With 0 of 0 it is false, which
// keeps such a unit out of the division there.
bool IsHurt(const UnitData& unit) { return unit.UnitHp.Value() < unit.UnitHp.MaxValue(); }

}  // namespace

// Troops that he hasn't sent aren't in the list yet, and all live.
SoldierCount CountSoldiers(const RTSVirtualHeroEntity& hero) {
    if (hero.Troops.empty()) return {hero.TroopCount, 0};
    const auto died = std::ranges::count_if(hero.Troops, [](const auto& soldier) { return soldier->IsKilled(); });
    return {static_cast<int32_t>(hero.Troops.size()), static_cast<int32_t>(died)};
}

void CalculateBattleResult::CalculateGVEDamage(RTSBattleLayer& layer, RTSFightResultCmd& command) {
    ForEachOnSide(layer, EnumUnitForce::Defender, [&](const UnitData& unit, const BattleUnitConfig& config) {
        if (!IsHurt(unit)) return;
        const float current = unit.UnitHp.Value() / unit.UnitHp.MaxValue();
        // Only defenders who began wounded need an entry. Without one, 0.5 left gives 0.5 - 1 =
        // -0.5.
        const float* start = layer.Buffs->DefendersLifeRatio.Find(config.ID);
        command.AddDamaged(config.ID, config.ConfigID, current, current - (start ? *start : 1));
    });
}

void CalculateBattleResult::CalculateActivityBossDamage(RTSBattleLayer& layer, RTSFightResultCmd& command) {
    ForEachOnSide(layer, EnumUnitForce::Defender, [&](const UnitData& unit, const BattleUnitConfig& config) {
        if (!IsHurt(unit)) return;
        const float current = unit.UnitHp.Value();
        // A loss is positive here, while GVE's is negative, though both go into the same key.
        command.AddDamaged(config.ID, config.ConfigID, current, unit.UnitHp.OriginalValue - current);
    });
}

void CalculateBattleResult::CalculateResLevelResult(RTSBattleLayer& layer, RTSFightResultCmd& command) {
    layer.VirtualHeroSubsets->Foreach([&command](RTSVirtualHeroEntity& hero) {
        // Without the config there is no uid to report him by. Heroes who lost nobody are added,
        // too.
        if (!hero.ClusterConfig) return;
        const SoldierCount soldiers = CountSoldiers(hero);
        command.AddDiedHero(hero.ClusterConfig->CfgHeroUid, soldiers.Led, soldiers.Died);
    });
}

void CalculateBattleResult::CalculateAttackerHp(RTSBattleLayer& layer, RTSSaveBloodInterface& store) {
    constexpr float negligible = 0.00001f;
    ForEachOnSide(layer, EnumUnitForce::Attacker, [&store](const UnitData& unit, const BattleUnitConfig& config) {
        // The uuid is the store's key, and a maximum of 0 would spoil the division.
        if (config.HeroUuid.empty() || unit.UnitHp.MaxValue() <= 0) return;
        const float lifeLeft = unit.UnitHp.Value() / unit.UnitHp.MaxValue();
        // Tiny remainders count as dead and surplus life is cut: 0.000004 is stored as 0, and 1.2
        // as 1.
        store.SetAttackerConfigData(config.HeroUuid, config.ServerId,
                                    lifeLeft < negligible ? 0 : std::min(lifeLeft, 1.0f));
    });
}

// The server's x is the map's z.
void CalculateBattleResult::CalculateResBuildings(RTSBattleLayer& layer, RTSResBuildingPlaceCmd& command) {
    ForEachOnSide(layer, EnumUnitForce::Defender, [&command](const UnitData& unit, const BattleUnitConfig& config) {
        const Vector3 place = unit.Position.Value();
        command.AddBuilding(config.ID, Truncate32(place.z), Truncate32(place.x));
    });
    // The markers join the same list after the defenders, also with z first.
    layer.GroundInputSubsets->Foreach(
        [&command](GroundInputEntity& marker) { command.AddBuilding(marker.ID, marker.PosZ, marker.PosX); });
}
