// Effects that call units, spread, repeat or show something (EffectActions.h).

#include "app/KelSystemManager.h"
#include "app/audio/AudioSystem.h"
#include "battle/combat/ParticleContainer.h"
#include "battle/combat/RTSCfgContainers.h"
#include "battle/combat/SkillContainer.h"
#include "battle/combat/SkillStateHandlerFilter.h"
#include "battle/combat/effects/EffectActions.h"
#include "battle/flow/map/BattleMapArrangement.h"
#include "battle/units/RTSVirtualHeroEntity.h"
#include "battle/units/properties/SkillDescriptionProperty.h"
#include "battle/views/RTSBattleView.h"
#include "engine/math/Round.h"
#include "engine/text/Parse.h"
#include "scene/camera/CameraLayer.h"
#include "scene/core/SceneContext.h"

namespace {

using Unit = Ref<RTSActiveEntity>;
using RunningEffect = Ref<EffectProperty>;

// Sends troops to the launcher's target: those of all heroes, or only the hero's own if a hero releases the skill.
class AssemblySoldierAction : public AbsEffectAction {
    void RunImmediatelyAction(Unit launcher, Unit receiver, RunningEffect effect) override {
        const CfgRecord<RTSCfgWeapon> weapon = launcher->GetUnitData().UnitWeapon;
        const Unit target = launcher->InteractionData.Target();
        const std::optional<Vector3>& position = launcher->InteractionData.TargetPosition;
        RTSBattleLayer& layer = *launcher->BattleLayer();
        // A target wins over a position. If it is dead, the order is dropped, even if a position
        // is set.
        const bool hasGoal = target ? !target->IsDead() : position.has_value();
        if (!weapon || !hasGoal) return;
        // The goal is stored first, as the notifications below carry none.
        if (target)
            layer.BattleValue.SetValue<Unit>(EnumBattleValue::AssemblyToEntity, target);
        else
            layer.BattleValue.SetValue<Vector3>(EnumBattleValue::AssemblyToPosition, *position);
        layer.VirtualHeroSubsets->Foreach([&](RTSVirtualHeroEntity& hero) {
            if (weapon->releaseType != EnumReleaseType::Skill && !launcher->InteractionData.IsSameVirtualHero(hero))
                return;
            if (target)
                hero.NotifySoldierMoveToEntity();
            else
                hero.NotifySoldierMoveToPosition();
        });
    }
};

// Creates the units one by one, all at the effect's position and with the same duration. The count
// is cut to a whole number: 2.9 makes 2 units, and 0.9 or a negative count makes none.
class CallUnitEffectAction : public AbsEffectAction {
    void RunImmediatelyAction(Unit launcher, Unit receiver, RunningEffect effect) override {
        float duration, count;
        std::string unitId;
        if (!effect->EffectValue.GetValue(SkillStateDuration, duration) ||
            !effect->EffectValue.GetValue(SkillStateValue, count) ||
            !effect->EffectValue.GetValue(EnumRTSEffectValue::UnitId, unitId))
            return;
        for (int32_t i = Truncate32(count); i > 0; --i)
            launcher->BattleLayer()->BattleMapArrangement->CreateSpawnEntity(*launcher, unitId, duration,
                                                                             effect->EffectPosition);
    }
};

// Plays a particle at the launcher and starts the named weapon as a spawned skill, with the
// launcher as its parent. For a weapon "fire_skill_rebound_weapon" the particle is looked up as
// "fire".
class FireEffectWeaponAction : public AbsEffectAction {
    void RunImmediatelyAction(Unit launcher, Unit receiver, RunningEffect effect) override {
        std::string weapon;
        if (!effect->EffectValue.GetValue(EnumRTSEffectValue::FireWeaponName, weapon)) return;
        // The common effect has the weapon's name without this end.
        const AssetPathUtils::AssetName particle =
            RTSCfgContainers::Get().GetCommonEffectNames(Replaced(weapon, "_skill_rebound_weapon", ""));
        RTSBattleLayer& layer = *launcher->BattleLayer();
        layer.Particles->PlayParticle(particle.Bundle, particle.Name,
                                      {.position = launcher->SelfData().Position.Value(), .duration = 3});
        layer.Skills->AddSpawnedSkillAndLaunch(weapon, launcher);
    }
};

// Starts its child effects at intervals, or once at its start or end.
class IntervalEffectAction : public AbsEffectAction {
    // The config gives the mode. With an interval, the children start after each interval until
    // the duration is over, and also at once if StartsAtOnce is above 0: a duration of 10 and an
    // interval of 4 give about 0, 4 and 8 seconds, or else just 4 and 8. Without an interval they
    // start a single time, at the start or after the duration.
    Routine RunAction(Unit launcher, Unit receiver, RunningEffect effect) override {
        Ref<RTSEffect> config;
        if (!effect->EffectValue.GetValue(EffectConfig, config)) co_return;
        const float duration = config->GetAmountValueByLevel(IntervalAmount::Duration, effect->EffectLevel,
                                                             RTS_PROPERTY_TYPE::SKILLSTATE_TIME);
        const float interval = config->GetAmountValue(IntervalAmount::Interval);
        const bool atStart = config->GetAmountValue(IntervalAmount::StartsAtOnce) > 0;
        const Ref<SkillDescriptionProperty> description = effect->Description;
        const auto fire = [&] {
            launcher->BattleLayer()->Effects->TakeChildEffect(launcher, receiver, *config, description);
        };
        if (atStart) fire();
        const double start = Clock::RealTime();
        double lastTick = start;
        while (Clock::RealTime() - start <= duration) {
            const double now = Clock::RealTime();
            if (interval > 0 && now - lastTick >= interval) {
                // Counts from the actual time, not the planned one: a late tick delays those after
                // it, and a long pause gives one tick instead of several at once.
                lastTick = now;
                if (now - start < duration) fire();  // not at the very end
            }
            co_await RoutineWaitfor::TinyTime;
        }
        if (!atStart && interval <= 0) fire();
    }
};

// Applies its child effects to every enemy around the muzzle: in a whole circle, in spite of its name.
class SectorAttackEffectAction : public AbsEffectAction {
    void RunImmediatelyAction(Unit launcher, Unit receiver, RunningEffect effect) override {
        Ref<RTSEffect> config;
        Vector3 position;
        if (!effect->EffectValue.GetValue(EffectConfig, config) ||
            !effect->EffectValue.GetValue(EnumRTSEffectValue::FirePosition, position))
            return;
        const float radius = config->GetAmountValue(SectorAmount::Radius) * RTSCfgRatio::RANGERATIO;
        const Ref<SkillDescriptionProperty> description = effect->Description;
        // Each unit found here is the receiver of its child effects. This effect's own receiver is
        // only affected if it is found in the circle too.
        for (const Unit& unit : launcher->InteractionData.UnitsAround(position, radius))
            launcher->BattleLayer()->Effects->TakeChildEffect(launcher, unit, *config, description);
    }
};

// Passes a state on to SkillStateHandlerFilter, where the effect's SkillState value decides
// between adding and removing it. An effect that names no state does nothing.
class SkillStateEffectAction : public AbsEffectAction {
    void RunImmediatelyAction(Unit launcher, Unit receiver, RunningEffect effect) override {
        EnumRTSSkillState state;
        if (!effect->EffectValue.GetValue(EnumRTSEffectValue::SkillStateType, state)) return;
        Ref<RTSEffect> config;
        // A missing config isn't an early return, as removing a state doesn't use it. Adding one
        // that has a row in the filter's table reads it, so there it must be set.
        effect->EffectValue.GetValue(EffectConfig, config);
        SkillStateHandlerFilter::CallSkillStateAction(state, launcher, receiver, *effect, config);
    }
};

// Plays at the place of the effect, not at the launcher. If the effect names no sound, the string
// stays empty and nothing is played.
class PlaySoundEffectAction : public AbsEffectAction {
    void RunImmediatelyAction(Unit launcher, Unit receiver, RunningEffect effect) override {
        std::string sound;
        effect->EffectValue.GetValue(EnumRTSEffectValue::SoundName, sound);
        if (!sound.empty()) Systems().Audio()->PlayEffect3D(sound, effect->EffectPosition, AudioParam{});
    }
};

class PlayEffectParticleAction : public AbsEffectAction {
    void RunImmediatelyAction(Unit launcher, Unit receiver, RunningEffect effect) override {
        Ref<RTSEffect> config;
        if (!effect->EffectValue.GetValue(EffectConfig, config)) return;
        std::string bundle = config->Effect->bundleName, asset = config->Effect->assetName;
        if (bundle.empty() || asset.empty()) return;
        ParticleContainer::Play play{.position = effect->EffectPosition,
                                     .duration = DurationOf(*config, *launcher, effect->EffectLevel)};
        const Unit target = launcher->InteractionData.Target();
        // If so, both names get the same end: a bundle "ring" with the asset "mark" becomes
        // "ring_replace" with "mark_replace", so both must exist in that form. The target becomes
        // the particle's owner.
        const bool onEntity = IsReplacedOnUnit(*config, effect->Description);
        if (onEntity) {
            bundle += "_replace";
            asset += "_replace";
            play.owner = target;
        }
        ParticleContainer& particles = *launcher->BattleLayer()->Particles;
        // A particle on a unit takes the place of the last one even if the config doesn't ask for
        // it.
        if (onEntity || config->GetAmountValue(ParticleAmount::ReplacesLast) > 0)
            particles.PlayParticleAndRemoveLast(AssetBundleLocator::CreateWithFix(bundle), asset, play);
        else
            particles.PlayParticle(AssetBundleLocator::CreateWithFix(bundle), asset, play);
    }

    // Another picture is shown if the skill is aimed at a unit.
    static bool IsReplacedOnUnit(const RTSEffect& config, const Ref<SkillDescriptionProperty>& description) {
        // All of this must hold: the config allows the other picture, and there is a description
        // that names a unit as the target. Without a description the plain picture is shown.
        return config.Effect->replaceIndex == EnumEffectReplaceIndex::Assembly_To_Entity && description &&
               description->SkillAttackTarget == EnumSkillAttackTarget::Entity;
    }

    // If its weapon shows a countdown, the effect lasts as long as that.
    static float DurationOf(const RTSEffect& config, const RTSActiveEntity& launcher, int32_t level) {
        // The first countdown in the weapon's list decides, at this effect's level. Only if there
        // is none does the particle's own duration count.
        for (const Ref<RTSEffect>& each : launcher.GetUnitData().UnitWeaponEffects)
            if (each->Effect->type == RTS_EFFECT_TYPE::ADD_COUTDOWN_ANIMATION)
                return each->GetAmountValueByLevel(CountDownAmount::Duration, level,
                                                   RTS_PROPERTY_TYPE::SKILLSTATE_TIME);
        return config.GetAmountValueByLevel(ParticleAmount::Duration, level, RTS_PROPERTY_TYPE::SKILLSTATE_TIME);
    }
};

// Shakes the current camera, more weakly as the frames pass. The clock decides when it ends, but
// the range shrinks per frame, so how far it has fallen by then depends on the frame rate.
class CameraShakeEffectAction : public AbsEffectAction {
    Routine RunAction(Unit launcher, Unit receiver, RunningEffect effect) override {
        float range, duration;
        if (!effect->EffectValue.GetValue(SkillStateValue, range) ||
            !effect->EffectValue.GetValue(SkillStateDuration, duration) || duration <= 0)
            co_return;
        // Ends the shaking however the routine ends, also if it is cut short. Without it the
        // camera would keep the last range, as the lower limit in the loop never lets that reach
        // 0.
        const Disposable stopShaking([launcher] {
            if (Ptr<CameraProperty> camera = CameraOf(*launcher)) camera->SetShakeRange(0);
        });
        constexpr float framesPerSecond = 30;
        // A range of 3 over 2 seconds falls by 3 / (2 * 30) = 0.05 a frame. At 30 frames per
        // second it is used up just at the end; at 60 it reaches its lower limit after about 1
        // second.
        const float step = range / (duration * framesPerSecond);
        const double start = Clock::RealTime();
        while (Clock::RealTime() - start < duration) {
            // Looked up again in each frame, so the shaking follows a switch of cameras. The range
            // shrinks even in frames without one.
            if (Ptr<CameraProperty> camera = CameraOf(*launcher)) {
                camera->SetShakeRange(range);
                camera->MoveCamera(Vector3::Zero);  // places it anew, shaken
            }
            range = std::max(0.01f, range - step);
            co_await Wait::Frame{};
        }
    }
    static Ptr<CameraProperty> CameraOf(const RTSActiveEntity& launcher) {
        Ptr<CameraLayer> cameras = launcher.SceneContext().Layer<CameraLayer>();
        return cameras && cameras->CurrentCamera() ? cameras->CurrentCamera()->GetCamera() : nullptr;
    }
};

// Puts a clock at the effect's position. Only the duration is required: without the other values
// the clock isn't exclusive and has an empty id.
class CountDownEffectAction : public AbsEffectAction {
    void RunImmediatelyAction(Unit launcher, Unit receiver, RunningEffect effect) override {
        float duration, exclusive = 0;
        std::string id;
        if (!effect->EffectValue.GetValue(SkillStateDuration, duration)) return;
        effect->EffectValue.GetValue(EnumRTSEffectValue::SkillStateExclusive, exclusive);
        effect->EffectValue.GetValue(EnumRTSEffectValue::EffectId, id);
        RTSBattleView::CreateSkillClock(effect->EffectPosition, duration, exclusive > 0, id);
    }
};

}  // namespace

std::vector<EffectActionRow> OtherEffects() {
    using enum AbilityEffectType;
    using enum EffectActionType;
    using enum ActionMode;
    // The mode must match the method that the class overrides: Immediately goes with
    // RunImmediatelyAction, and Continuously with RunAction, which can wait.
    return {
        {AssemblySoldiers, TakeEffectOnce, "assemblysoldier", Immediately, MakeAction<AssemblySoldierAction>},
        {Interval, ContinuousEffect, "interval", Continuously, MakeAction<IntervalEffectAction>},
        {SectorAttack, TakeEffectOnce, "sectorAttack", Immediately, MakeAction<SectorAttackEffectAction>},
        {OperateSkillState, TakeEffectOnce, "skillstate", Immediately, MakeAction<SkillStateEffectAction>},
        {PlaySound, TakeEffectOnce, "playsound", Immediately, MakeAction<PlaySoundEffectAction>},
        {PlayEffectParticle, TakeEffectOnce, "playeffectparticle", Immediately, MakeAction<PlayEffectParticleAction>},
        {FireEffectWeapon, TakeEffectOnce, "fireeffectweapon", Immediately, MakeAction<FireEffectWeaponAction>},
        {CallUnit, TakeEffectOnce, "callUnit", Immediately, MakeAction<CallUnitEffectAction>},
        {CountDown, TakeEffectOnce, "countdown", Immediately, MakeAction<CountDownEffectAction>},
        {CameraQuake, ContinuousEffect, "cameraquake", Continuously, MakeAction<CameraShakeEffectAction>},
    };
}

// Joins the three groups into one table, on the first call only. The table is static, so the
// returned span stays valid after the call.
std::span<const EffectActionRow> EffectActionRows() {
    static const std::vector<EffectActionRow> allRows = [] {
        std::vector<EffectActionRow> rows = LifeEffects();
        for (const EffectActionRow& row : TimedEffects()) rows.push_back(row);
        for (const EffectActionRow& row : OtherEffects()) rows.push_back(row);
        return rows;
    }();
    return allRows;
}
