/*
 * Turns configured effects and direct requests from running effects into EffectProperty objects
 * and starts them. Configured ones go through Take, which finds the row for the config's type,
 * chooses the unit to act on and fills in the values. Requests that bring their own numbers skip
 * the table and write the values themselves. Both ways get their object from
 * GetEffectFromCacheOrCreate, which may hand out a used one, and call TakeEffect on it last, when
 * its values are complete. ReturnEffectToCache takes a finished object back into the pool.
 */
#include "battle/combat/BattleEffectContainer.h"

#include "battle/flow/RTSBattleLayer.h"
#include "battle/units/RTSActiveEntity.h"
#include "battle/units/properties/EffectProperty.h"
#include "battle/units/properties/ProjectileProperty.h"
#include "battle/units/properties/SkillDescriptionProperty.h"
#include "engine/math/Round.h"
#include "scene/core/SceneContext.h"

using EffectValueKey = EnumRTSEffectValue;

// What one effect is started with. The launcher must not be null, because the methods below fall
// back on its unit data. Receiver, projectile and description may be null, and so may the config,
// except in Take, which reads it at once.
struct BattleEffectContainer::Request {
    Ref<RTSActiveEntity> launcher, receiver;
    Ref<ProjectileProperty> projectile;
    Ref<RTSEffect> config;
    Ref<SkillDescriptionProperty> description;

    // The level a projectile carries goes before the launcher's current one. The test is whether a
    // level is set, so a set level of 0 counts too.
    int32_t Level() const {
        return projectile && projectile->EffectLevel ? *projectile->EffectLevel : launcher->GetUnitData().UnitLevel;
    }
    float DamageFactor() const {
        return projectile && projectile->DamageFactor ? *projectile->DamageFactor
                                                      : launcher->GetUnitData().DamageFactor();
    }
    // Without a projectile this is the launcher's skill target at the moment of the request, not
    // the receiver's position.
    Vector3 Position() const {
        return projectile ? projectile->HitPosition : launcher->GetUnitData().SkillTargetPosition.Value();
    }
};

namespace {

// ---- what the config's amounts and texts become ----

void FillLife(DynamicValueProperty& values, const RTSEffect& config, int32_t level) {
    using Amount = RTS_LIFE_EFFECT_PARAMS;
    // Damage and percentage are looked up by level; the other amounts here are the same for all
    // levels.
    values.SetValue<float>(EffectValueKey::LifeChangeValue,
                           config.GetAmountValueByLevel(Amount::DAMAGE, level, RTS_PROPERTY_TYPE::DAMAGE));
    // RANGERATIO converts the config's range into the scene's units.
    values.SetValue<float>(EffectValueKey::EffectRadius,
                           config.GetAmountValue(Amount::SPLASH) * RTSCfgRatio::RANGERATIO);
    values.SetValue<float>(EffectValueKey::LifeChangeRatio,
                           config.GetAmountValueByLevel(Amount::PERCENTAGE, level, RTS_PROPERTY_TYPE::DAMAGE_RATE));
    values.SetValue<int32_t>(EffectValueKey::LifeChangeType,
                             Truncate32(config.GetAmountValue(Amount::PERCENTAGE_TYPE)));
    // The config says when to ignore the splash radius, the value says when to use it, so the
    // meaning is turned round: 0 becomes true and 1 becomes false.
    values.SetValue<bool>(EffectValueKey::LifeChangeSplash,
                          Truncate32(config.GetAmountValue(Amount::IGNORE_SPLASH_RADIUS)) == 0);
    values.SetValue<float>(EffectValueKey::DamageMaxRatio, config.GetAmountValue(Amount::MAX_HIT_RATE));
    values.SetValue<float>(EffectValueKey::DamageMinRatio, config.GetAmountValue(Amount::MIN_HIT_RATE));
}
void FillState(DynamicValueProperty& values, const RTSEffect& config, int32_t) {
    const int32_t state = Truncate32(config.GetAmountValue(RTS_ADD_STATE_EFFECT_PARAM::TYPE));
    values.SetValue<EnumRTSSkillState>(EffectValueKey::SkillStateType, static_cast<EnumRTSSkillState>(state));
    // Adding and removing a state share OperateSkillState. This flag tells them apart: true for
    // ADD_SKILL_STATE, false for REMOVE_SKILL_STATE.
    values.SetValue<bool>(EffectValueKey::SkillState, config.Effect->type == RTS_EFFECT_TYPE::ADD_SKILL_STATE);
}
void FillWeapon(DynamicValueProperty& values, const RTSEffect& config, int32_t) {
    values.SetValue<std::string>(EffectValueKey::FireWeaponName, config.GetParamValue(0));
}
void FillQuake(DynamicValueProperty& values, const RTSEffect& config, int32_t) {
    values.SetValue<float>(EffectValueKey::SkillStateDuration, config.GetAmountValue(QuakeAmount::Duration));
    // SkillStateValue means something different for each kind: here the quake's range, in FillCall
    // the number of units, in FillProvocation a radius. A range of 50 in the config becomes 0.5.
    values.SetValue<float>(EffectValueKey::SkillStateValue, config.GetAmountValue(QuakeAmount::Range) * 0.01f);
}
void FillCall(DynamicValueProperty& values, const RTSEffect& config, int32_t level) {
    // Needs::Text in the table makes sure that this text is not empty.
    values.SetValue<std::string>(EffectValueKey::UnitId, config.GetParamValue(0));
    values.SetValue<float>(EffectValueKey::SkillStateValue, config.GetAmountValue(CallAmount::Count));
    values.SetValue<float>(
        EffectValueKey::SkillStateDuration,
        config.GetAmountValueByLevel(CallAmount::Duration, level, RTS_PROPERTY_TYPE::SKILLSTATE_TIME));
}
void FillProvocation(DynamicValueProperty& values, const RTSEffect& config, int32_t level) {
    values.SetValue<float>(
        EffectValueKey::SkillStateDuration,
        config.GetAmountValueByLevel(ProvocationAmount::Duration, level, RTS_PROPERTY_TYPE::SKILLSTATE_TIME));
    // The config has this radius in hundredths of a scene unit, so it needs no RANGERATIO.
    values.SetValue<float>(EffectValueKey::SkillStateValue, config.GetAmountValue(ProvocationAmount::Radius) * 0.01f);
}
void FillCountDown(DynamicValueProperty& values, const RTSEffect& config, int32_t level) {
    values.SetValue<float>(
        EffectValueKey::SkillStateDuration,
        config.GetAmountValueByLevel(CountDownAmount::Duration, level, RTS_PROPERTY_TYPE::SKILLSTATE_TIME));
    values.SetValue<float>(EffectValueKey::SkillStateExclusive,
                           config.GetAmountValue(CountDownAmount::HasOnlyOneClock));
    // The id goes into the values as well, next to the EffectID that GetEffectFromCacheOrCreate
    // sets on the object.
    values.SetValue<std::string>(EffectValueKey::EffectId, config.Effect->id);
}
void FillSound(DynamicValueProperty& values, const RTSEffect& config, int32_t) {
    values.SetValue<std::string>(EffectValueKey::SoundName, config.GetParamValue(0));
}
// For kinds without values of their own. Take calls fill without a null check, so a row must name
// a function even when there is nothing to fill in.
void FillNothing(DynamicValueProperty&, const RTSEffect&, int32_t) {}

// Whom the effect gets as its receiver. Receiver passes on the requested one, even if it is null;
// ReceiverOrLauncher uses the launcher only when no receiver was given; Launcher replaces the
// requested one.
enum class ActsOn { Receiver, ReceiverOrLauncher, Launcher };
// What a request must bring along. Take drops it silently when this is missing.
enum class Needs { Nothing, Text, Projectile };
struct EffectKind {
    RTS_EFFECT_TYPE type;
    AbilityEffectType effect;
    ActsOn on;
    void (*fill)(DynamicValueProperty& values, const RTSEffect& config, int32_t level);
    Needs needs = Needs::Nothing;
};
// A new config type needs a row here, or Take ignores it. KindOf stops at the first match, so a
// type should have one row, while several types may share an AbilityEffectType, as the two skill
// states do.
constexpr EffectKind EFFECT_KINDS[] = {
    {RTS_EFFECT_TYPE::LIFE, AbilityEffectType::ChangeLife, ActsOn::Receiver, FillLife},
    {RTS_EFFECT_TYPE::SUICIDE, AbilityEffectType::KillSelf, ActsOn::Launcher, FillNothing},
    {RTS_EFFECT_TYPE::ORDER_TARGET, AbilityEffectType::AssemblySoldiers, ActsOn::Receiver, FillNothing},
    {RTS_EFFECT_TYPE::ADD_SKILL_STATE, AbilityEffectType::OperateSkillState, ActsOn::ReceiverOrLauncher, FillState},
    {RTS_EFFECT_TYPE::REMOVE_SKILL_STATE, AbilityEffectType::OperateSkillState, ActsOn::ReceiverOrLauncher, FillState},
    {RTS_EFFECT_TYPE::ADD_DOT, AbilityEffectType::Interval, ActsOn::Launcher, FillNothing},
    {RTS_EFFECT_TYPE::SECTOR, AbilityEffectType::SectorAttack, ActsOn::Receiver, FillNothing, Needs::Projectile},
    {RTS_EFFECT_TYPE::PLAY_SOUND, AbilityEffectType::PlaySound, ActsOn::Launcher, FillSound, Needs::Text},
    {RTS_EFFECT_TYPE::ADD_ANIMATION, AbilityEffectType::PlayEffectParticle, ActsOn::Launcher, FillNothing},
    {RTS_EFFECT_TYPE::FIRE_WEAPON, AbilityEffectType::FireEffectWeapon, ActsOn::Launcher, FillWeapon, Needs::Text},
    {RTS_EFFECT_TYPE::CALL_UNITS, AbilityEffectType::CallUnit, ActsOn::Launcher, FillCall, Needs::Text},
    {RTS_EFFECT_TYPE::ADD_COUTDOWN_ANIMATION, AbilityEffectType::CountDown, ActsOn::Launcher, FillCountDown},
    {RTS_EFFECT_TYPE::PROVOCATION, AbilityEffectType::Provocation, ActsOn::Launcher, FillProvocation},
    {RTS_EFFECT_TYPE::QUAKE, AbilityEffectType::CameraQuake, ActsOn::Launcher, FillQuake},
};

// Returns null for a type without a row.
const EffectKind* KindOf(const RTSEffect& config) {
    const EffectKind* found = std::ranges::find(EFFECT_KINDS, config.Effect->type, &EffectKind::type);
    return found == std::end(EFFECT_KINDS) ? nullptr : found;
}

bool HasWhatItNeeds(const EffectKind& kind, const RTSEffect& config, Ptr<ProjectileProperty> projectile) {
    switch (kind.needs) {
        case Needs::Text: return !config.GetParamValue(0).empty();
        case Needs::Projectile: return bool(projectile);
        default: return true;
    }
}

// If the effect is already active there, only its duration is extended.
bool Prolong(Ptr<RTSActiveEntity> receiver, Ptr<RTSEffect> config, EnumEffectOutsideCall call) {
    // False tells the caller to start a new effect. That is also the answer when there is no unit
    // or no config to look up.
    if (!receiver || !config) return false;
    // This is the unit's own list, so the same effect active on another unit does not count. The
    // container's mExclusiveEffects is a separate list.
    const Ref<EffectProperty> running = receiver->ExclusiveEffects.TryGetValue(config->Effect->id);
    if (running) running->CallAction(call);
    return bool(running);
}

}  // namespace

void BattleEffectContainer::Take(const Request& request) {
    const RTSEffect& config = *request.config;
    const EffectKind* kind = KindOf(config);
    if (!kind || !HasWhatItNeeds(*kind, config, request.projectile)) return;
    if (kind->type == RTS_EFFECT_TYPE::PROVOCATION &&
        Prolong(request.receiver, request.config, EnumEffectOutsideCall::AddDurationOnProvocationEffect))
        return;
    // The request is const, so the receiver is exchanged in a copy. A PLAY_SOUND aimed at an enemy
    // gets the launcher as receiver, and so does an ADD_SKILL_STATE without a receiver, but a LIFE
    // effect keeps the enemy.
    Request aimed = request;
    if (kind->on == ActsOn::Launcher || (kind->on == ActsOn::ReceiverOrLauncher && !request.receiver))
        aimed.receiver = request.launcher;
    const Ref<EffectProperty> effect = GetEffectFromCacheOrCreate(kind->effect, aimed);
    effect->EffectValue.SetValue<Ref<RTSEffect>>(EffectValueKey::EffectConfig, aimed.config);
    // This must follow GetEffectFromCacheOrCreate, which has just set the EffectLevel that the
    // amounts are looked up with.
    kind->fill(effect->EffectValue, config, effect->EffectLevel);
    if (request.projectile) {
        effect->EffectValue.SetValue<Vector3>(EffectValueKey::FirePosition, request.projectile->FirePosition);
        effect->EffectValue.SetValue<Vector3>(EffectValueKey::FireForward, request.projectile->FireForward);
    }
    effect->TakeEffect();
}

// ---- what weapons, projectiles and skills ask for ----

// Units and projectiles clear their lists when they end. An effect may be the cause, so the loops use copies.
void BattleEffectContainer::TakeEffect(Unit launcher, Unit receiver, Ptr<ProjectileProperty> projectile,
                                       Description description) {
    if (!launcher) return;
    // A projectile's own list replaces the launcher's; the two are not merged. Without one, the
    // launcher's current list is used.
    const RefList<RTSEffect> configs = projectile && projectile->UnitWeaponEffects()
                                           ? *projectile->UnitWeaponEffects()
                                           : launcher->GetUnitData().UnitWeaponEffects;
    // A list A, B, C takes effect as C, B, A. The ready, prepare and child lists below run
    // forwards.
    for (auto config = configs.rbegin(); config != configs.rend(); ++config)  // the config lists them backwards
        Take({launcher, receiver, projectile, *config, description});
}
void BattleEffectContainer::TakeReadyEffect(Unit launcher, Unit receiver, Ptr<ProjectileProperty> projectile,
                                            Description description) {
    if (!launcher) return;
    // The list comes from the launcher even if there is a projectile. The projectile still
    // supplies the level, damage factor and positions.
    for (const Ref<RTSEffect>& config : RefList<RTSEffect>(launcher->GetUnitData().UnitWeaponReadyEffects))
        Take({launcher, receiver, projectile, config, description});
}
void BattleEffectContainer::TakePrepareEffect(Unit launcher, Unit receiver, Ptr<ProjectileProperty> projectile,
                                              Description description) {
    if (!launcher) return;
    for (const Ref<RTSEffect>& config : RefList<RTSEffect>(launcher->GetUnitData().UnitWeaponPrepareEffects))
        Take({launcher, receiver, projectile, config, description});
}
void BattleEffectContainer::TakeChildEffect(Unit launcher, Unit receiver, const RTSEffect& config,
                                            Description description) {
    if (!launcher) return;
    // Children get no projectile, so their level, damage factor and position come from the
    // launcher, and a SECTOR child is dropped because it needs one. The loop runs over the
    // config's own list, so the caller must keep the config alive until it ends.
    for (const Ref<RTSEffect>& child : config.ChildEffect) Take({launcher, receiver, nullptr, child, description});
}
void BattleEffectContainer::TakePassiveAbilityEffect(Unit launcher, Ptr<RTSEffect> config, Description description) {
    // The launcher is its own receiver, so the ActsOn of the kind makes no difference here.
    if (launcher && config) Take({launcher, launcher, nullptr, config, description});
}

// ---- what effects and states ask for ----

void BattleEffectContainer::TakeChangeMultipleLifeEffect(Unit launcher, Unit receiver, const Vector3& position,
                                                         float value, float radius, float ratio, int32_t type,
                                                         bool splash, Ptr<RTSEffect> config, Description description) {
    // The numbers come from the caller and are not looked up by level again. The config serves for
    // the id, the exclusive flag and the effect type, and may be null.
    const Ref<EffectProperty> effect = GetEffectFromCacheOrCreate(AbilityEffectType::ChangeMultipleLife,
                                                                  {launcher, receiver, nullptr, config, description});
    effect->EffectValue.SetValue<float>(EffectValueKey::LifeChangeValue, value);
    // The caller's position has its own key, because without a projectile the request's Position()
    // gives the launcher's skill target instead.
    effect->EffectValue.SetValue<Vector3>(EffectValueKey::EffectPosition, position);
    effect->EffectValue.SetValue<float>(EffectValueKey::EffectRadius, radius);
    effect->EffectValue.SetValue<float>(EffectValueKey::LifeChangeRatio, ratio);
    effect->EffectValue.SetValue<int32_t>(EffectValueKey::LifeChangeType, type);
    effect->EffectValue.SetValue<bool>(EffectValueKey::LifeChangeSplash, splash);
    effect->TakeEffect();
}

void BattleEffectContainer::TakeDelayChangeLifeEffect(Unit launcher, Unit receiver, float value,
                                                      Description description) {
    const Ref<EffectProperty> effect = GetEffectFromCacheOrCreate(AbilityEffectType::DelayChangeLife,
                                                                  {launcher, receiver, nullptr, nullptr, description});
    // This has to come after GetEffectFromCacheOrCreate, which sets Normal when there is no
    // config.
    effect->EffectType = EnumEffectType::Skill;  // it has no config, but only skills let units steal life
    effect->EffectValue.SetValue<float>(EffectValueKey::LifeChangeValue, value);
    effect->TakeEffect();
}

void BattleEffectContainer::TakeBlockEffect(Unit launcher, Unit receiver, float duration, float distance,
                                            EnumBlockEffectType blockType, Ptr<RTSEffect> config,
                                            Description description) {
    const Ref<EffectProperty> effect =
        GetEffectFromCacheOrCreate(AbilityEffectType::BlockState, {launcher, receiver, nullptr, config, description});
    effect->EffectValue.SetValue<float>(EffectValueKey::SkillStateDuration, duration);
    // For a block, EffectRadius holds the distance.
    effect->EffectValue.SetValue<float>(EffectValueKey::EffectRadius, distance);
    effect->EffectValue.SetValue<EnumBlockEffectType>(EffectValueKey::BlockStateType, blockType);
    effect->TakeEffect();
}

void BattleEffectContainer::TakeSkillStateEffect(AbilityEffectType type, Unit launcher, Unit receiver, float duration,
                                                 float rate, Ptr<RTSEffect> config, Description description) {
    // A state without strength or time is not started, and it does not prolong a running one
    // either.
    if (rate <= 0 || duration <= 0) return;
    // Only the kind of call reaches the running effect; the new duration and rate are not passed
    // to it.
    if (Prolong(receiver, config, EnumEffectOutsideCall::AddDurationOnChangeEntityState)) return;
    const Ref<EffectProperty> effect =
        GetEffectFromCacheOrCreate(type, {launcher, receiver, nullptr, config, description});
    effect->EffectValue.SetValue<float>(EffectValueKey::SkillStateDuration, duration);
    effect->EffectValue.SetValue<float>(EffectValueKey::SkillStateRate, rate);
    effect->TakeEffect();
}

void BattleEffectContainer::TakeChangeHpContinuously(Unit launcher, Unit receiver, float duration, float value,
                                                     float interval, Ptr<RTSEffect> config, Description description) {
    // Unlike the state effects above, this one requires a receiver. Without a config nothing can
    // be prolonged, so another effect starts beside those already running.
    if (!receiver || Prolong(receiver, config, EnumEffectOutsideCall::AddDurationOnChangeLifeContinuously)) return;
    const Ref<EffectProperty> effect = GetEffectFromCacheOrCreate(AbilityEffectType::ChangeLifeContinuously,
                                                                  {launcher, receiver, nullptr, config, description});
    effect->EffectValue.SetValue<float>(EffectValueKey::SkillStateDuration, duration);
    effect->EffectValue.SetValue<float>(EffectValueKey::SkillStateValue, value);
    effect->EffectValue.SetValue<float>(EffectValueKey::SkillStateInterval, interval);
    effect->TakeEffect();
}

// ---- their life ----

Ref<EffectProperty> BattleEffectContainer::TakeInstance(AbilityEffectType type, const Request& request) {
    const bool exclusive = request.config && request.config->Effect->exclusive;
    const Ref<EffectProperty> running = exclusive ? mExclusiveEffects.Get(request.config->Effect->id) : nullptr;
    // An exclusive effect is shared by the whole container, so a second request gets the running
    // object and sets it up anew. The type must match too, because one config can be passed with
    // different types, and an object made for one type cannot serve another.
    if (running && running->Type == type) return running;
    Ref<EffectProperty> effect = mPool.TakeIdle(type);
    if (!effect) {
        // A new effect needs the layer's routine, so requests are valid only between SetSuperset
        // and ClearOnLeave.
        effect = Make<EffectProperty>(BattleLayer->SceneContext.Routine, type, *this);
        mPool.AddInUse(effect);
    }
    // If an effect of another type held this id, the new one takes over the entry and the old one
    // runs on without it.
    if (exclusive) mExclusiveEffects.Set(request.config->Effect->id, effect);
    return effect;
}

Ref<EffectProperty> BattleEffectContainer::GetEffectFromCacheOrCreate(AbilityEffectType type, const Request& request) {
    Ref<EffectProperty> effect = TakeInstance(type, request);
    // The object may come from an earlier use or still be running, so these fields are written
    // even when there is no config: otherwise the last id, exclusive flag or type would remain.
    // The special values are left to the caller, who also starts the effect.
    effect->EffectLevel = request.Level();
    effect->DamageFactor = request.DamageFactor();
    effect->SetInteractions(request.launcher, request.receiver, request.Position());
    effect->EffectID = request.config ? request.config->Effect->id : "";
    effect->IsExclusive = request.config && request.config->Effect->exclusive;
    effect->EffectType = request.config ? request.config->GetRTSEffectType() : EnumEffectType::Normal;
    effect->Description = request.description;
    return effect;
}

void BattleEffectContainer::ReturnEffectToCache(AbilityEffectType type, Ptr<EffectProperty> effect) {
    // If the pool does not accept the return, the exclusive entry stays untouched.
    if (!effect || !mPool.Return(type, effect)) return;
    // The entry goes only if it still names this object. If B has taken over the id from A, A's
    // return finds B there and leaves it. EffectID must therefore still be the one from its last
    // use when the effect is returned.
    if (mExclusiveEffects.Get(effect->EffectID) == effect) mExclusiveEffects.Remove(effect->EffectID);
}

void BattleEffectContainer::ClearOnExiting() {
    // The exclusive entries go first, so a request or return during the loop finds no old effect
    // under its id.
    mExclusiveEffects.Clear();
    for (const Ref<EffectProperty>& effect : mPool.Empty()) effect->Clear();
}
