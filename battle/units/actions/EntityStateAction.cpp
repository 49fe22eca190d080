/*
 * Assigns behaviours, abilities and weapons to the types of units, and supplies what the
 * behaviours on the ground have in common. A holder picks the rows of its type, makes their
 * actions and starts them by step. Both ways of starting record the unit in mUnit first, and the
 * helpers for states and attacks rely on that. Behaviours made of several parts call the
 * selector's Run once per step, which enters, ticks and leaves those parts.
 */
#include "battle/units/actions/EntityStateAction.h"

#include "battle/combat/BattleContainers.h"
#include "battle/combat/UnitContainers.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/actions/UnitBehaviours.h"
#include "battle/units/properties/AbilityProperty.h"

// ---- who has what ----

std::span<const EntityStateActionRow> EntityStateActionRows() {
    using Entity = BattleEntityType;
    using Step = StateActionType;
    // The mode chooses the entry point: ActionHolder calls RunImmediatelyAction for the first, and
    // starts RunAction as a routine for the second.
    constexpr ActionMode once = ActionMode::Immediately, on = ActionMode::Continuously;
    // A step may occur only once per type, as a holder looks up the first match. Mind the two
    // similar steps of BattleEnemy: OnEnemyFindAttackTarget chooses a target,
    // EnemyFindAttackTarget only updates the list of candidates.
    static const EntityStateActionRow rows[] = {
        {Entity::ConfigUnit, Step::OnInitializeByConfig, "initbyconfig", once, UnitBehaviours::InitializeByConfig},
        {Entity::ConfigUnit, Step::EnemySimpleAttack, "enemysimpleattack", on, UnitBehaviours::EnemySimpleAttack},
        {Entity::ConfigUnit, Step::EnemySoldierAttack, "enemysoldierattack", on, UnitBehaviours::EnemySoldierAttack},

        {Entity::BattleSoldier, Step::OnInitializeBattleSoldier, "initbattlesoldier", once,
         UnitBehaviours::InitializeBattleSoldier},
        {Entity::BattleSoldier, Step::OnFindAttackTarget, "findattacktarget", on, UnitBehaviours::FindAttackTarget},
        {Entity::BattleSoldier, Step::OnMovingAndTryAttack, "moveandtryattack", on, UnitBehaviours::MoveAndTryAttack},
        {Entity::BattleSoldier, Step::OnTriggerAttackBySkill, "triggerattackbyskill", on,
         UnitBehaviours::TriggerAttackBySkill},

        {Entity::BattleEnemy, Step::OnInitializeBattleSoldier, "initbattlesoldier", once,
         UnitBehaviours::InitializeBattleSoldier},
        {Entity::BattleEnemy, Step::OnEnemyFindAttackTarget, "enemyfindattacktarget", on,
         UnitBehaviours::EnemyFindAttackTarget},
        {Entity::BattleEnemy, Step::EnemyFindAttackTarget, "enemyfindtarget", on, UnitBehaviours::EnemyFindTarget},
        {Entity::BattleEnemy, Step::OnMovingAndTryAttack, "moveandtryattack", on, UnitBehaviours::MoveAndTryAttack},
        {Entity::BattleEnemy, Step::OnTriggerAttackBySkill, "triggerattackbyskill", on,
         UnitBehaviours::TriggerAttackBySkill},

        {Entity::SpawnEntity, Step::OnInitializeSpawnUnit, "initspawn", on, UnitBehaviours::InitializeSpawnUnit},
        {Entity::VirtualHeroUnit, Step::OnInitializeVirtualHero, "initvitualhero", once,
         UnitBehaviours::InitializeVirtualHero},
        {Entity::SingleSoldier, Step::OnLoadRenderResource, "singleSoldierLoad", once,
         UnitBehaviours::SingleSoldierLoad},
        {Entity::MultipleSoldier, Step::OnLoadRenderResource, "multipleSoldierLoad", once,
         UnitBehaviours::MultipleSoldierLoad},
        {Entity::MultipleSoldier, Step::OnMultipleUpdate, "multipleUpdate", on, UnitBehaviours::MultipleUpdate},
    };
    // The span doesn't own the rows, so they must be static.
    return rows;
}

// A type that isn't named here gets the attack ability.
std::span<const AbilityType> EntityAbilityAssembly(BattleEntityType type) {
    static const AbilityType ofUnits[] = {AbilityType::Attack};
    static const AbilityType ofSkills[] = {AbilityType::Attack, AbilityType::Skill};
    switch (type) {
        case BattleEntityType::None:
        case BattleEntityType::All: return {};  // no unit has these types
        case BattleEntityType::SkillEntity: return ofSkills;
        default: return ofUnits;
    }
}

// Here the default is the opposite of EntityAbilityAssembly's: a type that isn't named gets no
// weapons. A new type that is to shoot must be added to a case.
std::span<const WeaponType> EntityWeaponAssembly(BattleEntityType type) {
    static const WeaponType ofUnits[] = {WeaponType::MultipleProjectiles, WeaponType::SingleProjectile};
    static const WeaponType ofSkills[] = {WeaponType::SkillAimTargetProjectiles, WeaponType::SkillProjectile};
    switch (type) {
        case BattleEntityType::ConfigUnit:
        case BattleEntityType::BattleSoldier:
        case BattleEntityType::BattleEnemy: return ofUnits;
        case BattleEntityType::SkillEntity: return ofSkills;
        default: return {};
    }
}

// ---- behaviours ----

::Routine ActiveEntityAction::RunAction(Ref<BattleEntity> entity) {
    // The cast gives null for an entity that isn't an RTSActiveEntity, and the action then does
    // nothing. mUnit doesn't own the unit; the reference passed to Run does, for as long as the
    // routine exists.
    mUnit = Cast<RTSActiveEntity>(entity).Raw();
    return mUnit ? Run(mUnit) : ::Routine();
}

void ActiveEntityAction::RunImmediatelyAction(Ref<BattleEntity> entity) {
    // Nothing is held beyond this call: the caller's reference covers it.
    mUnit = Cast<RTSActiveEntity>(entity).Raw();
    if (mUnit) RunImmediately();
}

// Needs mUnit, so it may be used only once the action has been started.
bool ActiveEntityAction::Is(BattleEntityStateType state) const { return mUnit->InEntityState(state); }

// The old state goes first, so the handover itself never leaves the unit in both, with two
// behaviours steering it.
void ActiveEntityAction::HandOver(BattleEntityStateType from, BattleEntityStateType to) {
    mUnit->EntityState->RemoveState(from);
    mUnit->EntityState->AddState(to);
}

// Does nothing for a unit without the attack ability. Behaviours call it again at each tick while
// their target is in range.
void ActiveEntityAction::ReleaseAttack(EnumSkillAttackTarget aim) {
    if (Ref<AbilityProperty> attack = mUnit->AbilityContainer->TryGetAbility(AbilityType::Attack))
        attack->TryRelease(mUnit->BattleLayer()->SkillDescriptions->GetFromCacheOrCreate(aim));
}
void ActiveEntityAction::StopAttack() {
    if (Ref<AbilityProperty> attack = mUnit->AbilityContainer->TryGetAbility(AbilityType::Attack)) attack->Stop();
}

// For example, with IgnoreTickFrame 0: step 1 enters the move part, step 2 is ignored by Tick, and
// step 3 ticks. If that tick selects the attack part, step 3 also leaves the move part, and step 4
// enters the attack part. The local reference keeps the running part alive while its own function
// replaces it.
void ActionStateSelectorProperty::Run() {
    if (const Ref<ActionStateProperty> state = mCurrent) {
        const bool wasEntered = mHasEntered;
        mHasEntered = true;  // first, as the part's functions may replace it
        if (wasEntered)
            state->Tick();
        else
            state->OnEnterState();
    }
    // Also runs when there is no current part, so a behaviour that empties the selector still has
    // its last part left. mLast is emptied before the call, so a part is left only once.
    if (const Ref<ActionStateProperty> previous = std::exchange(mLast, nullptr)) previous->OnLeaveState();
}
