/*
 * Looks up units, weapons and effects in the shared RTSCfgContainers at each call and keeps
 * nothing itself. The simple getters read one record and turn a missing one into 0 or empty names.
 * Damage per second takes more steps: DamageOf() picks the effect, DamageAtLevel() its value, and
 * GetUnitDPS() spreads that over the time the shots take.
 */
#include "battle/units/config/RTSConfigProvider.h"

#include "battle/combat/RTSCfgContainers.h"

namespace {

// The effect that defines a weapon's damage: the last damaging one. An effect on a sector refers to its own one.
CfgRecord<RTSCfgEffect> DamageOf(const RTSCfgWeapon& weapon, const RTSCfgContainers& configs) {
    CfgRecord<RTSCfgEffect> damage;
    for (const std::string& id : weapon.effects)
        if (CfgRecord<RTSCfgEffect> effect = configs.GetEffect(id);
            effect && (effect->type == RTS_EFFECT_TYPE::LIFE || effect->type == RTS_EFFECT_TYPE::SECTOR))
            damage = effect;
    // With a LIFE effect followed by a SECTOR one, the sector wins, and its first LIFE child is
    // returned. Without such a child the sector itself stays, which has 0 damage unless an upgrade
    // gives one.
    if (!damage || damage->type != RTS_EFFECT_TYPE::SECTOR) return damage;
    for (const std::string& id : damage->params)
        if (CfgRecord<RTSCfgEffect> child = configs.GetEffect(id); child && child->type == RTS_EFFECT_TYPE::LIFE)
            return child;
    return damage;
}

float DamageAtLevel(const RTSCfgEffect& effect, int32_t level) {
    float value;
    // Level 1 and levels without an upgrade entry use the base amount.
    if (level > 1 && effect.upgrades.GetValue(RTS_PROPERTY_TYPE::DAMAGE, level, value)) return value;
    return effect.type == RTS_EFFECT_TYPE::LIFE ? effect.GetAmountValue(RTS_LIFE_EFFECT_PARAMS::DAMAGE) : 0;
}

}  // namespace

AssetPathUtils::AssetName RTSConfigProvider::GetUnitResourceNames(int32_t unitId) {
    const CfgRecord<RTSCfgUnit> unit = RTSCfgContainers::Get().GetUnit(unitId);
    if (!unit) return {};
    return {AssetBundleLocator::CreateWithFix(unit->bundleName), unit->assetName};
}

float RTSConfigProvider::GetUnitSpeed(const std::string& unitId) {
    const CfgRecord<RTSCfgUnit> unit = RTSCfgContainers::Get().GetUnit(unitId);
    return unit ? std::ceil(unit->mover.speed * RTSCfgRatio::RANGERATIO) : 0;
}

float RTSConfigProvider::GetWeaponRange(const std::string& weaponId) {
    const CfgRecord<RTSCfgWeapon> weapon = RTSCfgContainers::Get().GetUnitWeapon(weaponId);
    return weapon ? static_cast<float>(weapon->maxRange) : 0;
}

float RTSConfigProvider::GetHpByLevel(const std::string& unitId, int32_t level) {
    const CfgRecord<RTSCfgUnit> unit = RTSCfgContainers::Get().GetUnit(unitId);
    return unit ? unit->GetLifeValueByLevel(level) : 0;
}

float RTSConfigProvider::GetUnitDPS(const std::string& unitId, int32_t level, float addition) {
    const RTSCfgContainers& configs = RTSCfgContainers::Get();
    const CfgRecord<RTSCfgWeapon> weapon = configs.GetUnitWeapon(unitId);
    const CfgRecord<RTSCfgEffect> damage = weapon && configs.GetUnit(unitId) ? DamageOf(*weapon, configs) : nullptr;
    if (!damage || weapon->projectileCount == 0) return 0;
    const float shots = static_cast<float>(weapon->projectileCount);
    // The rate counts once, the projectile rate for each shot after the first. With 4 shots, rates
    // of 1.5 and 0.5, damage -20 and addition -5, this gives -25 * 4 / 3 = -33.3, rounded to -33,
    // so 33. The addition needs the tables' sign, or it weakens the damage.
    const float seconds = weapon->rate + weapon->projectileRate * (shots - 1);
    if (seconds <= 0) return 0;
    // The tables store damage as a negative change of health, so this rounds it down.
    return std::abs(std::ceil((DamageAtLevel(*damage, level) + addition) * shots / seconds));
}

float RTSConfigProvider::GetSkillValueByLevel(const std::string& skillId, int32_t level) {
    return RTSCfgContainers::Get().GetSkillValueByLevel(skillId, level);
}
