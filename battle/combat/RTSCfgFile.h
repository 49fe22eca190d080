#pragma once
// The config of the real-time battle: all units, weapons, effects and skills. It is one object in a bundle, and its
// records refer to each other by id. RTSCfgContainers finds them; they must not be changed.
//
// Ranges and speeds are in config units: times RANGERATIO they are distances in the scene.
//
// Part of the format, but nothing reads them here: version, displayType, upgradeId, upgradePos, levelType,
// projectileMoveType, the required and the dynamic filters, and of a passive ability all but its id, event and effects.

#include "battle/combat/CfgRecord.h"
#include "battle/combat/RTSConfigEnums.h"
#include "engine/core/Ref.h"
#include "engine/object/Component.h"

namespace RTSCfgRatio {
inline constexpr float RANGERATIO = 1.0f / 68;
}

struct RTSCfgUpgradeValueContainer {
    RTS_PROPERTY_TYPE type{};
    std::vector<float> upgrades;  // the first one is that of level 1
    float each = 0;               // what each level after the last one adds; 0: there are no more
    void ListFields(Fields& f) { f("type", type)("upgrades", upgrades)("each", each); }
};
struct RTSCfgLevelValues {
    std::vector<RTSCfgUpgradeValueContainer> valueList;
    void ListFields(Fields& f) { f("valueList", valueList); }

    // Returns false and sets `value` to 0 if there is no value for the level.
    bool GetValue(RTS_PROPERTY_TYPE type, int32_t level, float& value) const;
    std::vector<float>& EnsureGetUpgrades(RTS_PROPERTY_TYPE type);  // nobody calls it yet
};

struct RTSCfgMover {
    RTS_MOVER_TYPE type{};
    float speed = 0, acceleration = 0, arc = 0;  // arc: how fast it rises at first, in 1/20 of a scene unit a second
    void ListFields(Fields& f) { f("type", type)("speed", speed)("acceleration", acceleration)("arc", arc); }
};
struct RTSCfgLife {
    int32_t lifeMax = 0;
    void ListFields(Fields& f) { f("lifeMax", lifeMax); }
};
struct RTSCfgDisplay {
    RTS_DISPLAY_TYPE displayType{};
    std::string displayId;  // the unit's name is the text "unit_name_" + displayId
    void ListFields(Fields& f) { f("displayType", displayType)("displayId", displayId); }
};

struct RTSUnitProfile {  // a unit's weapon, effects and passive ability, as far as the config has them
    CfgRecord<RTSCfgWeapon> weapon;
    CfgRecord<RTSCfgUnit> projectile;
    RefList<RTSEffect> effects, readyEffects, prepareEffects;
    CfgRecord<RTSCfgPassiveAbility> passive;
};

// A soldier, a building, a trap, a boss or a projectile.
struct RTSCfgUnit {
    std::string id;           // the unit type, as a text
    uint32_t attributes = 0;  // RTS_UNIT_STATIC_ATTRIBUTES
    int32_t sight = 0;
    int32_t radius = 0;
    RTSCfgMover mover;
    RTSCfgLife life;
    std::vector<std::string> weapons;  // the first one counts
    int32_t category = 0;              // EnumEntityType
    RTSCfgDisplay display;
    std::vector<std::string> abilities;  // the first one counts
    RTS_UNIT_TYPE UnitType{};            // only for the tabs of the battle editor
    std::string bundleName, assetName;   // its model
    bool isFlyUnit = false;              // a hero's troop of this kind arrives by air
    std::vector<std::string> upgradeId;
    std::vector<int32_t> upgradePos;
    RTS_UPGRADE_LEVEL_TYPE levelType{};
    RTSCfgLevelValues upgrades;
    EnumRTSUnitDisplayType unitDisplayType{};  // of a skill's projectile
    int32_t deadEffectId = 0;                  // the common effect of its death; below 1 it disappears
    void ListFields(Fields& f);

    float GetLifeValueByLevel(int32_t level) const;
    RTSUnitProfile GetUnitProfile(const RTSCfgContainers& configs) const;
};

struct RTSCfgWeapon {
    std::string id;
    uint32_t targetStaticAttributeRequiredFilter = 0;
    uint32_t targetStaticAttributeExcludedFilter = 0;  // never aims at units with one of these
    uint32_t targetDynamicAttributeFilter = 0;
    uint32_t minRange = 0, maxRange = 0;
    float rate = 0;                // seconds between two shots
    uint32_t projectileCount = 0;  // of one shot
    float projectileRate = 0;      // seconds between two of them
    std::string projectileId;      // a unit
    RTS_PROJECTILE_TYPE projectileType{};
    std::vector<std::string> effects;  // of a hit
    bool disableAI = false;            // shoots only at an ordered place, not at a target
    RTS_WEAPON_AIM_TYPE aimType{};
    RTS_TARGET_PRIORITY_OPTIONS targetSortOption{};
    RTS_WEAPON_HIT_TYPE hitType{};
    std::vector<std::string> readyEffects, clipReadyEffects;  // when a shot is fired; before a skill's first one
    EnumProjectileMoveType projectileMoveType{};
    bool ignorProjectileCount = false;  // only one projectile a shot
    std::vector<std::string> upgradeId;
    std::vector<int32_t> upgradePos;
    RTS_UPGRADE_LEVEL_TYPE levelType{};
    RTSCfgLevelValues upgrades;
    // Common effects of a skill: while it prepares, at its target, and while it is dragged.
    int32_t prepareAnimationId = 0, indicatorId = 0, indicatorIdOnDrag = 0;
    EnumReleaseType releaseType{};
    void ListFields(Fields& f);
};

struct RTSCfgEffect {
    std::string id;  // "skill", "damage" and "flag" in it indicate its purpose
    RTS_EFFECT_TYPE type{};
    uint32_t targetStaticAttributeRequiredFilter = 0, targetStaticAttributeExcludedFilter = 0;
    uint32_t targetDynamicAttributeFilter = 0;
    std::vector<float> amounts;
    std::vector<std::string> params;    // effect ids in it refer to child effects
    std::string bundleName, assetName;  // its particle
    std::string relativeEffect;         // what a skill launches after it
    std::vector<std::string> upgradeId;
    std::vector<int32_t> upgradePos;
    RTS_UPGRADE_LEVEL_TYPE levelType{};
    RTSCfgLevelValues upgrades;
    EnumEffectReplaceIndex replaceIndex{};
    bool exclusive = false;  // can be active only once
    void ListFields(Fields& f);

    // Return 0 and an empty text for an unknown index.
    float GetAmountValue(int32_t index) const;
    std::string GetParamValue(int32_t index) const;
    EnumEffectTriggerTarget GetTriggerTarget() const;
};

struct RTSCfgPassiveAbility {
    std::string id;
    RTS_UNIT_EVENT event{};
    std::vector<std::string> effects;
    std::vector<float> eventAmounts;
    std::vector<std::string> elseEffects, dictKeys;
    std::string icon;
    float cd = 0;
    uint32_t unlockStarLevel = 0, elementType = 0;
    void ListFields(Fields& f);

    RefList<RTSEffect> GetPassiveAbilityEffect(const RTSCfgContainers& configs) const;
};

// Says which value of an effect grows with the level of a skill.
struct RTSCfgUpgrade {
    std::string id;
    std::string UpgradeId;  // an effect
    RTS_PROPERTY_TYPE UpgradeType{};
    void ListFields(Fields& f) { f("id", id)("UpgradeId", UpgradeId)("UpgradeType", UpgradeType); }
};

struct RTSCfgFile {
    uint32_t version = 0;
    std::vector<RTSCfgUnit> units;  // and projectiles
    std::vector<RTSCfgWeapon> weapons;
    std::vector<RTSCfgEffect> effects;
    std::vector<RTSCfgUpgrade> upgrades;
    std::vector<RTSCfgPassiveAbility> passive;
    void ListFields(Fields& f) {
        f("version", version)("units", units)("weapons", weapons)("effects", effects)("upgrades", upgrades)("passive",
                                                                                                            passive);
    }
};

class RTSConfigContainer : public Component {  // the component that holds the config in the bundle
public:
    RTSCfgFile RTSConfig;
    void ListFields(Fields& f) override { f("RTSConfig", RTSConfig); }
    // Copies how units, weapons and effects are shown to those with the same ids, for a config that was made anew.
    void CopyToContainer(RTSConfigContainer& container) const;
};

// A bonus from a hero, the robot or an event, in percent; SkillType is a SkillAddType.
struct RTSBuffData {
    std::string HeroUuid;
    int32_t SkillType = 0;
    float BuffValue = 0;
};
