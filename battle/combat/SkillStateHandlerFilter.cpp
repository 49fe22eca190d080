#include "battle/combat/SkillStateHandlerFilter.h"

#include "battle/combat/effects/EffectActions.h"
#include "battle/units/RTSVirtualHeroEntity.h"
#include "battle/units/properties/SkillDescriptionProperty.h"

namespace {

enum class Changes { Ratio, Ability, Life };  // of units; Ability: they can't move or shoot
using SkillState = EnumRTSSkillState;
using StateEffect = AbilityEffectType;
using StateAmount = RTS_ADD_STATE_EFFECT_PARAM;
constexpr RTS_PROPERTY_TYPE FIXED{};  // the same at every level
struct SkillStateRow {
    SkillState state;
    Changes what;
    StateEffect effect;
    RTS_PROPERTY_TYPE rateByLevel = FIXED;
    int32_t ratePosition = StateAmount::EFFECT_VALUEORRATIO;  // where the config has the rate, or the change per tick
    EnumBlockEffectType block{};
};
constexpr SkillStateRow SKILL_STATES[] = {
    // The first three do the same: how much damage they block is up to the config. It may use any of them.
    {SkillState::SKILL_STATE_INVINCIBLE, Changes::Ratio, StateEffect::LifeShield,
     RTS_PROPERTY_TYPE::SKILLSTATE_RATE_ARMOR},
    {SkillState::SKILL_STATE_LIFE_SHIELD, Changes::Ratio, StateEffect::LifeShield,
     RTS_PROPERTY_TYPE::SKILLSTATE_RATE_ARMOR},
    {SkillState::SKILL_STATE_ARMOR_RATE, Changes::Ratio, StateEffect::LifeShield,
     RTS_PROPERTY_TYPE::SKILLSTATE_RATE_ARMOR},
    {SkillState::SKILL_STATE_MOVE_SPEED_RATE, Changes::Ratio, StateEffect::ChangeMoveSpeed,
     RTS_PROPERTY_TYPE::MOVE_SPEED},
    // The config has this rate in another place.
    {SkillState::SKILL_STATE_ATTACK_SPEED_RATE, Changes::Ratio, StateEffect::ChangeAttackSpeed, FIXED,
     StateAmount::PROBABILITY},
    {SkillState::SKILL_STATE_DAMAGE_RATE, Changes::Ratio, StateEffect::ChangeAttackDamage, RTS_PROPERTY_TYPE::DAMAGE},
    {SkillState::SKILL_STATE_ATTACK_RANGE_RATE, Changes::Ratio, StateEffect::ChangeAttackRange},
    {SkillState::SKILL_STATE_DAMAGE_BACK_LIFE_RATE, Changes::Ratio, StateEffect::LifeSteal,
     RTS_PROPERTY_TYPE::DAMAGE_RATE},
    // For these two the rate is the radius.
    {SkillState::SKILL_STATE_BLOCK_MOVE, Changes::Ability, StateEffect::BlockState, FIXED, StateAmount::SPLASH,
     EnumBlockEffectType::BlockMove},
    {SkillState::SKILL_STATE_BLOCK_ATTACK, Changes::Ability, StateEffect::BlockState, FIXED, StateAmount::SPLASH,
     EnumBlockEffectType::BlockAttack},
    {SkillState::SKILL_STATE_HP, Changes::Life, StateEffect::ChangeLifeContinuously, RTS_PROPERTY_TYPE::DAMAGE},
};

// Ends an order to troops: they choose their targets themselves again.
void EndOrders(const RTSActiveEntity& launcher) {
    launcher.BattleLayer()->VirtualHeroSubsets->Foreach(
        [](RTSVirtualHeroEntity& hero) { hero.RemoveSoldierSkillStateFlag(); });
}

void AddSkillState(const SkillStateRow& state, Ptr<RTSActiveEntity> launcher, Ptr<RTSActiveEntity> receiver,
                   const EffectProperty& effect, Ptr<RTSEffect> config) {
    constexpr int32_t intervalIndex = 5;
    const auto amount = [&](int32_t position, RTS_PROPERTY_TYPE byLevel) {
        return config->GetAmountValueByLevel(position, effect.EffectLevel, byLevel);
    };
    const float duration = amount(StateAmount::TIME, RTS_PROPERTY_TYPE::SKILLSTATE_TIME);
    if (duration <= 0) return;
    const float rate = amount(state.ratePosition, state.rateByLevel);
    const Ref<BattleEffectContainer> effects = launcher->BattleLayer()->Effects;
    const Ref<SkillDescriptionProperty> description = effect.Description;
    // Ratios and blocks act on others than the receiver, and end with it. So they are tied to the launcher: the player
    // may have tapped an enemy, who dies sooner.
    switch (state.what) {
        case Changes::Ratio:
            return effects->TakeSkillStateEffect(state.effect, launcher, launcher, duration, rate, config, description);
        case Changes::Ability:
            return effects->TakeBlockEffect(launcher, launcher, duration, rate * RTSCfgRatio::RANGERATIO, state.block,
                                            config, description);
        case Changes::Life:
            return effects->TakeChangeHpContinuously(launcher, receiver, duration, rate,
                                                     config->GetAmountValue(intervalIndex), config, description);
    }
}

}  // namespace

void SkillStateHandlerFilter::CallSkillStateAction(EnumRTSSkillState state, Ptr<RTSActiveEntity> launcher,
                                                   Ptr<RTSActiveEntity> receiver, EffectProperty& effect,
                                                   Ptr<RTSEffect> config) {
    bool add;
    if (!launcher->BattleLayer() || !effect.EffectValue.GetValue(EnumRTSEffectValue::SkillState, add)) return;
    if (!add) {
        if (state == SkillState::SKILL_STATE_INSTRUCTION_FLARE) EndOrders(*launcher);
        return;
    }
    for (const SkillStateRow& each : SKILL_STATES)
        if (each.state == state) return AddSkillState(each, launcher, receiver, effect, config);
}
