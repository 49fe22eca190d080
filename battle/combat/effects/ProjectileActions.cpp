// How projectiles start, fly and hit (BattleAction.h).

#include "battle/combat/BattleEffectContainer.h"
#include "battle/flow/RTSBattleLayer.h"
#include "battle/flow/RoutineWaitfor.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/properties/ProjectileProperty.h"
#include "engine/core/Random.h"
#include "scene/properties/motion/MotionProperty.h"

namespace {

// Last step of both flare actions. The particle is prepared before the effect container takes the
// ready effect, and only then does the projectile go over to flying. FirePosition has to be set by
// now, because the flight measures its distance from there. The battle layer is used without a
// check, so callers must have tested it.
void SendOff(const Ref<ProjectileProperty>& projectile, const Ref<RTSActiveEntity>& launcher) {
    projectile->OnPrepareParticle();
    launcher->BattleLayer()->Effects->TakeReadyEffect(launcher, nullptr, projectile, projectile->Description);
    projectile->OnFly();
}

// Settles where the shot starts and which way the flash points, plays a random weapon sound and
// sends the projectile off. Without a launcher or battle layer the projectile ends as one that has
// lost its target. When no muzzle is found, the collider position and the direction of fire take
// the muzzle's place.
class OnFlareAction : public AbsProjectileAction {
    void RunImmediatelyAction(Ref<ProjectileProperty> projectile) override {
        const Ref<RTSActiveEntity> launcher = projectile->Launcher();
        if (!launcher || !launcher->BattleLayer()) return projectile->OnTargetLostDoom();
        if (Ptr<Node> muzzle = Muzzle(*launcher)) {
            projectile->FirePosition = muzzle->Position();
            projectile->FlareForward = muzzle->Forward();
        } else {
            projectile->FirePosition = launcher->GetColliderPosition();
            projectile->FlareForward = projectile->FireForward;
        }
        // Nothing is drawn from an empty list, as there would be no valid index. The upper bound
        // counts as exclusive here: three sounds give the indices 0 to 2.
        if (const std::vector<std::string>& sounds = launcher->GetUnitData().WeaponSoundList; !sounds.empty())
            launcher->PlaySound(sounds[static_cast<size_t>(Random::Range(0, static_cast<int32_t>(sounds.size())))]);
        SendOff(projectile, launcher);
    }

    // Where the shot leaves the model: the middle muzzle, or a random one of the two at the sides.
    static Ptr<Node> Muzzle(const RTSActiveEntity& launcher) {
        using enum EnumRTSRenderNodeBody;
        // Null for a launcher that has no render or is dead, which sends the caller to the
        // collider position.
        Ptr<RenderNodesProperty> render = launcher.Render();
        if (!render || launcher.IsDead()) return nullptr;
        if (Ptr<Node> middle = render->GetBodyNode(FlarePoint)) return middle;
        const Ptr<Node> sides[] = {render->GetBodyNode(FlarePoint1), render->GetBodyNode(FlarePoint2)};
        // If the side drawn has no node, the other one is taken: with 0 drawn and the first
        // missing, 1 - 0 picks the second. The result is null only when both are missing.
        const int32_t chosen = Random::Range(0, 2);
        return sides[chosen] ? sides[chosen] : sides[1 - chosen];
    }
};

// Unlike the flare of a weapon, this leaves FirePosition and FlareForward as they already are on
// the projectile and plays no sound.
class OnSkillFlareAction : public AbsProjectileAction {
    void RunImmediatelyAction(Ref<ProjectileProperty> projectile) override {
        const Ref<RTSActiveEntity> launcher = projectile->Launcher();
        if (!launcher || !launcher->BattleLayer()) return projectile->OnTargetLostDoom();
        SendOff(projectile, launcher);
    }
};

// Chooses between two courses by IsRenderFollowLogic: Fly moves the render step by step and hits
// on arrival or on the way, while StayAndTakeEffect only waits and then applies the effect.
class OnFlyAction : public AbsProjectileAction {
    // The defaults hold for a launcher without a projectile config: a straight flight at constant
    // speed. Fly gets its own copy, so the speed gained in one flight doesn't carry over to
    // another.
    struct Mover {
        float speed = 1.5f, arc = 0, acceleration = 0;

        // The way that it covers in this time, at the end of which it may be faster.
        float Advance(float seconds) {
            // The way is taken at the old speed before that is raised, and the half square term
            // adds the gain. Speed 10 and acceleration 4 over 0.5 seconds give 5 + 0.5 = 5.5, and
            // the speed becomes 12. The total is thus independent of the frame rate.
            const float way = speed * seconds;
            if (acceleration <= 0) return way;
            speed += seconds * acceleration;
            return way + seconds * seconds * acceleration * 0.5f;
        }
    };

    Routine RunAction(Ref<ProjectileProperty> projectile) override {
        const Ref<RTSActiveEntity> launcher = projectile->Launcher();
        if (!launcher || !launcher->BattleLayer()) {
            projectile->OnTargetLostDoom();
            co_return;
        }
        const Mover mover = MoverOf(launcher->GetUnitData());
        const CfgRecord<RTSCfgWeapon> weapon = launcher->GetUnitData().UnitWeapon;
        // The waiting time is that of a flight over the weapon's full range: a scaled range of 12
        // at speed 6 gives 2 seconds. Without a weapon it is 0, and nothing is hit on the way.
        if (projectile->IsRenderFollowLogic)
            co_await Fly(projectile, launcher, mover, weapon && weapon->hitType == RTS_WEAPON_HIT_TYPE::MOVE_AND_HIT);
        else
            co_await StayAndTakeEffect(
                projectile, launcher,
                weapon ? static_cast<float>(weapon->maxRange) * RTSCfgRatio::RANGERATIO / mover.speed : 0);
    }

    static Mover MoverOf(const UnitData& data) {
        Mover mover;
        if (const CfgRecord<RTSCfgUnit> config = data.UnitProjectile)
            mover = {config->mover.speed * RTSCfgRatio::RANGERATIO, config->mover.arc,
                     config->mover.acceleration * RTSCfgRatio::RANGERATIO};
        // The lower limit keeps the division by speed in RunAction valid and makes sure that the
        // remaining distance in Fly shrinks, so its loop ends.
        mover.speed = std::max(0.1f, mover.speed);
        return mover;
    }

    // It flies in the direction in which it was aimed, but hits its target even if that has moved away.
    Routine Fly(Ref<ProjectileProperty> projectile, Ref<RTSActiveEntity> launcher, Mover mover, bool hitsOnItsWay) {
        constexpr float riseOfArc = 0.05f;  // the vertical speed for an arc of 1 in the config
        constexpr float hitRadius = 1.5f;   // of one that hits on its way
        ParabolicMotionProperty arc;
        if (mover.arc > 0)
            arc.SetTarget(projectile->FirePosition, projectile->TargetPosition, mover.speed, mover.arc * riseOfArc);
        // The straight distance, fixed at the start, decides when the flight ends, even for an
        // arc. If both points coincide, the loop is skipped and the hit follows at once.
        float remaining = Distance(projectile->TargetPosition, projectile->FirePosition);
        Vector3 position = projectile->FirePosition;
        RefList<RTSActiveEntity> unitsHit;
        double lastStepTime = Clock::RealTime();
        while (remaining > 0 && projectile->IsActive()) {
            const float passed = static_cast<float>(Clock::RealTime() - lastStepTime);
            lastStepTime = Clock::RealTime();
            // Cut to what is left, so that the flight ends exactly at the target distance: with
            // 0.3 remaining and a way of 0.5, the step is 0.3 and remaining becomes 0.
            const float step = std::min(mover.Advance(passed), remaining);
            remaining -= step;
            if (mover.arc > 0) {
                arc.Calculate(passed);
                projectile->MoveRenderOnFly(arc.FlyPosition(), arc.FlyForward());
            } else {
                position += projectile->FireForward * step;
                projectile->MoveRenderOnFly(position);
            }
            // The first step that finds units ends the flight, and all units found in that step
            // are handed to Hit together.
            if (hitsOnItsWay) {
                unitsHit = launcher->InteractionData.UnitsAround(position, hitRadius, launcher);
                if (!unitsHit.empty()) break;
            }
            co_await Wait::Frame{};
        }
        // The projectile may have been ended while this routine was waiting for a frame; then it
        // must neither hit nor be doomed again.
        if (projectile->IsActive()) Hit(projectile, unitsHit);
    }

    // Takes its own copy of the list, since it adds the target when nobody was met on the way and
    // removes the dead. If nobody alive is left, the projectile ends as one without a target.
    static void Hit(const Ref<ProjectileProperty>& projectile, RefList<RTSActiveEntity> units) {
        if (units.empty())
            if (Ref<RTSActiveEntity> target = projectile->Target()) units.push_back(target);
        std::erase_if(units, [](const Ref<RTSActiveEntity>& unit) { return unit->IsDead(); });
        if (units.empty()) return projectile->OnTargetLostDoom();
        for (const Ref<RTSActiveEntity>& unit : units) {
            if (unit->IsDead()) continue;  // by what hit the one before
            projectile->OnHit(unit->HitedPoint(projectile));
            unit->OnHited(projectile);
        }
        // Once for the whole group and after the loop, because each unit still needs the
        // projectile for its own hit.
        projectile->OnHitDoom();
    }

    // A beam, a flame or a blow: its duration doesn't depend on the distance.
    Routine StayAndTakeEffect(Ref<ProjectileProperty> projectile, Ref<RTSActiveEntity> launcher, float duration) {
        const double start = Clock::RealTime();
        while (Clock::RealTime() - start <= duration) co_await RoutineWaitfor::ShortTime;
        // Ended during the wait: no effect is applied.
        if (!projectile->IsActive()) co_return;
        projectile->HitPosition = projectile->TargetPosition;
        // Tested again although RunAction did so, because the launcher may have left the battle
        // during the wait. The projectile still has to time out in that case.
        if (launcher->BattleLayer())
            launcher->BattleLayer()->Effects->TakeEffect(launcher, projectile->Target(), projectile,
                                                         projectile->Description);
        projectile->OnTimeoutDoom();
    }
};

// A skill's projectile either falls visibly or waits half a second for its particle, then hits the
// target position. It needs the projectile config, as that decides between the two.
class OnSkillFlyAction : public AbsProjectileAction {
    Routine RunAction(Ref<ProjectileProperty> projectile) override {
        constexpr float secondsShownAfterHit = 2.5f;  // for its particle
        const Ref<RTSActiveEntity> launcher = projectile->Launcher();
        // A missing launcher gives a null config, so the test of config below covers both and the
        // launcher can be used after it.
        const CfgRecord<RTSCfgUnit> config = launcher ? launcher->GetUnitData().UnitProjectile : nullptr;
        if (!config || !launcher->BattleLayer()) {
            projectile->OnTargetLostDoom();
            co_return;
        }
        const bool falls = config->unitDisplayType == EnumRTSUnitDisplayType::CodeControl;
        if (falls)
            co_await Fall(projectile, config->mover.speed * RTSCfgRatio::RANGERATIO);
        else
            co_await RoutineWaitfor::HalfSecond;  // its particle is at the target at once, and plays on after the hit
        if (!projectile->IsActive()) co_return;

        // Comes before the target is looked at, so the impact happens at the place even if the
        // target is dead or gone.
        projectile->OnHit(projectile->TargetPosition);
        const Ref<RTSActiveEntity> target = projectile->Target();
        if (target && !target->IsDead()) {
            target->OnHited(projectile);
            // A falling projectile ends at once, while one shown by its particle stays for 2.5
            // seconds so that this can play out. The branch for a lost target does the same.
            projectile->OnHitDoom(/*delayed=*/!falls, /*delay=*/secondsShownAfterHit);
        } else {
            // The skill's own invisible unit stands in for a target, so that those around the place are hit.
            if (launcher->BattleLayer())
                launcher->BattleLayer()->Effects->TakeEffect(launcher, launcher, projectile, projectile->Description);
            projectile->OnTargetLostDoom(/*delayed=*/!falls, /*delay=*/secondsShownAfterHit);
        }
    }

    Routine Fall(Ref<ProjectileProperty> projectile, float speed) {
        // Straight flight at constant speed, with the last step cut to the remaining distance. A
        // speed of 0 or less skips the loop instead of running it forever, and the caller then
        // hits immediately.
        float remaining = Distance(projectile->TargetPosition, projectile->FirePosition);
        Vector3 position = projectile->FirePosition;
        double lastStepTime = Clock::RealTime();
        while (remaining > 0 && speed > 0 && projectile->IsActive()) {
            const float step = std::min(static_cast<float>(Clock::RealTime() - lastStepTime) * speed, remaining);
            lastStepTime = Clock::RealTime();
            remaining -= step;
            position += projectile->FireForward * step;
            projectile->MoveRenderOnFly(position);
            co_await Wait::Frame{};
        }
    }
};

}  // namespace

// Maps projectile type and stage to an action. The mode has to fit the method that the action
// overrides: RunImmediatelyAction for Immediately, RunAction for Continuously. The rows are static
// because the returned span only points to them.
std::span<const ProjectileActionRow> ProjectileActionRows() {
    using enum ProjectileActionType;
    using enum ActionMode;
    static constexpr ProjectileActionRow rows[] = {
        {ProjectileType::SingleProjectile, Flare, "flare", Immediately, MakeAction<OnFlareAction>},
        {ProjectileType::SingleProjectile, Fly, "fly", Continuously, MakeAction<OnFlyAction>},
        {ProjectileType::SkillProjectile, Flare, "flare", Immediately, MakeAction<OnSkillFlareAction>},
        {ProjectileType::SkillProjectile, Fly, "fly", Continuously, MakeAction<OnSkillFlyAction>},
    };
    return rows;
}
