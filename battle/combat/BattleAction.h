#pragma once
// The actions of units, abilities, weapons, projectiles and effects in a battle. Each is an object that its owner finds
// by its step. Immediate actions implement RunImmediatelyAction, continuous ones RunAction.
//
//   class RTSShootAction : public AbsAbilityAction {
//       void RunImmediatelyAction(Ref<RTSActiveEntity> unit, Ref<AbilityProperty> ability) override;
//   };
//
// Tables list all actions; each owner creates its own ones.

#include <span>

#include "scene/properties/processes/ActionBaseProperty.h"
#include "scene/properties/processes/ActionProperty.h"
#include "scene/properties/values/EnumCallProperty.h"

class AbilityProperty;
class EffectProperty;
class ProjectileProperty;
class RTSActiveEntity;
class WeaponProperty;

template <class... Args>
class BattleAction : public ActionBaseProperty {
public:
    EnumCallProperty OutsideCall;  // lets others influence it while it runs

    virtual void OnInitialize() {}  // when it is made, and before each run
    virtual Routine RunAction(Args... args) { co_await Wait::Frame{}; }
    virtual void RunImmediatelyAction(Args... args) {}
    virtual void Clear() { OutsideCall.Clear(); }
};

template <class Key, class Step, class Action>
struct BattleActionRow {
    Key key;
    Step step;
    const char* name;  // only for people who read the tables
    ActionMode mode;
    Ref<Action> (*make)();
};
template <class Class, class Action>
Ref<Action> MakeAction() {
    return Make<Class>();
}

enum class AbilityType { Default, Attack, Skill };
enum class AbilityActionType { Default = -1, TryRelease, Release, StopRelease, Length };
using AbsAbilityAction = BattleAction<Ref<RTSActiveEntity>, Ref<AbilityProperty>>;
using AbilityActionRow = BattleActionRow<AbilityType, AbilityActionType, AbsAbilityAction>;
std::span<const AbilityActionRow> AbilityActionRows();

enum class WeaponType { None, SingleProjectile, SkillProjectile, MultipleProjectiles, SkillAimTargetProjectiles };
enum class WeaponActionType { Default = -1, Fire, Length };
using AbsWeaponAction = BattleAction<Ref<RTSActiveEntity>, Ref<WeaponProperty>, std::optional<Vector3>>;
using WeaponActionRow = BattleActionRow<WeaponType, WeaponActionType, AbsWeaponAction>;
std::span<const WeaponActionRow> WeaponActionRows();

enum class ProjectileType { None, SingleProjectile, SkillProjectile };
enum class ProjectileActionType {
    Default = -1,
    Flare,
    Fly,
    Hit,
    HitDoom,
    TargetDeadDoom,
    TimeoutDoom,
    DelayDoom,
    Length
};
using AbsProjectileAction = BattleAction<Ref<ProjectileProperty>>;
using ProjectileActionRow = BattleActionRow<ProjectileType, ProjectileActionType, AbsProjectileAction>;
std::span<const ProjectileActionRow> ProjectileActionRows();

enum class AbilityEffectType {
    None,
    ChangeLife,
    ChangeMultipleLife,
    DelayChangeLife,
    KillSelf,
    AssemblySoldiers,
    Interval,
    SectorAttack,
    OperateSkillState,
    PlaySound,
    LifeShield,
    LifeSteal,
    ChangeMoveSpeed,
    ChangeAttackSpeed,
    ChangeAttackRange,
    ChangeAttackDamage,
    BlockState,
    PlayEffectParticle,
    FireEffectWeapon,
    ChangeLifeContinuously,
    CallUnit,
    CountDown,
    Provocation,
    CameraQuake
};
enum class EffectActionType { Default = -1, TakeEffectOnce, ContinuousEffect, Length };
// Launcher, receiver and effect. A continuous action can be stopped at any step, when its receiver dies or it starts
// again. So its routine must hold whatever it has to undo as a Disposable.
using AbsEffectAction = BattleAction<Ref<RTSActiveEntity>, Ref<RTSActiveEntity>, Ref<EffectProperty>>;
using EffectActionRow = BattleActionRow<AbilityEffectType, EffectActionType, AbsEffectAction>;
std::span<const EffectActionRow> EffectActionRows();

// The calls that prolong an effect which runs on its receiver already.
enum class EnumEffectOutsideCall {
    AddDurationOnChangeLifeContinuously,
    AddDurationOnChangeEntityState,
    AddDurationOnProvocationEffect
};
