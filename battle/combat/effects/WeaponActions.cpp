// How weapons aim and fire (BattleAction.h).

#include "battle/combat/BattleEffectContainer.h"
#include "battle/combat/ProjectileContainer.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RoutineWaitfor.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "battle/units/properties/ProjectileProperty.h"
#include "battle/units/properties/WeaponProperty.h"
#include "engine/anim/ParticleSystem.h"

namespace {

using ShotPlace = std::optional<Vector3>;

// Measures from the unit's collider, not from its root position, so the result is the line from
// the body to the place. The length is dropped: from (0,1,0) to (0,1,8) gives (0,0,1).
Vector3 DirectionTo(const RTSActiveEntity& unit, const Vector3& place) {
    return (place - unit.GetColliderPosition()).Normalized();
}

// The head is turned if the unit has a render and that render has a head node. The move direction
// is set in either case, so a unit without a model still faces its target in the logic.
void TurnTo(RTSActiveEntity& unit, const Vector3& direction) {
    if (Ptr<RenderNodesProperty> render = unit.Render())
        if (Ptr<Node> head = render->GetBodyNode(EnumRTSRenderNodeBody::Head)) head->SetForward(direction);
    unit.SetMoveForward(direction);
}

void Animate(RTSActiveEntity& unit, RTSAnimationState state) {
    unit.Animator->ReceiveCall(state, EnumAnimatorTriggerType::Weapon);
}

// Weapons without a projectile, such as mines, hit at once. Their blast begins at the target.
void TakeEffectAtOnce(const Ref<RTSActiveEntity>& unit, const WeaponProperty& weapon) {
    const Ref<RTSActiveEntity> target = unit->InteractionData.Target();
    // The position is stored before the effect starts, because the blast takes its origin from it.
    // Without a target the stored position stays as it was, and the effect gets a null target.
    if (target) unit->GetUnitData().SkillTargetPosition.SetValue(target->GetColliderPosition());
    unit->BattleLayer()->Effects->TakeEffect(unit, target, nullptr, weapon.Description);
}

// What one shot is aimed at. The target may be null for a shot at a place; direction and position
// then still say where it flies.
struct Shot {
    Ref<RTSActiveEntity> target;
    Vector3 direction, position;
};
// Fetches a projectile and fills in who fires it, at whom and where. It doesn't launch it: the
// caller adds what else is needed and then calls OnFlare.
Ref<ProjectileProperty> Load(const Ref<RTSActiveEntity>& unit, const Shot& shot) {
    Ref<ProjectileProperty> projectile =
        unit->BattleLayer()->Projectiles->GetProjectileFromCacheOrCreate(ProjectileType::SingleProjectile);
    const CfgRecord<RTSCfgWeapon> weapon = unit->GetUnitData().UnitWeapon;
    // Written for both outcomes, so a projectile that comes from the cache doesn't keep the flag
    // of its previous use. A unit without a weapon record counts as not firing missiles.
    projectile->IsRenderFollowLogic = weapon && weapon->projectileType == RTS_PROJECTILE_TYPE::MISSILE;
    projectile->SetLauncher(unit);
    projectile->SetTarget(shot.target);
    projectile->FireForward = shot.direction;
    projectile->TargetPosition = shot.position;
    return projectile;
}
// Keeps what the unit had when it began to shoot, as a skill may replace its data meanwhile.
struct Charge {
    // Build it before the first wait of an action. The values are taken at that moment, and shots
    // fired after a wait use them instead of reading the unit again.
    explicit Charge(const UnitData& data)
        : effects(data.UnitWeaponEffects), level(data.UnitLevel), damageFactor(data.DamageFactor()) {}
    RefList<RTSEffect> effects;
    int32_t level;
    float damageFactor;
    // The stored effects, level and damage factor go in after Load and before OnFlare, so the
    // projectile has its full data when it starts. It can be called repeatedly: a burst fires its
    // shots from one Charge.
    void Fire(const Ref<RTSActiveEntity>& unit, const Shot& shot, const WeaponProperty& weapon) const {
        const Ref<ProjectileProperty> projectile = Load(unit, shot);
        projectile->SetWeaponEffectCfg(effects);
        projectile->EffectLevel = level;
        projectile->DamageFactor = damageFactor;
        projectile->OnFlare(weapon.Description);
    }
};

// Fires one aimed shot per run. Shoot has several early exits, so StopFire stands in RunAction
// behind it and is reached whichever exit was taken.
class SingleProjectileWeaponAction : public AbsWeaponAction {
    Routine RunAction(Ref<RTSActiveEntity> unit, Ref<WeaponProperty> weapon, ShotPlace) override {
        co_await Shoot(unit, weapon);
        weapon->StopFire();
    }

    Routine Shoot(Ref<RTSActiveEntity> unit, Ref<WeaponProperty> weapon) {
        const UnitData& data = unit->GetUnitData();
        const CfgRecord<RTSCfgWeapon> config = data.UnitWeapon;
        if (!config || !unit->BattleLayer()) co_return;
        // A target or an ordered place is enough to go on. Whether this weapon can use what is
        // there is decided in AimAt, which may still refuse.
        if (!unit->InteractionData.Target() && !unit->InteractionData.TargetPosition) co_return;
        if (!data.UnitProjectile) {
            TakeEffectAtOnce(unit, *weapon);
            co_return;
        }
        // Taken here because the shot leaves after the wait below, when the unit's data may be
        // different.
        const Charge charge(data);
        Shot shot;
        if (!AimAt(*unit, *config, shot)) co_return;
        // The turn and the attack pose come before the short wait, so the unit is seen facing its
        // target when the projectile appears.
        TurnTo(*unit, shot.direction);
        Animate(*unit, RTSAnimationState::Attack);
        co_await RoutineWaitfor::TinyTime;

        // The target is read again after the wait, since it may have changed or gone, while
        // direction and position stay as aimed. With disableAI the shot carries no target and just
        // flies to its position.
        if (!config->disableAI) shot.target = unit->InteractionData.Target();
        charge.Fire(unit, shot, *weapon);
        // If there is time before the next shot, it keeps its pose for a while.
        if (config->projectileRate + config->rate > 0.5f) co_await RoutineWaitfor::HalfSecond;
        // The unit's data is fetched anew here, as waits lie between this line and the first look
        // at it.
        if (!unit->GetUnitData().IsRTSBoss())  // a boss's animation goes on
            Animate(*unit, RTSAnimationState::Stand);
    }

    // Aims at the unit's target. Without one it aims in the ordered direction, at the weapon's maximum range.
    static bool AimAt(const RTSActiveEntity& unit, const RTSCfgWeapon& config, Shot& shot) {
        const Ref<RTSActiveEntity> target = unit.InteractionData.Target();
        // A live target wins over an ordered place, unless disableAI is set. With disableAI a
        // target is ignored, so a unit that has a target but no place doesn't shoot.
        if (!config.disableAI && target) {
            shot.position = target->GetColliderPosition();
            shot.direction = DirectionTo(unit, shot.position);
            return true;
        }
        const ShotPlace& place = unit.InteractionData.TargetPosition;
        // A place is accepted just from weapons that aim at positions. False tells Shoot to end
        // without turning, animating or firing.
        if (config.aimType != RTS_WEAPON_AIM_TYPE::POSITION || !place) return false;
        shot.direction = DirectionTo(unit, *place);
        // The place gives the direction, not the distance. With direction (0,0,1) and a range of 6
        // after scaling, a unit at the origin shoots at (0,0,6), whether the order pointed at 2 or
        // at 20.
        const float range = static_cast<float>(config.maxRange) * RTSCfgRatio::RANGERATIO;
        shot.position = unit.GetColliderPosition() + shot.direction * range;
        return true;
    }
};

// Fires a burst at one place, with pauses between the shots. It needs a target to begin, but not
// to go on.
class MultipleProjectilesWeaponAction : public AbsWeaponAction {
    Routine RunAction(Ref<RTSActiveEntity> unit, Ref<WeaponProperty> weapon, ShotPlace) override {
        weapon->StopFire();  // the next burst may begin beside this one
        const UnitData& data = unit->GetUnitData();
        // Held in a local for the whole burst, because the loop reads projectileRate after waits,
        // when the unit may have another weapon.
        const CfgRecord<RTSCfgWeapon> config = data.UnitWeapon;
        const Ref<RTSActiveEntity> target = unit->InteractionData.Target();
        if (!config || !target || !unit->BattleLayer()) co_return;
        if (!data.UnitProjectile) {
            TakeEffectAtOnce(unit, *weapon);
            co_return;
        }
        const Charge charge(data);
        // It aims only once: later shots fly there, too, but hit whom the unit attacks by then.
        const Vector3 position = target->GetColliderPosition();
        const Vector3 direction = DirectionTo(*unit, position);
        TurnTo(*unit, direction);

        // A count of 0 skips the loop, yet the boss's effect at the end is still shown.
        const uint32_t count = config->ignorProjectileCount ? 1 : config->projectileCount;
        double start = Clock::RealTime();
        // With a count of 3 and a projectileRate of 0.4, the shots start at about 0, 0.4 and 0.8
        // seconds. The time since the last start is measured, so the short wait after a shot is
        // part of the interval. The last shot breaks off before the pause, so the boss's effect
        // follows promptly.
        for (uint32_t shot = 1; shot <= count; ++shot) {
            // Checked before every shot, so a unit disarmed in mid-burst stops there, and the
            // boss's effect is left out too.
            if (unit->InEntityState(BattleEntityStateType::DisArmed)) co_return;
            Animate(*unit, RTSAnimationState::Attack);
            charge.Fire(unit, {unit->InteractionData.Target(), direction, position}, *weapon);
            co_await RoutineWaitfor::TinyTime;
            if (shot == count) break;
            while (Clock::RealTime() - start < config->projectileRate) co_await RoutineWaitfor::TinyTime;
            start = Clock::RealTime();
        }
        co_await ShowBossAttack(unit, position);
    }

    // Plays the particles below the unit's BossAttack node, turned towards the place of the burst.
    // Units without that node end here at once.
    Routine ShowBossAttack(Ref<RTSActiveEntity> unit, Vector3 position) {
        Ptr<RenderNodesProperty> render = unit->Render();
        const Ref<Node> node = render ? render->GetBodyNode(EnumRTSRenderNodeBody::BossAttack) : nullptr;
        if (!node) co_return;
        const Ref<BattleUnitConfig> config = unit->GetUnitData().UnitConfig;
        constexpr int32_t slowBoss = 1107, slowestBoss = 1106;  // only live servers have them
        if (config && config->ConfigID == slowBoss) co_await RoutineWaitfor::ShortTime;
        if (config && config->ConfigID == slowestBoss) co_await RoutineWaitfor::OneSecond;
        // Tested a second time because the waits above give the node time to go away.
        if (!node) co_return;
        node->LookAt(position);
        for (const Ref<ParticleSystem>& particles : node->GetAllBelow<ParticleSystem>()) particles->Play();
    }
};

// A projectile for each of several targets near the skill.
class SkillAimTargetProjectileWeaponAction : public AbsWeaponAction {
    // There is no wait in this action, so the unit's data can be read directly throughout.
    void RunImmediatelyAction(Ref<RTSActiveEntity> unit, Ref<WeaponProperty> weapon, ShotPlace) override {
        if (unit->BattleLayer()) Shoot(unit, *weapon);
        weapon->StopFire();
    }

    static void Shoot(const Ref<RTSActiveEntity>& unit, const WeaponProperty& weapon) {
        const UnitData& data = unit->GetUnitData();
        if (!data.UnitProjectile || !data.UnitWeapon) return;
        RefList<RTSActiveEntity> targets;
        const Vector3 from = unit->SelfData().Position.Value();
        // The weapon's projectileCount is handed over as the number of targets wanted. The loop
        // runs over what was found, so an empty list fires nothing.
        unit->InteractionData.FindAttackTarget(static_cast<int32_t>(data.UnitWeapon->projectileCount), targets, from);
        for (const Ref<RTSActiveEntity>& target : targets) {
            const Vector3 position = target->GetColliderPosition();
            const Vector3 direction = (position - from).Normalized();
            // Done for each target in turn, so the unit ends up facing the last one. The direction
            // starts at the unit's own position, the same point the search used.
            unit->SetMoveForward(direction);
            Load(unit, {target, direction, position})->OnFlare(weapon.Description);
        }
    }
};

// Sends one projectile to the place of a skill, or takes effect there at once if the unit has no
// projectile.
class SkillProjectileWeaponAction : public AbsWeaponAction {
    void RunImmediatelyAction(Ref<RTSActiveEntity> unit, Ref<WeaponProperty> weapon, ShotPlace place) override {
        const UnitData& data = unit->GetUnitData();
        // Without a target or an ordered place nothing is launched, but StopFire below is still
        // called.
        const bool aims = unit->InteractionData.Target() || unit->InteractionData.TargetPosition;
        if (aims && unit->BattleLayer()) {
            if (data.UnitProjectile)
                Launch(unit, *weapon, *data.UnitProjectile, place ? *place : data.SkillTargetPosition.Value());
            else
                unit->BattleLayer()->Effects->TakeEffect(unit, nullptr, nullptr, weapon->Description);
        }
        weapon->StopFire();
    }

    static void Launch(const Ref<RTSActiveEntity>& unit, const WeaponProperty& weapon, const RTSCfgUnit& config,
                       const Vector3& place) {
        // For a place of (10,2,5), a falling projectile starts at (10,17,5) and heads straight
        // down. Others start at the place itself with a fixed forward of (0,0,1).
        const Vector3 highAbove = place + Vector3(0, 15, 0);
        // The unit is moved over the place but keeps its own height: from a height of 0 it goes to
        // (10,0,5).
        unit->SetPosition(Vector3(place.x, unit->SelfData().Position.Value().y, place.z));
        const Ref<ProjectileProperty> projectile =
            unit->BattleLayer()->Projectiles->GetProjectileFromCacheOrCreate(ProjectileType::SkillProjectile);
        const bool falls = config.unitDisplayType == EnumRTSUnitDisplayType::CodeControl;
        projectile->FirePosition = falls ? highAbove : place;
        projectile->FireForward = falls ? Vector3(0, -1, 0) : Vector3(0, 0, 1);
        projectile->SetLauncher(unit);
        projectile->SetTarget(weapon.Target());
        projectile->TargetPosition = place;
        projectile->OnFlare(weapon.Description);
    }
};

}  // namespace

std::span<const WeaponActionRow> WeaponActionRows() {
    using enum WeaponActionType;
    using enum ActionMode;
    // Static, because the returned span points into this table and must outlive the call. The mode
    // has to fit the class: Continuously goes with an override of RunAction, Immediately with one
    // of RunImmediatelyAction.
    static constexpr WeaponActionRow rows[] = {
        {WeaponType::MultipleProjectiles, Fire, "multipleProjectiles", Continuously,
         MakeAction<MultipleProjectilesWeaponAction>},
        {WeaponType::SingleProjectile, Fire, "singleprojectile", Continuously,
         MakeAction<SingleProjectileWeaponAction>},
        {WeaponType::SkillAimTargetProjectiles, Fire, "SkillAimTargetProjectiles", Immediately,
         MakeAction<SkillAimTargetProjectileWeaponAction>},
        {WeaponType::SkillProjectile, Fire, "SkillProjectile", Immediately, MakeAction<SkillProjectileWeaponAction>},
    };
    return rows;
}
