#include "battle/combat/SkillStateHandlerFilter.h"

#include "battle/combat/effects/EffectActions.h"
#include "battle/units/RTSVirtualHeroEntity.h"
#include "battle/units/properties/SkillDescriptionProperty.h"

namespace {

enum class Realised { Ratio, Block, Life };
struct SkillStateRow {
    EnumRTSSkillState state;
    Realised as;
    AbilityEffectType effect;
    int32_t amount = 4;  // the index of the amount that holds the rate, or the change per tick
    RTS_PROPERTY_TYPE rateByLevel{};
    EnumBlockEffectType block{};
};
using SkillState = EnumRTSSkillState;
using StateEffect = AbilityEffectType;
constexpr SkillStateRow SKILL_STATES[] = {
    {SkillState::SKILL_STATE_INVINCIBLE, Realised::Ratio, StateEffect::LifeShield, 4,
     RTS_PROPERTY_TYPE::SKILLSTATE_RATE_ARMOR},
    {SkillState::SKILL_STATE_LIFE_SHIELD, Realised::Ratio, StateEffect::LifeShield, 4,
     RTS_PROPERTY_TYPE::SKILLSTATE_RATE_ARMOR},
    {SkillState::SKILL_STATE_ARMOR_RATE, Realised::Ratio, StateEffect::LifeShield, 4,
     RTS_PROPERTY_TYPE::SKILLSTATE_RATE_ARMOR},
    {SkillState::SKILL_STATE_MOVE_SPEED_RATE, Realised::Ratio, StateEffect::ChangeMoveSpeed, 4,
     RTS_PROPERTY_TYPE::MOVE_SPEED},
    {SkillState::SKILL_STATE_ATTACK_SPEED_RATE, Realised::Ratio, StateEffect::ChangeAttackSpeed, 3},  // intended: not 4
    {SkillState::SKILL_STATE_DAMAGE_RATE, Realised::Ratio, StateEffect::ChangeAttackDamage, 4,
     RTS_PROPERTY_TYPE::DAMAGE},
    {SkillState::SKILL_STATE_ATTACK_RANGE_RATE, Realised::Ratio, StateEffect::ChangeAttackRange, 4},
    {SkillState::SKILL_STATE_DAMAGE_BACK_LIFE_RATE, Realised::Ratio, StateEffect::LifeSteal, 4,
     RTS_PROPERTY_TYPE::DAMAGE_RATE},
    {SkillState::SKILL_STATE_BLOCK_MOVE,
     Realised::Block,
     StateEffect::BlockState,
     1,
     {},
     EnumBlockEffectType::BlockMove},
    {SkillState::SKILL_STATE_BLOCK_ATTACK,
     Realised::Block,
     StateEffect::BlockState,
     1,
     {},
     EnumBlockEffectType::BlockAttack},
    {SkillState::SKILL_STATE_HP, Realised::Life, StateEffect::ChangeLifeContinuously, 4, RTS_PROPERTY_TYPE::DAMAGE},
};

// Ends an order to troops: they choose their targets themselves again.
void EndOrders(const RTSActiveEntity& launcher) {
    launcher.BattleLayer()->VirtualHeroSubsets->Foreach(
        [](RTSVirtualHeroEntity& hero) { hero.RemoveSoldierSkillStateFlag(); });
}

void AddSkillState(const SkillStateRow& state, Ptr<RTSActiveEntity> launcher, Ptr<RTSActiveEntity> receiver,
                   const EffectProperty& effect, Ptr<RTSEffect> config) {
    const int32_t level = effect.EffectLevel;
    const float duration = config->GetAmountValueByLevel(2, level, RTS_PROPERTY_TYPE::SKILLSTATE_TIME);
    if (duration <= 0) return;
    const float rate = config->GetAmountValueByLevel(state.amount, level, state.rateByLevel);
    const Ref<BattleEffectContainer> effects = launcher->BattleLayer()->Effects;
    const Ref<SkillDescriptionProperty> description = effect.Description;
    switch (state.as) {
        case Realised::Ratio:
            return effects->TakeSkillStateEffect(state.effect, launcher, receiver, duration, rate, config, description);
        case Realised::Block:
            return effects->TakeBlockEffect(launcher, receiver, duration, rate * RTSCfgRatio::RANGERATIO, state.block,
                                            config, description);
        case Realised::Life:
            return effects->TakeChangeHpContinuously(launcher, receiver, duration, rate, config->GetAmountValue(5),
                                                     config, description);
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
        if (each.state == state && config) return AddSkillState(each, launcher, receiver, effect, config);
}
