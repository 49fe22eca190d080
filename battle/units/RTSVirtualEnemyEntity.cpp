/*
 * Leads the defending group of a computer-controlled hero. Loading moves the unit types to the
 * enemy range, deployment puts the group on the map at once, and a routine then keeps looking for
 * attackers while somebody of the group lives. Until the hero is known, deployment does nothing.
 */
#include "battle/units/RTSVirtualEnemyEntity.h"

#include "battle/combat/BattleBuffContainer.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RoutineWaitfor.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/config/RTSUnitClusterConfig.h"
#include "heroes/core/HeroCardInfo.h"

// Enemy units have their own unit types.
void RTSVirtualEnemyEntity::LoadClusterConfig(Ptr<HeroCardInfo> card) {
    if (!card) return;
    VirtualCommander::LoadClusterConfig(card);
    TroopId += RTSUnitClusterConfig::EnemyId_Offset_Soldier;
    HeroUnitId += RTSUnitClusterConfig::EnemyId_Offset_Hero;
}

void RTSVirtualEnemyEntity::OnDeployForce(const Vector3& position, float altitude, const Vector3& forward) {
    if (!mIsHeroKnown) return;
    Process().StopProcess();
    // In this order: the search ends at once if nobody is there.
    RunProcess("defaultdeploy", Deployment(position.x, position.z, altitude, forward, /*atOnce=*/true));
    RunProcess("findtarget", FindTargetAction());
}

::Routine RTSVirtualEnemyEntity::FindTargetAction() {
    while (!IsAllDead()) {
        // The wait comes before the search, so the first search isn't made at the moment of
        // deployment. If the group falls during a wait, one more search follows before the loop
        // ends.
        co_await RoutineWaitfor::FeelingTime;
        FindAssaultableEnemies();
    }
}

bool RTSVirtualEnemyEntity::IsAllDead() const { return !FindAliveHeroOrSoldier(); }

void RTSVirtualEnemyEntity::RemoveStateForTroopsAndHero(BattleEntityStateType state) {
    for (const Ref<RTSActiveEntity>& unit : Group())
        if (!unit->IsDead()) unit->EntityState->RemoveState(state);
}

VirtualCommander::Formation RTSVirtualEnemyEntity::FormationOf(int32_t troopId) const {
    // LoadClusterConfig has shifted the troop's type, so the id it is compared with is shifted by
    // the same offset.
    constexpr int32_t commandos = RTSUnitClusterConfig::Commandos + RTSUnitClusterConfig::EnemyId_Offset_Soldier;
    constexpr Formation usual{.line = 3, .man = 3, .zigzag = 0.1f, .perLine = 6};
    return troopId == commandos ? FormationOfCommandos : usual;
}

// Attackers that aren't soldiers are no targets for this group.
bool RTSVirtualEnemyEntity::IsFoe(const RTSActiveEntity& unit) const {
    return unit.BattleEntityType == ::BattleEntityType::BattleSoldier &&
           unit.GetUnitData().IsOnSide(EnumUnitForce::Attacker);
}

// The bonuses are factors; BuffDamageChangeRatio is added to 1.
void RTSVirtualEnemyEntity::Strengthen(RTSActiveEntity& unit) {
    // A health factor is passed on as it is, while an attack factor of 1.2 is stored as 0.2.
    // Without an entry the health stays unset and the damage ratio untouched.
    const auto& buffs = BattleLayer()->Buffs->DefenderBuffs;
    std::optional<float> life;
    if (const float* value = buffs.Find(EnumBattleBuffType::RTSBUFFType_Defender_HP)) life = *value;
    unit.SelfData().InitializeDynamicDataFinally({}, life);
    if (const float* value = buffs.Find(EnumBattleBuffType::RTSBUFFType_Defender_Attack))
        unit.SelfData().BuffDamageChangeRatio.SetValue(*value - 1);
}

void RTSVirtualEnemyEntity::OnCreated(RTSActiveEntity& unit, bool isHero) {
    unit.InteractionData.SetSuperset(Ptr(this));
    unit.RefreshHpHud();
}
void RTSVirtualEnemyEntity::OnDeployed() {
    if (Hero) Hero->RefreshHpHud();  // it shows the hero's card, now that the unit is known as the hero
}
