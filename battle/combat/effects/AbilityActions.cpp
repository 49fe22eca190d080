// What a unit does with its abilities: it shoots, or releases a skill.

#include "battle/combat/BattleAction.h"
#include "battle/combat/BattleEffectContainer.h"
#include "battle/combat/ParticleContainer.h"
#include "battle/combat/SkillContainer.h"
#include "battle/combat/UnitContainers.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RoutineWaitfor.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/properties/AbilityProperty.h"
#include "battle/units/properties/BattleMapProperty.h"
#include "battle/units/properties/WeaponProperty.h"
#include "engine/math/Round.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneContext.h"

namespace {

// If the cooldown is over and the unit isn't disarmed, Release leads on to RTSShootAction;
// otherwise the ability is stopped.
class RTSTryShootAction : public AbsAbilityAction {
    void RunImmediatelyAction(Ref<RTSActiveEntity> unit, Ref<AbilityProperty> ability) override {
        UnitData& data = unit->GetUnitData();
        const float now = static_cast<float>(Clock::RealTime());
        // The ratio is a change, so 0 leaves the cooldown as it is and 0.5 cuts 3 seconds to 3 /
        // 1.5 = 2. It must stay above -1, or the quotient is no usable time.
        const float coolDown = data.ShootingCoolDownTime.Value() / (data.AttackSpeedChangeRatio.Value() + 1);
        constexpr float ROUNDING = 0.001f;  // tolerance for times that are a whole number of steps apart
        if (now - data.ShootingRelaseTime.Value() < coolDown - ROUNDING ||
            unit->InEntityState(BattleEntityStateType::DisArmed))
            return ability->Stop();
        // The cooldown runs from here, even if RTSShootAction then finds no weapon or nothing to
        // aim at and fires no shot.
        data.ShootingRelaseTime.SetValue(now);
        ability->Release();
    }
};

class RTSShootAction : public AbsAbilityAction {
    void RunImmediatelyAction(Ref<RTSActiveEntity> unit, Ref<AbilityProperty> ability) override {
        const BattleInteractionProperty& aim = unit->InteractionData;
        const CfgRecord<RTSCfgWeapon> config = unit->GetUnitData().UnitWeapon;
        if (!config || (aim.IsTargetDead() && !aim.TargetPosition)) return;
        // Every count but 1, even 0, leads to the weapon for several projectiles. A unit without a
        // weapon of that kind doesn't fire.
        const WeaponType type =
            config->projectileCount == 1 ? WeaponType::SingleProjectile : WeaponType::MultipleProjectiles;
        if (Ref<WeaponProperty> weapon = unit->WeaponContainer->TryGetWeapon(type))
            weapon->TryFire(ability->Description);
    }
};

class RTSTrySkillAction : public AbsAbilityAction {
    void RunImmediatelyAction(Ref<RTSActiveEntity> unit, Ref<AbilityProperty> ability) override { ability->Release(); }
};

// Aims, prepares, fires once or several times, and launches the skill that follows.
class RTSSkillReleaseAction : public AbsAbilityAction {
    struct Aim {
        Vector3 position;
        float radius = 0;
        int32_t count = 1;
        bool allArea = false;   // so large that its shots are spread over the whole visible area
        std::string following;  // the skill that is launched after it; empty: none
        float delay = 0;        // seconds until then
    };

    Routine RunAction(Ref<RTSActiveEntity> unit, Ref<AbilityProperty> ability) override {
        co_await ReleaseSkill(unit, ability->Description);
        // Reached however ReleaseSkill ends, also when it returns early for lack of a target, so
        // the ability doesn't stay active.
        ability->Stop();
    }

    // The references are taken by value, as the routine goes on over several waits and must keep
    // the unit and the description alive until its end.
    Routine ReleaseSkill(Ref<RTSActiveEntity> unit, Ref<SkillDescriptionProperty> description) {
        const Ref<RTSActiveEntity> target = unit->InteractionData.Target();
        const Ref<RTSBattleLayer> layer = unit->BattleLayer();
        if (!layer || (!target && !unit->InteractionData.TargetPosition)) co_return;

        UnitData& data = unit->GetUnitData();
        // A target's position takes precedence over the one that was given. It is read once, so a
        // target that moves during the preparation doesn't shift the aim.
        const Aim aim =
            AimOf(*layer, data, target ? target->GetColliderPosition() : *unit->InteractionData.TargetPosition);
        // Must be set before ShowPreparation, which reads the place for its pictures from here.
        data.SkillTargetPosition.SetValue(aim.position);
        layer->Effects->TakePrepareEffect(unit, nullptr, nullptr, description);

        // A count of 0 or less fires nothing, but the skill that follows is still launched.
        if (aim.count == 1) {
            if (ShowPreparation(*layer, data)) co_await RoutineWaitfor::FeelingTime;
            // The target is read again, since it may have changed during the wait, while the
            // position stays as aimed.
            Fire(*unit, description, unit->InteractionData.Target(), aim.position);
        } else if (aim.count > 1) {
            co_await Volley(unit, description, aim);
        }

        if (aim.following.empty()) co_return;
        if (aim.delay > 0) co_await Wait::Seconds{aim.delay};
        layer->Skills->LaunchSpawnSkill(aim.following, aim.position);
    }

    // None of our skills has a following one yet.
    static Aim AimOf(const RTSBattleLayer& layer, const UnitData& data, const Vector3& position) {
        Aim aim{position};
        if (!data.SkillEffect) return aim;
        aim.radius = data.SkillEffect->GetAmountValue(SkillAmount::Radius) * RTSCfgRatio::RANGERATIO;
        aim.count = Truncate32(data.SkillEffect->GetAmountValue(SkillAmount::Shots));
        aim.following = data.SkillEffect->relativeEffect;
        const CfgRecord<RTSCfgEffect> following = layer.Skills->GetSpawnEffectCfg(aim.following);
        if (!following) return aim;

        aim.delay = following->GetAmountValue(FollowingSkillAmount::Delay);
        const float halfMap = static_cast<float>(layer.BattleMapArrangement->BattleMap->BattleMapSize) * 0.5f;
        const float radius = following->GetAmountValue(FollowingSkillAmount::Radius) * RTSCfgRatio::RANGERATIO;
        // The larger radius counts, but the following skill's is first cut to half the map. With 5
        // of its own, 30 for the next skill and a half map of 20 it becomes 20, which also meets
        // the radius condition below.
        aim.radius = std::max(aim.radius, std::min(halfMap, radius));
        if (following->GetAmountValue(FollowingSkillAmount::CanCoverMap) > 0 && aim.radius >= halfMap) {
            // The map's corner is at the origin, so its middle lies at half its size on both axes.
            // The following skill is launched there too, as it gets this position.
            aim.position = {halfMap, 0, halfMap};
            aim.allArea = true;
            aim.radius += 10;  // as its shots are spread around where he looks, not around the middle
        }
        return aim;
    }

    // Returns whether the skill has an animation to wait for.
    static bool ShowPreparation(RTSBattleLayer& layer, const UnitData& data) {
        if (!data.UnitWeapon) return false;
        constexpr float seconds = 3;
        const Vector3 position = data.SkillTargetPosition.Value();
        UnitData::PlayConfigEffect(data.UnitWeapon->indicatorId, *layer.Particles, position, seconds);
        // Only this result counts: a skill that has just an indicator fires without waiting.
        return UnitData::PlayConfigEffect(data.UnitWeapon->prepareAnimationId, *layer.Particles, position, seconds);
    }

    static void Fire(RTSActiveEntity& unit, const Ref<SkillDescriptionProperty>& description,
                     const Ref<RTSActiveEntity>& target, const Vector3& position) {
        // Written again for each shot, since Volley can give each its own random place.
        unit.GetUnitData().SkillTargetPosition.SetValue(position);
        if (Ref<WeaponProperty> weapon = unit.WeaponContainer->TryGetDefaultWeapon())
            weapon->TryFire(description, target, position);
    }

    Routine Volley(Ref<RTSActiveEntity> unit, Ref<SkillDescriptionProperty> description, Aim aim) {
        const Ref<RTSActiveEntity> target = unit->InteractionData.Target();
        // Counting from now makes the first shot wait too: with a cooldown of 0.5 seconds, three
        // shots come after about 0.5, 1 and 1.5 seconds.
        double lastShotTime = Clock::RealTime();
        for (int32_t shot = 0; shot < aim.count; ++shot) {
            const float coolDown = unit->GetUnitData().ShootingCoolDownTime.Value();
            while (Clock::RealTime() - lastShotTime < coolDown) co_await RoutineWaitfor::TinyTime;
            lastShotTime = Clock::RealTime();
            Vector3 position = aim.position;
            // With allArea the camera is asked again for each shot, so the spread follows the
            // player's view.
            if (aim.radius > 0) position = RandomPosition(aim.allArea ? CameraTarget(*unit) : position, aim.radius);
            Fire(*unit, description, target, position);
            // Even without a cooldown, the shots are at least this wait apart instead of all in
            // one step.
            co_await RoutineWaitfor::TinyTime;
        }
    }
    static Vector3 CameraTarget(const RTSActiveEntity& unit) {
        Ptr<CameraLayer> cameras = unit.SceneContext().Layer<CameraLayer>();
        return cameras && cameras->CurrentCamera() ? cameras->CurrentCamera()->GetLookatPosition() : Vector3::Zero;
    }
};

}  // namespace

// The actions of StopRelease do nothing: AbilityProperty::Stop does all that a stop needs.
std::span<const AbilityActionRow> AbilityActionRows() {
    using enum AbilityActionType;
    using enum ActionMode;
    static constexpr AbilityActionRow rows[] = {
        {AbilityType::Attack, Release, "Shoot", Immediately, MakeAction<RTSShootAction>},
        {AbilityType::Attack, StopRelease, "StopShoot", Immediately, MakeAction<AbsAbilityAction>},
        {AbilityType::Attack, TryRelease, "TryShoot", Immediately, MakeAction<RTSTryShootAction>},
        {AbilityType::Skill, Release, "ReleaseSkill", Continuously, MakeAction<RTSSkillReleaseAction>},
        {AbilityType::Skill, StopRelease, "StopSkill", Immediately, MakeAction<AbsAbilityAction>},
        {AbilityType::Skill, TryRelease, "TrySkill", Immediately, MakeAction<RTSTrySkillAction>},
    };
    return rows;
}
