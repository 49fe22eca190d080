// Effects that change units for some time (EffectActions.h).

#include "battle/combat/ParticleContainer.h"
#include "battle/combat/RTSCfgContainers.h"
#include "battle/combat/effects/EffectActions.h"
#include "battle/units/RTSVirtualHeroEntity.h"
#include "engine/text/Parse.h"

namespace {

// Changes a ratio of the troops of all heroes who have the launcher's skill. The receiver only remembers that the
// effect is running, so that using it again prolongs it. A launcher that no skill has made (it has no SkillEffect)
// changes nothing.
class ChangeEntityStateEffectAction : public AbsEffectAction {
    Routine RunAction(Ref<RTSActiveEntity> launcher, Ref<RTSActiveEntity> receiver,
                      Ref<EffectProperty> effect) override {
        // Both are set only by a successful GetValue, so a missing value ends the routine before
        // they are read.
        float duration, rate;
        if (!launcher->GetUnitData().SkillEffect || !effect->EffectValue.GetValue(SkillStateDuration, duration) ||
            !effect->EffectValue.GetValue(EnumRTSEffectValue::SkillStateRate, rate))
            co_return;
        mStart = Clock::RealTime();
        // A repeated use restarts the clock that the loop below reads and applies the ratio again.
        // With a duration of 10, a second use after 4 seconds moves the end to 14.
        const Disposable prolongable = Prolongable(*this, EnumEffectOutsideCall::AddDurationOnChangeEntityState,
                                                   Callback<>([this, launcher, duration, rate] {
                                                       mStart = Clock::RealTime();
                                                       Change(launcher, rate, duration);
                                                   }));
        // Created only after the checks, so an effect that never started resets nothing. It takes
        // the ratio back to 0 when the routine's locals are destroyed, and thus needs no separate
        // call at the end of the loop.
        const Disposable resetRatio([this, launcher] { Change(launcher, 0, 0); });
        const Disposable exclusively = ActExclusively(receiver, effect);
        Change(launcher, rate, duration);
        while (Clock::RealTime() - mStart < duration) co_await RoutineWaitfor::ShortTime;
    }

    // The heroes are looked up anew at each call, so the reset reaches those who share the skill
    // at that moment, not a list from the start. Without a battle layer nothing is changed.
    void Change(const Ref<RTSActiveEntity>& launcher, float rate, float duration) {
        if (Ref<RTSBattleLayer> layer = launcher->BattleLayer())
            layer->VirtualHeroSubsets->Foreach([&](RTSVirtualHeroEntity& hero) {
                if (launcher->InteractionData.IsSameSkill(hero)) ChangeAction(hero, rate, duration);
            });
    }
    // Does nothing here; ChangeRatio overrides it with the state and ratio of its template
    // arguments.
    virtual void ChangeAction(RTSVirtualHeroEntity& hero, float rate, float duration) {}

    double mStart = 0;  // when it was started or last prolonged
};

// PARTS: the unit of the rate in the config; 100 means percent.
template <BattleEntityStateType STATE, UnitDataType RATIO, int32_t PARTS = 1>
class ChangeRatio : public ChangeEntityStateEffectAction {
    // The rate is a float, so the division keeps fractions: 25 with PARTS 100 becomes 0.25. The
    // reset passes 0 and stays 0.
    void ChangeAction(RTSVirtualHeroEntity& hero, float rate, float duration) override {
        hero.ChangeSoldierState(STATE, RATIO, rate / PARTS, duration);
    }
};

// Enemies round the launcher can't move, or can't shoot.
class BlockStateEffectAction : public AbsEffectAction {
    Routine RunAction(Ref<RTSActiveEntity> launcher, Ref<RTSActiveEntity> receiver,
                      Ref<EffectProperty> effect) override {
        float duration, radius;
        EnumBlockEffectType type;
        if (!effect->EffectValue.GetValue(SkillStateDuration, duration) ||
            !effect->EffectValue.GetValue(EffectRadius, radius) ||
            !effect->EffectValue.GetValue(EnumRTSEffectValue::BlockStateType, type) || radius <= 0)
            co_return;
        // The units are chosen once. One that walks away later stays blocked, and one that comes
        // near later is not affected.
        const RefList<RTSActiveEntity> units =
            launcher->InteractionData.UnitsAround(launcher->SelfData().Position.Value(), radius);
        // Any type other than BlockAttack roots the units.
        const bool disarms = type == EnumBlockEffectType::BlockAttack;
        const BattleEntityStateType state = disarms ? BattleEntityStateType::DisArmed : BattleEntityStateType::Rooted;
        // The same end time is used for adding and removing the state, as it is what tells this
        // block from a longer one.
        const double end = Clock::RealTime() + duration;
        const Disposable unblock([units, state, end] {  // except those that a later effect blocks for longer
            for (const Ref<RTSActiveEntity>& unit : units) unit->EntityState->State.RemoveStateCheckEndTime(state, end);
        });
        for (const Ref<RTSActiveEntity>& unit : units) unit->EntityState->AddStateWithEndTime(state, end);
        if (disarms) ShowDisarmed(*launcher, effect->EffectID, units, duration);
        // With nobody in reach there is nothing to wait for, and the routine ends at once.
        if (!units.empty()) co_await WaitforDuration(duration);
    }

    static void ShowDisarmed(const RTSActiveEntity& launcher, const std::string& effect,
                             const RefList<RTSActiveEntity>& units, float duration) {
        // The common effect has the effect's name without this end.
        const AssetPathUtils::AssetName particle =
            RTSCfgContainers::Get().GetCommonEffectNames(Replaced(effect, "_skill_block_attack", ""));
        for (const Ref<RTSActiveEntity>& unit : units) {
            const CfgRecord<RTSCfgUnit> config = unit->GetUnitData().UnitCfg;
            // The cast avoids an integer division: a radius of 6 gives 1.5, not 1. A unit without
            // a config keeps the particle's own size.
            const float scale = config ? static_cast<float>(config->radius) / 4 : 1;  // it is made for a radius of 4
            launcher.BattleLayer()->Particles->PlayParticle(
                particle.Bundle, particle.Name,
                {unit->SelfData().Position.Value(), {}, Vector3(scale, scale, scale), duration, unit});
        }
    }
};

// Enemies around the launcher can attack only the launcher.
class ProvocationEffectAction : public AbsEffectAction {
    Routine RunAction(Ref<RTSActiveEntity> launcher, Ref<RTSActiveEntity> receiver,
                      Ref<EffectProperty> effect) override {
        float duration, radius;
        if (!effect->EffectValue.GetValue(SkillStateDuration, duration) ||
            !effect->EffectValue.GetValue(SkillStateValue, radius) || radius <= 0)
            co_return;
        constexpr float endsEarlierBy = 0.1f;
        // Shortens both the end time given to the units and the wait below: 5 seconds in the
        // config become 4.9.
        duration -= endsEarlierBy;
        RefList<RTSActiveEntity> units = launcher->InteractionData.UnitsAround(launcher->GetColliderPosition(), radius);
        // Such a building would otherwise be bound to a target out of its range. Other kinds of
        // units stay in the list wherever they stand.
        std::erase_if(units, [&](const Ref<RTSActiveEntity>& unit) {  // a building that can't reach the launcher
            return unit->BattleEntityType == BattleEntityType::ConfigUnit &&
                   !unit->InteractionData.IsInAttackMaxRange(*launcher);
        });
        if (units.empty()) co_return;

        // Comes after the test for an empty list, so that a provocation without units doesn't
        // claim the receiver.
        const Disposable exclusively = ActExclusively(receiver, effect);
        // Holds its own list, so exactly the units that were provoked are released, however the
        // routine ends.
        const Disposable endProvocation([units, launcher] {
            for (const Ref<RTSActiveEntity>& unit : units) unit->InteractionData.TryEndProvocativeTarget(*launcher);
        });
        // Serves for the start and for each prolongation. It moves the units' end time and the
        // start read by the loop together: with a duration of 4.9, a call at second 2 sets both
        // ends to 6.9.
        const Callback<> provoke([this, units, launcher, duration] {
            mStart = Clock::RealTime();
            for (const Ref<RTSActiveEntity>& unit : units)
                unit->InteractionData.StartProvocativeTarget(launcher, mStart + duration);
        });
        // Has to run before the loop, which would otherwise compare the clock with a start of 0 or
        // of an earlier run.
        provoke();
        const Disposable prolongable =
            Prolongable(*this, EnumEffectOutsideCall::AddDurationOnProvocationEffect, provoke);
        // Added after the provocative target is set, and only at the start: prolonging doesn't add
        // it again.
        for (const Ref<RTSActiveEntity>& unit : units)
            unit->EntityState->AddState(BattleEntityStateType::ForceSearchOnceTarget);
        while (Clock::RealTime() - mStart < duration) co_await RoutineWaitfor::TinyTime;
    }

    // Written by provoke at the start and at each prolongation, read by the waiting loop.
    double mStart = 0;
};

}  // namespace

// Maps each ability effect to its action. The effects on a ratio share one routine and differ only
// in the state and ratio they pass to ChangeRatio. Life steal alone divides its rate by 100; the
// others use it as configured.
std::vector<EffectActionRow> TimedEffects() {
    using enum AbilityEffectType;
    using State = BattleEntityStateType;
    using Ratio = UnitDataType;
    // Shared by all rows, since each of these actions runs over time through RunAction.
    constexpr EffectActionType step = EffectActionType::ContinuousEffect;
    constexpr ActionMode mode = ActionMode::Continuously;
    return {
        // No config leads to the first one, which changes nothing.
        {None, step, "changeentitystate", mode, MakeAction<ChangeEntityStateEffectAction>},
        {ChangeAttackDamage, step, "changeattackdamage", mode,
         MakeAction<ChangeRatio<State::AttackDamageChange, Ratio::AttackDamageChangeRatio>>},
        {ChangeAttackRange, step, "changeattackrange", mode,
         MakeAction<ChangeRatio<State::AttackRangeChange, Ratio::AttackRangeChangeRatio>>},
        {ChangeAttackSpeed, step, "changeattackspeed", mode,
         MakeAction<ChangeRatio<State::AttackSpeedChange, Ratio::AttackChangeRatio>>},
        {ChangeMoveSpeed, step, "changemovespeed", mode,
         MakeAction<ChangeRatio<State::MoveSpeedChange, Ratio::MoveSpeedChangeRatio>>},
        {LifeShield, step, "lifeshield", mode,
         MakeAction<ChangeRatio<State::Life_Shield, Ratio::LifeShieldEffectRatio>>},
        {LifeSteal, step, "lifesteal", mode, MakeAction<ChangeRatio<State::LifeSteal, Ratio::LifeStealRatio, 100>>},
        {BlockState, step, "blockstate", mode, MakeAction<BlockStateEffectAction>},
        {Provocation, step, "provocation", mode, MakeAction<ProvocationEffectAction>},
    };
}
