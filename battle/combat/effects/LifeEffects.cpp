// Effects that damage and heal.

#include "battle/combat/effects/EffectActions.h"
#include "engine/core/Random.h"

namespace {

struct LifeChange {
    float value = 0, ratio = 0;
    int32_t type = 0;  // EnumChangeLifeType
    bool ByRatio() const { return type == static_cast<int32_t>(EnumChangeLifeType::Ratio); }
    bool Read(const EffectProperty& effect) {
        return effect.EffectValue.GetValue(EnumRTSEffectValue::LifeChangeValue, value) &&
               effect.EffectValue.GetValue(EnumRTSEffectValue::LifeChangeRatio, ratio) &&
               effect.EffectValue.GetValue(EnumRTSEffectValue::LifeChangeType, type);
    }
    // `amount` is the value as this hit has changed it; a ratio stays as it is.
    void ApplyTo(RTSActiveEntity& unit, float amount, EnumEffectType effectType) const {
        unit.OnLifeChange(ByRatio() ? ratio : amount, effectType, ByRatio());
    }
};

// Health goes to friends, damage to enemies.
bool CanReach(const RTSActiveEntity& launcher, const RTSActiveEntity& receiver, bool heals) {
    return heals != launcher.IsEnemy(receiver);
}

// Damages or heals the unit that was hit, and then those around it.
class ChangeLifeEffectAction : public AbsEffectAction {
    void RunImmediatelyAction(Ref<RTSActiveEntity> launcher, Ref<RTSActiveEntity> receiver,
                              Ref<EffectProperty> effect) override {
        LifeChange change;
        float radius;
        bool splash;
        Ref<RTSEffect> config;
        if (!change.Read(*effect) || !effect->EffectValue.GetValue(EffectRadius, radius) ||
            !effect->EffectValue.GetValue(EnumRTSEffectValue::LifeChangeSplash, splash) ||
            !effect->EffectValue.GetValue(EffectConfig, config))
            return;
        if (!launcher->GetUnitData().UnitConfig || !receiver->GetUnitData().UnitConfig) return;

        const bool heals = change.value > 0;  // a ratio heals only with a value above 0
        if (!heals && !IsHit(*launcher, *receiver, *effect)) return;
        // Only shots get the bonuses of their launcher; a skill's damage is exactly as configured.
        if (!heals && effect->EffectType == EnumEffectType::Normal) change.value *= effect->DamageFactor;

        const Vector3 position = effect->EffectPosition;  // copied first, as the hit may end the effect
        const Ref<SkillDescriptionProperty> description = effect->Description;
        const Ref<BattleEffectContainer> effects = effect->Container;
        if (CanReach(*launcher, *receiver, heals) && !receiver->IsDead())
            change.ApplyTo(*receiver, change.value, effect->EffectType);
        if (radius > 0 && effects)
            effects->TakeChangeMultipleLifeEffect(launcher, receiver, position, change.value, radius, change.ratio,
                                                  change.type, splash, config, description);
    }

    // The chance falls from the weapon's shortest range to its longest. An effect whose chance doesn't fall never
    // misses. A chance of 0 is one that the config doesn't name.
    static bool IsHit(const RTSActiveEntity& launcher, const RTSActiveEntity& receiver, const EffectProperty& effect) {
        float nearChance, farChance;
        if (!effect.EffectValue.GetValue(EnumRTSEffectValue::DamageMaxRatio, nearChance)) nearChance = 1;
        if (!effect.EffectValue.GetValue(EnumRTSEffectValue::DamageMinRatio, farChance)) farChance = 1;
        const CfgRecord<RTSCfgWeapon> weapon = launcher.GetUnitData().UnitWeapon;
        const bool isConfigured = nearChance != 0 && farChance != 0;
        if (!isConfigured || nearChance <= farChance || !weapon || weapon->maxRange <= weapon->minRange) return true;
        const float distance = Distance(launcher.SelfData().Position.Value(), receiver.SelfData().Position.Value());
        const float shortest = RTSCfgRatio::RANGERATIO * static_cast<float>(weapon->minRange);
        const float rangeSpan = RTSCfgRatio::RANGERATIO * static_cast<float>(weapon->maxRange - weapon->minRange);
        const float chance = nearChance - (nearChance - farChance) * (distance - shortest) / rangeSpan;
        return chance * 10000 >= static_cast<float>(Random::Range(0, 10000));
    }
};

// Changes the health of all units around a hit, except the one that was hit.
class ChangeMultipleLifeAction : public AbsEffectAction {
    void RunImmediatelyAction(Ref<RTSActiveEntity> launcher, Ref<RTSActiveEntity> receiver,
                              Ref<EffectProperty> effect) override {
        LifeChange change;
        Vector3 position;
        float radius;
        bool splash;
        if (!change.Read(*effect) || !effect->EffectValue.GetValue(EffectPosition, position) ||
            !effect->EffectValue.GetValue(EffectRadius, radius) ||
            !effect->EffectValue.GetValue(EnumRTSEffectValue::LifeChangeSplash, splash))
            return;
        const EnumEffectType type = effect->EffectType;
        const bool heals = change.value > 0;
        for (const Ref<RTSActiveEntity>& unit :
             launcher->InteractionData.UnitsAround(position, radius, receiver, !heals)) {
            if (unit->IsDead()) continue;  // killed by an earlier one in this loop
            float value = change.value;
            if (splash && !heals) {
                const float distance = Distance(position, unit->SelfData().Position.Value());
                value *= 0.5f + 0.5f * std::clamp(1 - distance / radius, 0.0f, 1.0f);
            }
            change.ApplyTo(*unit, value, type);
        }
    }
};

// What a hit gives back to the unit: only after the hit, and only if it survives.
class DelayChangeLifeAction : public AbsEffectAction {
    Routine RunAction(Ref<RTSActiveEntity> launcher, Ref<RTSActiveEntity> receiver,
                      Ref<EffectProperty> effect) override {
        float value = 0;
        effect->EffectValue.GetValue(EnumRTSEffectValue::LifeChangeValue, value);
        co_await RoutineWaitfor::TinyTime;
        if (!receiver->IsDead()) receiver->OnLifeChange(value, effect->EffectType);
    }
};

// Changes the health at once, and then again after each interval. Another hit prolongs it.
class ChangeLifeContinuouslyAction : public AbsEffectAction {
    Routine RunAction(Ref<RTSActiveEntity> launcher, Ref<RTSActiveEntity> receiver,
                      Ref<EffectProperty> effect) override {
        float duration, value, interval;
        if (!effect->EffectValue.GetValue(SkillStateDuration, duration) ||
            !effect->EffectValue.GetValue(SkillStateValue, value) ||
            !effect->EffectValue.GetValue(EnumRTSEffectValue::SkillStateInterval, interval))
            co_return;
        mDuration = mLeft = duration;
        const Disposable prolongable =
            Prolongable(*this, EnumEffectOutsideCall::AddDurationOnChangeLifeContinuously, Callback<>([this, duration] {
                mDuration += duration - mLeft;
                mLeft = duration;  // the next hit before a tick adds nothing
            }));
        const Disposable exclusively = ActExclusively(receiver, effect);

        const bool acts = CanReach(*launcher, *receiver, /*heals=*/value > 0);
        const double start = Clock::RealTime();
        for (double tick = start; tick - start < mDuration; tick = Clock::RealTime()) {
            mLeft = mDuration - static_cast<float>(tick - start);
            if (acts) receiver->OnLifeChange(value, effect->EffectType);
            co_await WaitForTick(tick, interval);
        }
    }

    static Routine WaitForTick(double lastTick, float interval) {
        do co_await RoutineWaitfor::TinyTime;
        while (Clock::RealTime() - lastTick < interval);
    }

    float mDuration = 0, mLeft = 0;  // all of it, with extensions; what was left at the last tick
};

// Kills the unit, whatever protects it.
class KillSelfEffectAction : public AbsEffectAction {
    void RunImmediatelyAction(Ref<RTSActiveEntity> launcher, Ref<RTSActiveEntity> receiver,
                              Ref<EffectProperty> effect) override {
        receiver->SelfData().UnitHp.SetValue(0);  // by OnLifeChange, a shield could save it
    }
};

}  // namespace

std::vector<EffectActionRow> LifeEffects() {
    using enum AbilityEffectType;
    using enum EffectActionType;
    using enum ActionMode;
    return {
        {ChangeLife, TakeEffectOnce, "changeLife", Immediately, MakeAction<ChangeLifeEffectAction>},
        {ChangeMultipleLife, TakeEffectOnce, "changemultileLife", Immediately, MakeAction<ChangeMultipleLifeAction>},
        {DelayChangeLife, ContinuousEffect, "delaychangeLife", Continuously, MakeAction<DelayChangeLifeAction>},
        {KillSelf, TakeEffectOnce, "killSelf", Immediately, MakeAction<KillSelfEffectAction>},
        {ChangeLifeContinuously, ContinuousEffect, "changeLifeContinuously", Continuously,
         MakeAction<ChangeLifeContinuouslyAction>},
    };
}
