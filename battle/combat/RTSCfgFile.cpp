/*
 * Computes values from the config's records and resolves the ids in them. Values by level come
 * from upgrade lists, with a fallback for a unit's life. GetUnitProfile follows a unit's ids to
 * its weapon, projectile, effects and passive ability through the containers passed in.
 * CopyToContainer carries a chosen set of fields from one config to another by matching ids.
 */
#include "battle/combat/RTSCfgFile.h"

#include <algorithm>

#include "battle/combat/RTSCfgContainers.h"
#include "battle/combat/effects/RTSEffect.h"
#include "engine/math/Round.h"

// Level 1 is the first entry. Beyond the list each further level adds `each` to the last entry:
// with upgrades 10, 15, 20 and each 4, level 2 gives 15 and level 5 gives 20 + 4 * 2 = 28. With
// each 0, level 5 fails. On failure the value is 0, not left as it was.
bool RTSCfgLevelValues::GetValue(RTS_PROPERTY_TYPE type, int32_t level, float& value) const {
    value = 0;
    const auto found = std::ranges::find(valueList, type, &RTSCfgUpgradeValueContainer::type);
    if (found == valueList.end() || level < 1 || found->upgrades.empty()) return false;
    const int32_t levelsBeyond = level - static_cast<int32_t>(found->upgrades.size());
    if (levelsBeyond > 0 && found->each == 0) return false;
    value = levelsBeyond > 0 ? found->upgrades.back() + found->each * static_cast<float>(levelsBeyond)
                             : found->upgrades[static_cast<size_t>(level) - 1];
    return true;
}

// Adds an empty list for a type that has none. The reference leads into valueList, so don't keep
// it over a call that may add another type.
std::vector<float>& RTSCfgLevelValues::EnsureGetUpgrades(RTS_PROPERTY_TYPE type) {
    for (RTSCfgUpgradeValueContainer& each : valueList)
        if (each.type == type) return each.upgrades;
    return valueList.emplace_back(RTSCfgUpgradeValueContainer{type, {}}).upgrades;
}

// The names are given as text, so renaming a member doesn't change its name here.
void RTSCfgUnit::ListFields(Fields& f) {
    f("id", id)("attributes", attributes)("sight", sight)("radius", radius)("mover", mover)("life", life);
    f("weapons", weapons)("category", category)("display", display)("abilities", abilities)("UnitType", UnitType);
    f("bundleName", bundleName)("assetName", assetName)("isFlyUnit", isFlyUnit)("upgradeId", upgradeId);
    f("upgradePos", upgradePos)("levelType", levelType)("upgrades", upgrades)("unitDisplayType", unitDisplayType);
    f("deadEffectId", deadEffectId);
}

void RTSCfgWeapon::ListFields(Fields& f) {
    f("id", id)("targetStaticAttributeRequiredFilter", targetStaticAttributeRequiredFilter);
    f("targetStaticAttributeExcludedFilter", targetStaticAttributeExcludedFilter);
    f("targetDynamicAttributeFilter", targetDynamicAttributeFilter)("minRange", minRange)("maxRange", maxRange);
    f("rate", rate)("projectileCount", projectileCount)("projectileRate", projectileRate);
    f("projectileId", projectileId)("projectileType", projectileType)("effects", effects)("disableAI", disableAI);
    f("aimType", aimType)("targetSortOption", targetSortOption)("hitType", hitType)("readyEffects", readyEffects);
    f("clipReadyEffects", clipReadyEffects)("projectileMoveType", projectileMoveType);
    f("ignorProjectileCount", ignorProjectileCount)("upgradeId", upgradeId)("upgradePos", upgradePos);
    f("levelType", levelType)("upgrades", upgrades)("prepareAnimationId", prepareAnimationId);
    f("indicatorId", indicatorId)("indicatorIdOnDrag", indicatorIdOnDrag)("releaseType", releaseType);
}

void RTSCfgEffect::ListFields(Fields& f) {
    f("id", id)("type", type)("targetStaticAttributeRequiredFilter", targetStaticAttributeRequiredFilter);
    f("targetStaticAttributeExcludedFilter", targetStaticAttributeExcludedFilter);
    f("targetDynamicAttributeFilter", targetDynamicAttributeFilter)("amounts", amounts)("params", params);
    f("bundleName", bundleName)("assetName", assetName)("relativeEffect", relativeEffect)("upgradeId", upgradeId);
    f("upgradePos", upgradePos)("levelType", levelType)("upgrades", upgrades)("replaceIndex", replaceIndex);
    f("exclusive", exclusive);
}

void RTSCfgPassiveAbility::ListFields(Fields& f) {
    f("id", id)("event", event)("effects", effects)("eventAmounts", eventAmounts)("elseEffects", elseEffects);
    f("dictKeys", dictKeys)("icon", icon)("cd", cd)("unlockStarLevel", unlockStarLevel)("elementType", elementType);
}

float RTSCfgUnit::GetLifeValueByLevel(int32_t level) const {
    // Needs no start value, as GetValue sets it even when it fails. Level 0, or a level beyond a
    // list that doesn't grow, gives lifeMax.
    float value;
    return upgrades.GetValue(RTS_PROPERTY_TYPE::LIFE, level, value) ? value : static_cast<float>(life.lifeMax);
}

// Only the first weapon and the first ability count. The projectile is itself a unit record, named
// by the weapon. If the weapon's id is unknown, projectile and effects stay unset, but the passive
// ability is still looked up.
RTSUnitProfile RTSCfgUnit::GetUnitProfile(const RTSCfgContainers& configs) const {
    RTSUnitProfile profile;
    if (!weapons.empty()) profile.weapon = configs.GetUnitWeapon(weapons.front());
    if (profile.weapon) {
        profile.projectile = configs.GetUnit(profile.weapon->projectileId);
        profile.effects = RTSEffect::ListOf(profile.weapon->effects, configs);
        profile.readyEffects = RTSEffect::ListOf(profile.weapon->readyEffects, configs);
        profile.prepareEffects = RTSEffect::ListOf(profile.weapon->clipReadyEffects, configs);
    }
    if (!abilities.empty()) profile.passive = configs.GetPassiveAbility(abilities.front());
    return profile;
}

// A negative index becomes a huge size_t and fails the same test as one past the end: with two
// amounts, -1 and 2 both give 0.
float RTSCfgEffect::GetAmountValue(int32_t index) const {
    return static_cast<size_t>(index) < amounts.size() ? amounts[static_cast<size_t>(index)] : 0;
}
std::string RTSCfgEffect::GetParamValue(int32_t index) const {
    return static_cast<size_t>(index) < params.size() ? params[static_cast<size_t>(index)] : "";
}
// A missing amount counts as 0. The cast doesn't check that the number belongs to a named target.
EnumEffectTriggerTarget RTSCfgEffect::GetTriggerTarget() const {
    return static_cast<EnumEffectTriggerTarget>(Truncate32(GetAmountValue(SkillAmount::TriggerTarget)));
}

// Takes only `effects`; the elseEffects aren't among them.
RefList<RTSEffect> RTSCfgPassiveAbility::GetPassiveAbilityEffect(const RTSCfgContainers& configs) const {
    return RTSEffect::ListOf(effects, configs);
}

namespace {
// Ids that the target lacks are skipped, so no record is added or removed. Of two target records
// with one id only the first is changed; of two source records the later one wins.
template <class Record, class Copy>
void CopyToSameIds(const std::vector<Record>& from, std::vector<Record>& to, Copy copy) {
    for (const Record& record : from)
        if (const auto found = std::ranges::find(to, record.id, &Record::id); found != to.end()) copy(record, *found);
}
}  // namespace

// Fields not named here keep the target's values, and so do passive abilities and upgrades as a
// whole. A further field to be carried over needs its own line below.
void RTSConfigContainer::CopyToContainer(RTSConfigContainer& container) const {
    CopyToSameIds(RTSConfig.units, container.RTSConfig.units, [](const RTSCfgUnit& from, RTSCfgUnit& to) {
        to.isFlyUnit = from.isFlyUnit;
        to.unitDisplayType = from.unitDisplayType;
        to.deadEffectId = from.deadEffectId;
    });
    CopyToSameIds(RTSConfig.weapons, container.RTSConfig.weapons, [](const RTSCfgWeapon& from, RTSCfgWeapon& to) {
        to.projectileMoveType = from.projectileMoveType;
        to.ignorProjectileCount = from.ignorProjectileCount;
        to.prepareAnimationId = from.prepareAnimationId;
        to.indicatorId = from.indicatorId;
        to.indicatorIdOnDrag = from.indicatorIdOnDrag;
        to.releaseType = from.releaseType;
    });
    CopyToSameIds(RTSConfig.effects, container.RTSConfig.effects, [](const RTSCfgEffect& from, RTSCfgEffect& to) {
        to.relativeEffect = from.relativeEffect;
        to.replaceIndex = from.replaceIndex;
        to.exclusive = from.exclusive;
    });
}
