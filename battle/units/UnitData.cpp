/*
 * Links each value of a unit to its type, so that skills and commanders can reach it by enum, and
 * fills the values from config records. SetUnitCfg comes first and takes over the records. The
 * hero's bonuses follow, and InitializeDynamicDataFinally then calculates from both. Damage is
 * worked out from the current ratios at each call, so a changed ratio counts at once.
 */
#include "battle/units/UnitData.h"

#include "battle/combat/ParticleContainer.h"
#include "battle/combat/RTSCfgContainers.h"
#include "battle/units/config/BattleUnitConfig.h"
#include "battle/units/config/RTSConfigProvider.h"

UnitData::UnitData() : DataProperty(UnitDataType::Length) {
    // A new float value that others should reach by its type needs a row here. The vectors are
    // registered one by one below, because this table holds only pointers to float properties.
    const std::pair<UnitDataType, ValueProperty<float>*> numbers[] = {
        {UnitDataType::HP, &UnitHp},
        {UnitDataType::Sight, &UnitSight},
        {UnitDataType::ShootingCoolDown, &ShootingCoolDownTime},
        {UnitDataType::ShootingReleaseTime, &ShootingRelaseTime},
        {UnitDataType::Speed, &Speed},
        {UnitDataType::MoveDistance, &MoveDistance},
        {UnitDataType::MoveLength, &MoveLength},
        {UnitDataType::MoveStep, &MoveStep},
        {UnitDataType::LifeShieldEffectRatio, &LifeShieldEffectRatio},
        {UnitDataType::AttackChangeRatio, &AttackSpeedChangeRatio},
        {UnitDataType::AttackRangeChangeRatio, &AttackRangeChangeRatio},
        {UnitDataType::AttackDamageChangeRatio, &AttackDamageChangeRatio},
        {UnitDataType::MoveSpeedChangeRatio, &MoveSpeedChangeRatio},
        {UnitDataType::MoveSpeedChangeRatioEx, &MoveSpeedChangeRatioEx},
        {UnitDataType::LifeStealRatio, &LifeStealRatio},
        {UnitDataType::BuffDamageChangeRatio, &BuffDamageChangeRatio},
        {UnitDataType::LifeTime, &LifeTime},
    };
    for (const auto& [type, value] : numbers) InitializeValue(type, *value);
    InitializeValue(UnitDataType::Position, Position);
    InitializeValue(UnitDataType::MoveForward, MoveForward);
    InitializeValue(UnitDataType::MoveTarget, MoveTarget);
    InitializeValue(UnitDataType::MovePointSet, MovePointSet);
    InitializeValue(UnitDataType::SkillTargetPosition, SkillTargetPosition);
}

void UnitData::SetUnitCfg(Ref<BattleUnitConfig> unitConfig, CfgRecord<RTSCfgUnit> unitCfg, int32_t level) {
    UnitConfig = std::move(unitConfig);
    UnitCfg = std::move(unitCfg);
    UnitLevel = level;
    // Without a record the place and level are set, but weapon, projectile, effects and ability
    // stay as they were.
    if (!UnitCfg) return;
    RTSUnitProfile profile = UnitCfg->GetUnitProfile(RTSCfgContainers::Get());
    UnitWeapon = std::move(profile.weapon);
    UnitProjectile = std::move(profile.projectile);
    UnitWeaponEffects = std::move(profile.effects);
    UnitWeaponReadyEffects = std::move(profile.readyEffects);
    UnitWeaponPrepareEffects = std::move(profile.prepareEffects);
    PassiveAbility = std::move(profile.passive);
}

void UnitData::InitializeDynamicDataFinally(std::optional<float> hpRatio, std::optional<float> lifeMaxRatio) {
    if (UnitCfg) {
        // With 1000 life at this level, HpAddition 0.2 and lifeMaxRatio 0.5, the most is 1000 *
        // 1.2 * 0.5 = 600. An hpRatio of 0.25 then starts the unit at 150.
        const float maxLife = UnitCfg->GetLifeValueByLevel(UnitLevel) * (1 + HpAddition) * lifeMaxRatio.value_or(1);
        const float life = maxLife * hpRatio.value_or(1);
        UnitHp.SetRange(maxLife, 0.0f);
        if (maxLife > life)
            UnitHp.SetValue(life);
        else
            UnitHp.SetOriginalValue(life);  // full health is no change: nobody is notified
        // Sight stays in config units while speed is converted, so convert sight before comparing
        // it with a distance in the world.
        UnitSight.SetValue(static_cast<float>(UnitCfg->sight));
        Speed.SetValue(UnitCfg->mover.speed * RTSCfgRatio::RANGERATIO);
    }
    // The rate is used as seconds between two shots: a higher one means slower shooting.
    if (UnitWeapon) ShootingCoolDownTime.SetValue(UnitWeapon->rate);
}

bool UnitData::IsTrap() const { return UnitCfg && HasAttribute(UnitCfg->attributes, RTS_UNIT_STATIC_ATTRIBUTES::TRAP); }
bool UnitData::IsAliveSoldier() const {
    return UnitCfg && HasAttribute(UnitCfg->attributes, RTS_UNIT_STATIC_ATTRIBUTES::BIOLOGICAL);
}
// The base (1102) counts as a boss, too. That is harmless: it doesn't shoot, and stands on no boss's map.
bool UnitData::IsRTSBoss() const { return UnitConfig && UnitConfig->IsBoss(); }
// A unit without a place in the battle is on neither side, so this is false for both forces.
bool UnitData::IsOnSide(EnumUnitForce force) const { return UnitConfig && UnitConfig->UnitForce == force; }

// Only shown to the player: hits are calculated elsewhere.
float UnitData::GetUnitDPS() const {
    if (!UnitCfg) return 0;
    // Counts only the battle's buffs. The skills' ratio and the hero's bonus, which DamageFactor
    // includes, are left out.
    return RTSConfigProvider::GetUnitDPS(UnitCfg->id, UnitLevel, /*addition=*/0) * (1 + BuffDamageChangeRatio.Value());
}

float UnitData::DamageFactor() const {
    // Bonuses multiply instead of adding up: 0.5, 0.2 and 0.1 give 1.5 * 1.2 * 1.1 = 1.98, not
    // 1.8.
    return (1 + AttackDamageChangeRatio.Value()) * (1 + BuffDamageChangeRatio.Value()) * (1 + AttackAddition);
}

AssetPathUtils::AssetName UnitData::GetCommonEffectNames(int32_t type) {
    AssetPathUtils::AssetName effect = RTSCfgContainers::Get().GetCommonEffectNames(type);
    if (effect.Bundle.IsEmpty()) Log::Info("The effect {0} has no assets", type);
    return effect;
}

bool UnitData::PlayConfigEffect(int32_t effectId, ParticleContainer& particles, const Vector3& position, float duration,
                                std::optional<Vector3> forward) {
    // An id of 0 or less means that no effect is configured, so it is skipped without the log
    // entry that an id without assets gets.
    if (effectId <= 0) return false;
    const AssetPathUtils::AssetName effect = GetCommonEffectNames(effectId);
    if (effect.Bundle.IsEmpty()) return false;
    particles.PlayParticle(effect.Bundle, effect.Name,
                           {.position = position, .forward = forward, .duration = duration});
    return true;
}

// The numbers stay, as other objects may still read the unit's last values.
void UnitData::Clear() {
    DataProperty::Clear();
    UnitConfig = nullptr;
    UnitCfg = UnitProjectile = nullptr;
    UnitWeapon = nullptr;
    SkillEffect = nullptr;
    PassiveAbility = nullptr;
    for (RefList<RTSEffect>* each : {&UnitWeaponEffects, &UnitWeaponPrepareEffects, &UnitWeaponReadyEffects})
        each->clear();
    WeaponSoundList.clear();
    ProjectileName.ClearParticleNames();
}
